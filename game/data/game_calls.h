#pragma once

#include <string>
#include <string_view>

#include "engine/math/vector.h"
#include "game/data/item_source.h"

namespace game {

enum class UpgradeType;
struct BikeData;
struct ReputationTrack;
struct SendGhostDataResponse;
struct TicketsProgress;

// One change of something that a player holds, for statistics.
struct InventoryChange {
  std::string_view key;  // currency key, "TECH_POINTS", "Mentor", "Booster", "BIKE_RANK_TOKEN", "FUEL"
  int amount;            // negative when spent
  ItemSource source;
  std::string_view itemId;
  std::string_view currencyType;
};

// What records and rules ask of the running game, and tell it. They reach it by their DataContext, since the
// server books with them too, on threads of its own and without a game.
// GameAnswers answers, in backend/game_answers.h.
struct GameCalls {
  virtual ~GameCalls() = default;

  // Without a game, the flags are those of the player's list.
  virtual bool IsFlagEnabled(std::string_view flag);
  virtual void SetLocalFlag(std::string_view flag, bool on);
  virtual void SetLocalFlags(std::string_view gameEvent);  // one that the server knows of already
  virtual void GameEvent(std::string_view name) { SetLocalFlags(name); }  // the server should hear of it

  virtual std::string FindText(std::string_view key) { return std::string(key); }
  virtual std::string FindTextOrKey(std::string_view key) { return std::string(key); }  // it need not be one
  virtual Color FindColor(std::string_view /*id*/) { return {0, 0, 0, 0}; }
  virtual std::string FindSprite(std::string_view /*id*/) { return ""; }
  virtual std::string LocalLanguage() { return "en"; }

  virtual void InventoryModified(const InventoryChange&) {}
  virtual void BikeUpgraded(const BikeData&, UpgradeType, int /*level*/, int /*price*/) {}
  virtual void BikeGiven() {}
  virtual void ReputationTrackSet(const ReputationTrack&) {}
  virtual void ReputationChanged(int /*before*/, int /*after*/) {}
  // For what the answer to a race holds beside the player's record: events, teams, season.
  virtual void RaceAnswered(const SendGhostDataResponse&) {}

  // For the screens.
  virtual void TicketsGained(const TicketsProgress&) {}
  virtual void RewardsComing() {}  // a bag is about to change the balances
  virtual void RefreshViews() {}

  static GameCalls& Nobody();
};

}  // namespace game
