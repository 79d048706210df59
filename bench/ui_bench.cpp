/*
 * Times whole frames of a headless engine that shows a scroll page of a hundred rows, with some of
 * the texts rewritten before each frame.
 */
#include <benchmark/benchmark.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/ui/ui.h"

namespace engine {
namespace {

// A page of 300 visible elements; `changes` of its texts change in each frame.
void PageOfThreeHundred(benchmark::State& state) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Ui::drawWhenHeadless = true;
  Object& screen = Object::Make("Screen");
  screen.Add<Canvas>();
  Object* content = Object::Instantiate("ui/scroll", &screen).Child("Content");
  std::vector<Text*> texts;
  for (int i = 0; i < 100; ++i)  // background, icon, text
    texts.push_back(Object::Instantiate("ui/row", content).FindInChildren<Text>());
  // These frames run before the clock starts, so that the first work on the new page is not
  // measured.
  for (int i = 0; i < 10; ++i) engine.Frame(1.0f / 60);
  int number = 0;
  for (auto _ : state) {
    // The number only grows, so each text really changes. The argument may not exceed 100, the
    // size of `texts`.
    for (int64_t i = 0; i < state.range(0); ++i) texts[size_t(i)]->text = std::to_string(++number);
    engine.Frame(1.0f / 60);
  }
  state.counters["elements"] = Ui::LastFrame().elements;
  state.counters["draw calls"] = Ui::LastFrame().drawCalls;
}
BENCHMARK(PageOfThreeHundred)->ArgName("changes")->Arg(0)->Arg(1)->Arg(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
