// How close the ladder's races are: a simulated rider really rides 200 of them against the fields that the
// server draws. To reach for the plain rider: he wins 35 to 55 %, and in 80 % somebody finishes within 2 s.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/temporary_folder.h"
#include "game/race/autopilot/simulated_race.h"
#include "server/calendar/dice.h"
#include "server/http/game_server.h"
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
      SimulatedRider::Habits today = usual;  // nobody rides the same race twice
      today.reaction *= static_cast<float>(0.7 + 0.6 * dice.Fraction());
      today.launch = static_cast<float>(dice.Fraction());
      const std::string level = dice.Pick(LadderLevels());
      const game::SimulatedRace race = game::SimulatedRace::Run(level, stats, today);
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

}  // namespace
