#pragma once

#include <vector>

#include "game/race/bike/bike.h"

namespace game {

// A skilled rider's eye for a jump. In the air it looks at the road ahead, imagines the flight with the
// finger down from now on or from some later moment, and tells which of these ends best.
class FlightJudge {
 public:
  explicit FlightJudge(const Bike& bike) : bike_(bike) {}

  // The finger stays as it is for `reaction` seconds, whatever the answer.
  bool ShouldHold(bool held, float reaction);

 private:
  struct Touchdown {
    Vec3 position, velocity;
    float time = 0, heldFor = 0;  // seconds
    float highest = 0;            // metres above the road
  };

  void LookAhead();
  float Road(float x) const;
  Touchdown Imagine(bool held, float reaction, float pressAt) const;
  float Worth(const Touchdown& touchdown) const;

  const Bike& bike_;
  float seenFrom_ = 0;
  std::vector<float> heights_;  // of the road, from there on
};

}  // namespace game
