/*
 * Lets places on a lesson's track act on the ride when a bike enters them: they switch objects or
 * parts of the interface, report the midpoint or slow time down with a hint. The slow-down trigger
 * is the one that keeps a state: it remembers the bike after it has fired and watches its distance
 * on each frame.
 */
#include "game/race/track/lesson_triggers.h"

namespace game {

COMPONENT(ToggleObjectsTrigger);
COMPONENT(ToggleUITrigger);
COMPONENT(TutorialMidpointTrigger);
COMPONENT(TutorialSetFlagTrigger);
COMPONENT(TutorialSlowDownTrigger);

namespace {

bool Allows(TriggerInputMode mode, const TrackBike& bike) {
  // Pressed wants the finger down and NotPressed wants it up: in that case both comparisons are
  // false, and so equal.
  return mode == TriggerInputMode::Undefined || (mode == TriggerInputMode::Pressed) == bike.FingerDown();
}

}  // namespace

void ToggleObjectsTrigger::EnterTrigger(TrackBike& bike) {
  if (!Allows(inputMode, bike)) return;
  // Each object is flipped for itself, so a list with one shown and one hidden object swaps the
  // two.
  for (const Ref<Object>& toggled : ObjectsToToggle)
    if (toggled) toggled->SetActive(!toggled->activeSelf());
}

void ToggleUITrigger::EnterTrigger(TrackBike& bike) {
  if (Allows(inputMode, bike)) bike.ToggleInterface(toggleFeedback, togglePause, toggleControlButton);
}

void TutorialMidpointTrigger::EnterTrigger(TrackBike& bike) {
  bike.OnEnterTutorialMidpoint();
  // The midpoint is reported before the goal, also on the last stretch.
  if (tutorialFinish) bike.OnEnterGoal();
}

void TutorialSlowDownTrigger::ToggleObjects(bool active) {
  for (const Ref<Object>& hint : objectsToActivate)
    if (hint) hint->SetActive(active);
}

void TutorialSlowDownTrigger::Disable() {
  ToggleObjects(false);
  // hasTriggered_ stays set, so a trigger that has fired doesn't fire again.
  SetEnabled(false);
}

// Who does it already needs no advice.
bool TutorialSlowDownTrigger::IsFollowed(const TrackBike& bike) const {
  // The other modes, such as DoubleTap, never count as followed, so their hints appear whatever
  // the finger does.
  return (fingerMode == FingerMode::Up && !bike.FingerDown()) ||
         (fingerMode == FingerMode::Down && bike.FingerDown());
}

void TutorialSlowDownTrigger::EnterTrigger(TrackBike& bike) {
  // A rider who follows already leaves hasTriggered_ unset, so a later entry can still fire.
  if (hasTriggered_ || IsFollowed(bike)) return;
  hasTriggered_ = true;
  bike_ = bike;
  if (slowDown) {
    bike.OnEnterSlowDownTrigger(*this);
    if (!objectsToActivate.empty() && objectsToActivate[0]) {
      Object& hint = *objectsToActivate[0];
      // Only the height follows the bike: at a height of 2 the hint goes to 8.5. It is moved
      // before it is shown below.
      Vec3 position = hint.Position();
      hint.SetPosition({position.x, bike.BodyPosition().y + bikeYposOffset, position.z});
    }
  }
  ToggleObjects(true);
}

void TutorialSlowDownTrigger::OnFrame() {
  if (!hasTriggered_ || !disableAfterRange || !bike_) return;
  // Measured from the trigger itself and not from the hint.
  if (Distance(bike_->BodyPosition(), object().Position()) > disableRange) Disable();
}

}  // namespace game
