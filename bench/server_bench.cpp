// What the local game server takes to answer: under 50 ms for all requests of a game start.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>

#include "engine/core/temporary_folder.h"
#include "game/data/asset_data_item.h"
#include "game/data/goals/event_data.h"
#include "server/http/game_server.h"
#include "tests/server/player_client.h"

namespace {

struct Running {
  engine::TemporaryFolder folder;
  std::atomic<int64_t> now = 1'800'000'000;
  server::GameServer server{
      {.data = folder.path(), .content = CONTENT_DIR, .developer = true, .clock = [this] {
         return now.load();
       }}};
  PlayerClient client{server.port()};
  Running() {
    client.clock = &now;
    client.Login();
  }
};

void RideRace(PlayerClient& client) {
  const std::string race = PlayerClient::NewRace();
  client.Announce(race);
  client.Finish(race, 50'000, 1);
}

// A start with all tables in the cache: the session, the list of tables, the player and what is going on.
void GameStart(benchmark::State& state) {
  Running running;
  for (auto _ : state) {
    running.client.Get("/download/assets?clientVersion=8.0.0");
    running.client.Refresh();
    for (const char* target : {"/api/game/data", "/ageCheck", "/api/team", "/api/events/"})
      running.client.Get(target);
    running.client.Post("/api/stores");
  }
}
BENCHMARK(GameStart)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// The very first one: a new player, and every table.
void FirstStart(benchmark::State& state) {
  Running running;
  PlayerClient& client = running.client;
  for (auto _ : state) {
    client.token.clear();
    auto assets = PlayerClient::Read<std::vector<game::AssetDataItem>>(
        client.Get("/download/assets?clientVersion=8.0.0"));
    client.Login();
    for (const game::AssetDataItem& asset : assets)
      client.Get(asset.jsonUrl.substr(asset.jsonUrl.find("/storage")));
    for (const char* target : {"/api/game/data", "/ageCheck", "/api/team", "/api/events/"})
      client.Get(target);
  }
}
BENCHMARK(FirstStart)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// The first answer after 400 days settles all that has happened in them: under 200 ms. The player leaves a
// week of races behind, and comes back to a server that has just started.
void BackAfter400Days(benchmark::State& state) {
  engine::TemporaryFolder folder;
  std::atomic<int64_t> now = 1'800'000'000;
  const server::ServerOptions options{
      .data = folder.path(), .content = CONTENT_DIR, .clock = [&] { return now.load(); }};
  auto server = std::make_unique<server::GameServer>(options);
  PlayerClient leaving(server->port());
  leaving.clock = &now;
  leaving.Login();
  for (int race = 0; race < 500; ++race, now += 1000) RideRace(leaving);
  server.reset();
  now += 400 * 86400;
  server = std::make_unique<server::GameServer>(options);
  PlayerClient back(server->port());
  back.refreshToken = leaving.refreshToken;
  for (auto _ : state) {
    back.Refresh();
    if (back.Get("/api/game/data").status != 200) state.SkipWithError("he isn't let in");
  }
}
BENCHMARK(BackAfter400Days)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1)
    ->Repetitions(5)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

void RaceResult(benchmark::State& state) {
  Running running;
  for (auto _ : state) {
    running.now += 180;  // for the next can of fuel
    RideRace(running.client);
  }
}
BENCHMARK(RaceResult)->Unit(benchmark::kMillisecond);

// The leaderboard of each event at the end of its last phase, with all its riders worked out anew: under 10
// ms.
void EventLeaderboard(benchmark::State& state) {
  engine::TemporaryFolder folder;
  std::atomic<int64_t> now = 1'800'000'000;
  server::GameServer server{
      {.data = folder.path(), .content = CONTENT_DIR, .clock = [&] { return now.load(); }}};
  PlayerClient client(server.port());
  client.Login();
  game::EventData event;
  for (int week = 0; week <= state.range(1); ++week) {
    event = PlayerClient::Read<std::vector<game::EventData>>(client.Get("/api/events/")).at(state.range(0));
    now = event.endTime + 10;
  }
  state.SetLabel(event.id);
  now = event.phases.back().endTime - 80'000;
  client.Refresh();
  for (auto _ : state) {
    now += 61;
    client.Get("/api/event/highscores?final=False&phaseId=" + event.phases.back().id);
  }
}
BENCHMARK(EventLeaderboard)->ArgsProduct({{0, 1}, {0, 1, 2}})->Iterations(30)->Unit(benchmark::kMillisecond);

}  // namespace
