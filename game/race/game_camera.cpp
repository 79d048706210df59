/*
 * Places the scene camera once per late frame. While a driver is enabled, the views first work out
 * their own outputs, and ThirdPerson or FirstPerson then blends these into one pose and field of
 * view. Otherwise the camera copies the one handed to FollowOtherCamera, if there is one.
 * ApplyShake, FovEffect and OnPauseMenuClosed act on the first instance created and do nothing
 * without it.
 */
#include "game/race/game_camera.h"

#include "engine/core/layers.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "game/foundation/flags.h"
#include "game/race/game_session.h"
#include "game/race/race_setup.h"
#include "game/race/track/triggers.h"

namespace game {

COMPONENT(GameCamera);

void ShakeEffect::Tick() { timer = std::max(timer - Time::delta, 0.0f); }

// The curve is read by elapsed share: with a duration of 0.5 and 0.2 left on the timer, at 0.6.
// The check on the duration also keeps the division from meeting zero.
float ShakeEffect::CurrentOffset() const {
  if (timer <= 0 || shakeDuration <= 0) return 0;
  return shakeCurve.Evaluate(1 - Clamp01(timer / shakeDuration)) * shakeAmplitude;
}

void GameCamera::OnCreated() {
  if (!instance_) instance_ = this;
}

// The field of view and mask are kept here because FollowOtherCamera(nullptr) puts them back after
// another camera has overwritten them.
void GameCamera::OnStarted() {
  Controls::RegisterListener(*this);
  defaultFov_ = sceneCamera->fieldOfView;
  defaultMask_ = sceneCamera->Mask();
  ReadSettings();
}

void GameCamera::ReadSettings() {
  headCam_ = Preferences::GetInt("FirstPersonView") > 0;
  cinematicTricks_ = Preferences::GetInt("CinematicTricks") > 0;
  sceneCamera->nearPlane = headCam_ ? 0.1f : 0.5f;
}

void GameCamera::OnPauseMenuClosed() {
  if (instance_) instance_->ReadSettings();
}

void GameCamera::ApplyShake() {
  if (instance_ && instance_->driver_) instance_->shakeEffect.Apply();
}

// A running effect is stopped first, or two routines would write fovMultiplier_ in the same frame.
// Amounts below 0.1 count as 0.1.
void GameCamera::FovEffect(float amount) {
  if (!instance_ || !instance_->driver_) return;
  instance_->fovRoutine_.Stop();
  instance_->fovRoutine_ = instance_->task_FovEffect(std::max(amount, 0.1f));
}

// Starts from the present multiplier, so an interrupted effect leads into the new one, and fades
// that to 1 while the curve adds its bump. From 1.2 with amount 1, the halfway value is 1.1 plus
// 1.5 times the curve at 0.5.
Routine GameCamera::task_FovEffect(float amount) {
  constexpr float kDuration = 2;
  const Curve& curve = headCam_ ? fovEffectCurveHeadCam : fovEffectCurve;
  float start = fovMultiplier_;
  for (float elapsed = 0; elapsed < kDuration; elapsed += Time::delta) {
    float progress = elapsed / kDuration;
    fovMultiplier_ = Lerp(start, 1, progress) + curve.Evaluate(progress) * amount * 1.5f;
    co_await EndOfFrame();
  }
  // The loop ends before progress counts as 1, so the exact resting value is set here.
  fovMultiplier_ = 1;
}

void GameCamera::FollowOtherCamera(Camera* other) {
  followOtherCamera_ = other;
  if (other) return;
  sceneCamera->fieldOfView = defaultFov_;
  sceneCamera->SetMask(defaultMask_);
}

// The sideways place comes from the spline and the height from a ray cast down in track
// coordinates. With a hit at 4.5 and an altitude of 2, y becomes 6.5; without a hit, the point's
// own height is used. Without a valid spline the point comes back unchanged, and the altitude
// isn't added.
Vec3 GameCamera::ResolveSplinePoint(Vec3 track, float altitude) const {
  SplineFollower::SplineReadout readout;
  if (SplineFollower::Instance()) SplineFollower::Instance()->Read(track, readout);
  if (!readout.Valid()) return track;
  RaycastHit hit;
  float height = track.y;
  if (Physics::Raycast({track.x, 500, 0}, -Vec3::Up(), Physics::kUnlimited, Layers::Mask("Road|Obstacles"),
                       &hit))
    height = hit.point.y;
  return {readout.point.x, height + altitude, readout.point.z};
}

// Works in world coordinates. A result of -1000 means that no road lies below, and ground above
// 500 isn't found.
float GameCamera::GetTerrainY(Vec3 point) {
  RaycastHit hit;
  if (!Physics::Raycast({point.x, 500, point.z}, -Vec3::Up(), Physics::kUnlimited,
                        Layers::Mask("RoadWorldSpace"), &hit))
    return -1000;
  return hit.point.y;
}

void GameCamera::OnLateFrame() {
  if (!GameSessionSetup::AllLoaded() || Time::scale < 0.01f) return;
  if (driver_ && driver_->Enabled()) {
    worldPosition_ = ResolveSplinePoint(driver_->PositionTrack(), 0);
    chase_.Tick(*this);
    firstPerson_.Tick(*this);
    // Views that aren't shown tick as well, so a blend towards one starts from an output of this
    // frame.
    for (OrbitView* view : {&goal_, &start_, &startMinigame_, &trick_.orbit}) view->Tick(*this);
    CameraOutput output = headCam_ ? FirstPerson() : ThirdPerson();
    object().SetPose(output.position, output.rotation);
    sceneCamera->fieldOfView = std::clamp(output.fov, 1.0f, 110.0f);
    firstFrame_ = false;
  } else if (followOtherCamera_) {
    Object& other = followOtherCamera_->object();
    object().SetPose(other.Position(), other.Rotation());
    sceneCamera->fieldOfView = followOtherCamera_->fieldOfView;
    sceneCamera->SetMask(followOtherCamera_->Mask());
  }
}

// Never negative: behind the goal it stays 0. Without a goal, 1000 is far enough to keep the goal
// view out of ThirdPerson.
float GameCamera::DistanceToGoal() const {
  TriggerBase* goal = TrackRoot::GoalTrigger();
  if (!goal) return 1000;
  return std::max(goal->object().Position().x - driver_->PositionTrack().x, 0.0f);
}

CameraOutput GameCamera::ThirdPerson() {
  driver_->SetRiderVisible(true);
  if (Flags::IsFlagEnabled(Flags::FreeCamera)) return chase_.output;
  GameSession::State state = GameSession::SessionState();
  if (state == GameSession::State::StartMinigame) {
    startMinigameTime_ += Time::unscaledDelta;
    hasStartMinigame_ = true;
    return CameraOutput::Blend(start_.output, startMinigame_.output,
                               startCameraBlendCurve.Evaluate(startMinigameTime_ / 2));
  }
  if (state != GameSession::State::Race && state != GameSession::State::RaceFinished) return start_.output;

  raceTime_ += Time::unscaledDelta;
  // Blends from the view that was on the screen before the race, which is the minigame's if there
  // was one.
  const CameraOutput& before = hasStartMinigame_ ? startMinigame_.output : start_.output;
  float progress = raceTime_ / 2.5f;
  CameraOutput output = progress >= 0.99f ? chase_.output
                                          : CameraOutput::Blend(before, chase_.output,
                                                                startCameraBlendCurve.Evaluate(progress));
  // The goal view comes in over the last 50 units: at 20 units it has a weight of 0.6. The trick
  // view is blended after it and so lies on top.
  float goal = 1 - Clamp01(DistanceToGoal() / 50);
  if (goal > 0.01f) output = CameraOutput::Blend(output, goal_.output, goal);
  float trick = trick_.GetBlendAmount(driver_->InTrick());
  if (trick > 0.01f && cinematicTricks_) output = CameraOutput::Blend(output, trick_.orbit.output, trick);
  return output;
}

// The rider stays hidden until the camera has left his head by a fifth of the way. With cinematic
// tricks off, a trick still leaves first person, but for the chase view.
CameraOutput GameCamera::FirstPerson() {
  float trick = trick_.GetBlendAmount(driver_->InTrick());
  driver_->SetRiderVisible(trick > 0.2f);
  if (trick <= 0.01f) return firstPerson_.output;
  return CameraOutput::Blend(firstPerson_.output, cinematicTricks_ ? trick_.orbit.output : chase_.output,
                             trick);
}

}  // namespace game
