#pragma once

#include "game/devtools/trackbuilder/track_plan.h"
#include "game/devtools/trackbuilder/track_properties.h"
#include "game/race/track/level_file.h"
#include "game/race/track/track_root.h"

namespace game {

// Turns an authored track into what a level's scene holds besides its meshes: the object "LevelGeometry" with
// the track's spline, features and kill plane, and the triggers in track space; and the shapes that bikes
// ride on.
class TrackMeshGenerator {
 public:
  static constexpr float COLLISION_WIDTH = 2;    // metres across the strip that wheels touch
  static constexpr float KILL_PLANE_OFFSET = 2;  // metres below the lowest key point

  // `editor` carries the track's spline, follower and properties. The returned object stays inactive.
  Object& CreateGeometry(Object& editor, const TrackPlan& plan, RiddenShapes& ridden);

  static void CreateCollisionGeometry(const TrackRootSpline& spline, int subdivisionLevel,
                                      RiddenShapes::Triangles& strip);
  static void CalculateKillPlane(const TrackRootSpline& spline, TrackRoot& trackRoot);
};

}  // namespace game
