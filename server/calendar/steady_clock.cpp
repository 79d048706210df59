#include "server/calendar/steady_clock.h"

#include <algorithm>

#include "server/calendar/calendar.h"
#include "server/storage/database.h"

namespace server {

SteadyClock::SteadyClock(Database& database)
    : database_(database),
      machineTime_(database.Number("SELECT machineTime FROM world")),
      time_(database.Number("SELECT steadyTime FROM world")) {}

int64_t SteadyClock::Follow(int64_t machineTime) {
  constexpr int64_t kWaitedOut =
      600;  // seconds; a clock that has been put right by so little soon catches up
  if (time_ - machineTime > kWaitedOut) {
    // So large a leap means that the machine's clock was set, not that the time has passed.
    time_ += std::clamp<int64_t>(machineTime - machineTime_, 0, kWeek);
  }
  machineTime_ = machineTime;
  return time_ = std::max(time_, machineTime);
}

void SteadyClock::Store() {
  constexpr int64_t kMinute = 60;
  database_.Run(
      "UPDATE world SET machineTime = ?1, steadyTime = ?2 WHERE ?2 - steadyTime >= ?3 OR machineTime - ?1 >= "
      "?3",
      machineTime_, time_, kMinute);
}

}  // namespace server
