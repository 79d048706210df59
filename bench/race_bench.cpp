#include <benchmark/benchmark.h>

#include "tests/ride/quick_start.h"

// A frame of a race against three ghosts, without drawing it.
namespace game {
namespace {

void RaceFrame(benchmark::State& state) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  StartRace("TRACK_DESERT_MED_2", 1);
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  constexpr float kFrame = 1.0f / 60;
  while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 1) engine.Frame(kFrame);
  for (auto _ : state) engine.Frame(kFrame);
}
BENCHMARK(RaceFrame)->Iterations(1500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
