#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/data/races/bike_snapshot.h"

namespace game {

// What was shown of a bike lately, by the common clock: 32-bit milliseconds that wrap around.
class SnapshotList {
 public:
  static constexpr int SNAPSHOT_INTERVAL_MS = 200;

  void Add(const BikeSnapshot& shown);  // under its timestamp
  bool IsNewSnapshotNeeded(int32_t time) const;
  // Between the two around that time; none outside what is known.
  std::optional<BikeSnapshot> GetUpdateData(int32_t time) const;
  void Clear() { snapshots_.clear(); }
  int Count() const { return static_cast<int>(snapshots_.size()); }
  int32_t LastSnapshotTime() const { return snapshots_.back().timestamp; }

 private:
  std::vector<BikeSnapshot> snapshots_;  // oldest first
};

// Makes a bike that is heard of ten times a second, late and unevenly, ride smoothly: it goes on with its
// last known speed. When news come, what was shown at the moment they are from is compared with them, and the
// difference is worked off.
class MovementSmoother {
 public:
  static constexpr float ERROR_CORRECTION_DURATION = 0.5f;  // seconds
  static constexpr float ERROR_CORRECTION_SQR_SNAP_THRESHOLD =
      9;  // squared metres; a larger one is corrected at once
  static constexpr float PHYSICS_ORIENTATION_INTERPOLATION_RATIO =
      0.5f;  // of the turn that is left, each frame

  void ReceivePacket(const BikeSnapshot& received);
  // What to show now. None before the first packet.
  std::optional<BikeSnapshot> Update(float deltaTime, int32_t serverTime);

 private:
  Vec3 NextPosition(float deltaTime);

  SnapshotList shown_;
  std::optional<BikeSnapshot> received_, last_;
  Vec3 errorOffset_;
  float errorCorrectionTimer_ = 0;
};

}  // namespace game
