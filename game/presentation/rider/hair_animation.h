#pragma once

#include "engine/core/routine.h"
#include "engine/render/renderer.h"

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

}  // namespace game
