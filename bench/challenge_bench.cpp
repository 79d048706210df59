// How hard the daily challenge is: riders of every kind really ride all of its tiers on their own bikes.
// "winsN" is the share of first tries that they win in the Nth race, "races" how many they win with the day's
// attempts, without another one. To reach: a plain rider wins the first race nearly always and a good one
// also the last more often than not.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/temporary_folder.h"
#include "game/data/goals/challenge_data.h"
#include "game/race/autopilot/simulated_race.h"
#include "server/http/game_server.h"
#include "tests/career/todays_habits.h"
#include "tests/server/career.h"

namespace {

using game::SimulatedRider;

int TimeOf(PlayerClient& client, const std::string& ghostId) {
  return server::RecordedRide::Read(client.Get("/ghosts/" + ghostId).body).value().time;
}

void ChallengeDays(benchmark::State& state, const SimulatedRider::Habits& usual) {
  constexpr int kDays = 4, kTries = 3;
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  ReadTables();
  std::map<int, int> firstTries, firstWins;
  int races = 0, tiers = 0;
  for (auto _ : state) {
    for (int day = 1; day <= kDays; ++day) {
      engine::TemporaryFolder folder;
      SeedWorld(folder.path(), day);
      server::GameServer server({.data = folder.path(), .content = CONTENT_DIR, .developer = true});
      PlayerClient client(server.port());
      client.Login();
      client.Post("/api/dev/shop/bikes");
      const auto today = PlayerClient::Read<game::ChallengeData>(client.Post("/api/challenge/daily"));
      server::Dice dice(day, "rider");
      for (const game::ChallengeTier& tier : today.challengeTiers) {
        game::PhysicsMapperInput stats;
        stats.SetStats(client.Player().GetBikeStats(game::BikeData::Find(tier.bikeId)));
        auto wins = [&](const game::ChallengeMission& mission) {
          const auto ride = game::SimulatedRace::Run(game::LevelData::FindLevel(tier.trackId)->scene, stats,
                                                     TodaysHabits(usual, dice));
          return ride.Arrived() && static_cast<int>(ride.time * 1000) < TimeOf(client, mission.ghostId);
        };
        int attempts = kTries;
        ++tiers;
        for (const game::ChallengeMission& mission : tier.missions) {
          bool won = wins(mission);
          ++firstTries[mission.order + 1];
          firstWins[mission.order + 1] += won;
          while (!won && --attempts > 0) won = wins(mission);
          races += won && attempts > 0;
        }
      }
    }
  }
  for (const auto& [race, tries] : firstTries)
    state.counters["wins" + std::to_string(race)] = double(firstWins[race]) / tries;
  state.counters["races"] = double(races) / tiers;
}

#define CHALLENGE(name, habits) \
  BENCHMARK_CAPTURE(ChallengeDays, name, habits)->Iterations(1)->Unit(benchmark::kSecond)
CHALLENGE(Good, SimulatedRider::kGood);
CHALLENGE(Plain, SimulatedRider::kPlain);
CHALLENGE(Careless, SimulatedRider::kCareless);

}  // namespace
