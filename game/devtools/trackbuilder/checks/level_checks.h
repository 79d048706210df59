#pragma once

#include "game/devtools/trackbuilder/plan/track_plan.h"

namespace game {

// Finds what makes a planned track no good race: too short, too tame, or in its own way.
void CheckPlan(const LevelRecipe& recipe, const TrackPlan& plan, std::vector<LevelProblem>& problems);

}  // namespace game
