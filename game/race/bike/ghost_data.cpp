#include "game/race/bike/ghost_data.h"

#include <cmath>
#include <cstring>

#include "engine/math/numbers.h"
#include "game/race/bike/physics_mapping.h"

// int32 version, fps, score, number of checkpoints, checkpoints, number of snapshots; then a snapshot in 86
// bytes:
//   position 3 x fix32, orientation 4 x fix16, velocity 3 x fix32, front altitude fix32, front direction 3 x
//   fix32, rear altitude fix32, rear direction 3 x fix32, lean fix32, scrub progress and amplitude 2 x fix16,
//   offset, penalty threshold and drift 3 x fix32, control bits uint16;
// at the end 22 x fix32 that say what the bike was ridden with.
namespace game {
namespace {

constexpr size_t kPacketSize = 86;
constexpr int kTrickBit = 10;

using Flag = bool BikeSnapshot::*;
constexpr Flag kFlags[] = {&BikeSnapshot::frontWheelAirborne,
                           &BikeSnapshot::rearWheelAirborne,
                           &BikeSnapshot::scrubEngaged,
                           &BikeSnapshot::idle,
                           &BikeSnapshot::throttleEngaged,
                           &BikeSnapshot::cornerBoostable,
                           &BikeSnapshot::airControlEngaged,
                           &BikeSnapshot::rhythmSection,
                           &BikeSnapshot::land,
                           &BikeSnapshot::isCrashed};

class Writer {
 public:
  std::vector<uint8_t> bytes;

  void Int(int32_t value) { Put(static_cast<uint32_t>(value), 4); }
  void Short(uint16_t value) { Put(value, 2); }
  void Fix32(float value) { Int(EncodeFix32(value)); }
  void Fix16(float value) { Short(EncodeFix16(value)); }
  void Vector(Vec3 v) {
    Fix32(v.x);
    Fix32(v.y);
    Fix32(v.z);
  }

 private:
  void Put(uint32_t value, int count) {
    for (int i = 0; i < count; ++i) bytes.push_back(static_cast<uint8_t>(value >> (8 * i)));
  }
};

class Reader {
 public:
  explicit Reader(std::span<const uint8_t> bytes) : bytes_(bytes) {}

  size_t Left() const { return bytes_.size(); }
  int32_t Int() { return static_cast<int32_t>(Get(4)); }
  uint16_t Short() { return static_cast<uint16_t>(Get(2)); }
  float Fix32() { return DecodeFix32(Int()); }
  float Fix16() { return DecodeFix16(Short()); }
  Vec3 Vector() {
    float x = Fix32(), y = Fix32(), z = Fix32();
    return {x, y, z};
  }

