/*
 * Plays a model's entrance and then lets a finger spin it. Enter and OnEnabled replay the clip
 * with spinning locked; a tap or the back key speeds it up, and the clip's event unlocks spinning
 * through AllowRotation. From then on OnFrame turns the finger's movement into a speed, which
 * fades after the finger has left.
 */
#include "game/widgets/models/podium_input_controller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/math/numbers.h"
#include "game/widgets/helpers/phone_pixels.h"

namespace game {

COMPONENT(PodiumAnimatorController);
COMPONENT(PodiumInputController);

namespace {

constexpr float kHurried = 50;     // times the animation's speed
constexpr float kCoasting = 0.2f;  // seconds
constexpr float kStandstill = 0.1f;

}  // namespace

void PodiumAnimatorController::EnablePodiumRotate() {
  SlowDown();  // the same animator may move the model away
  if (podiumScript) podiumScript->AllowRotation(true);
}

void PodiumAnimatorController::SpeedUp() {
  if (animator) animator->speed = kHurried;
}

void PodiumAnimatorController::SlowDown() {
  if (animator) animator->speed = 1;
}

void PodiumAnimatorController::Replay() {
  SlowDown();
  if (animator) animator->Rebind();
}

void PodiumAnimatorController::OnAnimationEvent(std::string_view name, std::string_view) {
  if (name == "EnablePodiumRotate") EnablePodiumRotate();
}

void PodiumInputController::OnEnabled() {
  skipped_ = rotateEnabled_ = false;
  // OnDisabled puts the podium back to this rotation, so the next enabling doesn't take a spun one
  // for the default.
  if (podium) defaultRotation_ = podium->LocalRotation();
  if (!animator) return;
  animator->Replay();  // only its end lets the model be spun again
  AndroidBackListener::AddListener(this);
}

// The next visitor sees the model as it is meant to be seen.
void PodiumInputController::OnDisabled() {
  speed_ = acceleration_ = 0;
  SetRotation(defaultRotation_);
  AndroidBackListener::RemoveListener(this);
}

void PodiumInputController::Enter() {
  // Without an animator no event would ever unlock the spinning.
  if (!animator) return AllowRotation(true);
  skipped_ = rotateEnabled_ = false;
  animator->podiumScript = this;
  animator->Replay();
  AndroidBackListener::RemoveListener(this);  // the key is for whoever came last
  AndroidBackListener::AddListener(this);
}

void PodiumInputController::AllowRotation(bool allowed) {
  rotateEnabled_ = allowed;
  if (allowed) return AndroidBackListener::RemoveListener(this);  // nothing is left to hurry
  // A leftover speed would set the podium coasting as soon as spinning is allowed again.
  speed_ = acceleration_ = 0;
  lerping_.Stop();
  if (podium) lerping_ = task_LerpToDefaultAngle();
}

void PodiumInputController::SetRotation(Quat rotation) {
  if (podium) podium->SetLocalRotation(rotation);
}

void PodiumInputController::SkipAnimation() {
  skipped_ = true;
  if (!animator) return;
  animator->SpeedUp();
  AndroidBackListener::RemoveListener(this);
}

void PodiumInputController::OnBackKeyPressed() {
  if (!skipped_) SkipAnimation();
}

void PodiumInputController::OnFrame() {
  // The turn back has the podium to itself while it runs, and a frame without duration would make
  // `steps` a zero divisor.
  if (lerping_.Running() || !podium || Time::delta <= 0) return;
  const std::vector<Touch>& touches = Input::Touches();
  if (!rotateEnabled_) {
    // The touch that has brought the model is none.
    const bool tapped =
        std::ranges::any_of(touches, [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
    if (tapped && !skipped_) SkipAnimation();
    return;
  }
  ShowFacing();
  // The frame's length in sixtieths of a second, 2 at 30 frames a second. The speed is divided by
  // it and the turn multiplied by it, so 10 phone pixels turn the model by 5 degrees at any frame
  // rate.
  float steps = Time::delta * 60;
  if (!touches.empty() && touches[0].IsDown() && inputArea &&
      inputArea->ContainsScreenPoint(touches[0].position)) {
    speed_ = touches[0].movement.x * PhonePixels() * InputHorizontalSpeed / steps;
    acceleration_ = 0;
  } else if (std::abs(speed_) > kStandstill) {
    // Reached when no finger is down in the input area; below the standstill speed the podium
    // simply stops.
    speed_ = SmoothDamp(speed_, 0, acceleration_, kCoasting, Time::delta);
  } else {
    return;
  }
  podium->SetLocalRotation((podium->LocalRotation() * Quat::AngleAxis(-speed_ * steps, axis)).Normalized());
}

void PodiumInputController::ShowFacing() {
  // The angle around the axis alone. The arc tangent of the quaternion's vector part over its
  // scalar part is half of it, hence the doubling.
  Quat rotation = podium->LocalRotation();
  float turned =
      2 * std::atan2(Dot(Vec3{rotation.x, rotation.y, rotation.z}, axis.Normalized()), rotation.w) / kRadians;
  // The angle may be negative, and fmod would keep the sign: -90 becomes 630 and then 270, which
  // counts as facing away.
  turned = std::fmod(turned + 720, 360.0f);
  bool facing = turned < 90 || turned > 275;
  for (const Ref<Object>& object : hideObjects)
    if (object) object->SetActive(facing);
  if (canvas) canvas->alpha = facing ? 1 : 0.1f;
}

// Each step blends from the present rotation, not from the first one, so the turn closes in faster
// than the curve alone says. The last line sets the exact pose, also when lerpTime is 0.
Routine PodiumInputController::task_LerpToDefaultAngle() {
  for (float t = 0; t < lerpTime; t += Time::delta) {
    SetRotation(Nlerp(podium->LocalRotation(), defaultRotation_, lerpCurve.Evaluate(t / lerpTime)));
    co_await NextFrame();
  }
  SetRotation(defaultRotation_);
}

}  // namespace game
