/*
 * Writes a recorded race to bytes and reads it back. The constructor packs finished snapshots into
 * packets, ConvertToRawBinary lays header and packets out in one run, and ReadPackets checks the
 * bytes while it takes them in the same order. Read adds the decoded keyframes on top. Bytes after
 * the last packet, such as the verification numbers, are left unread.
 */
#include "game/data/races/ghost_data.h"

#include <bit>
#include <cmath>
#include <cstring>

// int32 version, fps, score, number of checkpoints, the checkpoints, number of packets; the packets; at the
// end 22 x fix32 that say what the bike was ridden with.
namespace game {
namespace {

static_assert(std::endian::native == std::endian::little, "all numbers stand in the file as in memory");
// Five numbers of 4 bytes: version, fps, score and the two counts. It is the smallest size that a
// ghost without checkpoints and packets could have.
constexpr size_t kHeaderSize = 20;

// Anything else turns into not-a-number or a distorted bike on its way to the screen.
bool IsRotation(GhostDataPacket::Quat_fix packed) {
  float length = 0;
  for (uint16_t number : {packed.x, packed.y, packed.z, packed.w}) {
    const float part = GhostDataPacket::Decode_Fix16(number);
    length += part * part;
  }
  // Compares the squared length with 1 and leaves room for rounding. Four packed zeros decode to
  // -1 each, which sums to 4 and is refused.
  return std::abs(length - 1) < 0.1f;
}

}  // namespace

int32_t GhostVerificationData::Encode_Fix32C(float value) {
  // Encode_Fix32 wraps beyond 16 bits of whole part, so the value is limited first: 40000 is
  // stored as 32000 instead of turning negative.
  return GhostDataPacket::Encode_Fix32(std::clamp(value, -32000.0f, 32000.0f));
}

// The keyframes stay as exact as they were recorded, whereas those of a ghost from Read carry the
// rounding of the packets.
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

std::vector<uint8_t> GhostData::ConvertToRawBinary(const GhostVerificationData* riddenWith) const {
  std::vector<uint8_t> bytes;
  bytes.reserve(DEFAULT_CAPACITY);
  auto write = [&bytes](const auto* values, size_t count) {
    const auto* first = reinterpret_cast<const uint8_t*>(values);
    bytes.insert(bytes.end(), first, first + count * sizeof *values);
  };
  const int32_t head[] = {version, fps, score, static_cast<int32_t>(checkpointTimes.size())};
  const auto count = static_cast<int32_t>(packets.size());
  write(head, std::size(head));
  write(checkpointTimes.data(), checkpointTimes.size());
  write(&count, 1);
  write(packets.data(), packets.size());
  if (riddenWith) {
    float values[GhostVerificationData::kCount];
    // The struct is copied as a plain array, so its member order is the order in the file. This
    // stops the build when a member is added without raising kCount.
    static_assert(sizeof values == sizeof *riddenWith);
    std::memcpy(values, riddenWith, sizeof values);
    for (float value : values) {
      const int32_t fixed = GhostVerificationData::Encode_Fix32C(value);
      write(&fixed, 1);
    }
  }
  return bytes;
}

std::optional<GhostData> GhostData::Read(std::span<const uint8_t> bytes) {
  std::optional<GhostData> ghost = ReadPackets(bytes);
  if (ghost) ghost->keyframes = ghost->Decode();
  return ghost;
}

std::optional<GhostData> GhostData::ReadPackets(std::span<const uint8_t> bytes) {
  if (bytes.size() < kHeaderSize) return {};
  // Whoever reads has made sure that there are enough bytes.
  auto read = [&bytes](auto* values, size_t count) {
    const size_t size = count * sizeof *values;
    if (size > 0) std::memcpy(values, bytes.data(), size);
    bytes = bytes.subspan(size);
  };
  GhostData ghost;
  uint32_t count = 0;
  for (int32_t* number : {&ghost.version, &ghost.fps, &ghost.score}) read(number, 1);
  read(&count, 1);
  if (ghost.fps < 1 || ghost.fps > 60 || ghost.score < 0) return {};
  // At least 4 of the 20 header bytes remain here, so the subtraction can't go below zero, and
  // dividing avoids the overflow that multiplying count could cause. With 28 bytes in all, 12
  // remain, and 8 of them leave room for at most 2 checkpoints.
  if (count > (bytes.size() - sizeof count) / sizeof(int32_t)) return {};
  ghost.checkpointTimes.resize(count);
  read(ghost.checkpointTimes.data(), count);
  read(&count, 1);
  // Checked before resize, so a senseless count can't ask for more memory than the bytes
  // themselves would fill.
  if (count < 2 || count > bytes.size() / sizeof(GhostDataPacket)) return {};
  ghost.packets.resize(count);
  read(ghost.packets.data(), count);
  for (const GhostDataPacket& packet : ghost.packets)
    if (!IsRotation(packet.physicsOrientation)) return {};
  return ghost;
}

}  // namespace game
