#include <benchmark/benchmark.h>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "game/race/track/track_root.h"

// Riders, cameras and triggers ask these many times a frame.
namespace game {
namespace {

class Track : public benchmark::Fixture {
 public:
  void SetUp(benchmark::State&) override {
    engine_.emplace(EngineOptions{.headless = true, .content = CONTENT_DIR});
    Scenes::Load("TRACK_DESERT_MED_2");
    engine_->Frame(0.02f);
  }
  void TearDown(benchmark::State&) override { engine_.reset(); }
  // Positions all over the track, so that no cache helps.
  float NextX() {
    return x_ = x_ + 617 < SplineFollower::Instance()->Length() ? x_ + 617 : x_ + 617.3f - 1100;
  }

 private:
  std::optional<Engine> engine_;
  float x_ = 0;
};

BENCHMARK_F(Track, ToTheWorld)(benchmark::State& state) {
  const SplineFollower& track = *SplineFollower::Instance();
  SplineFollower::SplineReadout readout;
  for (auto _ : state) {
    track.Read({NextX(), 0, 0}, readout);
    benchmark::DoNotOptimize(readout);
  }
}

BENCHMARK_F(Track, FindFeature)(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(TrackRoot::FindTrackFeature({NextX(), 0, 0}));
}

}  // namespace
}  // namespace game
