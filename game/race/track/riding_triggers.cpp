/*
 * Registers the riding triggers as components and turns the bike's x in a corner into progress and
 * then into a lean angle, while trick triggers pass events on only for a bike with a trick
 * selected.
 */
#include "game/race/track/riding_triggers.h"

#include "engine/math/numbers.h"
#include "engine/physics/collider.h"

namespace game {

COMPONENT(GoalTrigger);
COMPONENT(KillTrigger);
COMPONENT(StartTrigger);
COMPONENT(ForceThrottleTrigger);
COMPONENT(ScrubTrigger);
COMPONENT(TrickTrigger);
COMPONENT(CornerLeaningTrigger);
COMPONENT(BlockLandingArea);
COMPONENT(CornerPoint);
COMPONENT(CornerApex);
COMPONENT(CornerEnd);

void TrickTrigger::EnterTrigger(TrackBike& bike) {
  if (bike.TrickSelected()) bike.OnEnterTrick(*this);
}

void TrickTrigger::ExitTrigger(TrackBike& bike) {
  if (bike.TrickSelected()) bike.OnExitTrick();
}

float CornerLeaningTrigger::GetLeanAngle(float progress) const {
  // The sign of maxLeanAngle is dropped: -30 at a share of 0.5 still leans +15 when rightwards.
  float side = direction == Direction::Rightwards ? 1.0f : -1.0f;
  return side * leaningOverPosition.Evaluate(progress) * std::abs(maxLeanAngle);
}

bool CornerLeaningTrigger::UpdateLeaning(float bike_x, float& leanAngle, float& progress) const {
  float start = TrackX(), apex = start + apexDistance, end = start + endDistance;
  leanAngle = 0;
  progress = 0;
  if (deformed) return false;
  if (bike_x >= end) {
    progress = 1;
    return false;
  }
  // Ahead of the corner the answer is true with no lean, because the corner isn't over yet.
  if (bike_x <= start) return true;
  // Each half of progress has its own length: with start 100, apex 110 and end 130, x = 120 gives
  // 0.5 + 0.5 * 0.5 = 0.75.
  progress =
      bike_x > apex ? 0.5f + 0.5f * InverseLerp(apex, end, bike_x) : 0.5f * InverseLerp(start, apex, bike_x);
  leanAngle = GetLeanAngle(progress);
  return true;
}

void BlockLandingArea::OnCreated() {
  if (auto* collider = object().Find<Collider>()) collider->SetEnabled(false);
}

}  // namespace game
