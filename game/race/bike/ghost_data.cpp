/*
 * Turns a recorded ride into bytes and back. The constructor encodes snapshots into packets,
 * ConvertToRawBinary writes them behind the header, and Read checks and decodes what it is given.
 * Writer and Reader share one call syntax, so that Transfer can serve both directions. The width
 * of a number in the stream is that of its C++ type, so changing a field's type changes the
 * format.
 */
#include "game/race/bike/ghost_data.h"

#include <cmath>
#include <cstring>

#include "game/race/bike/physics_mapping.h"

// int32 version, fps, score, number of checkpoints, the checkpoints, number of packets; the packets; at the
// end 22 x fix32 that say what the bike was ridden with.
namespace game {
namespace {

// The header is five int32, both counts included. The packet size must equal what Transfer moves,
// because Read relies on it to know that the bytes suffice.
constexpr size_t kHeaderSize = 20, kPacketSize = 86;

class Writer {
 public:
  std::vector<uint8_t> bytes;

  // The comma fold keeps the numbers in the order of the arguments. Sizes are cast to int32_t by
  // the callers, since a size_t would take its own width.
  template <class... Number>
  void operator()(const Number&... numbers) {
    (Put(static_cast<uint32_t>(numbers), sizeof numbers), ...);
  }

 private:
  // Lowest byte first, whatever the machine: 0x0102 in two bytes becomes 02 01.
  void Put(uint32_t value, size_t size) {
    for (size_t i = 0; i < size; ++i) bytes.push_back(static_cast<uint8_t>(value >> (8 * i)));
  }
};

// Whoever reads has made sure that there are enough bytes.
class Reader {
 public:
  explicit Reader(std::span<const uint8_t> bytes) : bytes_(bytes) {}

  size_t Left() const { return bytes_.size(); }
  // The cast back restores the sign: an int16 of -2 is read as 0xFFFE and becomes -2 again.
  template <class... Number>
  void operator()(Number&... numbers) {
    ((numbers = static_cast<Number>(Get(sizeof numbers))), ...);
  }

 private:
  uint32_t Get(size_t size) {
    uint32_t value = 0;
    for (size_t i = 0; i < size; ++i) value |= static_cast<uint32_t>(bytes_[i]) << (8 * i);
    bytes_ = bytes_.subspan(size);
    return value;
  }
  std::span<const uint8_t> bytes_;
};

// The one order of a packet's numbers, for writing and for reading.
void Transfer(auto& stream, auto& packet) {
  // Takes the members by auto&, because they are const when writing and must be assignable when
  // reading. It moves x, y and z only; the w of the orientation follows separately.
  auto vector = [&](auto& v) { stream(v.x, v.y, v.z); };
  vector(packet.physicsPosition);
  vector(packet.physicsOrientation);
  stream(packet.physicsOrientation.w);
  vector(packet.linearVelocity);
  stream(packet.frontWheelAltitude);
  vector(packet.frontWheelMapForward);
  stream(packet.rearWheelAltitude);
  vector(packet.rearWheelMapForward);
  stream(packet.leanAmount, packet.scrubProgress, packet.scrubAmplitude, packet.horizontalOffset,
         packet.cornerPenaltyThreshold, packet.driftAmount, packet.controlBits);
}

// Anything else turns into not-a-number or a distorted bike on its way to the screen.
bool IsRotation(Quat q) { return std::abs(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w - 1) < 0.1f; }

}  // namespace

// Here the keyframes are the snapshots as recorded, whereas after Read they are decoded from the
// packets.
GhostData::GhostData(const std::vector<BikeSnapshot>& rawData, int raceTime, std::vector<int> checkpoints)
    : score(raceTime), checkpointTimes(std::move(checkpoints)), keyframes(rawData) {
  for (const BikeSnapshot& keyframe : keyframes) packets.push_back(GhostDataPacket::Encode(keyframe));
}

std::vector<BikeSnapshot> GhostData::Decode() const {
  std::vector<BikeSnapshot> decoded;
  decoded.reserve(packets.size());
  for (const GhostDataPacket& packet : packets) decoded.push_back(packet.Decode());
  return decoded;
}

std::vector<uint8_t> GhostData::ConvertToRawBinary() const {
  Writer write;
  write.bytes.reserve(DEFAULT_CAPACITY);
  write(version, fps, score, static_cast<int32_t>(checkpointTimes.size()));
  for (int time : checkpointTimes) write(time);
  write(static_cast<int32_t>(packets.size()));
  for (const GhostDataPacket& packet : packets) Transfer(write, packet);
  // Null until a bike has been mapped; then the stream ends with the packets. The values are those
  // of the latest mapping, so another mapping before this call changes what is written.
  if (const GhostVerificationData* verification = PhysicsMapper::VerificationData()) {
    float values[GhostVerificationData::kCount];
    // The copy treats the struct as a plain row of floats; a field added without raising kCount
    // stops the build here.
    static_assert(sizeof values == sizeof *verification);
    std::memcpy(values, verification, sizeof values);
    for (float value : values) write(GhostVerificationData::Encode_Fix32C(value));
  }
  // A member of a local is not moved on return by itself; without std::move the whole buffer would
  // be copied.
  return std::move(write.bytes);
}

std::optional<GhostData> GhostData::Read(std::span<const uint8_t> bytes) {
  if (bytes.size() < kHeaderSize) return {};
  Reader read(bytes);
  GhostData ghost;
  uint32_t count = 0;
  read(ghost.version, ghost.fps, ghost.score, count);
  if (ghost.fps < 1 || ghost.fps > 60 || ghost.score < 0) return {};
  // Dividing avoids the overflow that count * 4 could bring, and a negative count, read as
  // unsigned, is far too large to pass. With 28 bytes at most (28 - 20) / 4 = 2 checkpoints fit.
  if (count > (bytes.size() - kHeaderSize) / sizeof(int32_t)) return {};
  ghost.checkpointTimes.resize(count);
  for (int& time : ghost.checkpointTimes) read(time);
  read(count);
  // Checked before resize, so that a false count cannot ask for huge memory: 200 bytes left allow
  // 200 / 86 = 2 packets. Bytes behind the packets are ignored.
  if (count < 2 || count > read.Left() / kPacketSize) return {};
  ghost.packets.resize(count);
  for (GhostDataPacket& packet : ghost.packets) Transfer(read, packet);
  // Decoded first, because the rotation can only be judged in floats; one bad keyframe rejects the
  // whole ghost.
  ghost.keyframes = ghost.Decode();
  for (const BikeSnapshot& keyframe : ghost.keyframes)
    if (!IsRotation(keyframe.physicsOrientation)) return {};
  return ghost;
}

}  // namespace game
