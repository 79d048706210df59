#include "server/riders/recorded_ride.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>

namespace server {

namespace {

// Sizes of the recording's parts in bytes; the game's GhostData writes them.
constexpr size_t kHeader = 16, kNumber = 4, kPacket = 86, kVerification = 88;
constexpr int kVersion = 5;

int32_t IntAt(std::string_view bytes, size_t at) {
  int32_t value = 0;
  if (at + sizeof value <= bytes.size()) std::memcpy(&value, bytes.data() + at, sizeof value);
  return value;
}

}  // namespace

std::optional<RecordedRide> RecordedRide::Read(std::string_view bytes) {
  int framesPerSecond = IntAt(bytes, 4), time = IntAt(bytes, 8), checkpoints = IntAt(bytes, 12);
  if (IntAt(bytes, 0) != kVersion || framesPerSecond < 1 || framesPerSecond > 60 || time <= 0) return {};
  if (checkpoints < 0 || static_cast<size_t>(checkpoints) > bytes.size() / kNumber) return {};
  size_t first = kHeader + static_cast<size_t>(checkpoints) * kNumber + kNumber;
  int packets = IntAt(bytes, first - kNumber);
  if (packets < 2 || static_cast<size_t>(packets) > bytes.size() / kPacket) return {};
  size_t length = first + static_cast<size_t>(packets) * kPacket;
  if (bytes.size() != length && bytes.size() != length + kVerification) return {};
  // The last snapshots may lie behind the line or be missing, but not seconds of the race.
  if (std::abs(int64_t{packets} * 1000 / framesPerSecond - time) >= 3000) return {};

  // A snapshot begins with how far along the track the bike is, in 65536ths of a metre.
  auto along = [&](int packet) { return static_cast<float>(IntAt(bytes, first + packet * kPacket)) / 65536; };
  float longestStep = 0;
  for (int packet = 1; packet < packets; ++packet)
    longestStep = std::max(longestStep, std::abs(along(packet) - along(packet - 1)));
  return RecordedRide{time, along(packets - 1) - along(0), longestStep * static_cast<float>(framesPerSecond)};
}

}  // namespace server
