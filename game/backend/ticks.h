#pragma once

#include <chrono>
#include <cstdint>

namespace game {

// Stored times count steps of 100 ns from the beginning of the year 1.
using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

template <class Duration>
int64_t TicksOf(std::chrono::sys_time<Duration> time) {
  constexpr std::chrono::sys_days kYearOne = std::chrono::year(1) / 1 / 1;
  return (std::chrono::duration_cast<Ticks>(time.time_since_epoch()) - kYearOne.time_since_epoch()).count();
}

}  // namespace game
