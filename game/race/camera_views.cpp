/*
 * Works out where the camera would stand in each view: behind the bike, in orbit round it, or at
 * the rider's head, plus how strongly a trick shows. Each view's Tick reads the driver and the
 * track through GameCamera and writes its output; the camera itself is not moved here. Smoothed
 * values keep their velocity between calls and some steps are per call, so ticks belong once in a
 * frame. In the first frame, chosen values are set directly instead of gliding in.
 */
#include "game/race/camera_views.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "game/foundation/flags.h"
#include "game/race/game_camera.h"
#include "game/race/game_session.h"
#include "game/race/track/track_root.h"

namespace game {

CameraOutput CameraOutput::Blend(const CameraOutput& a, const CameraOutput& b, float t) {
  return {Lerp(a.position, b.position, t), Slerp(a.rotation, b.rotation, t), Lerp(a.fov, b.fov, t)};
}

bool CameraOutput::LookFrom(Vec3 from, Vec3 to, Vec3 up) {
  // One infinite or undefined number spoils the whole sum, so a single test covers all six.
  if (!std::isfinite(from.x + from.y + from.z + to.x + to.y + to.z)) return false;
  position = from;
  rotation = Quat::Look(to - from, up);
  return true;
}

// --- turns

void CurveAnalyzer::BeginTurnTransition(float duration, float pullback, float altitudeChange,
                                        float angleOffset) {
  timer_ = duration_ = duration;
  maxPullback_ = pullback;
  maxAltitudeRise_ = altitudeChange;
  // Starts from where the last swing stands, so a trigger that fires during another one causes no
  // jump.
  startAngleOffset_ = currentAngleOffset;
  startPullback_ = currentPullback;
  startAltitudeChange_ = currentAltitudeChange;
  angleOffset_ = -angleOffset;
}

void CurveAnalyzer::Tick() {
  // The offsets clear in the tick after the timer has run out. A duration of zero ends here as
  // well, before the division.
  if (timer_ <= 0 || duration_ <= 0) {
    timer_ = currentAngleOffset = currentPullback = currentAltitudeChange = 0;
    return;
  }
  float progress = 1 - Clamp01(timer_ / duration_);
  float angle = Clamp01(transitionAngleOffsetBlend.Evaluate(progress));
  // The second half counts from zero: with a goal of -20 degrees and a blend of 0.6 the offset is
  // -12, wherever the swing began.
  currentAngleOffset = progress <= 0.5f ? Lerp(startAngleOffset_, angleOffset_, angle) : angle * angleOffset_;
  float pull = std::max(transitionPullbackBlend.Evaluate(progress), 0.0f);
  currentPullback = startPullback_ * (1 - progress) + maxPullback_ * pull;
  currentAltitudeChange = startAltitudeChange_ * (1 - progress) + maxAltitudeRise_ * pull;
  timer_ -= Time::unscaledDelta;
}

// --- chase

void FreeLook::Steer() {
  auto step = [](Key shift, Key control) {
    return Input::IsDown(shift) ? 1 : Input::IsDown(control) ? 0.01f : 0.1f;
  };
  auto direction = [](Key more, Key less) {
    return static_cast<float>(Input::IsDown(more)) - static_cast<float>(Input::IsDown(less));
  };
  float letters = step(Key::LeftShift, Key::LeftControl), arrows = step(Key::RightShift, Key::RightControl);
  drop.target += letters * direction(Key::W, Key::S);
  fov += 10 * letters * direction(Key::Q, Key::E);
  angle += 50 * letters * direction(Key::A, Key::D);
  distance.target += 0.5f * letters * direction(Key::Z, Key::C);
  ahead.target += 0.1f * arrows * direction(Key::Right, Key::Left);
  up.target += arrows * direction(Key::Up, Key::Down);
  // Time never stands: the camera would stand with it and hear no key any more.
  if (float faster = direction(Key::R, Key::V); faster != 0)
    Time::scale = std::max(Time::scale + 0.1f * letters * faster, 0.02f);

  // Comes after the steps: Alt with W first moves the height and then clears it, so the clearing
  // wins.
  if (Input::IsDown(Key::LeftAlt)) {
    if (Input::IsDown(Key::W) || Input::IsDown(Key::S)) drop = {};
    if (Input::IsDown(Key::Q) || Input::IsDown(Key::E)) fov = 0;
    if (Input::IsDown(Key::A) || Input::IsDown(Key::D)) angle = 0;
    if (Input::IsDown(Key::R) || Input::IsDown(Key::Z)) distance = {};
  }
  if (Input::IsDown(Key::RightAlt)) {
    if (Input::IsDown(Key::Left) || Input::IsDown(Key::Right)) ahead = {};
    if (Input::IsDown(Key::Up) || Input::IsDown(Key::Down)) up = {};
  }
  // Keys move only the targets, and the shown values glide after them.
  for (Value* value : {&drop, &ahead, &up, &distance})
    value->now = SmoothDamp(value->now, value->target, value->velocity, 0.1f, Time::delta);
}

void ChaseView::Tick(GameCamera& camera) {
  ICameraDriver& driver = *camera.Driver();
  const CamSetting& setting = camera.cameraSetting;
  CurveAnalyzer& turns = camera.curveAnalyzer;
  float dt = Time::delta;
  bool held = camera.ControlDown(), free = Flags::IsFlagEnabled(Flags::FreeCamera);
  if (camera.FirstFrame()) output.fov = setting.fov;

  Vec3 bike = driver.PositionTrack(), behind = bike - Vec3{1, 0, 0};
  // Must run before the lines below, which read the pullback, altitude and angle it sets.
  turns.Tick();
  Vec3 look =
      camera.ResolveSplinePoint(behind + Vec3{free ? 10 * free_.ahead.now : setting.lookAhead, 0, 0}, 0);
  // For a bike at 100 with a distance of 5.5 and a pullback of 2, the camera stands at 99 - 7.5 =
  // 91.5. With a look-ahead of 8, the point looked at is 107.
  Vec3 stand = camera.ResolveSplinePoint(behind - Vec3{setting.distance + turns.currentPullback, 0, 0},
                                         setting.altitude + turns.currentAltitudeChange);
  Vec3 center = camera.BikeWorldPosition();

  int corner = driver.CurrentCornerDirection();
  float correction = corner == 0  ? 0
                     : corner > 0 ? turns.corneringCorrectionAngleRight
                                  : turns.corneringCorrectionAngleLeft;
  // A right-hand corner with the default values gives 10 + 8 = 18 degrees, plus the swing of a
  // running transition.
  float angle = correction + setting.angle + turns.currentAngleOffset;
  float turn = angle + (free ? free_.angle : 0);
  turnAngle_ = camera.FirstFrame()
                   ? angle
                   : SmoothDamp(turnAngle_, turn, turnVelocity_, turns.corneringSmoothTime, dt);
  // Only the flat part is turned round the bike; the height is worked out separately below.
  Vec3 offset = Quat::AngleAxis(turnAngle_, Vec3::Up()) * Vec3{stand.x - center.x, 0, stand.z - center.z};
  if (free) offset *= 1 + free_.distance.now;

  // In the air the view rises under pressure and sinks below a bike that floats.
  float response = 0.3f;
  // The smoothed altitude is subtracted from the height further down, so a target of -2 lifts the
  // camera and 1.5 lowers it. On the ground outside the race state the last target stays.
  if (driver.Airborne()) {
    airTargetY_ = held ? -2 : 1.5f;
    response = held ? 1.2f : 0.5f;
  } else if (GameSession::SessionState() == GameSession::State::Race) {
    airTargetY_ = held ? 0.5f : 0;
  }
  altitude_ = free ? SmoothDamp(altitude_, free_.drop.now, altitudeVelocity_, 0.1f, dt)
                   : SmoothDamp(altitude_, airTargetY_ + 0.05f * fallSpeed_, altitudeVelocity_, response, dt);
  camera.shakeEffect.Tick();
  // SmoothDamp leaves the rate of change in fallSpeedChange_, so the next line smooths an
  // acceleration. The height then gives way against it by a small part.
  fallSpeed_ = SmoothDamp(fallSpeed_, driver.VelocityTrack().y, fallSpeedChange_, 0.4f, dt);
  smoothChange_ = SmoothDamp(smoothChange_, fallSpeedChange_, smoothChangeVelocity_, 0.2f, dt);

  float base = setting.altitude + turns.currentAltitudeChange + bike.y;
  float height = base + camera.shakeEffect.CurrentOffset() - 0.07f * smoothChange_ - altitude_;
  // Keeps the camera 1.3 above the road below it. Beside the road the terrain height is -1000, so
  // the limit has no effect there.
  if (TrackRoot::HasCameraCollision())
    height = std::max(height, GameCamera::GetTerrainY(center + offset) + 1.3f);
  float lookHeight = base + (free ? free_.up.now : -setting.lookdown);
  if (!output.LookFrom({center.x + offset.x, height, center.z + offset.z}, {look.x, lookHeight, look.z}))
    return;

  if (free) {
    output.fov = SmoothDamp(output.fov, setting.fov + free_.fov, fovVelocity_, 0.1f, dt);
    // Keys act after this frame's output is built, so most changes show from the next tick on.
    free_.Steer();
    return;
  }
  // A running kick takes the place of the widening for a held control and responds faster, or its
  // short pulse would be smoothed away. Held without a kick, 50 degrees becomes 55.
  bool kicked = camera.HasFovEffect();
  float fov = setting.fov * (kicked ? camera.FovMultiplier() : held ? 1.1f : 1);
  output.fov = SmoothDamp(output.fov, fov, fovVelocity_, kicked ? 0.2f : 0.8f, dt);
}

// --- orbit and trick

void OrbitView::Tick(GameCamera& camera) {
  if (camera.FirstFrame()) output.fov = camera.cameraSetting.fov;
  Vec3 bike = camera.Driver()->PositionTrack(), center = camera.BikeWorldPosition();
  Vec3 look = camera.ResolveSplinePoint(bike + Vec3{lookAhead, 0, 0}, 0);
  // Height is left out before normalizing, so a slope does not shorten the distance. A turn angle
  // of 0 would stand straight behind the bike.
  Vec3 ahead = Vec3{look.x - center.x, 0, look.z - center.z}.Normalized();
  Vec3 offset = Quat::AngleAxis(turnAngle, Vec3::Up()) * (ahead * -pullback);
  output.LookFrom({center.x + offset.x, bike.y + altitude, center.z + offset.z},
                  {look.x, bike.y + altitude - lookDown, look.z});
}

float TrickView::GetBlendAmount(bool inTrick) {
  constexpr float kFadeIn = 0.6f, kHold = 0.5f, kFadeOut = 0.9f;  // seconds
  auto ease = [](float t) { return t * t * (3 - 2 * t); };
  auto enter = [this](Phase phase) {
    phase_ = phase;
    timer_ = 0;
    amountAtChange_ = amount_;
  };
  // The timer moves with each call, so a second call in the same frame would speed up the fade.
  timer_ += Time::delta;
  // Handled before the switch, so a finished fade goes on into Undefined in the same call and a
  // trick under way can start a new one. After 0.45 seconds the amount has halved and the angle is
  // -60 + 22.5 = -37.5.
  if (phase_ == Phase::FadeOut) {
    float progress = ease(Clamp01(timer_ / kFadeOut));
    amount_ = amountAtChange_ * (1 - progress);
    orbit.turnAngle = -60 + 45 * progress;
    if (timer_ < kFadeOut) return amount_;
    amount_ = 0;
    enter(Phase::Undefined);
  }
  switch (phase_) {
    case Phase::Undefined:
      orbit.turnAngle = -60;
      amount_ = 0;
      if (inTrick) enter(Phase::FadeIn);
      break;
    case Phase::FadeIn:
      amount_ = Lerp(amountAtChange_, 1, ease(Clamp01(timer_ / kFadeIn)));
      if (timer_ >= kFadeIn) enter(Phase::Hold);
      break;
    case Phase::Hold:
      // inTrick is not asked here: once begun, the view runs its 0.6, 0.5 and 0.9 seconds to the
      // end.
      if (timer_ >= kHold) enter(Phase::FadeOut);
      break;
    case Phase::FadeOut:
      break;
  }
  return amount_;
}

// --- first person

void FirstPersonView::Tick(GameCamera& camera) {
  ICameraDriver& driver = *camera.Driver();
  Object* head = driver.HeadTransform();
  if (!head) return;
  // Each up direction is stored as the rotation that looks along it, so two can be blended with
  // Slerp. Turning the forward vector by up_ below gives the direction back.
  Quat headUp = Quat::Look(head->Up()), worldUp = Quat::Look(Vec3::Up());
  if (camera.FirstFrame()) {
    up_ = headUp;
  } else {
    float share = driver.InScrub() ? 0.3f : !driver.InTrick() || camera.UsesCinematicTricks() ? 0.5f : 0;
    Quat target = Slerp(worldUp, headUp, share);
    // The farther the view is from its target, the smaller the share taken: 0.15 when close, 0.11
    // at 45 degrees, 0.07 from 90 on.
    up_ = Slerp(up_, target, 0.15f - 0.08f * Clamp01(Angle(up_, target) / 90));
  }
  Vec3 bike = driver.PositionTrack();
  Vec3 look = camera.ResolveSplinePoint(bike + Vec3{7, 0, 0}, 0);
  output.LookFrom(head->Position(), {look.x, bike.y, look.z}, up_ * Vec3::Forward());
  float speed = std::min(driver.VelocityTrack().Length() / 20, 1.0f);
  fovMultiplier_ =
      SmoothDamp(fovMultiplier_, camera.FovMultiplier(), fovMultiplierVelocity_, 0.3f, Time::delta);
  // At a speed of 10 and a multiplier of 1 this is 75 + 7.5 = 82.5 degrees. The multiplier starts
  // at 0, so the view opens up at first.
  output.fov = fovMultiplier_ * (75 + 15 * speed);
}

}  // namespace game
