#pragma once

#include "game/race/camera/camera_view_base.h"

namespace game {

// Through the rider's eyes: leans half as far as the head does, and widens with speed.
class CameraViewFirstPerson : public CameraViewBase {
 public:
  static constexpr float FOV_MIN = 75, FOV_MAX = 90;  // degrees

  using CameraViewBase::CameraViewBase;
  void Tick() override;

 private:
  Quat currentUp_;  // looks upwards
  float currentFovMultiplier_ = 0, fovMultiplierVelocity_ = 0;
};

}  // namespace game
