#pragma once

#include "game/services/achievements_service.h"
#include "game/services/service_readiness.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {

// The shop's products and the challenges join when their services have any.
struct ServiceFactsAnswers : ServiceFacts {
  bool PurchasesInitialized() override { return PurchasesService::Initialized; }
  int AchievementScore() override {
    const AchievementTrack* track = AchievementsService::AchievementTrack();
    return track ? track->score : 0;
  }
};

}  // namespace game
