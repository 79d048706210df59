#pragma once

#include <cstdio>
#include <string>
#include <vector>

#include "game/data/bikes/bike_data.h"
#include "game/race/autopilot/simulated_race.h"

namespace game {

// What skill is worth on one level with one tier's first bike: a plain rider always arrives, and on the
// ladder a careless one loses and a good one wins.
struct SkillTrial {
  static constexpr int kTiers = 5;
  static constexpr float kLeastLoss = 0.15f, kLeastGain = 0.08f;  // shares of the plain rider's time

  SimulatedRace careless, plain, good;

  static PhysicsMapperInput FirstBike(int tier) {
    PhysicsMapperInput stats;
    stats.SetStats(BikeData::FindByTier(tier)->GetBaseStats());
    return stats;
  }

  static SkillTrial Run(const std::string& scene, int tier) {
    auto ride = [&](const SimulatedRider::Habits& habits) {
      return SimulatedRace::Run(scene, FirstBike(tier), habits);
    };
    return {ride(SimulatedRider::kCareless), ride(SimulatedRider::kPlain), ride(SimulatedRider::kGood)};
  }

  float Loss() const { return careless.time / plain.time - 1; }
  float Gain() const { return 1 - good.time / plain.time; }

  // A sentence for each goal that is missed. Lessons only have to be finished.
  std::vector<std::string> Misses(bool ladder) const {
    auto only = [](const char* what, float share) {
      char text[80];
      std::snprintf(text, sizeof text, "%s only %.1f %%", what, 100 * share);
      return std::string(text);
    };
    if (!plain.Arrived()) return {"the plain rider does not arrive: " + plain.crash};
    if (!good.Arrived()) return {"the good rider does not arrive: " + good.crash};
    std::vector<std::string> misses;
    if (ladder && careless.Arrived() && Loss() < kLeastLoss)
      misses.push_back(only("the careless rider loses", Loss()));
    if (ladder && Gain() < kLeastGain) misses.push_back(only("the good rider gains", Gain()));
    return misses;
  }
};

}  // namespace game
