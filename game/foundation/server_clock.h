#pragma once

#include <cstdint>
#include <functional>

namespace game {

// The game server's time in Unix seconds, -1 before its first answer. Kept by the network client.
struct ServerClock {
  static inline std::function<int64_t()> now = [] { return int64_t{-1}; };
};

}  // namespace game
