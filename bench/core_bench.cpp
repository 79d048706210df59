#include <benchmark/benchmark.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"

namespace {

using namespace engine;

class Idle : public Component {
 public:
  FIELDS(Idle)
};

class Busy : public Component {
 public:
  FIELDS(Busy)
  float turned = 0;
  void OnFrame() override { turned += Time::delta; }
};

// 2,000 objects with 5,000 components, a third of them with work in every frame. To reach: 0.3 ms.
void FrameOfManyObjects(benchmark::State& state) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  for (int i = 0; i < 2000; ++i) {
    Object& object = Object::Make("Object");
    object.Add<Idle>();
    if (i % 2) object.Add<Idle>();
    if (i % 6) object.Add<Busy>();
  }
  engine.Frame(1.0f / 60);
  for (auto _ : state) engine.Frame(1.0f / 60);
}
BENCHMARK(FrameOfManyObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
