/*
 * Surrounds the telemetry code with a player, the shipped tables, a headless engine and a scripted
 * server. The fixture itself answers the three interfaces through which that code asks for facts,
 * and its Connection members hook it up. DataContext::Current() is shared state that points back
 * into the fixture, so the constructor fills it and the destructor empties it. Tests change the
 * members directly, call Boot when they need the remote variables, and read the results with
 * Logged.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/goals/challenge_data.h"
#include "game/data/player/player_data.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/foundation/boot_state.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/consents.h"
#include "game/telemetry/telemetry_answers.h"
#include "game/telemetry/telemetry_upstairs.h"
#include "platform/analytics/event_log.h"
#include "tests/backend/scripted_server.h"

namespace game {

// The statistics of a player with one bike, without the rooms above them, against a scripted server.
class Telemetry : public testing::Test, public BackendCalls, public ServiceFacts, public RaceFacts {
 protected:
  using Entry = platform::EventLog::Entry;
  using Names = std::vector<std::string>;
  static constexpr const char* kBike = "BIKE_TIER_1_KTM_85SX";

  Telemetry() {
    // The shared context is emptied first and then bound to data, so nothing from an earlier test
    // remains in it.
    DataContext& data = DataContext::Current() = {};
    ReadShippedTables();
    data.player = &player;
    // Reads the member at each call, so a test that changes now moves the game's clock at once.
    data.now = [this] { return now; };
    player.id = "7";
    player.dateJoined = now;
    player.LocalGiveBike(kBike);
    player.recentBike = kBike;
    player.fuel = {10, 0, 10, 180};
    player.reputationTrack = {"BRONZE_2", 40, 55};
    server.On("/variables", 200, "{}");
    BootState::allLoaded = true;
    AnalyticsCache::LoadDatafiles();
  }
  // The context holds a pointer to player and a lambda that uses this; both would dangle once the
  // members are gone.
  ~Telemetry() override { DataContext::Current() = {}; }

  std::string ServerAddress() override { return server.Address(); }
  bool AssetsReady() override { return true; }
  void SetNetworkVariables(int timeout, int retryCount) override {
    networkVariables.push_back({timeout, retryCount});
  }
  bool IsSubscriptionId(std::string_view id) override { return id == "pass"; }
  bool IsSpecialOfferId(std::string_view id) override { return id == "offer"; }
  const ChallengeData* GetChallengeData(std::string_view id) override {
    return id == "C1" ? &challenge : nullptr;
  }
  int AchievementScore() override { return 12; }
  std::vector<ScoreRow> Scores() override { return scores; }

  static void Allow(bool functionality, bool performance, bool marketing) {
    // All three choices are stored before OnConsentAsked, so whatever reacts to the answer finds
    // them complete.
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, functionality);
    Consents::SetBool(Consents::PERFORMANCE_SDKS, performance);
    Consents::SetBool(Consents::MARKETING_SDKS, marketing);
    Consents::OnConsentAsked();
  }

  // What each boot does, up to the remote variables.
  void Boot() {
    AnalyticsService::SetIdentifiers();
    AnalyticsService::InitSDKs();
    Routine start = AnalyticsService::Async_StartAnalyticsTracking(service);
    // Waits for the routine and for the variables, for at most 1000 frames of 0.1 s, which is 100
    // s of engine time. Running out of frames fails nothing here; the test's own expectations have
    // to show it.
    for (int i = 0; i < 1000 && !(start.Done() && AnalyticsService::AreVariablesReady()); ++i)
      engine.Frame(0.1f);
    AnalyticsService::Async_StartSendingBufferedEvents(service);
  }
  void Run(float seconds) {
    // Time goes by in whole steps of 0.02 s, so the end can overshoot by about a step. Tests that
    // need an exact length pass it to engine.Frame as a single step.
    for (float passed = 0; passed < seconds; passed += 0.02f) engine.Frame(0.02f);
  }

  static std::vector<Entry> Logged(std::string_view client, std::string_view call = "event") {
    std::vector<Entry> entries = platform::EventLog::Read();
    // An entry stays only if both client and call match. Order is kept, and the log itself isn't
    // changed.
    std::erase_if(entries, [&](const Entry& entry) { return entry.client != client || entry.call != call; });
    return entries;
  }
  static Names NamesOf(const std::vector<Entry>& entries) {
    Names names;
    for (const Entry& entry : entries) names.push_back(entry.name);
    return names;
  }

  ScriptedServer server;
  // Members are built from top to bottom: the engine has to stand above service, whose initializer
  // already makes an object. The player comes later still, so it is filled in the constructor's
  // body.
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Connection<BackendCalls> backend{*this};
  Connection<ServiceFacts> services{*this};
  Connection<RaceFacts> race{*this};
  Connected<TelemetryCalls, TelemetryAnswers> telemetry;
  AnalyticsService& service = Object::Make("Services").Add<AnalyticsService>();
  PlayerData player;
  // In seconds, and fixed, so no result depends on the day the tests run.
  int64_t now = 1'800'000'000;
  ChallengeData challenge;
  std::vector<ScoreRow> scores;
  std::vector<std::pair<int, int>> networkVariables;
};

}  // namespace game
