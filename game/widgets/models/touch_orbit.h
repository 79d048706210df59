#pragma once

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/input/input.h"
#include "engine/math/curve.h"

namespace game {

// Lets one finger turn a camera around what it looks at, and two fingers or the wheel bring it closer.
class TouchOrbit : public engine::Component {
 public:
  // Degrees. Beyond the soft limits the camera resists and springs back; it never passes the hard ones.
  struct Limits {
    FIELDS(Limits, minLimit, minLimitHard, maxLimit, maxLimitHard)
    float minLimit = 0, minLimitHard = 0, maxLimit = 0, maxLimitHard = 0;
  };
  using PitchLimits = Limits;
  using YawLimits = Limits;
  FIELDS(TouchOrbit, target, lookTarget, distance, maxDistance, minDistance, maxSpeed, zoomSpeed, damping,
         yDampening, xDampening, zoomDampening, sensitivity, pitchLimits, yawLimits, animationCurve,
         allowZoom)
  Ref<Object> target;      // the camera
  Ref<Object> lookTarget;  // nothing moves before it has one
  float distance = 3.5f, maxDistance = 20, minDistance = 0.6f;
  // Speeds and what is left of them count in sixtieths of a second, whatever the frame rate.
  float maxSpeed = 2, damping = 0.8f;
  float yDampening = 0.3f, xDampening = 0.3f;  // of the way back to a soft limit
  float zoomSpeed = 1, zoomDampening = 5;
  float sensitivity = 1;
  PitchLimits pitchLimits;
  YawLimits yawLimits;
  engine::Curve animationCurve = engine::Curve::Linear({{0, 0}, {1, 1}});  // of glides
  bool allowZoom = false;

  void SetLookTarget(engine::Object* object);
  void Init();
  // Glides there, whatever fingers and limits say; x is the yaw, y the pitch.
  void SetNewValues(engine::Vec2 newEulers, float newDistance, float duration);
  void ResetMovement() { rotateSpeed_ = {}; }
  void OnPointerDown() { rotateSpeed_ *= 0.1f; }
  void Move(engine::Vec2 delta, float timeDelta);  // of a finger, in pixels
  static float ClampAngle(float angle, float min, float max);
  engine::Vec2 Eulers() const { return eulers_; }
  float CurrentDistance() const { return currentDistance_; }

  void OnStarted() override { Init(); }
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  void Zoom(const std::vector<engine::Touch>& fingers);
  bool Follow(const engine::Touch& finger);  // true when it turned the camera
  void Turn(bool held);
  engine::Routine task_Relocate(float duration);
  void Arrive();

  engine::Vec2 eulers_, rotateSpeed_;
  float currentDistance_ = 0, desiredDistance_ = 0;
  bool initialized_ = false, dragOverUI_ = false;
  engine::Routine relocating_;
  engine::Vec2 newEulers_;
  float newDistance_ = 0;
};

}  // namespace game
