#pragma once

#include "engine/physics/collider.h"
#include "game/devtools/trackbuilder/parametric_collider.h"
#include "game/race/track/level_file.h"

namespace game {

// Designers place triggers and ramps where they belong in the curved world, below objects tagged "Triggers".
// The race meets them in flat track space: this copies them there, below "GameplayTriggers" of the level's
// root.
class TriggerReplacer {
 public:
  static constexpr int SPLINE_SUBDIVISION_LEVEL = 2;

  // The ramps' shapes go to `obstacles`, since scene files hold no meshes.
  void Run(Object& outputRoot, TrackRootSpline& mainSpline, RiddenShapes::Triangles& obstacles);
  void ReplaceTrigger(Collider& collider, Object& root, TrackRootSpline& spline);
  void ReplaceParametricCollider(ParametricBezierCollider& collider, TrackRootSpline& spline,
                                 RiddenShapes::Triangles& obstacles);

  static bool IsScaleOk(const Object& object);
  // Distance along the track, seen from above, of a spline parameter.
  static float GetTrack_x(const QBSpline& spline, float t);
};

}  // namespace game
