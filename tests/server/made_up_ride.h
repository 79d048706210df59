#pragma once

#include <cstdint>
#include <cstring>
#include <filesystem>
#include <string>

#include "engine/core/resources.h"
#include "server/riders/recorded_ride.h"

// Metres from start to finish, by a ride that the build has recorded.
inline float CourseLength(const std::string& level) {
  for (const auto& file :
       std::filesystem::directory_iterator(std::string(CONTENT_DIR) + "/generated/ghosts/" + level))
    if (auto ride = server::RecordedRide::Read(engine::ReadFile(file.path()).value_or("")))
      return ride->distance;
  return 0;
}

// The recording of a bike that covers this distance at a steady speed, and does nothing else.
inline std::string MadeUpRide(float metres, int milliseconds) {
  constexpr size_t kSnapshot = 86;
  const int32_t snapshots = milliseconds / 100;
  const int32_t header[] = {5, 10, milliseconds, 0,
                            snapshots};  // version, snapshots a second, time, checkpoints
  std::string bytes(sizeof header + static_cast<size_t>(snapshots) * kSnapshot, '\1');
  std::memcpy(bytes.data(), header, sizeof header);
  const uint16_t upright[] = {32767, 32767, 32767, 65535};
  for (int i = 0; i < snapshots; ++i) {
    auto along = static_cast<int32_t>(65536.0 * metres * i / (snapshots - 1));
    char* snapshot = bytes.data() + sizeof header + static_cast<size_t>(i) * kSnapshot;
    std::memcpy(snapshot, &along, sizeof along);
    std::memcpy(snapshot + 12, upright, sizeof upright);
  }
  return bytes;
}
