#include "game/presentation/bike/bike_visualization.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/render/renderer.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/bike/chassis.h"
#include "game/presentation/ragdoll/ragdoll_controller.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/presentation/rider/throttle_feedback_driver.h"
#include "game/race/game_camera.h"
#include "game/race/race_sounds.h"

namespace game {

COMPONENT(BikeVisualization);

namespace {

constexpr float kFullDrift = 45;       // degrees at which lean and tilt are complete
constexpr float kPushDownTime = 0.1f;  // seconds until a bike is pressed into a corner
constexpr float kPushDown = 0.1f;      // metres

Quat Turn(float degrees, Vec3 axis) { return Quat::AngleAxis(degrees, axis); }

// Heading of the track at x, from the road half a metre around it.
bool TrackHeading(Vec3 position, Quat& heading) {
  constexpr float kReach = 0.25f;
  SplineFollower::SplineReadout behind, ahead;
  SplineFollower::Instance()->Read(position - Vec3{kReach, 0, 0}, behind);
  SplineFollower::Instance()->Read(position + Vec3{kReach, 0, 0}, ahead);
  if (!behind.Valid() || !ahead.Valid()) return false;
  auto flat = [](Vec3 direction) { return Quat::Look(Vec3{direction.x, 0, direction.z}.Normalized()); };
  heading = Slerp(flat(behind.direction), flat(ahead.direction), 0.5f);
  return true;
}

}  // namespace

Object& BikeVisualization::Rig() const { return avatar->object(); }

void BikeVisualization::SetAvatarData(const AvatarAssembly* bike, const AvatarAssembly* rider,
                                      ClothingData::Gender gender, int skinTone) {
  if (gender == ClothingData::Gender::Undefined) gender = ClothingData::Gender::Male;
  if (bike) bikeAssembly_ = *bike;
  if (rider) riderAssembly_ = *rider;
  skinTone_ = skinTone;
  avatar->gender = gender;
  avatar->AssignAvatarAssembly(AvatarSet::SubsetType::Bike, bike, -1);
  avatar->AssignRiderAvatarAssembly(AvatarSet::GetGenderSubsetType(gender), rider, skinTone);
}

void BikeVisualization::Initialize(const BikeData* bike) {
  bikeData_ = bike;
  initialized_ = false;
  if (auto* chassis = object().Find<Chassis>()) chassis->SetVisualization(this);
  task_Stream();
}

Routine BikeVisualization::task_Stream() {
  avatar->StreamAll();
  if (UseFullVisualization()) {
    ragdoll_ = Object::Instantiate("avatars/ragdoll").Find<RagdollController>();
    ragdoll_->gender = avatar->gender;
    ragdoll_->skinTone = skinTone_;
    ragdoll_->StreamContent(bikeAssembly_, riderAssembly_);
  }
  auto streamed = [this] { return !avatar->IsStreaming() && (!ragdoll_ || ragdoll_->Initialized()); };
  co_await Until(streamed);
  for (Renderer* renderer : avatar->Renderers()) renderers_.push_back(renderer);
  OnStreamed();
  rider_ = object().FindInChildren<RiderAnimations>(true);
  if (rider_) rider_->Initialize(avatar->gender, UseFullVisualization());
  if (auto* throttle = object().FindInChildren<ThrottleFeedbackDriver>(true)) {
    throttle->SetGender(avatar->gender);
    throttle->SetActive(UseFullVisualization());
  }
  initialized_ = true;
}

void BikeVisualization::OnDestroyed() {
  if (ragdoll_) ragdoll_->object().Destroy();
}

// The limp copy takes over where the rider was.
void BikeVisualization::LaunchRagdoll(float speed) {
  isCrashed_ = true;
  if (!ragdoll_) return;
  SetHidden(true);
  ragdoll_->GetAvatarSet()->CopyPose(*avatar);
  ragdoll_->SetHidden(false);
  GameCamera* camera = GameCamera::Instance();
  ragdoll_->Launch(Forward() * speed, camera ? camera->Driver() : nullptr, UseFullVisualization());
}

void BikeVisualization::EndRagdoll() {
  isCrashed_ = false;
  if (!ragdoll_) return;
  SetHidden(false);
  ragdoll_->SetHidden(true);
}

void BikeVisualization::SetHidden(bool hidden) {
  for (const Ref<Renderer>& renderer : renderers_)
    if (renderer) renderer->SetEnabled(!hidden);
}

void BikeVisualization::SetRiderVisible(bool visible) {
  for (Renderer* renderer : avatar->RiderRenderers())
    renderer->shadows = visible ? ShadowCasting::On : ShadowCasting::ShadowsOnly;
}

Object* BikeVisualization::Head() { return rider_ ? rider_->Head() : nullptr; }

void BikeVisualization::OnLand(float verticalSpeed) {
  if (!UseFullVisualization()) return;
  const char* thud = verticalSpeed > 7      ? "impact/landing_heavy"
                     : verticalSpeed > 4.5f ? "impact/landing_medium"
                                            : "impact/landing_light";
  if (verticalSpeed > 2) RaceSounds::Play(thud);
}

void BikeVisualization::UpdateVisualization(const BikeSnapshot& snapshot) {
  SplineFollower::SplineReadout road;
  if (SplineFollower::Instance()) SplineFollower::Instance()->Read(snapshot.physicsPosition, road);
  if (road.Valid()) {
    float speed = snapshot.linearVelocity.Length();
    leanAmount_ = InverseLerp(leanMinSpeed, leanMaxSpeed, speed) *
                  std::min(std::abs(driftAmount_) / kFullDrift, 1.0f) * road.tilt;
    object().SetPosition(Place(snapshot, road));
    Rig().SetRotation(Orientation(snapshot, road) * Wobble(snapshot) * Turn(90, Vec3::Up()) *
                      Scrub(snapshot));
    // A dead bike has been stopped already: the speed of the frame before is what throws the rider.
    if (snapshot.isCrashed && !isCrashed_)
      LaunchRagdoll(std::max(speed, lastUpdateData_.linearVelocity.Length()));
    if (!snapshot.isCrashed && isCrashed_) EndRagdoll();
  }
  lastUpdateData_ = snapshot;
  lastUpdateData_.leanAmount = 0.5f * leanAmount_;  // what the rider's body follows
  if (!rider_ || !SplineFollower::Instance()) return;
  SplineFollower::SplineReadout ahead;
  SplineFollower::Instance()->Read(snapshot.physicsPosition + rider_->lookTargetOffsetForward, ahead);
  rider_->SetUpdateData(lastUpdateData_, road, ahead);
}

Vec3 BikeVisualization::Place(const BikeSnapshot& snapshot, const SplineFollower::SplineReadout& road) {
  Vec3 position{road.point.x, snapshot.physicsPosition.y, road.point.z};
  Vec3 right = Cross(Vec3::Up(), road.direction);
  float change = snapshot.cornerPenaltyThreshold > 0 ? Time::delta : -Time::delta;
  pushDownTimer_ = std::clamp(pushDownTimer_ + change, 0.0f, kPushDownTime);
  position += Cross(road.direction, right) * (-kPushDown * pushDownTimer_ / kPushDownTime);
  if (std::abs(snapshot.horizontalOffset) > 0.01f) position += right * (snapshot.horizontalOffset * 0.5f);
  return position;
}

// With the nose along x, as in the simulation.
Quat BikeVisualization::Orientation(const BikeSnapshot& snapshot, const SplineFollower::SplineReadout&) {
  float drift = std::min(std::abs(driftAmount_) / kFullDrift, 1.0f);
  Quat pitch = Turn(snapshot.physicsOrientation.EulerAngles().z, Vec3::Forward());
  if (UseFullVisualization() && std::abs(driftAmount_) > 0.1f)
    pitch = pitch * Turn(-10 * drift, Vec3::Forward());
  Quat lean = Turn(-leanAmount_, Vec3::Right());

  float target = -snapshot.driftAmount, gap = target - driftAmount_;
  driftAmount_ = std::abs(gap) > 3 ? driftAmount_ + gap * 0.3f : target;
  Quat yaw = Turn(0.76f * driftAmount_, Vec3::Up());

  Quat heading;
  if (!TrackHeading(snapshot.physicsPosition, heading)) return pitch * lean * yaw;
  return Turn(-90, Vec3::Up()) * heading * pitch * lean * yaw;
}

Quat BikeVisualization::Wobble(const BikeSnapshot& snapshot) {
  if (snapshot.triggerOvershootPenalty) {
    overshootTimer_ = overshootFeedback.duration;
    overshootDirection_ = snapshot.driftAmount >= 0 ? -1 : 1;
  }
  if (overshootTimer_ <= 0.01f) return {};
  float progress = 1 - Clamp01(overshootTimer_ / overshootFeedback.duration);
  overshootTimer_ -= Time::delta;
  return Turn(
      overshootFeedback.curve.Evaluate(progress) * overshootFeedback.maxAngleDeviation * overshootDirection_,
      Vec3::Up());
}

// Laid flat over the lip and straight again before the landing; whatever is left of it eases out.
Quat BikeVisualization::Scrub(const BikeSnapshot& snapshot) {
  if (float progress = snapshot.scrubProgress; progress > 0.01f) {
    float amplitude = Lerp(scrubConfig.minOverallAmplitude, scrubConfig.maxOverallAmplitude,
                           scrubConfig.amplitudeCurve.Evaluate(snapshot.scrubAmplitude));
    scrubAxes_ = Vec3{scrubConfig.rollCurve.Evaluate(progress) * scrubConfig.rollMultiplier,
                      scrubConfig.yawCurve.Evaluate(progress) * scrubConfig.yawMultiplier,
                      scrubConfig.pitchCurve.Evaluate(progress) * scrubConfig.pitchMultiplier} *
                 amplitude;
  }
  auto ease = [](float& angle, float& velocity) {
    float time = std::min(std::abs(angle) / 90, 1.0f) * 0.5f;
    angle = std::abs(angle) > 0.01f ? SmoothDamp(angle, 0.0f, velocity, time, Time::delta) : 0;
  };
  ease(scrubAxes_.x, scrubAxisVelocities_.x);
  ease(scrubAxes_.y, scrubAxisVelocities_.y);
  ease(scrubAxes_.z, scrubAxisVelocities_.z);
  return Turn(scrubAxes_.y, Vec3::Up()) * Turn(scrubAxes_.x, Vec3::Forward()) *
         Turn(scrubAxes_.z, Vec3::Right());
}

}  // namespace game
