#pragma once

#include "engine/physics/collider.h"
#include "game/devtools/trackbuilder/parametric_collider.h"
#include "game/race/track/trigger_base.h"

namespace game {

// Designers place triggers and ramps where they belong in the curved world, below objects tagged "Triggers".
// The race meets them in flat track space: this copies them there, below "GameplayTriggers" of the level's
// root.
class TriggerReplacer {
 public:
  static constexpr int SPLINE_SUBDIVISION_LEVEL = 2;
  static constexpr const char *LAYER_DEFAULT = "Default", *LAYER_TRIGGERS = "Triggers",
                              *LAYER_OBSTACLES = "Obstacles";
  static constexpr const char* TAG_TRIGGERS = "Triggers";
  static constexpr const char* GAMEOBJECT_NAME_GAMEPLAY_TRIGGERS = "GameplayTriggers";

  void Run(Object& outputRoot, TrackRootSpline& mainSpline);
  void ReplaceTrigger(Collider& collider, Object& root, TrackRootSpline& spline);
  void ReplaceParametricCollider(ParametricBezierCollider& collider, Object& root, TrackRootSpline& spline);

  static bool IsScaleOk(const Object& object);
  // Distance along the track, seen from above, of a spline parameter.
  static float GetTrack_x(const QBSpline& spline, float t);
  // From which track x to which a trigger in track space reaches.
  static Vec2 Stretch(const TriggerBase& trigger);
};

}  // namespace game
