#pragma once

#include "engine/core/type.h"

namespace game {

// A bike at one moment, in track space. The simulation makes it; pictures, sounds, ghosts and opponents live
// on it.
struct BikeSnapshot {
  FIELDS(BikeSnapshot, physicsPosition, physicsOrientation, linearVelocity, frontWheelAirborne,
         frontWheelAltitude, frontWheelMapForward, rearWheelAirborne, rearWheelAltitude, rearWheelMapForward,
         leanAmount, scrubEngaged, scrubProgress, scrubAmplitude, horizontalOffset, idle, throttleEngaged,
         cornerBoostable, cornerBoostEngaged, cornerPenaltyThreshold, driftAmount, airControlEngaged,
         rhythmSection, land, isCrashed, gettingKilled, trick, timestamp, boosting, triggerOvershootPenalty,
         finishLineCrossed, trailEffectTriggered)

  Vec3 physicsPosition;     // of the main body
  Quat physicsOrientation;  // the nose is its x axis
  Vec3 linearVelocity;      // m/s
  bool frontWheelAirborne = false;
  float frontWheelAltitude = 0;  // metres above the road, 0 while it touches
  Vec3 frontWheelMapForward;
  bool rearWheelAirborne = false;
  float rearWheelAltitude = 0;
  Vec3 rearWheelMapForward;
  float leanAmount = 0;  // degrees, positive in right-hand corners
  bool scrubEngaged = false;
  float scrubProgress = 0;     // 0..1 while a scrub runs
  float scrubAmplitude = 0;    // 0..1
  float horizontalOffset = 0;  // metres from the centre line
  bool idle = false;           // not launched yet
  bool throttleEngaged = false;
  bool cornerBoostable = false;
  bool cornerBoostEngaged = false;
  float cornerPenaltyThreshold = 0;  // half the track's width while in a corner
  float driftAmount = 0;             // degrees of yaw against the track
  bool airControlEngaged = false;
  bool rhythmSection = false;  // reserved
  bool land = false;           // touched down in this frame
  bool isCrashed = false;
  bool gettingKilled = false;  // entered a kill zone, crashes in the next step
  int trick = 0;               // number of its animation, 0 for none
  int timestamp = 0;           // milliseconds; live opponents only
  bool boosting = false;
  bool triggerOvershootPenalty = false;  // for one frame
  bool finishLineCrossed = false;
  bool trailEffectTriggered = false;  // for one frame

  // For a frame that lies `share` of the way from the physics step before to this one.
  BikeSnapshot SmoothedFrom(const BikeSnapshot& before, float share) const;
};

}  // namespace game
