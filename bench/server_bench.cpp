// What the local game server takes to answer: under 50 ms for all requests of a game start.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/temporary_folder.h"
#include "game/data/asset_data_item.h"
#include "server/http/game_server.h"
#include "tests/server/player_client.h"

namespace {

struct Running {
  engine::TemporaryFolder folder;
  server::GameServer server{{.data = folder.path(), .content = CONTENT_DIR, .developer = true}};
  PlayerClient client{server.port()};
  Running() { client.Login(); }
};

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

// The first answer after 400 days settles all that has happened in them: under 200 ms.
void BackAfter400Days(benchmark::State& state) {
  Running running;
  for (auto _ : state) {
    state.PauseTiming();
    running.client.Post("/api/dev/clock?advance=" + std::to_string(400 * 86400));
    state.ResumeTiming();
    running.client.Refresh();
    if (running.client.Get("/api/game/data").status != 200) state.SkipWithError("he isn't let in");
  }
}
BENCHMARK(BackAfter400Days)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(20)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

void RaceResult(benchmark::State& state) {
  Running running;
  for (auto _ : state) {
    std::string race =
        "sceneName=TRACK_DESERT_MED_2&bikeId=BIKE_TIER_1_KTM_125XC&gameMode=PVP_LADDER&raceUuid=" +
        std::to_string(running.client.sequence);
    running.client.Post("/api/dev/opponents?" + race);
    running.client.Post("/api/dev/record?raceTimeMillis=50000&racePosition=1&victoryAnimation=&" + race);
  }
}
BENCHMARK(RaceResult)->Unit(benchmark::kMillisecond);

}  // namespace
