#pragma once

#include <string>

#include "engine/core/object.h"
#include "game/devtools/trackbuilder/land/grass_sower.h"
#include "game/devtools/trackbuilder/level_recipe.h"

namespace game {

// What stands in a level's scene besides the generated objects.
struct LevelFurnishing {
  Vec3 start;  // where the bike waits, in the world
  std::vector<std::pair<Vec3, std::string>> lessons;
  std::vector<Placement> life;
  std::vector<std::string> grassKinds;
  std::vector<SownPatch> grass;
  std::vector<Vec3> route;  // that traffic follows
};

// The level's scene as XML: the generated objects below `root`, its furnishing, and what every level of its
// landscape has (content/race/level.xml).
std::string WriteLevelScene(const LevelRecipe& recipe, const Object& root, const LevelFurnishing& furnishing);

// The same XML with other triggers and marks: those that stand below `root` now. Empty when the scene has
// another road than `root`.
std::string ReplaceTriggers(const std::string& scene, const Object& root);

}  // namespace game
