#pragma once

#include "engine/animation/animator.h"
#include "engine/render/renderer.h"

// Aids for developers, who put them into a scene by hand.
namespace game {

// A ball in the place of the visible bike, which tells by its material whether it flies.
class DebugBallVisualization : public Component {
 public:
  FIELDS(DebugBallVisualization, material_Normal, material_Air)
  Asset<Material> material_Normal, material_Air;
  void UpdateVisualization(Vec3 physicsPosition, Quat physicsOrientation, bool airborne);
};

// Lets a rider turn as an object is rolled.
class DebugCharacterAnimationController : public Component {
 public:
  FIELDS(DebugCharacterAnimationController, animator, AnimatorTransform)
  Ref<Animator> animator;
  Ref<Object> AnimatorTransform;
  void OnFrame() override;
};

// Circles around something and looks at it.
class DebugRotateCamera : public Component {
 public:
  FIELDS(DebugRotateCamera, pivot, turnSpeed, axis)
  Ref<Object> pivot;
  float turnSpeed = 0;  // degrees a second
  Vec3 axis = Vec3::Up();
  void OnStarted() override;
  void OnFrame() override;

 private:
  Vec3 rod_;  // from the pivot to where it began
  float angle_ = 0;
};

class DebugSceneCameraFollow : public Component {
 public:
  FIELDS(DebugSceneCameraFollow)
};

}  // namespace game
