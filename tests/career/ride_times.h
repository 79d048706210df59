#pragma once

#include <array>
#include <map>
#include <tuple>

#include "game/race/autopilot/simulated_race.h"
#include "tests/career/todays_habits.h"

// What a rider of some kind needs for a level, on a bike of some quality and on one of his better or worse
// days. Each such ride is ridden once.
class RideTimes {
 public:
  static constexpr int kDays = 12;  // fewer, and he could lose the same duel for weeks

  explicit RideTimes(const game::SimulatedRider::Habits& usual) : usual_(usual) {}

  // After a crash he begins anew, so every ride arrives.
  const game::SimulatedRace& Of(const std::string& level, const game::BikeStats& bike, int day) {
    const game::BikeStats alike{Round(bike.topSpeed), Round(bike.acceleration), Round(bike.suspension),
                                Round(bike.traction)};
    game::SimulatedRace& ride =
        rides_[{level, alike.topSpeed, alike.acceleration, alike.suspension, alike.traction, day}];
    for (int tries = 0; !ride.Arrived(); ++tries) {
      if (tries == kMostTries) throw std::runtime_error("he never arrives on " + level);
      ride = Ride(level, alike, day + tries * kDays);
    }
    return ride;
  }

 private:
  static constexpr int kMostTries = 20;
  static constexpr int kStep = 10;  // points; about a third of what an upgrade adds

  static int Round(int points) { return (points + kStep / 2) / kStep * kStep; }

  game::SimulatedRace Ride(const std::string& level, const game::BikeStats& bike, int day) const {
    server::Dice dice(day, "rider");
    game::PhysicsMapperInput stats;
    stats.SetStats(bike);
    return game::SimulatedRace::Run(level, stats, TodaysHabits(usual_, dice));
  }

  const game::SimulatedRider::Habits usual_;
  std::map<std::tuple<std::string, int, int, int, int, int>, game::SimulatedRace> rides_;
};
