#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

struct AchievementTrack;
struct SeasonTrack;
struct SendGhostDataResponse;
struct TicketsProgress;

// Many answers carry along the player's new state in subjects whose services stand further up.
// ServiceAnswers answers, in services/service_answers.h.
struct ServiceCalls {
  virtual ~ServiceCalls() = default;
  virtual void UpdateAchievementTracking(const AchievementTrack&) {}
  virtual void UpdateSeasonTracking(const SeasonTrack&) {}
  virtual void RaceAnswered(const SendGhostDataResponse&) {}  // for teams, events and challenges
  virtual void TicketsGained(const TicketsProgress&) {}
};

}  // namespace game
