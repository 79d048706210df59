#pragma once

#include "game/race/camera/camera_view_base.h"

namespace game {

// A developer's changes to the chase view, made with the keyboard while the flag FreeCamera is on: W S
// height, Q E field of view, A D turn, Z C distance, arrows the point looked at, R V the speed of time. Shift
// makes bigger steps, Control smaller ones, and Alt takes a change back.
struct FreeLook {
  float fov = 0, angle = 0;  // degrees
  // How far below its place the camera hangs; the point looked at, ahead and up; more distance from the bike.
  struct Value {
    float now = 0, target = 0, velocity = 0;
  } drop{-1.8f}, ahead{-0.2f}, up{-0.6f}, distance;

  void Steer();
};

// Behind the bike, for most of the race: swings into corners, rises and sinks with jumps, and widens with
// the throttle.
class CameraViewChase : public CameraViewBase {
 public:
  using CameraViewBase::CameraViewBase;
  void Tick() override;

 private:
  // Smoothed values, each followed by its rate.
  float turnAngle_ = 0, turnVel_ = 0;
  float dampedTargetAltitude_ = 0, airTargetVelocity_ = 0;  // metres below its place
  float dampedCameraY_ = 0, cameraYVel_ = 0;                // the bike's vertical speed
  float dampedCameraYVel_ = 0, vVel_ = 0;                   // and its change
  float airCameraTargetY_ = 0, fovVel_ = 0;
  FreeLook free_;
};

}  // namespace game
