#pragma once

#include "engine/core/object.h"

namespace game {

// Looks at something from all sides: drag to turn, the other buttons move, the wheel goes closer.
class DragMouseOrbit : public Component {
 public:
  FIELDS(DragMouseOrbit, target, distance, desiredDistance, distanceMin, distanceMax, xSpeed, ySpeed,
         panSpeed, zoomSpeed, smoothTime, yMinLimit, yMaxLimit, xMinLimit, xMaxLimit, scrollViewControl)
  Ref<Object> target;
  float distance = 5, desiredDistance = 3.5f, distanceMin = 2, distanceMax = 4;  // metres
  float xSpeed = 10, ySpeed = 15, panSpeed = 3, zoomSpeed = 8, smoothTime = 5;
  float yMinLimit = 10, yMaxLimit = 60, xMinLimit = 160, xMaxLimit = 300;  // degrees
  bool scrollViewControl = false;  // turned by a page through vX and vY alone
  float vX = 0, vY = 0;

  static float ClampAngle(float angle, float low, float high);
  // Holds until the next move. Nothing calls it, and nothing asks for what it sets.
  void draggingEnabled(bool dragging) { draggingScrollView_ = dragging; }
  void OnStarted() override;
  void OnLateFrame() override;

 private:
  bool CanRotate();

  bool held_[3] = {};  // mouse buttons, in the frame before
  bool canRotate_ = true, draggingScrollView_ = false;
  Vec3 goal_, pivot_;
  float yaw_ = 0, pitch_ = 0, velocityX_ = 0, velocityY_ = 0;
};

}  // namespace game
