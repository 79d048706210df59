#pragma once

#include <cstdint>
#include <string>

#include "game/data/races/bike_snapshot.h"

namespace game {

// One snapshot of a ghost in fixed-point numbers. Fix32 has 16 bits before and 16 after the point, Fix16
// spreads 16 bits over -1..1. The members lie as they stand in the file.
struct [[gnu::packed]] GhostDataPacket {
  struct [[gnu::packed]] V3_fix {
    int32_t x = 0, y = 0, z = 0;
  };
  struct [[gnu::packed]] Quat_fix {
    uint16_t x = 0, y = 0, z = 0, w = 0;
  };

  static constexpr int BIT_FRONTWHEEL_AIR = 0, BIT_REARWHEEL_AIR = 1, BIT_SCRUB_ENGAGED = 2, BIT_IDLE = 3;
  static constexpr int BIT_THROTTLE_ENGAGED = 4, BIT_CORNER_BOOSTABLE = 5, BIT_AIRCONTROL_ENGAGED = 6;
  static constexpr int BIT_RHYTHM_SECTION = 7, BIT_LAND = 8, BIT_CRASHED = 9;
  static constexpr int FIRST_TRICK_BIT = 10, TRICK_BITS = 6;

  V3_fix physicsPosition;
  Quat_fix physicsOrientation;
  V3_fix linearVelocity;
  int32_t frontWheelAltitude = 0;
  V3_fix frontWheelMapForward;
  int32_t rearWheelAltitude = 0;
  V3_fix rearWheelMapForward;
  int32_t leanAmount = 0;
  uint16_t scrubProgress = 0, scrubAmplitude = 0;
  int32_t horizontalOffset = 0, cornerPenaltyThreshold = 0, driftAmount = 0;
  uint16_t controlBits = 0;

  static GhostDataPacket Encode(const BikeSnapshot& snapshot);
  BikeSnapshot Decode() const;
  std::string ToString() const;

  static int32_t Encode_Fix32(float value);
  static float Decode_Fix32(int32_t value);
  static uint16_t Encode_Fix16(float value);
  static float Decode_Fix16(uint16_t value);
};
static_assert(sizeof(GhostDataPacket) == 86);

}  // namespace game
