#pragma once

#include <cstdint>

namespace server {

class Database;

// What all players of one database share and no table of a subject holds.
class World {
 public:
  explicit World(Database& database) : database_(database) {}

  // Made with the database and never changed: whatever is rolled from it is the same after a restart.
  int64_t Seed() const;
  // Seconds that developers have put the clock ahead. It never goes back, with or without them.
  int64_t ClockLead() const;
  void AdvanceClock(int64_t seconds);

 private:
  Database& database_;
};

}  // namespace server
