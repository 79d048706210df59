#pragma once

#include <vector>

namespace game {

struct LevelData;

// Where a random track comes from. A table without a pool still has to give one to race on.
std::vector<const LevelData*> RandomPool();

}  // namespace game
