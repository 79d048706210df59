#pragma once

#include <cmath>

namespace game {

// A point that rides like the slowest bike of the game under a plain rider. Jumps are cut for it: who can't
// be slower clears them, and faster ones have the whole landing slope to come down on. Its numbers are fitted
// to what tests/ride/jump_report measures.
class ReferenceRider {
 public:
  float speed = 0;  // metres a second
  float time = 0;   // seconds

  // Over `distance` metres of ground with that slope (height per metre).
  void Ride(float distance, float slope) {
    constexpr float kStep = 0.5f;
    for (float left = distance; left > 0; left -= kStep) {
      float step = std::fmin(left, kStep);
      float share = speed / kTopSpeed;
      float push = kAcceleration * (1 - share * share) - kGravity * kSlopeEffect * slope;
      speed = std::fmax(kSlowest, std::sqrt(std::fmax(0.0f, speed * speed + 2 * push * step)));
      time += step / speed;
    }
  }

  // Through the middle of a bend.
  void TakeBend() { speed = std::fmin(speed, kBendSpeed); }

  static constexpr float kGravity = 9.81f;

 private:
  static constexpr float kTopSpeed = 19.6f, kBendSpeed = 13;  // metres a second
  static constexpr float kAcceleration = 6;
  static constexpr float kSlopeEffect = 0.8f;
  static constexpr float kSlowest = 4;
};

}  // namespace game
