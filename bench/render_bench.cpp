// What a track without riders costs to draw on each detail, where the processor does it, and how many
// triangles that takes. What a whole frame of a race may cost stands in riders_bench.cpp.
#include <benchmark/benchmark.h>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/pictures/picture_maker.h"
#include "engine/render/render_quality.h"
#include "game/race/track/spline_follower.h"
#include "tests/render/virtual_display.h"

namespace {

using namespace game;

void RacePicture(benchmark::State& state) {
  VirtualDisplay display;
  if (!display.IsOpen()) return state.SkipWithError("Xvfb is missing");
  Engine engine({.width = 540, .height = 960, .content = CONTENT_DIR});
  RenderQuality::UsePreset(static_cast<int>(state.range(0)));
  Scenes::Load("TRACK_DESERT_LOW_1");
  engine.Frame(0.02f);
  Camera& camera = Object::Make("Camera").Add<Camera>();
  camera.fieldOfView = 73;
  const SplineFollower* track = SplineFollower::Instance();
  if (!track) return state.SkipWithError("the level isn't built");
  RenderQuality::showsOff = false;

  // Down the whole track, so that every part of it counts.
  float along = 20, triangles = 0;
  int most = 0;
  for (auto _ : state) {
    SplineFollower::SplineReadout here, ahead;
    track->Read({along, 0, 0}, here);
    track->Read({along + 12, 0, 0}, ahead);
    Vec3 eye = here.point + Vec3{0, 2.2f, 0};
    camera.object().SetPose(eye, Quat::Look(ahead.point + Vec3{0, 0.4f, 0} - eye));
    engine.Frame(0.02f);
    along = along > 500 ? 20 : along + 7;
    int drawn = PictureMaker::Get().counts.triangles + PictureMaker::Get().counts.shadowTriangles;
    triangles += static_cast<float>(drawn);
    most = std::max(most, drawn);
  }
  state.counters["triangles"] = triangles / static_cast<float>(state.iterations());
  state.counters["most"] = most;
}
BENCHMARK(RacePicture)
    ->Iterations(350)
    ->ArgName("detail")
    ->DenseRange(0, 4)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
