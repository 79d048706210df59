/*
 * Places the listener late in each frame, either at followTarget or, while a move runs, between
 * its old place and the new target. Place sets both the object's pose and the AudioListener's, so
 * the two stay equal.
 */
#include "game/audio/global_audio_listener.h"

#include "engine/audio/audio_source.h"
#include "engine/core/time.h"

namespace game {

COMPONENT(GlobalAudioListener);

ReverbFilter* GlobalAudioListener::ReverbFilter() {
  return instance_ ? instance_->object().Find<engine::ReverbFilter>() : nullptr;
}

void GlobalAudioListener::OnLateFrame() {
  if (!listenerRelocateTask_.Running()) Follow();
}

void GlobalAudioListener::Follow() {
  Place(followTarget ? followTarget->Position() : Vec3{}, followTarget ? followTarget->Rotation() : Quat{});
}

void GlobalAudioListener::Place(Vec3 position, Quat rotation) {
  object().SetPose(position, rotation);
  AudioListener::position = position;
  AudioListener::rotation = rotation;
}

void GlobalAudioListener::MoveTo(Object* where, float duration) {
  constexpr float kShortestMove = 0.1f;  // seconds
  // A move still under way would go on placing the listener and set its own target at the end.
  if (instance_) instance_->listenerRelocateTask_.Stop();
  if (!instance_ || !followTarget || duration < kShortestMove) {
    followTarget = where;
    return;
  }
  instance_->listenerRelocateTask_ = instance_->task_Relocate(where, duration);
}

Routine GlobalAudioListener::task_Relocate(Ref<Object> where, float duration) {
  Vec3 startPosition = object().Position();
  Quat startRotation = object().Rotation();
  for (float timer = 0; timer < duration; timer += Time::unscaledDelta) {
    co_await EndOfFrame();
    // The target may vanish during the move; the listener then ends up at the origin.
    if (!where) break;
    float share = Clamp01(repositionCurve.Evaluate(timer / duration));
    Place(Lerp(startPosition, where->Position(), share), Slerp(startRotation, where->Rotation(), share));
  }
  // The last step of the loop lies short of the full duration, so Follow closes the remaining gap,
  // and OnLateFrame takes over from here.
  followTarget = where;
  Follow();
}

}  // namespace game
