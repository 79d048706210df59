/*
 * Turns a BikeSnapshot into bytes for the other player and back again. A packet is the mask of
 * flags followed by the values in the order of Visit, which both directions share so that they
 * cannot drift apart. Values are copied as they lie in memory, so both sides need the same byte
 * order, type sizes and lists. BikeMoments gathers flags that last one frame, so that a packet can
 * still carry them.
 */
#include "game/live/bike_stream.h"

#include <cmath>
#include <cstring>

namespace game {

namespace {

// The place in this list is the bit on the wire, from 1 for rearWheelAirborne to 32768 for
// trailEffectTriggered. Moving an entry changes the meaning of packets.
constexpr bool BikeSnapshot::*kFlags[] = {
    &BikeSnapshot::rearWheelAirborne,  &BikeSnapshot::frontWheelAirborne,
    &BikeSnapshot::scrubEngaged,       &BikeSnapshot::idle,
    &BikeSnapshot::throttleEngaged,    &BikeSnapshot::cornerBoostable,
    &BikeSnapshot::cornerBoostEngaged, &BikeSnapshot::airControlEngaged,
    &BikeSnapshot::rhythmSection,      &BikeSnapshot::land,
    &BikeSnapshot::isCrashed,          &BikeSnapshot::gettingKilled,
    &BikeSnapshot::boosting,           &BikeSnapshot::triggerOvershootPenalty,
    &BikeSnapshot::finishLineCrossed,  &BikeSnapshot::trailEffectTriggered};

// All values in their order, for writing and for reading.
template <class Snapshot, class Visitor>
void Visit(Snapshot& bike, const Visitor& visit) {
  visit(bike.timestamp);
  for (auto* vector : {&bike.physicsPosition, &bike.linearVelocity})
    visit(vector->x), visit(vector->y), visit(vector->z);
  auto& turn = bike.physicsOrientation;
  visit(turn.x), visit(turn.y), visit(turn.z), visit(turn.w);
  visit(bike.frontWheelAltitude), visit(bike.rearWheelAltitude), visit(bike.driftAmount),
      visit(bike.leanAmount);
  visit(bike.trick);
  for (auto* vector : {&bike.frontWheelMapForward, &bike.rearWheelMapForward})
    visit(vector->x), visit(vector->y), visit(vector->z);
  visit(bike.scrubProgress), visit(bike.scrubAmplitude), visit(bike.horizontalOffset),
      visit(bike.cornerPenaltyThreshold);
}

}  // namespace

void BikeMoments::Collect(const BikeSnapshot& frame) {
  // Once set, a moment stays set, whatever later frames say. Each new interval therefore needs a
  // fresh BikeMoments.
  landed |= frame.land;
  tooFast |= frame.triggerOvershootPenalty;
  trailEffect |= frame.trailEffectTriggered;
}

void BikeMoments::PutInto(BikeSnapshot& snapshot) const {
  snapshot.land = landed;
  snapshot.triggerOvershootPenalty = tooFast;
  snapshot.trailEffectTriggered = trailEffect;
}

int BikeStream::SerializeBooleanBitmask(const BikeSnapshot& snapshot) {
  int mask = 0, bit = 1;
  for (auto flag : kFlags) {
    // A bike that is idle with its rear wheel in the air gives 1 + 8 = 9.
    if (snapshot.*flag) mask |= bit;
    bit <<= 1;
  }
  return mask;
}

void BikeStream::DeserializeBooleanBitMask(int mask, BikeSnapshot& snapshot) {
  for (auto flag : kFlags) {
    snapshot.*flag = mask & 1;
    mask >>= 1;
  }
}

std::string BikeStream::Serialize(const BikeSnapshot& snapshot, int32_t serverTime) {
  // Works on a copy, so the caller's snapshot keeps its own timestamp.
  BikeSnapshot sent = snapshot;
  sent.timestamp = serverTime;
  std::string bytes;
  auto write = [&bytes](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
  write(SerializeBooleanBitmask(snapshot));
  Visit(sent, write);
  return bytes;
}

std::optional<BikeSnapshot> BikeStream::Deserialize(std::string_view bytes) {
  constexpr float kFarthest = 100'000;  // of any value of a bike on a track
  BikeSnapshot snapshot;
  bool sound = true;
  auto read = [&](auto& value) {
    if (bytes.size() < sizeof value) {
      // One failed read condemns the whole packet, which is judged after all values have been
      // visited.
      sound = false;
      return;
    }
    std::memcpy(&value, bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
    if constexpr (std::is_floating_point_v<std::remove_reference_t<decltype(value)>>)
      sound &= std::abs(value) < kFarthest;  // false for what is no number, too
  };
  int mask = 0;
  read(mask);
  Visit(snapshot, read);
  // Bytes left over mean another layout, so a packet that is too long is refused like one that is
  // too short.
  if (!sound || !bytes.empty()) return {};
  DeserializeBooleanBitMask(mask, snapshot);
  // The range check says nothing about the quaternion's length, and a rotation needs length 1.
  snapshot.physicsOrientation = snapshot.physicsOrientation.Normalized();
  return snapshot;
}

}  // namespace game
