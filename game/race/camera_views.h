#pragma once

#include "engine/core/type.h"

namespace game {
using namespace engine;

class GameCamera;

// Where a view would put the camera.
struct CameraOutput {
  Vec3 position;
  Quat rotation;
  float fov = 45;  // degrees

  static CameraOutput Blend(const CameraOutput& a, const CameraOutput& b, float t);
  // From one place towards another; false, with nothing changed, when a number makes no sense.
  bool LookFrom(Vec3 from, Vec3 to, Vec3 up = Vec3::Up());
};

// Swings the chase camera round while a camera-turn trigger of the track is at work.
struct CurveAnalyzer {
  FIELDS(CurveAnalyzer, corneringSmoothTime, corneringCorrectionAngleLeft, corneringCorrectionAngleRight,
         transitionAngleOffsetBlend, transitionPullbackBlend)
  float corneringSmoothTime = 1;                                                 // seconds
  float corneringCorrectionAngleLeft = -10, corneringCorrectionAngleRight = 10;  // degrees
  Curve transitionAngleOffsetBlend, transitionPullbackBlend;  // over the transition's progress

  float currentAngleOffset = 0, currentPullback = 0, currentAltitudeChange = 0;

  void BeginTurnTransition(float duration, float pullback, float altitudeChange, float angleOffset);
  void Tick();

 private:
  float timer_ = 0, duration_ = 0;
  float startAngleOffset_ = 0, startPullback_ = 0, startAltitudeChange_ = 0;
  float angleOffset_ = 0, maxPullback_ = 0, maxAltitudeRise_ = 0;
};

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
// speed.
class ChaseView {
 public:
  CameraOutput output;
  void Tick(GameCamera& camera);

 private:
  float turnAngle_ = 0, turnVelocity_ = 0, fovVelocity_ = 0;
  float airTargetY_ = 0, altitude_ = 0, altitudeVelocity_ = 0;
  float fallSpeed_ = 0, fallSpeedChange_ = 0, smoothChange_ = 0, smoothChangeVelocity_ = 0;
  FreeLook free_;
};

// Round the bike at a fixed angle: before the start, at the goal, and beside a trick.
struct OrbitView {
  float pullback, lookDown, turnAngle, altitude, lookAhead;
  CameraOutput output{};
  void Tick(GameCamera& camera);
};

// The side view of a trick, and how strongly it shows: in, hold, and out again, whatever the trick does
// meanwhile.
class TrickView {
 public:
  OrbitView orbit{6.5f, 1.5f, -60, 0.5f, 0.25f};
  float GetBlendAmount(bool inTrick);

 private:
  enum class Phase { Undefined, FadeIn, Hold, FadeOut };
  Phase phase_ = Phase::Undefined;
  float timer_ = 0, amount_ = 0, amountAtChange_ = 0;
};

// Through the rider's eyes.
class FirstPersonView {
 public:
  CameraOutput output;
  void Tick(GameCamera& camera);

 private:
  Quat up_;
  float fovMultiplier_ = 0, fovMultiplierVelocity_ = 0;
};

}  // namespace game
