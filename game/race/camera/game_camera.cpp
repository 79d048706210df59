/*
 * Picks the pose and field of view of the race camera in each late frame. With an enabled driver,
 * OnLateFrame places the bike in the world, ticks the views, and lets FirstPerson or ThirdPerson
 * blend their outputs; otherwise it copies a menu's camera, if one is set. The views read the
 * world position and setting kept here, so both must be fresh before they tick. The static effect
 * and menu calls do nothing while there is no instance.
 */
#include "game/race/camera/game_camera.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/flags.h"
#include "game/foundation/settings.h"
#include "game/race/game_session.h"
#include "game/race/race_setup.h"

namespace game {

COMPONENT(GameCamera);

namespace {

constexpr float kPulseTime = 2;                           // seconds
constexpr float kMinigameBlend = 2, kLaunchBlend = 2.5f;  // real seconds
constexpr float kSky = 500;                               // metres: rays to the ground begin there

SplineFollower::SplineReadout ReadTrack(Vec3 trackSpacePosition) {
  SplineFollower::SplineReadout readout;
  if (SplineFollower::Instance()) SplineFollower::Instance()->Read(trackSpacePosition, readout);
  return readout;
}

}  // namespace

void ShakeEffect::Tick() { timer = std::max(timer - Time::delta, 0.0f); }

float ShakeEffect::CurrentOffset() const {
  // The second test keeps a shake with no duration from dividing by zero.
  if (timer <= 0 || shakeDuration <= 0) return 0;
  return shakeCurve.Evaluate(1 - Clamp01(timer / shakeDuration)) * shakeAmplitude;
}

void GameCamera::OnStarted() {
  Controls::RegisterListener(*this);
  defaultFov_ = sceneCamera->fieldOfView;
  // The mask is remembered without the HUD layer, so FollowOtherCamera can later restore it as it
  // is.
  defaultCullingMask_ = sceneCamera->Mask() & ~Layers::Mask("HUD3D");
  sceneCamera->SetMask(defaultCullingMask_);
  ReadSettings();
}

void GameCamera::ReadSettings() {
  headCam_ = Settings::FirstPersonCameraOn();
  cinematicTricks_ = Settings::CinematicTricksOn();
  sceneCamera->nearPlane = headCam_ ? 0.1f : 0.5f;
}

void GameCamera::TakeLevelSetting() {
  const LevelData* level = RaceEvent::Current() ? RaceEvent::Current()->Level : nullptr;
  if (!level) return;
  // The loop does not stop at a match: if two entries name the same scene, the later one wins.
  for (const LevelCamSetting& own : levelSettings)
    if (std::ranges::count(own.scenes, level->scene) > 0) cameraSetting = own.setting;
}

void GameCamera::OnPauseMenuClosed() {
  if (instance_) instance_->ReadSettings();
}

void GameCamera::ToggleWSHudCamera(bool on) {
  if (instance_ && instance_->worldSpaceHudCamera) instance_->worldSpaceHudCamera->SetEnabled(on);
}

void GameCamera::ApplyShake() {
  if (instance_ && instance_->driver_) instance_->shakeEffect.Apply();
}

void GameCamera::FovEffect(float amount) {
  if (!instance_ || !instance_->driver_) return;
  // The old pulse must end first, or two routines would write the multiplier in turn. The new one
  // starts from the value reached so far, so nothing jumps.
  instance_->fovRoutine_.Stop();
  instance_->fovRoutine_ = instance_->FovEffect_Impl(kPulseTime, std::max(amount, 0.1f));
}

Routine GameCamera::FovEffect_Impl(float duration, float amount) {
  const Curve& curve = headCam_ ? fovEffectCurveHeadCam : fovEffectCurve;
  float start = fovMultiplier_;
  for (float elapsed = 0; elapsed < duration; elapsed += Time::delta) {
    float progress = elapsed / duration;
    // The starting value fades to 1 while the curve adds the kick. From 1.2, halfway through, the
    // base is 1.1, and a curve value of 0.2 with amount 1 adds 0.3, which makes 1.4.
    fovMultiplier_ = Lerp(start, 1, progress) + curve.Evaluate(progress) * amount * 1.5f;
    co_await EndOfFrame();
  }
  fovMultiplier_ = 1;
}

void GameCamera::FollowOtherCamera(Camera* other) {
  followOtherCamera_ = other;
  if (other) return;
  sceneCamera->fieldOfView = defaultFov_;
  sceneCamera->SetMask(defaultCullingMask_);
}

float GameCamera::RoadHeight(Vec3 track) const {
  RaycastHit hit;
  // The ray falls at z 0 whatever the point's own z, so the height depends on x alone. Without a
  // hit the point keeps its own height.
  bool found =
      Physics::Raycast({track.x, kSky, 0}, -Vec3::Up(), Physics::kUnlimited, layerMask_TrackSpace_, &hit);
  return found ? hit.point.y : track.y;
}

Vec3 GameCamera::ResolveSplinePoint(Vec3 track, float altitude) const {
  SplineFollower::SplineReadout readout = ReadTrack(track);
  if (!readout.Valid()) return track;
  return {readout.point.x, RoadHeight(track) + altitude, readout.point.z};
}

void GameCamera::CalculateWorldPosition(Vec3 track) {
  SplineFollower::SplineReadout readout = ReadTrack(track);
  worldPosition_ = readout.Valid() ? readout.point : Vec3{};
  worldPosition_.y = RoadHeight(track);
  worldForward_ = readout.Valid() ? readout.direction : Vec3::Forward();
}

float GameCamera::GetTerrainY(Vec3 point) {
  RaycastHit hit;
  if (!Physics::Raycast({point.x, kSky, point.z}, -Vec3::Up(), Physics::kUnlimited,
                        Layers::Mask("RoadWorldSpace"), &hit))
    return -1000;
  return hit.point.y;
}

void GameCamera::OnLateFrame() {
  // A stopped clock leaves the camera where it is, and the views' smoothing with it.
  if (!GameSessionSetup::AllLoaded() || Time::scale < 0.01f) return;
  if (driver_ && driver_->Enabled()) {
    // Comes before the views tick, as they may take their starting values from the setting in the
    // first frame.
    if (firstFrame_) TakeLevelSetting();
    CalculateWorldPosition(driver_->PositionTrack());
    // Views that are not shown tick too, so a blend finds a current output on both sides.
    for (CameraViewBase* view : std::initializer_list<CameraViewBase*>{
             &cameraViewChase_, &cameraViewFirstPerson_, &cameraViewGoal_, &cameraViewStart_,
             &cameraViewStartMinigame_, &cameraViewTrick_})
      view->Tick();
    CameraOutput output = headCam_ ? FirstPerson() : ThirdPerson();
    object().SetPose(output.position, output.rotation);
    SetFov(std::clamp(output.fov, 1.0f, 110.0f));  // pulses add up, and the helmet's view opens from nothing
    // Cleared only after the views have ticked, since they ask FirstFrame() to skip their
    // smoothing once.
    firstFrame_ = false;
  } else if (followOtherCamera_) {
    Object& other = followOtherCamera_->object();
    object().SetPose(other.Position(), other.Rotation());
    object().SetLocalScale(other.LocalScale());
    SetFov(followOtherCamera_->fieldOfView);
    sceneCamera->SetMask(followOtherCamera_->Mask() & ~Layers::Mask("HUD3D"));
  }
}

void GameCamera::SetFov(float degrees) {
  sceneCamera->fieldOfView = degrees;
  if (worldSpaceHudCamera) worldSpaceHudCamera->fieldOfView = degrees;
}

GameCamera::CameraOutput GameCamera::ThirdPerson() {
  using State = GameSession::State;
  driver_->SetRiderVisible(true);
  CameraOutput chase = cameraViewChase_.Output(), start = cameraViewStart_.Output();
  if (Flags::IsFlagEnabled(Flags::FreeCamera)) return chase;
  auto glide = [this](const CameraOutput& from, const CameraOutput& to, float part) {
    // From 0.99 on the target is taken as it is, so the view arrives exactly even if the curve
    // does not end at 1.
    return part >= 0.99f ? to : CameraViewBase::BlendOutputs(from, to, startCameraBlendCurve.Evaluate(part));
  };
  State state = GameSession::SessionState();
  if (state == State::StartMinigame) {
    startMinigameTime_ += Time::unscaledDelta;
    hasStartMinigame_ = true;
    return glide(start, cameraViewStartMinigame_.Output(), startMinigameTime_ / kMinigameBlend);
  }
  // Between the countdown and the launch the session waits once more; the view must not jump back for that.
  if (hasStartMinigame_) start = cameraViewStartMinigame_.Output();
  if (state != State::Race && state != State::RaceFinished) return start;

  raceTime_ += Time::unscaledDelta;
  // After 1.25 seconds of racing the part is 1.25 / 2.5 = 0.5, and the curve decides how far the
  // view has moved by then.
  CameraOutput output = glide(start, chase, raceTime_ / kLaunchBlend);
  // At a quarter of the blend distance before the goal this gives 0.75. Farther away than the
  // whole distance it is 0.
  float goal = 1 - Clamp01(cameraViewGoal_.DistanceToGoal() / CameraViewGoal::BlendDistance);
  if (goal > 0.01f) output = CameraViewBase::BlendOutputs(output, cameraViewGoal_.Output(), goal);
  // Blended last, so a trick at full strength covers the goal view as well.
  float trick = cameraViewTrick_.GetBlendAmount(driver_->InTrick());
  if (trick > 0.01f && cinematicTricks_)
    output = CameraViewBase::BlendOutputs(output, cameraViewTrick_.Output(), trick);
  return output;
}

GameCamera::CameraOutput GameCamera::FirstPerson() {
  float trick = cameraViewTrick_.GetBlendAmount(driver_->InTrick());
  // The rider's body stays hidden until the view has moved more than a fifth of the way out of the
  // helmet.
  driver_->SetRiderVisible(trick > 0.2f);
  if (trick <= 0.01f) return cameraViewFirstPerson_.Output();
  CameraOutput outside = cinematicTricks_ ? cameraViewTrick_.Output() : cameraViewChase_.Output();
  return CameraViewBase::BlendOutputs(cameraViewFirstPerson_.Output(), outside, trick);
}

}  // namespace game
