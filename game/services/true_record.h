#pragma once

#include "game/backend/requests/service_base.h"

namespace game {

struct LootboxReward;

// The server hasn't booked what the game has charged or given: only its record tells what is true.
struct TrueRecord {
  static void Load();
  // The answer to money that the game has credited at once. An empty bag: it has been collected on another
  // device.
  static void Confirm(const LootboxReward& booked);

 private:
  static engine::Routine task_Load(RunsOn host);
  static inline engine::Routine load_;
};

}  // namespace game
