/*
 * Eases a hand effector between its rest pose and an opened-throttle pose while the start minigame
 * runs. Touch callbacks only set controlDown_; OnLateFrame picks the driver for the rider's gender
 * and moves it. Nothing moves until SetActive and SetGender have been called with usable values.
 */
#include "game/presentation/rider/throttle_feedback_driver.h"

#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/race/game_session.h"

namespace game {

COMPONENT(ThrottleFeedbackDriver);

// The target's pose at this moment becomes the rest pose, so it must not have been moved yet. A
// null target gives a driver whose other methods do nothing.
ThrottleFeedbackDriver::EffectorDriver ThrottleFeedbackDriver::EffectorDriver::Create(Object* target,
                                                                                      Vec3 maxPosDelta,
                                                                                      float maxRotDegrees) {
  EffectorDriver driver;
  driver.target = target;
  if (!target) return driver;
  driver.defaultPosition = target->LocalPosition();
  driver.defaultRotation = target->LocalRotation();
  driver.maxPosition = driver.defaultPosition + maxPosDelta;
  driver.maxRotation =
      Quat::AngleAxis(-maxRotDegrees, Vec3::Right()) * driver.defaultRotation;  // about the bar
  return driver;
}

void ThrottleFeedbackDriver::EffectorDriver::RestoreDefaults() {
  if (target) target->SetLocalPose(defaultPosition, defaultRotation);
}

void ThrottleFeedbackDriver::EffectorDriver::Tick(bool controlDown, float smoothTime) {
  if (!target) return;
  Quat rotation = target->LocalRotation(), goal = controlDown ? maxRotation : defaultRotation;
  float angle = Angle(rotation, goal);
  if (angle > 0.01f) {
    // Damps the angle still to go, then turns by the matching share: if 10 degrees shrink to 8,
    // the Slerp goes 0.2 of the way. The test above avoids dividing by zero at the goal.
    float remaining = SmoothDampAngle(angle, 0, rotationVelocity, smoothTime, Time::delta);
    rotation = Slerp(rotation, goal, 1 - remaining / angle);
  }
  Vec3 position = SmoothDamp(target->LocalPosition(), controlDown ? maxPosition : defaultPosition,
                             positionVelocity, smoothTime, Time::delta);
  target->SetLocalPose(position, rotation);
}

void ThrottleFeedbackDriver::OnCreated() {
  Controls::RegisterListener(*this);
  male_ = EffectorDriver::Create(effector_Male.Get(), movementDelta, maxRotation);
  female_ = EffectorDriver::Create(effector_Female.Get(), movementDelta, maxRotation);
}

// Pairs with the registration in OnCreated, so no touch is sent to a destroyed component.
void ThrottleFeedbackDriver::OnDestroyed() { Controls::UnregisterListener(*this); }

void ThrottleFeedbackDriver::OnLateFrame() {
  if (!active_ || gender_ == ClothingData::Gender::Undefined) return;
  EffectorDriver& driver = gender_ == ClothingData::Gender::Male ? male_ : female_;
  if (GameSession::SessionState() == GameSession::State::StartMinigame) {
    driver.Tick(controlDown_, smoothTime);
  } else if (!defaultsSet_) {
    // Written once; after that the effector is left alone outside the minigame.
    driver.RestoreDefaults();
    defaultsSet_ = true;
  }
}

}  // namespace game
