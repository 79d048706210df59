/*
 * Places the camera on the track's curve behind the bike, swings it sideways round the bike and
 * then works out its height separately. The curve analyzer ticks first, because its pullback,
 * angle and altitude feed the later steps. Most results pass through SmoothDamp, whose value and
 * rate are kept in members from frame to frame. With the FreeCamera flag on, the keyboard offsets
 * of FreeLook replace or add to parts of this, and the usual widening of the view is skipped.
 */
#include "game/race/camera/camera_view_chase.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "game/foundation/flags.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "game/race/track/track_root.h"

namespace game {

void FreeLook::Steer() {
  auto step = [](Key shift, Key control) {
    return Input::IsDown(shift) ? 1 : Input::IsDown(control) ? 0.01f : 0.1f;
  };
  auto direction = [](Key more, Key less) {
    return static_cast<float>(Input::IsDown(more)) - static_cast<float>(Input::IsDown(less));
  };
  // Steps are added each frame while a key is down: W alone moves the drop by 0.1, with Shift by
  // 1, with Control by 0.01. Shift wins if both are held.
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

  // Comes after the steps above, so with Alt the reset beats what the same key just added.
  // Assigning {} also clears the rate, so the value is zero at once instead of easing there.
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
  for (Value* value : {&drop, &ahead, &up, &distance})
    value->now = SmoothDamp(value->now, value->target, value->velocity, 0.1f, Time::delta);
}

void CameraViewChase::Tick() {
  ICameraDriver& driver = *gameCamera.Driver();
  const CamSetting& setting = gameCamera.cameraSetting;
  CurveAnalyzer& turns = gameCamera.curveAnalyzer;
  float dt = Time::delta;
  bool held = gameCamera.ControlDown(), free = Flags::IsFlagEnabled(Flags::FreeCamera);
  if (gameCamera.FirstFrame()) currentFov = gameCamera.InitialFov();

  // Both curve points are measured from one metre behind the bike. Only their x and z are used
  // below; heights are built up from bike.y.
  Vec3 bike = driver.PositionTrack(), behind = bike - Vec3{1, 0, 0};
  turns.Tick();
  Vec3 look =
      gameCamera.ResolveSplinePoint(behind + Vec3{free ? 10 * free_.ahead.now : setting.lookAhead, 0, 0}, 0);
  Vec3 stand = gameCamera.ResolveSplinePoint(behind - Vec3{setting.distance + turns.currentPullback, 0, 0},
                                             setting.altitude + turns.currentAltitudeChange);
  Vec3 center = gameCamera.BikeWorldPosition();

  int corner = driver.CurrentCornerDirection();
  float correction = corner == 0  ? 0
                     : corner > 0 ? turns.corneringCorrectionAngleRight
                                  : turns.corneringCorrectionAngleLeft;
  float angle = correction + setting.angle + turns.currentAngleOffset;
  float turn = angle + (free ? free_.angle : 0);
  // The first frame takes the angle as it is, so the view doesn't swing in from a stale one.
  turnAngle_ =
      gameCamera.FirstFrame() ? angle : SmoothDamp(turnAngle_, turn, turnVel_, turns.corneringSmoothTime, dt);
  // The y of the offset is zero, so turning it about the vertical axis changes neither height nor
  // distance.
  Vec3 offset = Quat::AngleAxis(turnAngle_, Vec3::Up()) * Vec3{stand.x - center.x, 0, stand.z - center.z};
  // A factor, not metres: 0.5 puts the camera half as far away again.
  if (free) offset *= 1 + free_.distance.now;

  // In the air the view rises under pressure and sinks below a bike that floats.
  float response = 0.3f;
  // These targets count downwards, since they are subtracted from the height: -2 lifts the camera
  // by two metres, 1.5 lowers it. On the ground outside the Race state, the last target stays.
  if (driver.Airborne()) {
    airCameraTargetY_ = held ? -2 : 1.5f;
    response = held ? 1.2f : 0.5f;
  } else if (GameSession::SessionState() == GameSession::State::Race) {
    airCameraTargetY_ = held ? 0.5f : 0;
  }
  // dampedCameraY_ is still last frame's value here. A fall at 10 m/s adds -0.5 to the target and
  // so raises the camera by half a metre.
  dampedTargetAltitude_ =
      free ? SmoothDamp(dampedTargetAltitude_, free_.drop.now, airTargetVelocity_, 0.1f, dt)
           : SmoothDamp(dampedTargetAltitude_, airCameraTargetY_ + 0.05f * dampedCameraY_, airTargetVelocity_,
                        response, dt);
  gameCamera.shakeEffect.Tick();
  // The rate that SmoothDamp leaves in cameraYVel_ serves as the bike's vertical acceleration. The
  // next line smooths it again before it moves the camera, so bumps don't jerk the view.
  dampedCameraY_ = SmoothDamp(dampedCameraY_, driver.VelocityTrack().y, cameraYVel_, 0.4f, dt);
  dampedCameraYVel_ = SmoothDamp(dampedCameraYVel_, cameraYVel_, vVel_, 0.2f, dt);

  float base = setting.altitude + turns.currentAltitudeChange + bike.y;
  float height =
      base + gameCamera.shakeEffect.CurrentOffset() - 0.07f * dampedCameraYVel_ - dampedTargetAltitude_;
  // Measured at the camera's own spot, not the bike's. Only the camera is lifted, so it looks down
  // more steeply at the same point.
  if (TrackRoot::HasCameraCollision())
    height = std::max(height, GameCamera::GetTerrainY(center + offset) + 1.3f);
  float lookHeight = base + (free ? free_.up.now : -setting.lookdown);
  // On bad numbers the previous pose and field of view stay, and the free camera reads no keys
  // this frame.
  if (!LookAt({center.x + offset.x, height, center.z + offset.z}, {look.x, lookHeight, look.z})) return;

  if (free) {
    currentFov = SmoothDamp(currentFov, gameCamera.InitialFov() + free_.fov, fovVel_, 0.1f, dt);
    // Runs last, so keys pressed now move the camera in the next frame.
    free_.Steer();
    return;
  }
  bool kicked = gameCamera.HasFovEffect();
  // A running effect overrides the throttle's widening and is followed faster. Without one,
  // holding turns 50 degrees into 55.
  float fov = gameCamera.InitialFov() * (kicked ? gameCamera.FovMultiplier() : held ? 1.1f : 1);
  currentFov = SmoothDamp(currentFov, fov, fovVel_, kicked ? 0.2f : 0.8f, dt);
}

}  // namespace game
