#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "game/data/races/ghost_data_packet.h"

namespace game {

// What a bike was ridden with, before the mentors' help. It ends up in the ghost, for the server.
struct GhostVerificationData {
  static constexpr int kCount = 22;
  float base_TopSpeed, base_Acceleration, base_Traction, base_Suspension;
  float maxSpeed, accelerationTime, enginePower, minDownforce, maxDownforce, minLandingBoost, maxLandingBoost;
  float landingPenaltyForce, scrubBoostForce, minCornerBoostForce, maxCornerBoostForce;
  float cornerPenaltyMin, cornerPenaltyMax, softTerrainEnginePowerLoss, hillClimbEnginePowerLoss;
  float trickBoostTier1, trickBoostTier2, trickBoostTier3;

  static int32_t Encode_Fix32C(float value);  // never wraps
};

// A recorded race as it travels between players: snapshots in fixed-point numbers behind a small header.
// Little-endian, version 5; the top of ghost_data.cpp shows the order.
class GhostData {
 public:
  static constexpr int CURRENT_VERSION = 5;
  static constexpr size_t DEFAULT_CAPACITY = 153600;  // bytes: three minutes

  // From a finished ride; `score` is the race time in milliseconds.
  GhostData(const std::vector<BikeSnapshot>& rawData, int score, std::vector<int> checkpoints = {});

  // None when the bytes are no sound ghost: too short for their counts, fewer than two snapshots, or
  // senseless values. The server keeps none that the game can't read.
  static std::optional<GhostData> Read(std::span<const uint8_t> bytes);
  static std::optional<GhostData> ReadPackets(std::span<const uint8_t> bytes);  // the same without keyframes
  std::vector<uint8_t> ConvertToRawBinary(const GhostVerificationData* riddenWith = nullptr) const;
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
