#pragma once

#include "game/services/achievements_service.h"
#include "game/services/purchases_service.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

// The challenges join when their service has any.
struct ServiceFactsAnswers : ServiceFacts {
  bool PurchasesInitialized() override { return PurchasesService::Initialized(); }
  bool IsSpecialOfferId(std::string_view id) override { return PurchasesService::IsSpecialOfferId(id); }
  void RefreshShopData() override { PurchasesService::RefreshShopData(); }
  int AchievementScore() override {
    const AchievementTrack* track = AchievementsService::AchievementTrack();
    return track ? track->score : 0;
  }
};

}  // namespace game
