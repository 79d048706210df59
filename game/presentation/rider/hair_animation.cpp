/*
 * Moves a hair blend between its neutral and raised weights by the speed of the bike.
 * HairAnimation checks the speed each frame and starts a timed transition when the threshold is
 * crossed. HairAnimationActivator serves riders without such a speed: it waits until the avatar
 * has streamed, then raises all hair below its object, and does so again after each new streaming.
 */
#include "game/presentation/rider/hair_animation.h"

#include "engine/core/object.h"
#include "engine/core/time.h"
#include "game/race/bike/bike_visual.h"

namespace game {

COMPONENT(HairAnimation);
COMPONENT(HairAnimationActivator);

void HairAnimation::OnStarted() {
  if (!skinnedMesh) skinnedMesh = object().Find<SkinnedMeshRenderer>();
  visualization_ = object().FindInParents<BikeVisual>();
  state_ = HairAnimationStates::Neutral;
  TransitionToNeutral();
}

void HairAnimation::OnFrame() {
  if (inMainMenu) return SetWeight(neutralWeight);
  // Without a bike among the parents the speed never changes the state, so a transition started
  // from outside keeps its result.
  if (!visualization_) return;
  float speed = visualization_->LastUpdateData().linearVelocity.Length();
  if (state_ == HairAnimationStates::Neutral && speed > upSpeedThreshold) {
    TransitionToUp();
    state_ = HairAnimationStates::Up;
  } else if (state_ == HairAnimationStates::Up && speed < upSpeedThreshold) {
    TransitionToNeutral();
    state_ = HairAnimationStates::Neutral;
  }
}

void HairAnimation::TransitionToUp() {
  // Two transitions at once would both write the same blend, so the running one ends first.
  StopRoutines();
  task_Transition(true, transitionDuration);
}

void HairAnimation::TransitionToNeutral() {
  StopRoutines();
  task_Transition(false, transitionDuration);
}

Routine HairAnimation::task_Transition(bool up, float duration) {
  // Starting from the present weight lets an interrupted transition turn back without a jump. From
  // 50 to 100 in 0.5 seconds, the weight is 75 after 0.25.
  float start = Weight();
  for (float t = 0; t < duration;) {
    co_await EndOfFrame();
    t += Time::delta;
    SetWeight(Lerp(start, up ? upWeight : neutralWeight, t / duration));
  }
}

float HairAnimation::Weight() const {
  // A negative index turns into a huge number here and so fails the range check below.
  auto blend = static_cast<size_t>(index);
  return skinnedMesh && blend < skinnedMesh->blendWeights.size() ? skinnedMesh->blendWeights[blend] * 100 : 0;
}

void HairAnimation::SetWeight(float weight) {
  auto blend = static_cast<size_t>(index);
  if (skinnedMesh && blend < skinnedMesh->blendWeights.size())
    skinnedMesh->blendWeights[blend] = weight / 100;
}

Routine HairAnimationActivator::WaitForStreaming() {
  // Keeps OnFrame from starting a second wait while this one runs.
  waiting_ = true;
  do {
    co_await EndOfFrame();
  } while (avatarSet && avatarSet->IsStreaming());
  // New hair settles to its neutral shape when it starts, which would undo this.
  co_await NextFrame();
  for (HairAnimation* hair : object().FindAllInChildren<HairAnimation>()) {
    hair->upWeight = upWeight;
    hair->TransitionToUp();
  }
  waiting_ = false;
}

void HairAnimationActivator::OnFrame() {
  if (!waiting_ && avatarSet && avatarSet->IsStreaming()) WaitForStreaming();
}

}  // namespace game
