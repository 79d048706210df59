#pragma once

#include <string>

#include "engine/core/object.h"
#include "game/devtools/trackbuilder/level_recipe.h"
#include "game/devtools/trackbuilder/track_dressing.h"

namespace game {

// The level's scene as XML: the generated objects below `root`, and what every level of its landscape has
// (content/race/level.xml). `start` is where the bike waits, in the world; traffic
// follows `route`.
std::string WriteLevelScene(const LevelRecipe& recipe, const Object& root,
                            const std::vector<std::pair<Vec3, std::string>>& lessons,
                            const std::vector<TrackLamp>& lamps, const std::vector<Vec3>& route, Vec3 start);

}  // namespace game
