// A whole frame of the results, 540 x 960, where the processor draws, while riders move and confetti rains. To
// reach on eight idle cores with the usual detail (2): 16 ms.
#include <benchmark/benchmark.h>

#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "engine/render/picture_maker.h"
#include "engine/ui/test_driver.h"
#include "game/foundation/graphics_detail.h"
#include "tests/render/virtual_display.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

// Boots the game into a race, ends that race by hand and times the frames of the results that
// follow. All the setup runs before the loop, so none of it counts.
void Podium(benchmark::State& state) {
  VirtualDisplay display;
  if (!display.IsOpen()) return state.SkipWithError("Xvfb is missing");
  Engine engine({.width = 540, .height = 960, .content = CONTENT_DIR});
  auto quality = static_cast<int>(state.range(0));
  // The benchmark's argument is the quality, and the level is one above it: 2 gives level 3, 0
  // gives level 1. The list assigned below holds this one level alone.
  auto level = static_cast<DetailLevel>(quality + 1);
  Scenes::Persistent("Detail").Add<GraphicsDetailManager>().details = {
      {level, quality < 2 ? ShaderLODLevel::Minimal : ShaderLODLevel::Medium, quality}};
  GraphicsDetailManager::SetDetailLevel(level);
  Random::Seed(1);
  StartRace("TRACK_DESERT_MED_2", 1);
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 1) engine.Frame(0.1f);
  // Ends the race after a second of riding, so that nobody has to reach the goal first.
  PlayerSession::Instance()->OnFinishLineCrossed(20);
  // Once Row4 is there, 60 more frames let one second of game time pass before the timing starts.
  TestDriver(engine).WaitFor("Row4", 20);
  for (int i = 0; i < 60; ++i) engine.Frame(1.0f / 60);

  double triangles = 0, shadows = 0, calls = 0;
  for (auto _ : state) {
    engine.Frame(1.0f / 60);
    const PictureMaker::Counts& counts = PictureMaker::Get().counts;
    triangles += counts.triangles;
    shadows += counts.shadowTriangles;
    calls += counts.drawCalls;
  }
  // Google Benchmark divides such a counter by the iterations, so a sum over 240 frames is shown
  // as the mean of one.
  auto mean = [](double sum) { return benchmark::Counter(sum, benchmark::Counter::kAvgIterations); };
  state.counters["triangles"] = mean(triangles);
  state.counters["shadows"] = mean(shadows);
  state.counters["calls"] = mean(calls);
}
BENCHMARK(Podium)->ArgName("detail")->Arg(2)->Arg(0)->Iterations(240)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace game
