// How many seconds each step of each upgrade of a bike saves, in the mean of the ladder's levels. More rounds
// make it surer.
//   upgrade_report [BIKE] [ROUNDS]
#include <cstdlib>

#include "engine/core/engine.h"
#include "tests/ride/ride_tables.h"
#include "tests/ride/upgrade_trial.h"

using namespace game;

int main(int argc, char** argv) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  if (!ReadTables()) return 1;
  const BikeData* bike = argc > 1 ? BikeData::Find(argv[1]) : BikeData::FindByTier(1);
  if (!bike) return 2;
  return UpgradeTrial::Report(*bike, argc > 2 ? std::atoi(argv[2]) : 3) > 0;
}
