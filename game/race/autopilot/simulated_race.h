#pragma once

#include <functional>
#include <string>

#include "game/race/autopilot/simulated_rider.h"
#include "game/race/bike/physics_mapping.h"

namespace game {

// A whole race without a screen: one simulated rider on one level, from the start to the goal.
struct SimulatedRace {
  float time = 0;           // seconds; 0 when the goal was never reached
  float longestFlight = 0;  // seconds
  float topSpeed = 0;       // km/h
  std::string crash;        // where it ended, or empty
  int landingBoosts = 0, cornerBoosts = 0, overshoots = 0, scrubs = 0, tricks = 0;
  int corners = 0, threeStarDrifts = 0;

  bool Arrived() const { return time > 0; }

  // Needs a running engine with nothing else in it. `watch` sees the bike after each physics step.
  static SimulatedRace Run(const std::string& level, const PhysicsMapperInput& stats,
                           const SimulatedRider::Habits& habits,
                           const std::function<void(const Bike&)>& watch = {});
};

}  // namespace game
