#pragma once

#include <vector>

#include "game/data/races/bike_snapshot.h"

namespace game {

// Collects the player's ride, ten snapshots a second, for the ghost that others race against.
class GhostRecorder {
 public:
  static constexpr int RECORDER_FPS = 10;
  // Half an hour. Nobody races against a longer ride, and the server refuses its result with a recording that
  // is too large.
  static constexpr size_t kMostSnapshots = 30 * 60 * RECORDER_FPS;

  static void Initialize();
  static void RecordFrame(const BikeSnapshot& snapshot) {
    if (rawData_.size() < kMostSnapshots) rawData_.push_back(snapshot);
  }
  static const std::vector<BikeSnapshot>& RawData() { return rawData_; }
  static int TicksPerFrame() { return ticksPerFrame_; }

 private:
  static inline std::vector<BikeSnapshot> rawData_;
  static inline int ticksPerFrame_ = 5;
};

}  // namespace game
