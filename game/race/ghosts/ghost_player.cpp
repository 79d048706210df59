/*
 * Plays a recorded ride back as a moving bike. Each physics step samples the keyframes at the
 * ride's own clock and keeps the state before in last_; each frame draws a state smoothed between
 * last_ and current_, as frames and steps don't coincide. Initialize has to come first because it
 * fills the keyframes, and nothing moves until Launch sets the clock to zero. Past the last
 * keyframe the bike coasts on for a moment and then stops.
 */
#include "game/race/ghosts/ghost_player.h"

#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/data/races/ghosts.h"
#include "game/race/ghosts/opponent_look.h"

namespace game {

COMPONENT(GhostPlayer);

namespace {

constexpr float kCoastAfterFinish = 1;  // seconds

}  // namespace

void GhostPlayer::Initialize(GhostData ghost, std::shared_ptr<const OpponentData> opponent) {
  keyframes_ = std::move(ghost.keyframes);
  fps_ = ghost.fps;
  score_ = ghost.score;
  opponent_ = std::move(opponent);
  // Needs at least one keyframe, as front() is undefined on an empty vector.
  current_ = last_ = keyframes_.front();
  // Without a template visual_ stays null. The ride is still sampled and can be ranked, and
  // Initialized() reports true, so nobody waits for a bike that won't come.
  if (!Resources::Find(visualTemplate + ".xml")) return;
  visual_ = Object::Instantiate(visualTemplate, &object()).Find<BikeVisual>();
  if (visual_) DressVisual();
}

void GhostPlayer::DressVisual() {
  OpponentLook look = OpponentLook::Of(*opponent_);
  visual_->SetAvatarData(look.bikeParts, &look.clothes, look.gender, look.skinTone);
  visual_->Initialize();
  visual_->InitializeEngineSimulation(look.bike);
}

void GhostPlayer::Launch() {
  running_ = true;
  finished_ = false;
  timer_ = 0;
  finishTimer_ = 0;
  SetHidden(false);
}

void GhostPlayer::SetHidden(bool hidden) {
  if (visual_) visual_->SetHidden(hidden);
}

void GhostPlayer::OnPhysicsStep() {
  if (!running_) return;
  last_ = current_;
  // At 10 keyframes a second, a timer of 1.25 gives place 12.5: halfway between keyframes 12 and
  // 13.
  double place = timer_ * fps_;
  auto frame = static_cast<size_t>(place);
  if (frame + 1 < keyframes_.size()) {
    current_ = BlendKeyframes(keyframes_[frame], keyframes_[frame + 1],
                              static_cast<float>(place - std::floor(place)));
  } else if (!finished_) {
    // The first step past the last pair lands exactly on the last keyframe; coasting begins one
    // step later, with that keyframe's velocity.
    current_ = keyframes_.back();
    finished_ = true;
  } else {
    Extrapolate(current_, current_.linearVelocity);
    finishTimer_ += Time::fixedStep;
    if (finishTimer_ > kCoastAfterFinish) running_ = false;
  }
  timer_ += Time::fixedStep;
}

void GhostPlayer::OnFrame() {
  if (!running_ || !visual_) return;
  visual_->UpdateVisualization(current_.SmoothedFrom(last_, Time::stepFraction));
  if (finished_) visual_->FinishRace();
}

void GhostPlayer::Extrapolate(BikeSnapshot& snapshot, Vec3 velocity) {
  snapshot.physicsPosition += velocity * Time::fixedStep;
}

float GhostPlayer::Mix_Progress(float a, float b, float t) {
  if (Approximately(a, b)) return a;
  if (a <= b) return Lerp(a, b, t);
  // A smaller b means a new run has begun. From 0.8 to 0.1, t = 0.25 gives 0.9, and from t = 0.5
  // on it is 0.
  return t >= 0.5f ? 0 : Lerp(a, 1, 2 * t);  // the old one runs out first
}

BikeSnapshot GhostPlayer::BlendKeyframes(const BikeSnapshot& a, const BikeSnapshot& b, float t) {
  // Flags and other states that have no middle come from the nearer keyframe.
  const BikeSnapshot& nearer = t >= 0.5f ? b : a;
  BikeSnapshot s;
  s.physicsPosition = Lerp(a.physicsPosition, b.physicsPosition, t);
  s.physicsOrientation = SlerpUnclamped(a.physicsOrientation, b.physicsOrientation, t);
  s.linearVelocity = Lerp(a.linearVelocity, b.linearVelocity, t);
  s.frontWheelAirborne = nearer.frontWheelAirborne;
  s.frontWheelAltitude = Lerp(a.frontWheelAltitude, b.frontWheelAltitude, t);
  s.frontWheelMapForward = Lerp(a.frontWheelMapForward, b.frontWheelMapForward, t);
  s.rearWheelAirborne = nearer.rearWheelAirborne;
  s.rearWheelAltitude = Lerp(a.rearWheelAltitude, b.rearWheelAltitude, t);
  s.rearWheelMapForward = Lerp(a.rearWheelMapForward, b.rearWheelMapForward, t);
  s.leanAmount = Lerp(a.leanAmount, b.leanAmount, t);
  s.scrubEngaged = nearer.scrubEngaged;
  s.scrubProgress = Mix_Progress(a.scrubProgress, b.scrubProgress, t);
  s.scrubAmplitude = Lerp(a.scrubAmplitude, b.scrubAmplitude, t);
  s.horizontalOffset = Lerp(a.horizontalOffset, b.horizontalOffset, t);
  s.idle = nearer.idle;
  s.throttleEngaged = nearer.throttleEngaged;
  s.cornerBoostable = nearer.cornerBoostable;
  s.cornerPenaltyThreshold = Lerp(a.cornerPenaltyThreshold, b.cornerPenaltyThreshold, t);
  s.driftAmount = Lerp(a.driftAmount, b.driftAmount, t);
  s.airControlEngaged = nearer.airControlEngaged;
  s.rhythmSection = nearer.rhythmSection;
  s.land = nearer.land;
  s.trick = nearer.trick;
  // The crash flag changes only in the last tenth of the interval, not in its middle like the
  // other flags.
  s.isCrashed = t >= 0.9f ? b.isCrashed : a.isCrashed;
  return s;
}

}  // namespace game
