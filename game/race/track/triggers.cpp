/*
 * Holds what the triggers of a track do when the bike crosses them. Most pass the event on to the
 * TrackBike, some only under a condition such as a held control or a selected trick, and others
 * switch objects in the level. Corners are asked for their lean by position instead, and camera
 * turns have their durations worked out from the spline by CalculateParameters before a crossing
 * uses them.
 */
#include "game/race/track/triggers.h"

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/math/numbers.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

namespace game {
COMPONENT(GoalTrigger);
COMPONENT(KillTrigger);
COMPONENT(StartTrigger);
COMPONENT(ForceThrottleTrigger);
COMPONENT(ScrubTrigger);
COMPONENT(TrickTrigger);
COMPONENT(CornerLeaningTrigger);
COMPONENT(CameraTurnTrigger);
COMPONENT(CameraTarget);
COMPONENT(BlockLandingArea);
COMPONENT(ToggleObjectsTrigger);
COMPONENT(ToggleUITrigger);
COMPONENT(TutorialMidpointTrigger);
COMPONENT(TutorialSetFlagTrigger);
COMPONENT(TutorialSlowDownTrigger);
COMPONENT(CornerPoint);
COMPONENT(CornerApex);
COMPONENT(CornerEnd);

namespace {

// Undefined lets every crossing through, Pressed needs the control held, and any other mode needs
// it released.
bool Allows(TriggerInputMode mode, const TrackBike& bike) {
  return mode == TriggerInputMode::Undefined || (mode == TriggerInputMode::Pressed) == bike.ControlHeld();
}

}  // namespace

void TriggerBase::SetWorldSpaceOrigin(Vec3 position) {
  worldSpaceOrigin = position;
  worldSpaceOriginSet = true;
}

Vec3 TriggerBase::CenterOfVolume() const {
  const auto* collider = object().Find<Collider>();
  return collider ? collider->WorldBounds().Center() : object().Position();
}

Vec3 TriggerBase::ProjectToTrack() const {
  constexpr float kAboveEverything = 500;
  Vec3 center = CenterOfVolume();
  RaycastHit hit;
  if (Physics::Raycast({center.x, kAboveEverything, center.z}, {0, -1, 0}, Physics::kUnlimited,
                       Layers::Mask("Road|Obstacles"), &hit))
    return hit.point + Vec3{0, Physics::kContactOffset, 0};
  return {center.x, center.y, 0};
}

void TrickTrigger::EnterTrigger(TrackBike& bike) {
  // The selection is asked at the moment of crossing, here and again on leaving.
  if (bike.TrickSelected()) bike.OnEnterTrick(*this);
}

void TrickTrigger::ExitTrigger(TrackBike& bike) {
  if (bike.TrickSelected()) bike.OnExitTrick();
}

// The side comes from the direction alone, as the sign of maxLeanAngle is dropped. With -30, a
// curve value of 0.5 and a direction other than Rightwards, the result is -15.
float CornerLeaningTrigger::GetLeanAngle(float progress) const {
  float side = direction == Direction::Rightwards ? 1.0f : -1.0f;
  return side * leaningOverPosition.Evaluate(progress) * std::abs(maxLeanAngle);
}

// Returns true while the corner is still ahead or being ridden, and false once it is passed or if
// it is deformed. Before the start both results are 0; past the end the progress is 1 and the
// angle 0.
bool CornerLeaningTrigger::UpdateLeaning(float bike_x, float& leanAngle, float& progress) const {
  float start = TrackX(), apex = start + apexDistance, end = start + endDistance;
  leanAngle = 0;
  progress = 0;
  if (deformed) return false;
  if (bike_x >= end) {
    progress = 1;
    return false;
  }
  if (bike_x <= start) return true;
  // The apex counts as 0.5 wherever it lies, so each half has its own scale. With start 100, apex
  // 110 and end 130, x 105 gives 0.25 and x 120 gives 0.75.
  progress =
      bike_x > apex ? 0.5f + 0.5f * InverseLerp(apex, end, bike_x) : 0.5f * InverseLerp(start, apex, bike_x);
  leanAngle = GetLeanAngle(progress);
  return true;
}

void CameraTurnTrigger::EnterTrigger(TrackBike& bike) {
  float speed = InverseLerp(MIN_CROSSING_SPEED, MAX_CROSSING_SPEED, bike.Velocity().Length());
  // The durations are passed in reverse, so a faster bike gets a shorter turn.
  bike.TurnCamera(Lerp(durationMax, durationMin, speed), pullback, altitudeChange, angleOffset);
}

// Null if there is no such child. A child that lacks its CameraTarget gets one here, so asking can
// change the level.
Object* CameraTurnTrigger::TargetPoint() const {
  Object* target = object().Child(TARGETPOINT_NAME);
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
  // Without a target both parameters are equal, which leads to the default durations below.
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
  // Ordered by size, so a target that lies behind the trigger is measured too.
  float length = trackSpline.CalculateSegmentDistance(std::min(from, to), std::max(from, to), 200);
  // The fastest crossing gives the shortest time. On a stretch so long that both times reach the
  // cap, both are 20 and the speed no longer matters.
  durationMin = std::min(length / MAX_CROSSING_SPEED, kLongest);
  durationMax = std::min(length / MIN_CROSSING_SPEED, kLongest);
  if (durationMin > durationMax) durationMin = 0.9f * durationMax;
  Log::Info("CameraTurnTrigger", "Resolved camera values for (" + object().name + ") > Duration (" +
                                     std::to_string(durationMin) + "->" + std::to_string(durationMax) + ")");
}

CameraTurnTrigger* CameraTarget::Trigger() const {
  auto* trigger = object().FindInParents<CameraTurnTrigger>();
  if (!trigger) Log::Warning("CameraTarget", "No CameraTurnTrigger in CameraTarget hierarchy");
  return trigger;
}

void BlockLandingArea::OnCreated() {
  if (auto* collider = object().Find<Collider>()) collider->SetEnabled(false);
}

void ToggleObjectsTrigger::EnterTrigger(TrackBike& bike) {
  if (!Allows(inputMode, bike)) return;
  // Each object flips its own state, so of a pair with one shown and one hidden the two swap, and
  // a second crossing swaps them back. Objects that no longer exist are skipped.
  for (const Ref<Object>& toggled : ObjectsToToggle)
    if (toggled) toggled->SetActive(!toggled->activeSelf());
}

void ToggleUITrigger::EnterTrigger(TrackBike& bike) {
  if (Allows(inputMode, bike)) bike.ToggleInterface(toggleFeedback, togglePause, toggleControlButton);
}

void TutorialMidpointTrigger::EnterTrigger(TrackBike& bike) {
  bike.OnEnterTutorialMidpoint();
  // The midpoint is reported first, then the same crossing also counts as reaching the goal.
  if (tutorialFinish) bike.OnEnterGoal();
}

void TutorialSlowDownTrigger::ToggleObjects(bool active) {
  for (const Ref<Object>& hint : objectsToActivate)
    if (hint) hint->SetActive(active);
}

// hasTriggered_ stays set, so the hints don't come back at a later crossing.
void TutorialSlowDownTrigger::Disable() {
  ToggleObjects(false);
  SetEnabled(false);
}

void TutorialSlowDownTrigger::EnterTrigger(TrackBike& bike) {
  // Works once only. The bike is remembered for OnFrame, which measures how far away it has got.
  if (hasTriggered_) return;
  hasTriggered_ = true;
  bike_ = bike;
  if (slowDown) {
    bike.OnEnterSlowDownTrigger(*this);
    // Only the first hint follows the bike's height: a body at 2 with an offset of 1.5 puts it at
    // 3.5. It is moved before ToggleObjects shows it, so it doesn't appear at its old height.
    if (!objectsToActivate.empty() && objectsToActivate[0]) {
      Object& hint = *objectsToActivate[0];
      Vec3 position = hint.Position();
      hint.SetPosition({position.x, bike.BodyPosition().y + bikeYposOffset, position.z});
    }
  }
  ToggleObjects(true);
}

void TutorialSlowDownTrigger::OnFrame() {
  // Nothing is measured before the first crossing, when there is no bike yet, or once the bike is
  // gone.
  if (!hasTriggered_ || !disableAfterRange || !bike_) return;
  if (Distance(bike_->BodyPosition(), object().Position()) > disableRange) Disable();
}

}  // namespace game
