#pragma once

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numeric>
#include <string>
#include <vector>

#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/race/autopilot/simulated_race.h"

namespace game {

// What a change to a bike is worth: the same rides before and after it. A bike that is a hair faster meets
// every jump differently, so single rides are luck; what counts is the mean, and how sure it is.
struct Saving {
  static constexpr float kSure = 3;  // standard errors beyond which a loss is no bad luck

  float seconds = 0, error = 0;

  // Rides that never arrived have the time 0 and are left out.
  static Saving Between(const std::vector<float>& before, const std::vector<float>& after) {
    std::vector<float> saved;
    for (size_t i = 0; i < before.size(); ++i)
      if (before[i] > 0 && after[i] > 0) saved.push_back(before[i] - after[i]);
    if (saved.size() < 2) return {};
    auto count = static_cast<float>(saved.size());
    float mean = std::accumulate(saved.begin(), saved.end(), 0.0f) / count, squares = 0;
    for (float each : saved) squares += (each - mean) * (each - mean);
    return {mean, std::sqrt(squares / (count - 1) / count)};
  }

  bool Loses() const { return seconds + kSure * error < 0; }
};

// What the upgrades of one bike save one rider on the ladder's levels.
struct UpgradeTrial {
  struct Part {
    const char* name;
    int BikeUpgradeProgress::*level;
  };
  static constexpr int kSteps = 5;
  static constexpr Part kParts[] = {{"engine", &BikeUpgradeProgress::engineLevel},
                                    {"tires", &BikeUpgradeProgress::tiresLevel},
                                    {"suspension", &BikeUpgradeProgress::suspensionLevel},
                                    {"gearbox", &BikeUpgradeProgress::gearboxLevel},
                                    {"rank", &BikeUpgradeProgress::bikeRank}};

  std::vector<Saving> steps;  // each against the one before
  Saving whole;
  long crashes = 0;  // which the savings leave out

  // Every ladder level, `rounds` times: each round starts better or worse, and reacts a little earlier or
  // later. A rider who always holds only differs by his start.
  static std::vector<float> Times(const PhysicsMapperInput& stats, const SimulatedRider::Habits& habits,
                                  int rounds) {
    constexpr float kSpread =
        0.618f;  // its multiples fill the range from 0 to 1 evenly, however many there are
    std::vector<float> times;
    for (int round = 0; round < rounds; ++round) {
      SimulatedRider::Habits today = habits;
      today.launch = std::fmod(habits.launch + static_cast<float>(round) * kSpread, 1.0f);
      today.reaction += static_cast<float>(round % 3) * Time::fixedStep;
      for (const LevelData& level : *DataContext::Current().tables->levels)
        if (level.inRandomPool) times.push_back(SimulatedRace::Run(level.scene, stats, today).time);
    }
    return times;
  }

  static PhysicsMapperInput Upgraded(const BikeData& bike, const Part& part, int steps) {
    BikeUpgradeProgress levels;
    levels.*part.level = steps;
    PhysicsMapperInput stats;
    stats.SetStats(PlayerData().GetBikeStats(&bike, levels));
    return stats;
  }

  static UpgradeTrial Run(const BikeData& bike, const Part& part, const SimulatedRider::Habits& habits,
                          int rounds = 1) {
    UpgradeTrial trial;
    std::vector<float> asNew = Times(Upgraded(bike, part, 0), habits, rounds), before = asNew;
    for (int step = 1; step <= kSteps; ++step) {
      std::vector<float> after = Times(Upgraded(bike, part, step), habits, rounds);
      trial.steps.push_back(Saving::Between(before, after));
      trial.crashes += std::ranges::count(after, 0.0f);
      before = std::move(after);
    }
    trial.whole = Saving::Between(asNew, before);
    return trial;
  }

  // A sentence for each step that loses time, one if all of them together save none, and one for crashes.
  std::vector<std::string> Misses() const {
    std::vector<std::string> misses;
    char text[80];
    for (size_t i = 0; i < steps.size(); ++i) {
      std::snprintf(text, sizeof text, "step %zu loses %.2f s", i + 1, -steps[i].seconds);
      if (steps[i].Loses()) misses.emplace_back(text);
    }
    std::snprintf(text, sizeof text, "all steps together lose %.2f s", -whole.seconds);
    if (whole.seconds <= 0) misses.emplace_back(text);
    if (crashes > 0) misses.push_back("rides that don't arrive: " + std::to_string(crashes));
    return misses;
  }

  // Prints a line for each part and rider, and marks what loses time with "!". Gives the number of those.
  static int Report(const BikeData& bike, int rounds) {
    int missed = 0;
    std::printf("%s: seconds saved by each step, and by all five\n", bike.id.c_str());
    for (const Part& part : kParts)
      for (const auto* habits :
           {&SimulatedRider::kCareless, &SimulatedRider::kPlain, &SimulatedRider::kGood}) {
        UpgradeTrial trial = Run(bike, part, *habits, rounds);
        std::printf("  %-10s %-9s", part.name, habits->name);
        for (const Saving& step : trial.steps) std::printf(" %6.2f", step.seconds);
        std::printf("  %6.2f ± %.2f\n", trial.whole.seconds, trial.whole.error);
        for (const std::string& miss : trial.Misses()) {
          std::printf("! %s, %s, %s rider: %s\n", bike.id.c_str(), part.name, habits->name, miss.c_str());
          ++missed;
        }
      }
    return missed;
  }
};

}  // namespace game
