#pragma once

#include "game/devtools/trackbuilder/level_builder.h"
#include "game/race/track/track_root.h"

namespace game {

// Finds what makes a level unfair, unfinished or impossible, with the place. The race's physics relies on
// these rules.
void CheckLevel(const LevelRecipe& recipe, const TrackPlan& plan, const RiddenShapes& road,
                const TrackRoot& root, std::vector<LevelProblem>& problems);

}  // namespace game
