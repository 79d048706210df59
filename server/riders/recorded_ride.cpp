#include "server/riders/recorded_ride.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstring>

#include "game/data/races/ghost_data.h"

namespace server {

namespace {

// Sizes of the recording's parts in bytes.
constexpr size_t kHeader = 16, kNumber = 4, kPacket = sizeof(game::GhostDataPacket);
constexpr size_t kVerification = game::GhostVerificationData::kCount * kNumber;

int32_t IntAt(std::string_view bytes, size_t at) {
  int32_t value = 0;
  if (at + sizeof value <= bytes.size()) std::memcpy(&value, bytes.data() + at, sizeof value);
  return value;
}

// A packet, with those numbers as lists that are mixed alike.
struct [[gnu::packed]] Snapshot {
  int32_t position[3];
  uint16_t orientation[4];
  int32_t velocity[3];
  int32_t wheelsAndLean[9];
  uint16_t scrubProgress, scrubAmplitude;
  int32_t sideways[3];
  uint16_t controlBits;
};
static_assert(sizeof(Snapshot) == kPacket);

// The moment `share` of the way between two snapshots that are `step` seconds apart, played at `speed`.
Snapshot Between(const Snapshot& a, const Snapshot& b, double share, double step, double speed) {
  auto mix = [share](double from, double to) { return std::lround(std::lerp(from, to, share)); };
  Snapshot mixed = share < 0.5 ? a : b;
  for (int i = 0; i < 3; ++i) {
    // A straight line would cut into the lips of jumps and flatten their flights.
    const double bend = share * (1 - share) / 2 * step * (a.velocity[i] - b.velocity[i]);
    mixed.position[i] = static_cast<int32_t>(mix(a.position[i], b.position[i]) + std::lround(bend));
    mixed.velocity[i] = static_cast<int32_t>(static_cast<double>(mix(a.velocity[i], b.velocity[i])) * speed);
    mixed.sideways[i] = static_cast<int32_t>(mix(a.sideways[i], b.sideways[i]));
  }
  for (int i = 0; i < 9; ++i)
    mixed.wheelsAndLean[i] = static_cast<int32_t>(mix(a.wheelsAndLean[i], b.wheelsAndLean[i]));
  if (a.scrubProgress <= b.scrubProgress)
    mixed.scrubProgress = static_cast<uint16_t>(mix(a.scrubProgress, b.scrubProgress));

  // Only rotations that are nearly the same can be mixed number by number.
  double likeness = 0;
  for (int i = 0; i < 4; ++i) likeness += (a.orientation[i] / 32767.5 - 1) * (b.orientation[i] / 32767.5 - 1);
  if (likeness > 0.98)
    for (int i = 0; i < 4; ++i)
      mixed.orientation[i] = static_cast<uint16_t>(mix(a.orientation[i], b.orientation[i]));
  return mixed;
}

}  // namespace

std::optional<RecordedRide> RecordedRide::Read(std::string_view bytes) {
  constexpr size_t kMostCheckpoints = 1000;  // more would be stuffing, which every opponent had to download
  const auto ghost =
      game::GhostData::ReadPackets({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  if (!ghost || ghost->version != game::GhostData::CURRENT_VERSION || ghost->score == 0) return {};
  const std::vector<game::GhostDataPacket>& packets = ghost->packets;
  if (ghost->checkpointTimes.size() > kMostCheckpoints) return {};
  const size_t length =
      kHeader + ghost->checkpointTimes.size() * kNumber + kNumber + packets.size() * kPacket;
  if (bytes.size() != length && bytes.size() != length + kVerification) return {};
  // The last snapshots may lie behind the line or be missing, but not seconds of the race.
  if (std::abs(std::ssize(packets) * 1000 / ghost->fps - ghost->score) >= 3000) return {};

  // A snapshot begins with how far along the track the bike is, in 65536ths of a metre.
  auto along = [&packets](size_t packet) {
    return static_cast<float>(packets[packet].physicsPosition.x) / 65536;
  };
  float longestStep = 0;
  for (size_t packet = 1; packet < packets.size(); ++packet)
    longestStep = std::max(longestStep, std::abs(along(packet) - along(packet - 1)));
  return RecordedRide{ghost->score, along(packets.size() - 1) - along(0),
                      longestStep * static_cast<float>(ghost->fps)};
}

int RecordedRide::TimeIn(std::string_view recording) {
  constexpr size_t kTime = 8;
  return recording.size() < kHeader ? 0 : IntAt(recording, kTime);
}

std::string Retimed(std::string_view recording, int time) {
  const int32_t framesPerSecond = IntAt(recording, 4);
  const size_t first = kHeader + static_cast<size_t>(IntAt(recording, 12)) * kNumber + kNumber;
  const int last = IntAt(recording, first - kNumber) - 1;
  const double speed = static_cast<double>(IntAt(recording, 8)) / time;
  const int32_t packets = static_cast<int32_t>(last / speed) + 1;
  auto snapshot = [&](int packet) {
    Snapshot read;
    std::memcpy(&read, recording.data() + first + static_cast<size_t>(std::min(packet, last)) * kPacket,
                kPacket);
    return read;
  };

  const int32_t header[] = {game::GhostData::CURRENT_VERSION, framesPerSecond, time, 0,
                            packets};  // without checkpoints
  std::string retimed(reinterpret_cast<const char*>(header), sizeof header);
  for (int packet = 0; packet < packets; ++packet) {
    const double place = packet * speed;
    const int before = static_cast<int>(place);
    const Snapshot mixed =
        Between(snapshot(before), snapshot(before + 1), place - before, 1.0 / framesPerSecond, speed);
    retimed.append(reinterpret_cast<const char*>(&mixed), kPacket);
  }
  return retimed;
}

}  // namespace server
