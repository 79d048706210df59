/*
 * Packs a bike snapshot into the 86-byte packet of a ghost and unpacks it again. Encode and Decode
 * mirror each other: positions, speeds and angles go through Fix32, orientation and scrub values
 * through Fix16, and the switches and the trick share controlBits. A change to one direction needs
 * the same change in the other, and in recordings that exist already the layout stays as it was.
 */
#include "game/data/races/ghost_data_packet.h"

#include <cmath>
#include <cstdio>
#include <utility>

#include "engine/math/numbers.h"

namespace game {
namespace {

using Packet = GhostDataPacket;

// Encode and Decode both walk this table, so a flag can't end up on different bits in the two. The
// bits must stay below FIRST_TRICK_BIT, where the trick number begins.
constexpr std::pair<int, bool BikeSnapshot::*> kFlags[] = {
    {Packet::BIT_FRONTWHEEL_AIR, &BikeSnapshot::frontWheelAirborne},
    {Packet::BIT_REARWHEEL_AIR, &BikeSnapshot::rearWheelAirborne},
    {Packet::BIT_SCRUB_ENGAGED, &BikeSnapshot::scrubEngaged},
    {Packet::BIT_IDLE, &BikeSnapshot::idle},
    {Packet::BIT_THROTTLE_ENGAGED, &BikeSnapshot::throttleEngaged},
    {Packet::BIT_CORNER_BOOSTABLE, &BikeSnapshot::cornerBoostable},
    {Packet::BIT_AIRCONTROL_ENGAGED, &BikeSnapshot::airControlEngaged},
    {Packet::BIT_RHYTHM_SECTION, &BikeSnapshot::rhythmSection},
    {Packet::BIT_LAND, &BikeSnapshot::land},
    {Packet::BIT_CRASHED, &BikeSnapshot::isCrashed}};

Packet::V3_fix Fixed(Vec3 v) {
  return {Packet::Encode_Fix32(v.x), Packet::Encode_Fix32(v.y), Packet::Encode_Fix32(v.z)};
}

Packet::Quat_fix Fixed(Quat q) {
  return {Packet::Encode_Fix16(q.x), Packet::Encode_Fix16(q.y), Packet::Encode_Fix16(q.z),
          Packet::Encode_Fix16(q.w)};
}

Vec3 Floating(Packet::V3_fix v) {
  return {Packet::Decode_Fix32(v.x), Packet::Decode_Fix32(v.y), Packet::Decode_Fix32(v.z)};
}

Quat Floating(Packet::Quat_fix q) {
  return {Packet::Decode_Fix16(q.x), Packet::Decode_Fix16(q.y), Packet::Decode_Fix16(q.z),
          Packet::Decode_Fix16(q.w)};
}

}  // namespace

// Splits the value into floor and a fraction that is never negative. For -1.25 the floor is -2 and
// the fraction 0.75, stored as 49151; decoding adds them up to about -1.25 again. Infinite and
// not-a-number values become 0.
int32_t GhostDataPacket::Encode_Fix32(float value) {
  if (!std::isfinite(value)) return 0;
  float whole = std::floor(value);
  auto fraction = static_cast<uint32_t>(Clamp01(value - whole) * 65535);
  // Only 16 bits are kept of the whole part: numbers beyond them wrap.
  auto integer = static_cast<uint32_t>(static_cast<int64_t>(std::clamp(whole, -1e9f, 1e9f)));
  // The shift is done unsigned, so high bits simply drop out: 70000 comes back as 4464.
  return static_cast<int32_t>(integer << 16 | fraction);
}

float GhostDataPacket::Decode_Fix32(int32_t value) {
  // The low half is read as a positive fraction, while the shift keeps the sign of the upper half,
  // which matches the floor taken in Encode_Fix32.
  return static_cast<float>(value & 0xFFFF) / 65535 + static_cast<float>(value >> 16);
}

// Maps -1..1 onto 0..65535, and values outside are cut to the ends. Zero falls between two steps:
// 32767.5 is cut to 32767, which decodes to about -0.000015, so don't compare decoded values with
// exactly 0.
uint16_t GhostDataPacket::Encode_Fix16(float value) {
  if (std::isnan(value)) value = 0;
  return static_cast<uint16_t>(Clamp01((value + 1) * 0.5f) * 65535);
}

float GhostDataPacket::Decode_Fix16(uint16_t value) { return static_cast<float>(value) / 65535 * 2 - 1; }

GhostDataPacket GhostDataPacket::Encode(const BikeSnapshot& snapshot) {
  // The mask keeps the trick within its 6 bits, 0 to 63; 70 would be stored as 6. Trick 5 with the
  // front wheel in the air and a landing gives 5120 + 1 + 256 = 5377.
  unsigned bits = (static_cast<unsigned>(snapshot.trick) & ((1u << TRICK_BITS) - 1)) << FIRST_TRICK_BIT;
  for (auto [bit, flag] : kFlags) bits |= static_cast<unsigned>(snapshot.*flag) << bit;
  return {.physicsPosition = Fixed(snapshot.physicsPosition),
          .physicsOrientation = Fixed(snapshot.physicsOrientation),
          .linearVelocity = Fixed(snapshot.linearVelocity),
          .frontWheelAltitude = Encode_Fix32(snapshot.frontWheelAltitude),
          .frontWheelMapForward = Fixed(snapshot.frontWheelMapForward),
          .rearWheelAltitude = Encode_Fix32(snapshot.rearWheelAltitude),
          .rearWheelMapForward = Fixed(snapshot.rearWheelMapForward),
          .leanAmount = Encode_Fix32(snapshot.leanAmount),
          .scrubProgress = Encode_Fix16(snapshot.scrubProgress),
          .scrubAmplitude = Encode_Fix16(snapshot.scrubAmplitude),
          .horizontalOffset = Encode_Fix32(snapshot.horizontalOffset),
          .cornerPenaltyThreshold = Encode_Fix32(snapshot.cornerPenaltyThreshold),
          .driftAmount = Encode_Fix32(snapshot.driftAmount),
          .controlBits = static_cast<uint16_t>(bits)};
}

// Members that the packet has no room for, such as timestamp, boosting and cornerBoostEngaged,
// keep their defaults, so a decoded snapshot is not equal to the recorded one in everything.
BikeSnapshot GhostDataPacket::Decode() const {
  BikeSnapshot snapshot;
  snapshot.physicsPosition = Floating(physicsPosition);
  snapshot.physicsOrientation = Floating(physicsOrientation);
  snapshot.linearVelocity = Floating(linearVelocity);
  snapshot.frontWheelAltitude = Decode_Fix32(frontWheelAltitude);
  snapshot.frontWheelMapForward = Floating(frontWheelMapForward);
  snapshot.rearWheelAltitude = Decode_Fix32(rearWheelAltitude);
  snapshot.rearWheelMapForward = Floating(rearWheelMapForward);
  snapshot.leanAmount = Decode_Fix32(leanAmount);
  snapshot.scrubProgress = Decode_Fix16(scrubProgress);
  snapshot.scrubAmplitude = Decode_Fix16(scrubAmplitude);
  snapshot.horizontalOffset = Decode_Fix32(horizontalOffset);
  snapshot.cornerPenaltyThreshold = Decode_Fix32(cornerPenaltyThreshold);
  snapshot.driftAmount = Decode_Fix32(driftAmount);
  for (auto [bit, flag] : kFlags) snapshot.*flag = controlBits >> bit & 1;
  // No mask is needed, as the trick fills the bits up to the top of the unsigned number: 5377
  // shifted by 10 gives 5.
  snapshot.trick = controlBits >> FIRST_TRICK_BIT;
  return snapshot;
}

std::string GhostDataPacket::ToString() const {
  BikeSnapshot snapshot = Decode();
  auto text = []<class T>(const T& value) { return "(" + TextOf(TypeOf<T>(), &value) + ")"; };
  const Quat& turn = snapshot.physicsOrientation;
  char orientation[64];
  // Decoded parts lie within -1..1, so the text takes at most 29 characters and fits the buffer.
  std::snprintf(orientation, sizeof orientation, "(%.3f %.3f %.3f %.3f)", turn.x, turn.y, turn.z, turn.w);
  return "ppos: " + text(snapshot.physicsPosition) + ", por: " + orientation +
         ", lvel: " + text(snapshot.linearVelocity) + ", fwalt: " + std::to_string(frontWheelAltitude) +
         ", fwMF: " + text(snapshot.frontWheelMapForward);
}

}  // namespace game
