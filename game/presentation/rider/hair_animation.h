#pragma once

#include "engine/core/routine.h"
#include "engine/render/renderer.h"
#include "game/presentation/avatar/avatar_set.h"

namespace game {

class BikeVisual;

// Long hair that hangs at rest and streams out behind at speed: moves one blend of a mesh between two weights
// (0..100).
class HairAnimation : public Component {
 public:
  enum class HairAnimationStates { Up, Down, Neutral };

  FIELDS(HairAnimation, skinnedMesh, index, transitionDuration, upWeight, neutralWeight, upSpeedThreshold,
         inMainMenu)
  Ref<SkinnedMeshRenderer> skinnedMesh;  // none: the own object's
  int index = 0;
  float transitionDuration = 0.5f;  // seconds
  float upWeight = 100, neutralWeight = 50;
  float upSpeedThreshold = 5;  // m/s
  bool inMainMenu = false;

  void TransitionToUp();
  void TransitionToNeutral();
  HairAnimationStates State() const { return state_; }
  float Weight() const;

  void OnStarted() override;
  void OnFrame() override;

 private:
  Routine task_Transition(bool up, float duration);
  void SetWeight(float weight);

  HairAnimationStates state_ = HairAnimationStates::Down;
  Ref<BikeVisual> visualization_;
};

// Lets the hair of a rider who only seems to move stream out, each time that he has been put together.
class HairAnimationActivator : public Component {
 public:
  FIELDS(HairAnimationActivator, upWeight, avatarSet)
  float upWeight = 100;
  Ref<AvatarSet> avatarSet;

  void OnStarted() override { WaitForStreaming(); }
  void OnFrame() override;

 private:
  Routine WaitForStreaming();
  bool waiting_ = false;
};

}  // namespace game
