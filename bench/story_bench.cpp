// How hard the story is: riders of every kind really ride all of its duels, five times each. "triesN" are the
// tries that a duel takes in the Nth act. To reach: the good rider wins nearly always at once, the plain one
// needs a few tries that grow from act to act, and the careless one is stuck on the way. The first rival is
// within a few seconds of everybody, and a plain rider beats him. Those who skip the tutorial only ride the
// first duel: "AfterTheDog" the server knows their ride against him, "AtOnce" it knows nothing. One time
// can't be close to a good rider's and to a careless one's, 25 seconds later, so there the rival rides
// plainly.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/temporary_folder.h"
#include "server/http/game_server.h"
#include "tests/story/story_run.h"

namespace {

using game::GameMode;
using game::SimulatedRider;

enum class Skips { Nothing, AfterTheDog, AtOnce };

void StoryDuels(benchmark::State& state, SimulatedRider::Habits habits, GameMode mode,
                Skips skips = Skips::Nothing) {
  constexpr int kRiders = 5;
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  std::map<std::string, double> tries, leads, riders;
  std::map<int, double> inTier, duelsInTier;
  int finished = 0;
  for (auto _ : state) {
    for (int rider = 1; rider <= kRiders; ++rider) {
      engine::TemporaryFolder folder;
      SeedWorld(folder.path(), rider);
      server::GameServer server({.data = folder.path(), .content = CONTENT_DIR, .developer = true});
      PlayerClient client(server.port());
      client.Login();
      StoryRun::Equip(client);
      StoryRun run(client, habits, rider);
      if (skips == Skips::Nothing) run.RaceOnLadder();
      if (skips == Skips::AfterTheDog) run.RaceTheDog();
      for (const StoryRun::Duel& duel : run.Ride(mode, skips == Skips::Nothing ? SIZE_MAX : 1)) {
        tries[duel.mission] += duel.tries;
        leads[duel.mission] += duel.lead;
        ++riders[duel.mission];
        inTier[duel.tier] += duel.tries;
        ++duelsInTier[duel.tier];
      }
      finished += run.Finished(mode);
    }
  }
  state.counters["finished%"] = 100.0 * finished / kRiders;
  for (const auto& [tier, sum] : inTier)
    state.counters["tries" + std::to_string(tier)] = sum / duelsInTier[tier];
  for (const auto& [mission, sum] : tries)
    std::printf("  %-12s %4.1f tries, %+5.1f s in the first\n", mission.c_str(), sum / riders[mission],
                leads[mission] / riders[mission]);
}

#define STORY(name, ...) \
  BENCHMARK_CAPTURE(StoryDuels, name, __VA_ARGS__)->Iterations(1)->Unit(benchmark::kSecond)
STORY(Good, SimulatedRider::kGood, GameMode::PveStory);
STORY(GoodBeside, SimulatedRider::kGood, GameMode::PveStoryline);
STORY(Plain, SimulatedRider::kPlain, GameMode::PveStory);
STORY(PlainBeside, SimulatedRider::kPlain, GameMode::PveStoryline);
STORY(Careless, SimulatedRider::kCareless, GameMode::PveStory);
STORY(GoodSkipsAfterTheDog, SimulatedRider::kGood, GameMode::PveStory, Skips::AfterTheDog);
STORY(PlainSkipsAfterTheDog, SimulatedRider::kPlain, GameMode::PveStory, Skips::AfterTheDog);
STORY(CarelessSkipsAfterTheDog, SimulatedRider::kCareless, GameMode::PveStory, Skips::AfterTheDog);
STORY(GoodSkipsAtOnce, SimulatedRider::kGood, GameMode::PveStory, Skips::AtOnce);
STORY(PlainSkipsAtOnce, SimulatedRider::kPlain, GameMode::PveStory, Skips::AtOnce);
STORY(CarelessSkipsAtOnce, SimulatedRider::kCareless, GameMode::PveStory, Skips::AtOnce);

}  // namespace
