// How close the ladder's races are: a simulated rider really rides 200 of them against the fields that the
// server draws. To reach for the plain rider: he wins 35 to 55 %, and in 80 % somebody finishes within 2 s.
// And how close those of newcomers are, who ride eight races and leave the bike standing in one. To reach
// from the second race on: in 70 % somebody finishes within 2 s, and at most 10 % are won by more than 6 s.
// Whoever loses by more than 4 s has been alone behind a winner out of reach: as few as possible.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/temporary_folder.h"
#include "game/race/autopilot/simulated_race.h"
#include "server/http/game_server.h"
#include "tests/career/todays_habits.h"
#include "tests/server/career.h"

namespace {

using game::SimulatedRider;

constexpr const char *kFirstBike = "BIKE_TIER_1_KTM_125XC", *kLastBike = "BIKE_TIER_5_HALBREK_450";

// Engine, tyres, suspension and gearbox in turn.
void BuyUpgrade(PlayerClient& client, const std::string& bike, int bought) {
  const game::BikeUpgradeProgress levels{(bought + 4) / 4, (bought + 3) / 4, (bought + 2) / 4,
                                         (bought + 1) / 4};
  client.Post("/api/bikes/upgrades?bikeId=" + bike, engine::ToJson(levels));
}

void CloseRaces(benchmark::State& state, SimulatedRider::Habits usual, const char* bike, int racesAnUpgrade) {
  constexpr int kRaces = 200;
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  ReadTables();
  engine::TemporaryFolder folder;
  SeedWorld(folder.path(), 1);
  server::GameServer server({.data = folder.path(), .content = CONTENT_DIR, .developer = true});
  PlayerClient client(server.port());
  client.Login();
  client.Post("/api/dev/shop/bikes");
  client.Post("/api/dev/shop/currencies");

  Career career(client, [&client] { client.Post("/api/dev/clock?advance=180"); });
  server::Dice dice(1, "rider");
  int crashes = 0;
  float power = 0;
  for (auto _ : state) {
    while (career.races < kRaces && crashes < kRaces) {
      const game::BikeStats points = client.Player().GetBikeStats(game::BikeData::Find(bike));
      power =
          static_cast<float>(points.topSpeed + points.acceleration + points.suspension + points.traction) / 4;
      game::PhysicsMapperInput stats;
      stats.SetStats(points);
      const std::string level = dice.Pick(LadderLevels());
      const game::SimulatedRace race = game::SimulatedRace::Run(level, stats, TodaysHabits(usual, dice));
      crashes += !race.Arrived();
      if (!race.Arrived()) continue;
      career.Race(level, bike, static_cast<int>(race.time * 1000));
      if (racesAnUpgrade > 0 && career.races % racesAnUpgrade == 0)
        BuyUpgrade(client, bike, career.races / racesAnUpgrade - 1);
    }
  }
  state.counters["won%"] = 100.0 * career.won / career.races;
  state.counters["close%"] = 100.0 * career.close / career.races;
  state.counters["crashes"] = crashes;
  state.counters["lastPower"] = power;
}

#define CAREER(name, ...) \
  BENCHMARK_CAPTURE(CloseRaces, name, __VA_ARGS__)->Iterations(1)->Unit(benchmark::kSecond)
CAREER(Plain, SimulatedRider::kPlain, kFirstBike, 0);
CAREER(PlainWhoUpgrades, SimulatedRider::kPlain, kFirstBike, 12);
CAREER(PlainOnTheLastBike, SimulatedRider::kPlain, kLastBike, 0);
CAREER(Careless, SimulatedRider::kCareless, kFirstBike, 0);
CAREER(Good, SimulatedRider::kGood, kFirstBike, 0);

// Each is careless, plain or good: for ever, or anew in every race. Or he rides his first race carelessly and
// all others plainly.
enum class Newcomers { Steady, Moody, Learning };

void NewcomersCloseRaces(benchmark::State& state, Newcomers are) {
  constexpr int kNewcomers = 100, kRaces = 8;
  constexpr int kFar = 6000, kOutOfReach = 4000;  // ms
  const std::vector<SimulatedRider::Habits> kinds{SimulatedRider::kCareless, SimulatedRider::kPlain,
                                                  SimulatedRider::kGood};
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  ReadTables();
  engine::TemporaryFolder folder;
  SeedWorld(folder.path(), 1);
  server::GameServer server({.data = folder.path(), .content = CONTENT_DIR, .developer = true});
  game::PhysicsMapperInput stats;
  stats.SetStats(game::BikeData::Find(kFirstBike)->GetBaseStats());

  server::Dice dice(1, "newcomers");
  int races = 0, close = 0, wonByFar = 0, lostByFar = 0;
  for (auto _ : state) {
    for (int newcomer = 0; newcomer < kNewcomers; ++newcomer) {
      PlayerClient client(server.port());
      client.Login();
      Career career(client, [&client] { client.Post("/api/dev/clock?advance=180"); });
      SimulatedRider::Habits habits = dice.Pick(kinds);
      const int standsIn = dice.Between(0, kRaces - 1);
      while (career.races < kRaces) {
        if (are == Newcomers::Moody) habits = dice.Pick(kinds);
        if (are == Newcomers::Learning)
          habits = career.races == 0 ? SimulatedRider::kCareless : SimulatedRider::kPlain;
        const std::string level = dice.Pick(LadderLevels());
        const game::SimulatedRace race = game::SimulatedRace::Run(level, stats, TodaysHabits(habits, dice));
        if (!race.Arrived()) continue;
        const bool stands = career.races == standsIn;
        const int time = static_cast<int>(race.time * 1000) + (stands ? dice.Between(20000, 80000) : 0);
        const int closeBefore = career.close;
        const Career::Field field = career.Race(level, kFirstBike, time);
        if (stands || career.races == 1) continue;
        ++races;
        close += career.close - closeBefore;
        wonByFar += field.times.front() - time > kFar;
        lostByFar += time - field.times.front() > kOutOfReach;
      }
    }
  }
  state.counters["close%"] = 100.0 * close / races;
  state.counters["wonByFar%"] = 100.0 * wonByFar / races;
  state.counters["lostByFar%"] = 100.0 * lostByFar / races;
}
#define NEWCOMERS(are) \
  BENCHMARK_CAPTURE(NewcomersCloseRaces, are, Newcomers::are)->Iterations(1)->Unit(benchmark::kSecond)
NEWCOMERS(Steady);
NEWCOMERS(Moody);
NEWCOMERS(Learning);

}  // namespace
