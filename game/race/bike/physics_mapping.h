#pragma once

#include "game/data/bikes/physics_mapper.h"
#include "game/data/races/ghost_data.h"
#include "game/data/riders/mentors.h"
#include "game/race/bike/bike_tuning.h"

namespace game {

// The statistics a bike is ridden with, 0..1 each; better ones count as 1.
struct PhysicsMapperInput {
  float topSpeed = 0, acceleration = 0, suspension = 0, traction = 0;

  void SetStats(const BikeStats& stats);
  void SetStatsForTutorial(float bikeQuality) {  // per cent
    topSpeed = acceleration = suspension = traction = std::max(bikeQuality / 100, 0.0f);
  }
  void SetValues(float speed, float acceleration, float suspension, float traction);
  void RequestRemap() { needsRemap_ = true; }
  bool NeedsRemap() { return std::exchange(needsRemap_, false); }

 private:
  bool needsRemap_ = false;
};

// Turns statistics into the values of the force model, by the physics table.
class PhysicsMapper {
 public:
  static void MapValues(BikeTuning& bike, const PhysicsMapperInput& inputData,
                        const MentorData::SecondaryStats& mentors = MentorData::GetSecondaryStats());
  static const game::StaticPhysicsData& StaticPhysicsData();
  // Of the latest mapping, or null.
  static const GhostVerificationData* VerificationData() { return mapped_ ? &verificationData_ : nullptr; }

 private:
  static inline GhostVerificationData verificationData_;
  static inline bool mapped_ = false;
};

}  // namespace game
