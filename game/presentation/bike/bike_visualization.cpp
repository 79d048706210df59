/*
 * Builds the bike and rider from prefabs, waits in a routine until their parts are there, and then
 * turns each snapshot of the simulation into a position and a rotation on the road. SetAvatarData
 * comes before Initialize, which passes the looks on to the avatar and the ragdoll. In a crash the
 * bike is hidden and the ragdoll takes over its pose, until a snapshot is no longer crashed. Lean,
 * drift, wobble and scrub are carried from frame to frame, so the order of the steps within an
 * update matters.
 */
#include "game/presentation/bike/bike_visualization.h"

#include "engine/core/frame_pace.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/presentation/bike/angles_resolver.h"
#include "game/presentation/bike/chassis.h"
#include "game/presentation/bike/engine_simulation.h"
#include "game/presentation/bike/race_detail.h"
#include "game/presentation/bike/wheel_marks.h"
#include "game/presentation/ragdoll/ragdoll_controller.h"
#include "game/presentation/rider/rider_animations.h"
#include "game/presentation/sound/bike_audio.h"
#include "game/race/camera/game_camera.h"

// How the bike and its rider come to be and where they are. What goes on around them is in
// bike_visualization_effects.cpp.
namespace game {

COMPONENT(BikeVisualization);

namespace {

constexpr float kFullDrift = 45;       // degrees at which lean and tilt are complete
constexpr float kPushDownTime = 0.1f;  // seconds until a bike is pressed into a corner
constexpr float kPushDown = 0.1f;      // metres
constexpr float kFastestThrow = 9;     // m/s; a wreck stays in sight of the camera, which has stopped

Quat Turn(float degrees, Vec3 axis) { return Quat::AngleAxis(degrees, axis); }

}  // namespace

void BikeVisualization::SetAvatarData(const AvatarAssembly* bike, const AvatarAssembly* rider,
                                      ClothingData::Gender gender, int skinTone) {
  // What is missing stays empty: the race waits for this visual, and must not wait for ever.
  bikeAssembly_ = bike ? *bike : AvatarAssembly{};
  riderAssembly_ = rider ? *rider : AvatarAssembly{};
  gender_ = gender == ClothingData::Gender::Undefined ? ClothingData::Gender::Male : gender;
  skinTone_ = skinTone;
}

void BikeVisualization::Initialize() {
  initialized_ = false;
  Object& model = Object::Instantiate(visualizationPrefab, &object());
  model.SetLocalRotation(Turn(90, Vec3::Up()));
  avatar_ = model.Find<AvatarSet>();
  riderAnimations_ = model.FindInChildren<RiderAnimations>();
  // Made without a parent, so it doesn't go away with this object; OnDestroyed sees to that.
  ragdollController_ = Object::Instantiate(ragdollControllerPrefab).Find<RagdollController>();
  chassis_ = model.FindInChildren<Chassis>();
  if (chassis_) chassis_->SetVisualization(this);
  FindEffects();
  // Last, because the routine uses the avatar, the animations and the ragdoll found above.
  task_Stream();
}

void BikeVisualization::InitializeEngineSimulation(const BikeData* bike) {
  if (auto* engine = object().FindInChildren<EngineSimulation>()) engine->Initialize(*this, bike);
}

Routine BikeVisualization::task_Stream() {
  avatar_->AssignAvatarAssembly(AvatarSubsetType::Bike, &bikeAssembly_, -1);
  avatar_->DressRider(gender_, riderAssembly_, skinTone_);
  avatar_->StreamAll();
  ragdollController_->gender = gender_;
  ragdollController_->skinTone = skinTone_;
  ragdollController_->StreamContent(bikeAssembly_, riderAssembly_);
  while (avatar_->IsStreaming() || !ragdollController_->Initialized()) co_await NextFrame();

  riderAnimations_->Initialize(gender_, UseFullVisualization());
  initialized_ = true;
  // Collected after the wait, when all parts have their renderers; SetHidden works on this list.
  for (Renderer* renderer : avatar_->Renderers()) renderers_.push_back(renderer);
  ChooseDetail(*avatar_, UseFullVisualization());
  StartEffects();
  OnStreamed();
}

void BikeVisualization::OnDestroyed() {
  if (ragdollController_) ragdollController_->object().Destroy();
}

Object& BikeVisualization::RigTransform() const { return *riderAnimations_->rigTransform; }

std::vector<Renderer*> BikeVisualization::RiderRenderers() const {
  return avatar_ ? avatar_->RiderRenderers() : std::vector<Renderer*>{};
}

void BikeVisualization::SetHidden(bool hidden) {
  for (const Ref<Renderer>& renderer : renderers_)
    if (renderer) renderer->SetEnabled(!hidden);
  if (contactShadow_) contactShadow_->SetEnabled(!hidden);
}

void BikeVisualization::SetRiderVisible(bool visible) {
  // The rider keeps casting a shadow while out of sight. Using the shadow mode leaves the enabled
  // flag to SetHidden, so that the two don't undo each other.
  for (Renderer* renderer : RiderRenderers())
    renderer->shadows = visible ? ShadowCasting::On : ShadowCasting::ShadowsOnly;
}

void BikeVisualization::OnLand(float landingVelocity) {
  if (UseFullVisualization() && bikeAudio_) bikeAudio_->impactSounds->PlayLandingSound(landingVelocity);
}

void BikeVisualization::UpdateVisualization(const UpdateData& snapshot) {
  if (!riderAnimations_) return;  // the owner may ask before Initialize
  SplineFollower::SplineReadout road, ahead;
  if (const SplineFollower* track = SplineFollower::Instance()) {
    track->Read(snapshot.physicsPosition, road);
    track->Read(snapshot.physicsPosition + riderAnimations_->lookTargetOffsetForward, ahead);
  }
  // Without a road the bike stays where it was, but animations and effects are still fed.
  if (road.Valid()) Place(snapshot, road);
  // Stored after Place, which needs the previous snapshot's speed to throw a crashed bike.
  lastUpdateData_ = snapshot;
  lastUpdateData_.leanAmount = 0.5f * leanAmount_;  // what the rider's body follows
  riderAnimations_->SetUpdateData(lastUpdateData_, road, ahead);
  FeedEffects();
}

void BikeVisualization::Place(const UpdateData& snapshot, const SplineFollower::SplineReadout& road) {
  // Uses the drift of the previous frame, as Orientation moves it on later. With the default
  // speeds, 10 m/s gives 0.5 and a drift of 22.5 degrees another 0.5, so a road tilted by 20
  // degrees leans the bike by 5.
  leanAmount_ = InverseLerp(leanMinSpeed, leanMaxSpeed, snapshot.linearVelocity.Length()) *
                std::min(std::abs(driftAmount_) / kFullDrift, 1.0f) * road.tilt;
  lastRoadForward_ = road.direction;
  if (!object().activeSelf()) object().SetActive(true);
  if (snapshot.isCrashed && !isCrashed_) {
    // A dead bike has been stopped already. It is thrown as it was last seen, with the speed it had then.
    Vec3 velocity = lastUpdateData_.linearVelocity;
    // Called before the bike is moved below, so that the ragdoll copies the pose of the last
    // frame. A speed of 12 is cut to 9 in the same direction.
    LaunchRagdoll(velocity.Normalized() * std::min(velocity.Length(), kFastestThrow), IsLocalPlayer());
  }
  if (!snapshot.isCrashed && isCrashed_) EndRagdoll();
  object().SetPosition(Position(snapshot, road));
  // Read from the right: the scrub turns the rig about its own axes, where z is the nose, and the
  // quarter turn then brings the nose to x, as Orientation and Wobble expect.
  RigTransform().SetRotation(Orientation(snapshot) * Wobble(snapshot) * Turn(90, Vec3::Up()) *
                             Scrub(snapshot));
}

Vec3 BikeVisualization::Position(const UpdateData& snapshot, const SplineFollower::SplineReadout& road) {
  // The road gives the place on the ground, the simulation the height.
  Vec3 position{road.point.x, snapshot.physicsPosition.y, road.point.z};
  Vec3 right = Cross(Vec3::Up(), road.direction);
  float change = snapshot.cornerPenaltyThreshold != 0 ? Time::delta : -Time::delta;
  // The timer runs up while there is a corner penalty threshold and down again without one. At
  // 0.05 seconds the bike is pressed down by half of kPushDown, 5 centimetres, at right angles to
  // the road.
  pushdownTimer_ = std::clamp(pushdownTimer_ + change, 0.0f, kPushDownTime);
  if (float pressed = pushdownTimer_ / kPushDownTime; pressed > 0.01f)
    position += Cross(road.direction, right) * (-kPushDown * pressed);
  if (std::abs(snapshot.horizontalOffset) > 0.01f) position += right * (snapshot.horizontalOffset * 0.5f);
  return position;
}

// With the nose along x, as in the simulation.
Quat BikeVisualization::Orientation(const UpdateData& snapshot) {
  Quat pitch = Turn(snapshot.physicsOrientation.EulerAngles().z, Vec3::Forward());
  if (UseFullVisualization() && std::abs(driftAmount_) > 0.1f)
    pitch = pitch * Turn(-10 * std::min(std::abs(driftAmount_) / kFullDrift, 1.0f), Vec3::Forward());
  // The nose is x here, so a turn about Right is a roll.
  Quat lean = Turn(-leanAmount_, Vec3::Right());

  float target = -snapshot.driftAmount, gap = target - driftAmount_;
  // A gap of more than 3 degrees is closed by a share each frame; a smaller one at once, so that
  // the drift does arrive.
  driftAmount_ = std::abs(gap) > 3 ? driftAmount_ + gap * FramePace::Eased(0.3f) : target;
  Quat yaw = Turn(0.76f * driftAmount_, Vec3::Up());

  Quat heading;
  if (!AnglesResolver::DerivateTrackSpline(snapshot.physicsPosition, 0.5f, heading))
    return pitch * lean * yaw;
  // The heading turns z towards the road, but the nose is x. The -90 makes up for it: a road along
  // x gives no turn at all, just like the line above.
  return Turn(-90, Vec3::Up()) * heading * pitch * lean * yaw;
}

Quat BikeVisualization::Wobble(const UpdateData& snapshot) {
  if (snapshot.triggerOvershootPenalty) {
    overshootPenaltyTimer_ = overshootFeedback.duration;
    // The opposite sign of the snapshot's drift, which is the sign that driftAmount_ heads for.
    overshootDirection_ = snapshot.driftAmount >= 0 ? -1 : 1;
  }
  // This also keeps a duration of 0 from being divided by below.
  if (overshootPenaltyTimer_ <= 0.01f) return {};
  // With the default curve, 0.64 of 0.8 seconds left is a progress of 0.2, the peak of 12 degrees.
  float progress = 1 - Clamp01(overshootPenaltyTimer_ / overshootFeedback.duration);
  overshootPenaltyTimer_ -= Time::delta;
  return Turn(
      overshootFeedback.curve.Evaluate(progress) * overshootFeedback.maxAngleDeviation * overshootDirection_,
      Vec3::Up());
}

// Laid flat over the lip and straight again before the landing; whatever is left of it eases out.
Quat BikeVisualization::Scrub(const UpdateData& snapshot) {
  if (float progress = snapshot.scrubProgress; progress > 0.01f) {
    // By default an amplitude of 0 gives 0.4 on the curve and so 18 degrees, an amplitude of 1
    // gives 30. The roll doubles that at its height.
    float amplitude = Lerp(scrubConfig.minOverallAmplitude, scrubConfig.maxOverallAmplitude,
                           scrubConfig.amplitudeCurve.Evaluate(snapshot.scrubAmplitude));
    scrubAxes_ = Vec3{scrubConfig.rollCurve.Evaluate(progress) * scrubConfig.rollMultiplier,
                      scrubConfig.yawCurve.Evaluate(progress) * scrubConfig.yawMultiplier,
                      scrubConfig.pitchCurve.Evaluate(progress) * scrubConfig.pitchMultiplier} *
                 amplitude;
  }
  auto ease = [](float& angle, float& velocity) {
    // The further the angle, the longer it takes: 0.25 seconds from 45 degrees, 0.5 from 90 or
    // more. Below a hundredth of a degree it is set to 0.
    float time = std::min(std::abs(angle) / 90, 1.0f) * 0.5f;
    angle = std::abs(angle) > 0.01f ? SmoothDamp(angle, 0.0f, velocity, time, Time::delta) : 0;
  };
  ease(scrubAxes_.x, scrubAxisVelocities_.x);
  ease(scrubAxes_.y, scrubAxisVelocities_.y);
  ease(scrubAxes_.z, scrubAxisVelocities_.z);
  // In the rig's own axes the nose is z, so the roll goes about Forward and the pitch about Right,
  // unlike in Orientation.
  return Turn(scrubAxes_.y, Vec3::Up()) * Turn(scrubAxes_.x, Vec3::Forward()) *
         Turn(scrubAxes_.z, Vec3::Right());
}

// The limp copy takes over where the rider was.
void BikeVisualization::LaunchRagdoll(Vec3 bikeVelocity, bool isLocalPlayer) {
  // Place compares this with the snapshot, so that a crash launches the ragdoll once and not in
  // each frame.
  isCrashed_ = true;
  SetHidden(true);
  // The pose has to be there before the ragdoll is shown and launched, or it would start from
  // another stance than the rider's.
  ragdollController_->GetAvatarSet()->CopyPose(*avatar_);
  ragdollController_->SetHidden(false);
  GameCamera* camera = GameCamera::Instance();
  ragdollController_->Launch(bikeVelocity, camera ? camera->Driver() : nullptr, isLocalPlayer);
  if (!UseFullVisualization()) return;
  if (bikeAudio_) bikeAudio_->impactSounds->PlayCrashSound();
  for (const Ref<WheelBlobShadow>& shadow : blobShadows_) shadow->object().SetActive(false);
}

void BikeVisualization::EndRagdoll() {
  isCrashed_ = false;
  SetHidden(false);
  // Hidden and not destroyed: the next crash uses the same ragdoll.
  ragdollController_->SetHidden(true);
}

}  // namespace game
