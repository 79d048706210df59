/*
 * Places a camera around a look target by yaw, pitch and distance. Each late frame Zoom changes
 * the desired distance, Follow and Move add to a turning speed, and Turn applies that speed to the
 * angles and lets it fade; the camera's pose is then built from the result. A glide started by
 * SetNewValues writes angles and distance itself, so Turn rests meanwhile. All this waits until
 * Init has found a look target.
 */
#include "game/widgets/models/touch_orbit.h"

#include <algorithm>
#include <cmath>

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "engine/ui/ui.h"
#include "game/widgets/helpers/phone_pixels.h"

namespace game {

COMPONENT(TouchOrbit);

namespace {

constexpr float kSteepest = 89;  // degrees of pitch

// The share of a push that is left when it leads further beyond a soft limit.
float Resistance(float angle, float push, const TouchOrbit::Limits& limits) {
  // With a soft limit of 60 and a hard one of 80, a push outwards at 70 keeps 0.1 of its strength,
  // and one back inwards keeps all of it.
  if (angle > limits.maxLimit) return push > 0 ? Clamp01(std::abs(limits.maxLimitHard - angle) * 0.01f) : 1;
  if (angle < limits.minLimit && push < 0) return Clamp01(std::abs(limits.minLimitHard - angle) * 0.01f);
  return 1;
}

void SpringBack(float& angle, float& speed, const TouchOrbit::Limits& limits, float dampening, float steps) {
  if (angle >= limits.minLimit && angle <= limits.maxLimit) return;
  speed = 0;
  // With a dampening of 0.3, 10 degrees beyond the limit shrink to 7 after one step and to 4.9
  // after two, whether these fall into one frame or two.
  angle = Lerp(angle < limits.minLimit ? limits.minLimit : limits.maxLimit, angle,
               std::pow(1 - Clamp01(dampening), steps));
}

}  // namespace

// Whole turns come off first, so 725 becomes 5. Should min exceed max, max wins.
float TouchOrbit::ClampAngle(float angle, float min, float max) {
  while (std::abs(angle) > 360) angle -= std::copysign(360.0f, angle);
  return std::min(std::max(angle, min), max);
}

void TouchOrbit::SetLookTarget(Object* object) {
  lookTarget = object;
  Init();
}

void TouchOrbit::Init() {
  // Works only once: a later look target is followed at the distance reached by then.
  if (initialized_ || !lookTarget) return;
  if (target) target->SetPosition(object().Position());
  currentDistance_ = desiredDistance_ = distance;
  initialized_ = true;
}

void TouchOrbit::OnLateFrame() {
  if (!initialized_ || !target || !lookTarget) return;
  std::vector<Touch> fingers = Input::Touches();
  std::erase_if(fingers, [](const Touch& touch) { return touch.id == Touch::kSpaceBar; });
  if (allowZoom) Zoom(fingers);
  // Decided where the finger lands and kept for the drag, so sliding onto the interface later
  // doesn't stop the turning.
  if (fingers.size() == 1 && fingers[0].phase == TouchPhase::Began)
    dragOverUI_ = Ui::IsOverUi(fingers[0].position);
  // During a glide Follow isn't called either, so a drag builds up no speed for afterwards.
  if (!relocating_.Running()) Turn(fingers.size() == 1 && Follow(fingers[0]));

  // A glide's distance passes through here as well, so these two bounds hold for it even while the
  // angle limits don't.
  auto within = [this](float metres) { return std::min(std::max(metres, minDistance), maxDistance); };
  desiredDistance_ = within(desiredDistance_);
  currentDistance_ = within(Lerp(currentDistance_, desiredDistance_, Time::delta * zoomDampening));
  Quat rotation = Quat::Euler(eulers_.y, eulers_.x, 0);
  target->SetPose(lookTarget->Position() - rotation * Vec3::Forward() * currentDistance_, rotation);
}

void TouchOrbit::Zoom(const std::vector<Touch>& fingers) {
  if (fingers.size() >= 2) {
    const Touch &one = fingers[0], &other = fingers[1];
    // The fingers' former gap less the present one, so spreading them gives a negative value and
    // brings the camera closer. Scaling by the distance makes a pinch change it by the same share
    // near and far.
    float closer = Distance(one.position - one.movement, other.position - other.movement) -
                   Distance(one.position, other.position);
    desiredDistance_ += closer * PhonePixels() / 60 * zoomSpeed * 0.0025f * std::abs(desiredDistance_);
  }
  constexpr float kNotch = 0.1f;  // metres at a zoom speed of 1
  if (Input::Wheel() != 0 && !Ui::IsOverUi(Input::MousePosition()))
    desiredDistance_ -= Input::Wheel() * kNotch * zoomSpeed;
}

bool TouchOrbit::Follow(const Touch& finger) {
  if (finger.phase == TouchPhase::Began) OnPointerDown();
  if (finger.phase != TouchPhase::Moved || dragOverUI_) return false;
  Move(finger.movement, finger.deltaTime);
  return true;
}

void TouchOrbit::Move(Vec2 delta, float timeDelta) {
  // Keeps zero out of the two divisions below, by the length and by the time.
  if (Approximately(timeDelta, 0) || (std::abs(delta.x) < 0.5f && std::abs(delta.y) < 0.5f)) return;
  // A movement of (3, 4) gives 0.8: yaw then gets 0.2 of the sideways part, pitch 0.4 of the
  // upright one, so a slanted swipe favours its main direction.
  float upright = std::abs(delta.y) / delta.Length();
  // Faster swipes turn it more than in proportion.
  delta *= PhonePixels();
  // Twice the way in the same time pushes four times as hard.
  delta *= delta.Length() / timeDelta / 1080 * sensitivity * 0.1f;
  Vec2 push{delta.x * (1 - upright), -0.5f * delta.y * upright};
  // Resistance scales the old speed together with the push, so pushing on beyond a soft limit also
  // brakes.
  rotateSpeed_ = {
      std::clamp(Resistance(eulers_.x, push.x, yawLimits) * (rotateSpeed_.x + push.x), -maxSpeed, maxSpeed),
      std::clamp(Resistance(eulers_.y, push.y, pitchLimits) * (rotateSpeed_.y + push.y), -maxSpeed,
                 maxSpeed)};
}

void TouchOrbit::Turn(bool held) {
  // At 30 frames a second `steps` is 2. A damping of 0.8 then leaves 0.64 of the speed, and the
  // turn is (1 - 0.64) / 0.2 = 1.8 times the speed, the same 1 + 0.8 that two shorter frames add
  // up to.
  float steps = Time::unscaledDelta * 60, left = std::pow(damping, steps);
  // All that the fading speed would turn in so many single steps.
  Vec2 turned = eulers_ + rotateSpeed_ * (damping < 1 ? (1 - left) / (1 - damping) : steps);
  eulers_.y = ClampAngle(turned.y, std::max(pitchLimits.minLimitHard, -kSteepest),
                         std::min(pitchLimits.maxLimitHard, kSteepest));
  eulers_.x = ClampAngle(turned.x, std::max(yawLimits.minLimitHard, -360.0f),
                         std::min(yawLimits.maxLimitHard, 360.0f));
  // A finger that rests without moving doesn't count as holding, so the camera springs back under
  // it too.
  if (!held) {
    SpringBack(eulers_.y, rotateSpeed_.y, pitchLimits, yDampening, steps);
    SpringBack(eulers_.x, rotateSpeed_.x, yawLimits, xDampening, steps);
  }
  rotateSpeed_ *= left;
}

void TouchOrbit::SetNewValues(Vec2 newEulers, float newDistance, float duration) {
  // Two glides at once would both write the angles.
  relocating_.Stop();
  newEulers_ = newEulers;
  newDistance_ = newDistance;
  if (!IsActive()) return Arrive();
  relocating_ = task_Relocate(duration);
}

void TouchOrbit::Arrive() {
  eulers_ = newEulers_;
  currentDistance_ = desiredDistance_ = newDistance_;
}

// A glide that nobody watches is over.
void TouchOrbit::OnDisabled() {
  if (relocating_.Running()) Arrive();
}

Routine TouchOrbit::task_Relocate(float duration) {
  Vec2 startEulers = eulers_;
  float startDistance = currentDistance_;
  // A duration of 0 skips the loop and its division; Arrive then sets the exact end, whatever the
  // curve's last value.
  for (float t = 0; t < duration; t += Time::delta) {
    float part = animationCurve.Evaluate(t / duration);
    eulers_ = Lerp(startEulers, newEulers_, part);
    currentDistance_ = desiredDistance_ = Lerp(startDistance, newDistance_, part);
    co_await NextFrame();
  }
  Arrive();
}

}  // namespace game
