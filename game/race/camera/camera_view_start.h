#pragma once

#include "game/race/camera/camera_view_base.h"

namespace game {

// Close to the bike at a fixed angle, before the race. Other views are the same orbit with other numbers.
class CameraViewStart : public CameraViewBase {
 public:
  using CameraViewBase::CameraViewBase;
  void Tick() override;

  virtual float Pullback() const { return 3.5f; }     // metres from the bike
  virtual float Lookdown() const { return 1.5f; }     // metres below its own height that it aims at
  virtual float TurnAngle() const { return -18; }     // degrees round the bike
  virtual float CamAltitude() const { return 1.5f; }  // metres above the bike
  virtual float LookAhead() const { return 2; }       // metres before the bike that it aims at
};

// Lower and nearer, while the engine is revved.
class CameraViewStartMinigame : public CameraViewStart {
 public:
  using CameraViewStart::CameraViewStart;
  float Pullback() const override { return 3; }
  float Lookdown() const override { return 1; }
  float CamAltitude() const override { return 1; }
  float LookAhead() const override { return 4; }
};

// Takes over on the last metres.
class CameraViewGoal : public CameraViewStart {
 public:
  static constexpr float BlendDistance = 50;  // metres

  using CameraViewStart::CameraViewStart;
  float TurnAngle() const override { return -22.5f; }
  float CamAltitude() const override { return 1; }
  float DistanceToGoal() const;  // 0 behind it, far without one
};

}  // namespace game
