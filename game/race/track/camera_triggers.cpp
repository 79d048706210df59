/*
 * Turns the race camera when a bike enters a trigger, in a time that depends on the bike's speed.
 * That time lies between two durations, which are either set as fields or worked out by
 * CalculateParameters from the track between the trigger and a child object that marks the end of
 * the turn.
 */
#include "game/race/track/camera_triggers.h"

#include "engine/core/log.h"
#include "engine/math/numbers.h"

namespace game {

COMPONENT(CameraTurnTrigger);
COMPONENT(CameraTarget);

void CameraTurnTrigger::EnterTrigger(TrackBike& bike) {
  // The long duration belongs to the low speed: at 12.5 metres a second, halfway between 5 and 20,
  // the default durations give 1.5 seconds.
  float speed = InverseLerp(MIN_CROSSING_SPEED, MAX_CROSSING_SPEED, bike.Velocity().Length());
  bike.TurnCamera(Lerp(durationMax, durationMin, speed), pullback, altitudeChange, angleOffset);
}

Object* CameraTurnTrigger::TargetPoint() const {
  Object* target = object().Child(TARGETPOINT_NAME);
  // Looking the target up also completes it, so a child that was made by hand gets its component
  // here. Without such a child the result is null.
  if (target && !target->Find<CameraTarget>()) target->Add<CameraTarget>();
  return target;
}

void CameraTurnTrigger::AddTargetPoint() {
  if (TargetPoint()) {
    Log::Warning("CameraTurnTrigger", "Target Point object already exists");
    return;
  }
  Object& target = Object::Make(TARGETPOINT_NAME, &object());
  target.SetLocalPosition({DEFAULT_TARGETPOINT_DISTANCE, 0, 0});
  target.Add<CameraTarget>();
}

void CameraTurnTrigger::CalculateParameters(const QBSpline& trackSpline) {
  const Object* target = TargetPoint();
  float from = trackSpline.GetNearestPointOnSpline(object().Position(), 100);
  // Without a target both places are equal, which leads to the default duration below.
  float to = target ? trackSpline.GetNearestPointOnSpline(target->Position(), 100) : from;
  if (Approximately(from, to)) {
    Log::Warning(
        "CameraTurnTrigger",
        "Trigger and target point are at nearly same position. Resorting to default lookahead and duration "
        "values");
    durationMin = durationMax = 1;
    return;
  }
  constexpr float kLongest = 20;  // seconds
  // The target may lie before or behind the trigger on the spline, so the two are put in order
  // first.
  float length = trackSpline.CalculateSegmentDistance(std::min(from, to), std::max(from, to), 200);
  durationMin = std::min(length / MAX_CROSSING_SPEED, kLongest);
  // 60 metres give 3 to 12 seconds. The cap holds the slow duration from 100 metres on and both
  // from 400.
  durationMax = std::min(length / MIN_CROSSING_SPEED, kLongest);
  if (durationMin > durationMax) durationMin = 0.9f * durationMax;
  Log::Info("CameraTurnTrigger", "Resolved camera values for (" + object().name + ") > Duration (" +
                                     std::to_string(durationMin) + "->" + std::to_string(durationMax) + ")");
}

CameraTurnTrigger* CameraTarget::Trigger() const {
  // The target is made as a child of its trigger, so the search goes upwards; callers must expect
  // null.
  auto* trigger = object().FindInParents<CameraTurnTrigger>();
  if (!trigger) Log::Warning("CameraTarget", "No CameraTurnTrigger in CameraTarget hierarchy");
  return trigger;
}

}  // namespace game
