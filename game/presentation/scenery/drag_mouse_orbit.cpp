/*
 * Turns mouse input into turning speeds, a goal for panning and a wished distance, and lets the
 * real values glide after them late in each frame. The object is then placed behind the pivot,
 * looking at it, and nearer if something stands between. CanRotate decides beforehand whether the
 * input belongs to the interface. The pivot starts at the target but isn't tied to it afterwards.
 */
#include "game/presentation/scenery/drag_mouse_orbit.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "engine/ui/ui.h"

namespace game {

COMPONENT(DragMouseOrbit);

void DragMouseOrbit::OnStarted() {
  if (target) goal_ = pivot_ = target->Position();
  Vec3 angles = object().Rotation().EulerAngles();
  yaw_ = angles.y;
  pitch_ = angles.x;
}

float DragMouseOrbit::ClampAngle(float angle, float low, float high) {
  // Takes off a single turn: 370 becomes 10 before the limits apply.
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::clamp(angle, low, high);
}

// What begins on the interface belongs to the interface, until something begins beside it.
bool DragMouseOrbit::CanRotate() {
  bool begins = Input::Wheel() != 0;
  for (int button = 0; button < 3; ++button) {
    bool held = Input::MouseButton(button);
    begins = begins || (held && !held_[button]);
    held_[button] = held;
  }
  if (begins) canRotate_ = !Ui::IsOverUi(Input::MousePosition());
  return canRotate_;
}

void DragMouseOrbit::OnLateFrame() {
  if (!scrollViewControl && (!target || !CanRotate())) return;
  constexpr float kPixelsToAxis = 0.05f;  // the speeds are meant for an axis, not for pixels
  // At 0.02 s a frame, 5 * 0.02 closes a tenth of the gap. The clamp keeps a long frame from
  // overshooting.
  float dt = Time::delta, follow = Clamp01(smoothTime * dt);
  Vec2 mouse = Input::MouseMovement() * kPixelsToAxis;
  if (Input::MouseButton(1) || Input::MouseButton(2))
    goal_ += object().Rotation() * Vec3{-mouse.x, -mouse.y, 0} * (panSpeed * distance * dt);
  pivot_ = Lerp(pivot_, goal_, follow);
  if (Input::MouseButton(0)) {
    velocityX_ += xSpeed * mouse.x * distance * dt;
    velocityY_ += ySpeed * mouse.y * dt;
  }
  velocityX_ += xSpeed * vY * distance * dt;
  velocityY_ += ySpeed * vX * dt;
  pitch_ = ClampAngle(pitch_ - velocityY_, yMinLimit, yMaxLimit);
  yaw_ = ClampAngle(yaw_ + velocityX_, xMinLimit, xMaxLimit);
  if (Input::Wheel() != 0)
    desiredDistance = std::clamp(distance - Input::Wheel() * zoomSpeed, distanceMin, distanceMax);
  distance = Lerp(distance, desiredDistance, follow);
  Quat rotation = Quat::Euler(pitch_, yaw_, 0);
  RaycastHit wall;
  // Only the present distance shrinks; desiredDistance stays, so the view glides out again once
  // the way is free.
  if (Physics::Linecast(pivot_, pivot_ + rotation * Vec3{0, 0, -distance}, ~0u, &wall))
    distance = wall.distance;
  object().SetPose(pivot_ + rotation * Vec3{0, 0, -distance}, rotation);
  velocityX_ = Lerp(velocityX_, 0, follow);
  velocityY_ = Lerp(velocityY_, 0, follow);
  draggingScrollView_ = false;
}

}  // namespace game
