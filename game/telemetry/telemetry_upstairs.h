#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/player/login_method.h"
#include "game/foundation/calls/upstairs.h"

// What the statistics ask of the rooms above them.
namespace game {

struct ChallengeData;

// BackendAnswers answers, in backend/backend_answers.h.
struct BackendCalls {
  virtual ~BackendCalls() = default;
  virtual std::string ServerAddress() { return ""; }
  virtual std::string DeviceId() { return ""; }
  virtual bool AssetsReady() { return false; }
  virtual bool LoggedIn() { return false; }  // to the brand account
  virtual LoginMethod StoredLoginMethod() { return LoginMethod::None; }
  virtual void SetNetworkVariables(int /*timeout*/, int /*retryCount*/) {}
  virtual void UpdateMatchmakingGroup() {}
};

// ServiceFactsAnswers answers, in services/service_facts_answers.h.
struct ServiceFacts {
  virtual ~ServiceFacts() = default;
  virtual bool PurchasesInitialized() { return true; }
  virtual bool IsSubscriptionId(std::string_view) { return false; }
  virtual bool IsSpecialOfferId(std::string_view) { return false; }
  virtual void RefreshShopData() {}
  virtual const ChallengeData* GetChallengeData(std::string_view /*challengeId*/) { return nullptr; }
  virtual int AchievementScore() { return 0; }
};

// RaceFactsAnswers answers, in race/race_facts_answers.h.
struct RaceFacts {
  struct ScoreRow {
    float score = 0;
    std::optional<std::string> opponentBikeId;  // none in the player's own row
  };
  virtual ~RaceFacts() = default;
  virtual std::vector<ScoreRow> Scores() { return {}; }
};

}  // namespace game
