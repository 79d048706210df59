// What an event costs the frames that it passes through, from the catalogue to the last client, with
// everything allowed: under 20 microseconds of processor time.
#include <benchmark/benchmark.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/data/tables.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/telemetry_upstairs.h"

namespace game {
namespace {

struct Ready : BackendCalls {
  bool AssetsReady() override { return true; }
};

void Report(benchmark::State& state, void (*report)()) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Connected<BackendCalls, Ready> backend;
  DataContext& data = DataContext::Current() = {};
  ReadShippedTables();
  PlayerData player;
  data.player = &player;
  for (const BikeData& bike : data.tables->bikes->bikes) player.LocalGiveBike(player.recentBike = bike.id);
  RaceEvent::CreateNewRaceEvent("TRACK_DESERT_LOW_1", GameMode::PvpLadder, 3, false, "");

  for (auto group : {Consents::FUNCTIONALITY_SDKS, Consents::PERFORMANCE_SDKS, Consents::MARKETING_SDKS})
    Consents::SetBool(group, true);
  AnalyticsService& service = Object::Make("Services").Add<AnalyticsService>();
  AnalyticsService::InitSDKs();
  AnalyticsService::Async_StartAnalyticsTracking(service);
  // Each event is handed to the clients as the send loop would, without its pauses.
  int events = 0;
  AnalyticsService::OnEventBuffered.Add(service, [&](const AnalyticsEvent& event) {
    ++events;
    AnalyticsService::SendAnalyticsEventInstant(event, {});
  });
  for (auto _ : state) report();
  state.counters["an event"] =
      benchmark::Counter(events, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
  DataContext::Current() = {};
}

void Crash() { AnalyticsHit::PlayerCrashed(false); }
void Prize() { AnalyticsHit::InventoryModified("SOFT_CURRENCY", 50, ItemSource::PVPRace); }
void Rating() { AnalyticsHit::BikeRatingModified(5, ItemSource::PVPRace); }  // the one with most parameters

BENCHMARK_CAPTURE(Report, Crash, Crash)->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Report, Prize, Prize)->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Report, Rating, Rating)->Iterations(3000)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace game
