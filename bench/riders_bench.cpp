// A whole frame of a race against three ghosts, 540 x 960, where the processor draws. To reach on eight idle
// cores: 15 ms on the usual detail (2) in every landscape, 8 ms on the lowest. "main" is the share of the
// game's own thread, which also sets the triangles up and which more cores don't shorten.
#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "engine/render/pictures/picture_maker.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/weather/weather.h"
#include "tests/render/virtual_display.h"
#include "tests/ride/quick_start.h"

namespace game {
namespace {

double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

void FourRiders(benchmark::State& state, const char* track, bool night) {
  VirtualDisplay display;
  if (!display.IsOpen()) return state.SkipWithError("Xvfb is missing");
  Engine engine({.width = 540, .height = 960, .content = CONTENT_DIR});
  auto quality = static_cast<int>(state.range(0));
  auto level = static_cast<DetailLevel>(quality + 1);
  Scenes::Persistent("Detail").Add<GraphicsDetailManager>().details = {
      {level, quality < 2 ? ShaderLODLevel::Minimal : ShaderLODLevel::Medium, quality}};
  GraphicsDetailManager::SetDetailLevel(level);
  Random::Seed(1);
  StartRace(track, 1);
  engine.Frame(0.05f);
  Weather& weather = *Scenes::FindComponent<Weather>();
  weather.ActivateVariant(night ? static_cast<int>(weather.weatherVariants.size()) - 1 : 0);
  Weather::PostWeatherChangedMessage();
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kCareless;
  while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 2) engine.Frame(0.1f);

  int most = 0, all = 0, calls = 0;
  double begin = ThreadMilliseconds();
  for (auto _ : state) {
    engine.Frame(1.0f / 60);
    const PictureMaker::Counts& counts = PictureMaker::Get().counts;
    most = std::max(most, counts.triangles + counts.shadowTriangles);
    all += counts.triangles + counts.shadowTriangles;
    calls += counts.drawCalls;
  }
  auto mean = [](double sum) { return benchmark::Counter(sum, benchmark::Counter::kAvgIterations); };
  state.counters["main"] = mean(ThreadMilliseconds() - begin);
  state.counters["triangles"] = mean(all);
  state.counters["calls"] = mean(calls);
  state.counters["most"] = most;
}

void Usual(benchmark::internal::Benchmark* frames) {
  frames->ArgName("detail")->Arg(2)->Iterations(600)->Unit(benchmark::kMillisecond);
  frames->MeasureProcessCPUTime()->UseRealTime();
}
BENCHMARK_CAPTURE(FourRiders, desert, "TRACK_DESERT_MED_2", false)->Apply(Usual)->Arg(1)->Arg(0);
BENCHMARK_CAPTURE(FourRiders, forest, "TRACK_FOREST_LOW_3", false)->Apply(Usual);
BENCHMARK_CAPTURE(FourRiders, town, "TRACK_CITY_LOW_2", false)->Apply(Usual);
BENCHMARK_CAPTURE(FourRiders, swamp_by_night, "TRACK_SWAMP_MED_1", true)->Apply(Usual);

}  // namespace
}  // namespace game
