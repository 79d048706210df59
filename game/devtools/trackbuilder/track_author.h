#pragma once

#include "engine/core/object.h"
#include "game/devtools/trackbuilder/land/landscape.h"
#include "game/devtools/trackbuilder/plan/track_plan.h"

namespace game {

// Beside a trigger: what it switches, by the names that these objects will have in the finished scene.
class NamedObjects : public Component {
 public:
  FIELDS(NamedObjects, names)
  std::vector<std::string> names;
};

void FillSpline(const TrackPlan& plan, TrackRootSpline& spline);

// Sets a planned track up in the scene as a designer would: the object "TrackEditor" with its spline and
// settings, and below "Triggers" everything that the ride meets, where it stands in the world. Returns the
// editor object.
Object& AuthorTrack(const TrackPlan& plan, const LevelRecipe& recipe, const LandscapeStyle& style);

// Volumes below `level` that tell wheels what they roll on, and falling riders where the water is.
void AddSurfaces(Object& level, const TrackPlan& plan, const LandscapeStyle& style,
                 const Landscape& landscape);

}  // namespace game
