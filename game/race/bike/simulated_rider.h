#pragma once

#include "game/race/bike/bike.h"

namespace game {

// A rider made of habits. All riders share the same code and see what a player sees, some metres of road
// ahead; none knows the level. They record ghosts and measure how tracks and bikes ride.
class SimulatedRider {
 public:
  struct Habits {
    const char* name;
    bool eases;      // lets go in corners and in the air
    bool slides;     // and presses again where it gives a boost
    bool aims;       // comes down in the landing zone, with the wheels along the ground
    bool scrubs;     // flattens marked jumps
    float reaction;  // seconds between seeing and doing
  };
  static constexpr Habits kCareless{"careless", false, false, false, false, 0.2f};
  static constexpr Habits kPlain{"plain", true, false, false, false, 0.25f};
  static constexpr Habits kGood{"good", true, true, true, true, 0.12f};

  SimulatedRider(Bike& bike, const Habits& habits) : bike_(bike), habits_(habits) {}

  // Decides what the finger does in the coming physics step: true to hold.
  bool Think();
  bool Held() const { return held_; }
  float TimeSinceRelease() const { return sinceRelease_; }

 private:
  bool WantsToHold();
  bool HoldsInCorner() const;
  bool HoldsInFlight() const;
  float TouchdownX(float pressure) const;

  Bike& bike_;
  const Habits& habits_;
  bool held_ = false, wanted_ = false;
  float sinceRelease_ = 1e9f, sinceChange_ = 0;
};

}  // namespace game
