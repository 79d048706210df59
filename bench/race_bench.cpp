#include <benchmark/benchmark.h>

#include <ctime>

#include "game/data/shipped/shipped_tables.h"
#include "game/race/autopilot/simulated_race.h"
#include "tests/ride/quick_start.h"
#include "tests/ride/skill_trial.h"

// The game's own work in a race, without drawing it.
namespace game {
namespace {

// Against three ghosts. To reach: less than 500 us.
void RaceFrame(benchmark::State& state) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  StartRace("TRACK_DESERT_MED_2", 1);
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  constexpr float kFrame = 1.0f / 60;
  while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 1) engine.Frame(kFrame);
  for (auto _ : state) engine.Frame(kFrame);
}
BENCHMARK(RaceFrame)->Iterations(1500)->Unit(benchmark::kMicrosecond);

// One rider from the start to the goal, as the tools that balance the game let him ride by the thousand. To
// reach: "minute", the milliseconds of processor for 60 seconds on the track, below 100.
void SimulatedRide(benchmark::State& state) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  ReadShippedTables();
  float ridden = 0;
  const std::clock_t begin = std::clock();
  for (auto _ : state) {
    const SimulatedRace race =
        SimulatedRace::Run("TRACK_DESERT_MED_2", SkillTrial::FirstBike(1), SimulatedRider::kGood);
    if (!race.Arrived()) return state.SkipWithError("he never arrived");
    ridden += race.time;
  }
  const double milliseconds = 1e3 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC;
  state.counters["minute"] = milliseconds * 60 / ridden;
}
BENCHMARK(SimulatedRide)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
