/*
 * Puts the camera at the rider's head, aims it along the track and tilts it by a damped share of
 * the head's lean. Without a head it keeps its last pose.
 */
#include "game/race/camera/camera_view_first_person.h"

#include "engine/core/frame_pace.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/race/camera/game_camera.h"

namespace game {
namespace {

constexpr float kLookAhead = 7;   // metres
constexpr float kFullSpeed = 20;  // metres a second

}  // namespace

void CameraViewFirstPerson::Tick() {
  ICameraDriver& driver = *gameCamera.Driver();
  Object* head = driver.HeadTransform();
  if (!head) return;
  // These rotations have their forward axis pointing up, so that Slerp can blend up directions;
  // multiplying by Forward below turns the result back into a vector.
  Quat headUp = Quat::Look(head->Up()), worldUp = Quat::Look(Vec3::Up());
  if (gameCamera.FirstFrame()) {
    currentUp_ = headUp;
  } else {
    // A trick without cinematic tricks gets 0, which keeps the horizon level while the rider
    // spins.
    float lean = driver.InScrub() ? 0.3f : !driver.InTrick() || gameCamera.UseCinematicTricks() ? 0.5f : 0;
    Quat target = Slerp(worldUp, headUp, lean);
    // The larger the gap, the smaller the number: 0.15 at 0 degrees, 0.11 at 45 and 0.07 from 90
    // on.
    currentUp_ =
        Slerp(currentUp_, target, FramePace::Eased(0.15f - 0.08f * Clamp01(Angle(currentUp_, target) / 90)));
  }
  Vec3 bike = driver.PositionTrack();
  Vec3 look = gameCamera.ResolveSplinePoint(bike + Vec3{kLookAhead, 0, 0}, 0);
  LookAt(head->Position(), {look.x, bike.y, look.z}, currentUp_ * Vec3::Forward());
  currentFovMultiplier_ = SmoothDamp(currentFovMultiplier_, gameCamera.FovMultiplier(),
                                     fovMultiplierVelocity_, 0.3f, Time::delta);
  // At 10 m/s this is 82.5 degrees before the multiplier.
  currentFov = currentFovMultiplier_ * Lerp(FOV_MIN, FOV_MAX, driver.VelocityTrack().Length() / kFullSpeed);
}

}  // namespace game
