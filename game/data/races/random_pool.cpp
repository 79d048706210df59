/*
 * Collects the levels marked for random races in table order; if none is marked, the table's first
 * level is the whole pool, and only an empty table gives an empty pool.
 */
#include "game/data/races/random_pool.h"

#include "game/data/data_context.h"
#include "game/data/races/level_data.h"
#include "game/data/tables.h"

namespace game {

std::vector<const LevelData*> RandomPool() {
  const std::vector<LevelData>& levels = *DataContext::Current().tables->levels;
  std::vector<const LevelData*> pool;
  for (const LevelData& level : levels)
    if (level.inRandomPool) pool.push_back(&level);
  if (pool.empty() && !levels.empty()) pool.push_back(&levels.front());
  return pool;
}

}  // namespace game
