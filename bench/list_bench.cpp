/*
 * Times frames of a headless engine while a long list runs back and forth between its ends. A
 * component that counts its own constructions sits on the row under the list's prototype before
 * the list is shown. Its static total outlives a run, so each run clears it after the warm-up.
 */
#include <benchmark/benchmark.h>

#include "engine/core/engine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/ui/ui.h"
#include "game/widgets/lists/long_list.h"

namespace game {
namespace {

// Counts the rows that are ever made.
struct CountedRow : LongListItem {
  FIELDS(CountedRow)
  static inline int made = 0;
  CountedRow() { ++made; }
};

void FillRow(Object& row, int index) {
  row.Child("Plate/Place")->Find<Text>()->text = std::to_string(index + 1);
  // 10007 is prime, so all 10,000 names differ: index 1 gives 7919, index 2 gives 5831.
  row.Child("Plate/Name")->Find<Text>()->text = "Rider " + std::to_string(index * 7919 % 10007);
  row.Child("Plate/Detail")->Find<Text>()->text = "Team " + std::to_string(index % 97);
  row.Child("Plate/Score")->Find<Text>()->text = std::to_string(30000 - 3 * index);
}

// A whole frame, with its triangles, while a leaderboard of 10,000 rows scrolls at so many units a second.
void LongListScrolling(benchmark::State& state) {
  constexpr int kRows = 10000;
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Ui::drawWhenHeadless = true;
  Object& screen = Object::Make("Screen");
  screen.Add<Canvas>();
  LongList& list = *Object::Instantiate("ui/long-list", &screen).Find<LongList>();
  Object::Instantiate("ui/leaderboard-row", list.object().Child("Prototype")).Add<CountedRow>();
  list.Show(kRows, &FillRow);
  // These frames are untimed, and rows made up to here don't count.
  for (int i = 0; i < 10; ++i) engine.Frame(1.0f / 60);
  CountedRow::made = 0;

  auto speed = float(state.range(0));
  for (auto _ : state) {
    // Turns back 30 rows before the end and again at row 0; a speed of 0 stays 0.
    if (list.FirstItemIndex() > kRows - 30) speed = -std::abs(speed);
    if (list.FirstItemIndex() == 0) speed = std::abs(speed);
    // Set anew for each frame, so the pace holds whatever the last one left: 4200 means 70 units a
    // frame.
    list.velocity.y = speed;
    engine.Frame(1.0f / 60);
  }
  state.counters["rows"] = double(list.content->object().Children().size());
  state.counters["rows made"] = CountedRow::made;
  state.counters["draw calls"] = Ui::LastFrame().drawCalls;
}
BENCHMARK(LongListScrolling)->ArgName("speed")->Arg(0)->Arg(600)->Arg(4200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
