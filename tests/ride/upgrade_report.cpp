// How many seconds each step of each upgrade of a bike saves, in the mean of the ladder's levels. More rounds
// make it surer. What loses time is marked with "!", and the program then fails.
//   upgrade_report [BIKE] [ROUNDS]
//   upgrade_report --bikes          names those that have upgrades
#include <cstdlib>

#include "engine/core/engine.h"
#include "game/data/data_context.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/data/tables.h"
#include "tests/ride/upgrade_trial.h"

using namespace game;

int main(int argc, char** argv) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  if (!ReadShippedTables()) return 1;
  if (argc > 1 && std::string_view(argv[1]) == "--bikes") {
    for (const BikeData& bike : DataContext::Current().tables->bikes->bikes)
      if (bike.tier > 0) std::puts(bike.id.c_str());
    return 0;
  }
  std::setvbuf(stdout, nullptr, _IOFBF, BUFSIZ);  // in one piece, when several bikes are tried side by side
  const BikeData* bike = argc > 1 ? BikeData::Find(argv[1]) : BikeData::FindByTier(1);
  if (!bike) return 2;
  return UpgradeTrial::Report(*bike, argc > 2 ? std::atoi(argv[2]) : 3) > 0;
}
