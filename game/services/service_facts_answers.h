/*
 * Answers telemetry's questions about purchases, challenges and achievements by passing them to
 * the services' static methods, and lets it ask for a refresh of the shop.
 */
#pragma once

#include "game/services/achievements_service.h"
#include "game/services/challenge_service.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

struct ServiceFactsAnswers : ServiceFacts {
  bool PurchasesInitialized() override { return PurchasesService::Initialized(); }
  bool IsSubscriptionId(std::string_view id) override { return PurchasesService::IsSubscriptionId(id); }
  bool IsSpecialOfferId(std::string_view id) override { return PurchasesService::IsSpecialOfferId(id); }
  void RefreshShopData() override { PurchasesService::RefreshShopData(); }
  const ChallengeData* GetChallengeData(std::string_view id) override {
    return ChallengeService::GetChallengeData(id);
  }
  int AchievementScore() override {
    // Null is turned into a score of 0, which the caller can't tell from a real 0.
    const AchievementTrack* track = AchievementsService::AchievementTrack();
    return track ? track->score : 0;
  }
};

}  // namespace game
