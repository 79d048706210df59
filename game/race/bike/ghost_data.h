#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "game/race/bike/ghost_data_packet.h"

namespace game {

// A recorded race as it travels between players: snapshots in fixed-point numbers behind a small header.
// Little-endian, version 5; the top of ghost_data.cpp shows the order.
class GhostData {
 public:
  static constexpr int CURRENT_VERSION = 5;
  static constexpr size_t DEFAULT_CAPACITY = 153600;  // bytes: three minutes

  // From a finished ride; `score` is the race time in milliseconds.
  GhostData(const std::vector<BikeSnapshot>& rawData, int score, std::vector<int> checkpoints = {});

  // None when the bytes are no sound ghost: too short for their counts, fewer than two snapshots, or
  // senseless values.
  static std::optional<GhostData> Read(std::span<const uint8_t> bytes);
  // Ends with what the bike was ridden with, once the physics mapper knows that.
  std::vector<uint8_t> ConvertToRawBinary() const;
  std::vector<BikeSnapshot> Decode() const;  // the packets, anew

  int version = CURRENT_VERSION;
  int fps = 10;
  int score = 0;  // milliseconds
  std::vector<int> checkpointTimes;
  std::vector<GhostDataPacket> packets;
  std::vector<BikeSnapshot> keyframes;

 private:
  GhostData() = default;
};

}  // namespace game
