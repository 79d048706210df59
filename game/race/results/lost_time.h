#pragma once

#include <optional>
#include <span>
#include <string>

namespace game {

struct BikeSnapshot;

// Where a ride lost most to a faster one. Whoever hears it knows what to try next time.
struct LostTime {
  enum class Where { Start, Bends, Jumps };
  Where where = Where::Start;
  float seconds = 0;

  // Of two recordings of one track. None when the slower one has lost nothing anywhere.
  static std::optional<LostTime> Between(std::span<const BikeSnapshot> ride,
                                         std::span<const BikeSnapshot> faster, bool startCounts = true);

  std::string InWords() const;  // with what helps against it
};

}  // namespace game
