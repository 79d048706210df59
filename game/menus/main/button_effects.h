#pragma once

#include "engine/animation/animator.h"
#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/selectable.h"

namespace game {

// The menu's view dives forward, while what was touched answers with its "Activate". It never comes back: the
// scene is being left.
class ProtoButtonEffects : public engine::Component {
 public:
  FIELDS(ProtoButtonEffects, fovOffset, posOffset, fovCurve, posCurve, effectTime)
  float fovOffset = 30;  // degrees that the view has narrowed in the end
  float posOffset = 0;   // metres that the rig has gone on
  engine::Curve fovCurve = engine::Curve::Linear({{0, 0}, {1, 1}}),
                posCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  float effectTime = 1;  // seconds

  void DoEffect();

 private:
  engine::Routine task_Effect();
};

// On the board that all buttons stand on: each has an animation of its own there.
class ButtonParentEffects : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(ButtonParentEffects)
  ACTIONS(RaceEffects, ChallengesEffects)
  void RaceEffects() { Trigger("Race"); }
  void ChallengesEffects() { Trigger("Challenges"); }

 private:
  void Trigger(std::string_view name);
};

}  // namespace game
