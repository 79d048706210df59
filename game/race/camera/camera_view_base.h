#pragma once

#include "engine/math/vector.h"

namespace game {

class GameCamera;

// One way of looking at the bike. The race camera lets all its views work each frame and blends what they
// say.
class CameraViewBase {
 public:
  // Where a view would put the camera.
  struct CameraOutput {
    Vec3 position;
    Quat rotation;
    float fov = 45;  // degrees
  };
  static CameraOutput BlendOutputs(const CameraOutput& a, const CameraOutput& b, float t);

  explicit CameraViewBase(GameCamera& camera) : gameCamera(camera) {}
  virtual ~CameraViewBase() = default;

  virtual void Tick() = 0;
  Vec3 Position() const { return position_; }
  Quat Rotation() const { return rotation_; }
  float Fov() const { return currentFov; }
  CameraOutput Output() const { return {Position(), Rotation(), Fov()}; }

 protected:
  // False, with nothing changed, when a number makes no sense.
  bool LookAt(Vec3 from, Vec3 to, Vec3 up = Vec3::Up());

  GameCamera& gameCamera;
  float currentFov = 45;

 private:
  Vec3 position_;
  Quat rotation_;
};

}  // namespace game
