// A whole frame of a race against three ghosts, where the processor draws. To reach on the two lowest
// details: 16 ms on eight idle cores.
#include <benchmark/benchmark.h>

#include "engine/render/picture_maker.h"
#include "game/foundation/graphics_detail.h"
#include "tests/render/virtual_display.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

void FourRiders(benchmark::State& state) {
  VirtualDisplay display;
  if (!display.IsOpen()) return state.SkipWithError("Xvfb is missing");
  Engine engine({.width = 540, .height = 960, .content = CONTENT_DIR});
  auto quality = static_cast<int>(state.range(0));
  auto level = static_cast<DetailLevel>(quality + 1);
  Scenes::Persistent("Detail").Add<GraphicsDetailManager>().details = {
      {.detailLevel = level, .qualityLevel_Base = quality}};
  GraphicsDetailManager::SetDetailLevel(level);
  StartRace("TRACK_DESERT_MED_2", 1);
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kCareless;
  while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 1) engine.Frame(0.05f);
  int most = 0, all = 0;
  for (auto _ : state) {
    engine.Frame(1.0f / 60);
    int drawn = PictureMaker::Get().counts.triangles + PictureMaker::Get().counts.shadowTriangles;
    most = std::max(most, drawn);
    all += drawn;
  }
  state.counters["triangles"] = static_cast<double>(all / state.iterations());
  state.counters["most"] = most;
}
BENCHMARK(FourRiders)
    ->ArgName("detail")
    ->DenseRange(0, 1)
    ->Iterations(900)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
}  // namespace game
