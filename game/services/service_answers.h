/*
 * Implements ServiceCalls on top of the services, so its callers need only that interface and not
 * the services' headers.
 */
#pragma once

#include "game/backend/service_calls.h"

namespace game {

struct ServiceAnswers : ServiceCalls {
  void RaceAnswered(const SendGhostDataResponse& answer) override;
  void TicketsGained(const TicketsProgress& progress) override;
  void UpdateAchievementTracking(const AchievementTrack& state) override;
  void UpdateSeasonTracking(const SeasonTrack& state) override;
};

}  // namespace game
