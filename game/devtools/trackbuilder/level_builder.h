#pragma once

#include <string>
#include <vector>

#include "game/devtools/trackbuilder/level_recipe.h"
#include "game/devtools/trackbuilder/plan/track_plan.h"
#include "game/race/track/level_file.h"

namespace game {

struct BuiltLevel {
  TrackPlan plan;
  RiddenShapes ridden;
  SeenShapes seen;
  std::string scene;  // XML
};

// Makes a level from its recipe. Needs a running engine, because tracks are made of scene objects; what it
// makes there is gone when it returns. Mistakes go to `problems`.
BuiltLevel BuildLevel(const LevelRecipe& recipe, std::vector<LevelProblem>& problems);

// Only the triggers and marks: the scene of a built level with those that its recipe asks for now. The road
// must still be the same.
std::string RebuildTriggers(const LevelRecipe& recipe, const RiddenShapes& ridden, const std::string& scene,
                            std::vector<LevelProblem>& problems);

}  // namespace game
