/*
 * Visits the counters listed in FIELDS through their byte offsets, so each field listed there must
 * be an int.
 */
#include "game/data/races/race_counters.h"

namespace game {

void RaceCounters::ForEach(const std::function<void(std::string_view name, int& count)>& visit) {
  for (const engine::Field& field : engine::TypeOf<RaceCounters>().fields())
    visit(field.name, *reinterpret_cast<int*>(reinterpret_cast<char*>(this) + field.offset));
}

}  // namespace game