 private:
  uint32_t Get(size_t count) {
    uint32_t value = 0;
    for (size_t i = 0; i < count; ++i) value |= static_cast<uint32_t>(bytes_[i]) << (8 * i);
    bytes_ = bytes_.subspan(count);
    return value;
  }
  std::span<const uint8_t> bytes_;
};

void Write(Writer& out, const BikeSnapshot& s) {
  out.Vector(s.physicsPosition);
  for (float part :
       {s.physicsOrientation.x, s.physicsOrientation.y, s.physicsOrientation.z, s.physicsOrientation.w})
    out.Fix16(part);
  out.Vector(s.linearVelocity);
  out.Fix32(s.frontWheelAltitude);
  out.Vector(s.frontWheelMapForward);
  out.Fix32(s.rearWheelAltitude);
  out.Vector(s.rearWheelMapForward);
  out.Fix32(s.leanAmount);
  out.Fix16(s.scrubProgress);
  out.Fix16(s.scrubAmplitude);
  out.Fix32(s.horizontalOffset);
  out.Fix32(s.cornerPenaltyThreshold);
  out.Fix32(s.driftAmount);
  unsigned bits = static_cast<unsigned>(s.trick) << kTrickBit;
  for (size_t i = 0; i < std::size(kFlags); ++i) bits |= static_cast<unsigned>(s.*kFlags[i]) << i;
  out.Short(static_cast<uint16_t>(bits));
}

BikeSnapshot ReadSnapshot(Reader& in) {
  BikeSnapshot s;
  s.physicsPosition = in.Vector();
  for (float* part :
       {&s.physicsOrientation.x, &s.physicsOrientation.y, &s.physicsOrientation.z, &s.physicsOrientation.w})
    *part = in.Fix16();
  s.linearVelocity = in.Vector();
  s.frontWheelAltitude = in.Fix32();
  s.frontWheelMapForward = in.Vector();
  s.rearWheelAltitude = in.Fix32();
  s.rearWheelMapForward = in.Vector();
  s.leanAmount = in.Fix32();
  s.scrubProgress = in.Fix16();
  s.scrubAmplitude = in.Fix16();
  s.horizontalOffset = in.Fix32();
  s.cornerPenaltyThreshold = in.Fix32();
  s.driftAmount = in.Fix32();
  unsigned bits = in.Short();
  for (size_t i = 0; i < std::size(kFlags); ++i) s.*kFlags[i] = bits >> i & 1;
  s.trick = static_cast<int>(bits >> kTrickBit);
  return s;
}

}  // namespace

int32_t EncodeFix32(float value) {
  float whole = std::floor(value);
  auto fraction = static_cast<uint32_t>(Clamp01(value - whole) * 65535);
  // Only 16 bits are kept of the whole part: numbers beyond them wrap.
  auto integer = static_cast<uint32_t>(static_cast<int64_t>(std::clamp(whole, -1e9f, 1e9f)));
  return static_cast<int32_t>(integer << 16 | fraction);
}

float DecodeFix32(int32_t value) {
  return static_cast<float>(value & 0xFFFF) / 65535 + static_cast<float>(value >> 16);
}

uint16_t EncodeFix16(float value) { return static_cast<uint16_t>(Clamp01((value + 1) * 0.5f) * 65535); }
float DecodeFix16(uint16_t value) { return static_cast<float>(value) / 65535 * 2 - 1; }

GhostData::GhostData(const std::vector<BikeSnapshot>& rawData, int raceTime, std::vector<int> checkpoints)
    : score(raceTime), checkpointTimes(std::move(checkpoints)), keyframes(rawData) {}

std::vector<uint8_t> GhostData::ConvertToRawBinary(const GhostVerificationData* verification) const {
  Writer out;
  out.bytes.reserve(20 + 4 * checkpointTimes.size() + kPacketSize * keyframes.size() + 88);
  out.Int(version);
  out.Int(fps);
  out.Int(score);
  out.Int(static_cast<int32_t>(checkpointTimes.size()));
  for (int time : checkpointTimes) out.Int(time);
  out.Int(static_cast<int32_t>(keyframes.size()));
  for (const BikeSnapshot& snapshot : keyframes) Write(out, snapshot);
  if (verification) {
    float values[GhostVerificationData::kCount];
    static_assert(sizeof values == sizeof *verification);
    std::memcpy(values, verification, sizeof values);
    for (float value : values) out.Fix32(std::clamp(value, -32000.0f, 32000.0f));
  }
  return out.bytes;
}

std::optional<GhostData> GhostData::Read(std::span<const uint8_t> bytes) {
  Reader in(bytes);
  if (in.Left() < 20) return {};
  GhostData ghost;
  ghost.version = in.Int();
  ghost.fps = in.Int();
  ghost.score = in.Int();
  int32_t checkpoints = in.Int();
  if (ghost.fps < 1 || ghost.fps > 60 || ghost.score < 0) return {};
  if (checkpoints < 0 || static_cast<size_t>(checkpoints) > (in.Left() - 4) / 4) return {};
  for (int32_t i = 0; i < checkpoints; ++i) ghost.checkpointTimes.push_back(in.Int());
  if (in.Left() < 4) return {};
  int32_t packets = in.Int();
  if (packets < 2 || static_cast<size_t>(packets) > in.Left() / kPacketSize) return {};
  ghost.keyframes.reserve(packets);
  for (int32_t i = 0; i < packets; ++i) ghost.keyframes.push_back(ReadSnapshot(in));
  return ghost;
}

float MixProgress(float a, float b, float t) {
  if (Approximately(a, b)) return a;
  if (a <= b) return Lerp(a, b, t);
  return t >= 0.5f ? 0 : Lerp(a, 1, 2 * t);  // the old one runs out first
}

BikeSnapshot BlendKeyframes(const BikeSnapshot& a, const BikeSnapshot& b, float t) {
  const BikeSnapshot& nearer = t >= 0.5f ? b : a;
  BikeSnapshot s;
  s.physicsPosition = Lerp(a.physicsPosition, b.physicsPosition, t);
  s.physicsOrientation = SlerpUnclamped(a.physicsOrientation, b.physicsOrientation, t);
  s.linearVelocity = Lerp(a.linearVelocity, b.linearVelocity, t);
  s.frontWheelAirborne = nearer.frontWheelAirborne;
  s.frontWheelAltitude = Lerp(a.frontWheelAltitude, b.frontWheelAltitude, t);
  s.frontWheelMapForward = Lerp(a.frontWheelMapForward, b.frontWheelMapForward, t);
  s.rearWheelAirborne = nearer.rearWheelAirborne;
  s.rearWheelAltitude = Lerp(a.rearWheelAltitude, b.rearWheelAltitude, t);
  s.rearWheelMapForward = Lerp(a.rearWheelMapForward, b.rearWheelMapForward, t);
  s.leanAmount = Lerp(a.leanAmount, b.leanAmount, t);
  s.scrubEngaged = nearer.scrubEngaged;
  s.scrubProgress = MixProgress(a.scrubProgress, b.scrubProgress, t);
  s.scrubAmplitude = Lerp(a.scrubAmplitude, b.scrubAmplitude, t);
  s.horizontalOffset = Lerp(a.horizontalOffset, b.horizontalOffset, t);
  s.idle = nearer.idle;
  s.throttleEngaged = nearer.throttleEngaged;
  s.cornerBoostable = nearer.cornerBoostable;
  s.cornerPenaltyThreshold = Lerp(a.cornerPenaltyThreshold, b.cornerPenaltyThreshold, t);
  s.driftAmount = Lerp(a.driftAmount, b.driftAmount, t);
  s.airControlEngaged = nearer.airControlEngaged;
  s.rhythmSection = nearer.rhythmSection;
  s.land = nearer.land;
  s.trick = nearer.trick;
  s.isCrashed = t >= 0.9f ? b.isCrashed : a.isCrashed;
  return s;
}

}  // namespace game
