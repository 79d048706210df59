#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "game/race/bike/bike_snapshot.h"

namespace game {

struct GhostVerificationData;

// A recorded race as it travels between players: snapshots in fixed-point numbers behind a small header.
// Little-endian, version 5; the table in ghost_data.cpp shows the order.
class GhostData {
 public:
  static constexpr int CURRENT_VERSION = 5;

  // From a finished ride; `score` is the race time in milliseconds.
  GhostData(const std::vector<BikeSnapshot>& rawData, int score, std::vector<int> checkpoints = {});

  // None when the bytes are no sound ghost: too short for their counts, fewer than two snapshots, or
  // senseless values.
  static std::optional<GhostData> Read(std::span<const uint8_t> bytes);
  // `verification` ends the file when there is one.
  std::vector<uint8_t> ConvertToRawBinary(const GhostVerificationData* verification) const;

  int version = CURRENT_VERSION;
  int fps = 10;
  int score = 0;  // milliseconds
  std::vector<int> checkpointTimes;
  std::vector<BikeSnapshot> keyframes;

 private:
  GhostData() = default;
};

// The state between two snapshots, t = 0..1.
BikeSnapshot BlendKeyframes(const BikeSnapshot& a, const BikeSnapshot& b, float t);
// Between two values of something that runs from 0 to 1 and starts again.
float MixProgress(float a, float b, float t);

// Fixed-point numbers: 16 bits before and 16 after the point, or 16 bits for -1..1.
int32_t EncodeFix32(float value);
float DecodeFix32(int32_t value);
uint16_t EncodeFix16(float value);
float DecodeFix16(uint16_t value);

}  // namespace game
