#pragma once

#include <cstdint>

namespace server {

class Database;

// The machine's clock, but never running backwards, not even from one start to the next. When somebody sets
// it back, time goes on from where it was: no day comes twice, and nobody waits for a day that was already
// here.
class SteadyClock {
 public:
  explicit SteadyClock(Database& database);

  int64_t Follow(int64_t machineTime);  // the time now
  void Store();                         // writes at most once a minute

 private:
  Database& database_;
  int64_t machineTime_ = 0, time_ = 0;  // at the last look
};

}  // namespace server
