#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "game/data/races/bike_snapshot.h"

namespace game {

// What is true of a bike for one frame only. Between two packets it would mostly be missed.
struct BikeMoments {
  bool landed = false, tooFast = false, trailEffect = false;

  void Collect(const BikeSnapshot& frame);
  void PutInto(BikeSnapshot& snapshot) const;
};

// A bike as it travels to the other player, ten times a second.
struct BikeStream {
  static std::string Serialize(const BikeSnapshot& snapshot, int32_t serverTime);
  // With the time at which it was sent. None for anything that no bike can be.
  static std::optional<BikeSnapshot> Deserialize(std::string_view bytes);

  // The yes-or-no values, a bit each. The rear wheel comes first.
  static int SerializeBooleanBitmask(const BikeSnapshot& snapshot);
  static void DeserializeBooleanBitMask(int mask, BikeSnapshot& snapshot);
};

}  // namespace game
