/*
 * Reads and changes the one row of the world table, which the schema inserts with a random seed
 * and a clock lead of 0.
 */
#include "server/storage/world.h"

#include "server/storage/database.h"

namespace server {

int64_t World::Seed() const { return database_.Number("SELECT seed FROM world"); }

int64_t World::ClockLead() const { return database_.Number("SELECT clockLead FROM world"); }

// The sum is made inside the statement, so calls add up: 60 and then 30 put the clock 90 ahead.
void World::AdvanceClock(int64_t seconds) {
  database_.Run("UPDATE world SET clockLead = clockLead + ?", seconds);
}

}  // namespace server
