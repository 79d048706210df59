/*
 * Runs the services that load tables, the player's record and the ghosts, with JSON written in the
 * tests as the server's answers. The usual path is to offer tables, load them, load a player, call
 * a service, and then compare the address the server was asked for with the change in the local
 * record. Much of the state is static and shared: the data context, the player service, the
 * current race. The helpers therefore reset their service before loading. They also stop at the
 * first noted error, so errors have to be cleared before loading again.
 */
#include <algorithm>

#include "engine/core/resources.h"
#include "engine/core/temporary_folder.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/ghost_service.h"
#include "game/backend/logins/social_provider_helper.h"
#include "game/backend/player_data_service.h"
#include "game/backend/service_calls.h"
#include "game/backend/web/url_cache.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/localization_database.h"
#include "game/data/tables.h"
#include "game/foundation/flags.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "tests/backend/backend_fixture.h"

using namespace game;
using Seen = ScriptedServer::Seen;

namespace {

// Adds the start of the game to the backend: publishing tables, loading them and loading a player.
class Services : public Backend {
 protected:
  // Offers a table at /storage/TYPE.
  void Offer(const std::string& type, const std::string& json, const std::string& category = "") {
    // Each call adds an entry to the list and publishes the whole list again. The version is the
    // hash of the JSON, so a download can be checked against it and changed content gets a new
    // version.
    std::string path = "/storage/" + type;
    server.On(path, 200, json);
    list += (list.empty() ? "" : ",") + std::string("{\"type\":\"") + type + "\",\"name\":\"" + type +
            ".csv\",\"jsonUrl\":\"" + server.Address() + path + "\",\"version\":\"" +
            engine::Sha256Hex(json) + "\",\"category\":\"" + category + "\"}";
    server.On("/download/assets", 200, "[" + list + "]");
  }
  // As a reload of the game does.
  bool LoadAssets() {
    // Ends routines left from an earlier load, so they can't go on filling tables beside the new
    // ones.
    client->StopRoutines();
    AuthenticationService::InitConnectivity();
    manager->AccessToken = "secret";
    DataAssetService::Reset();
    // The three routines are started together and none is awaited here. The frames below drive
    // them until the tables are ready or an error is noted.
    DataAssetService::Async_GetDownloadAssetList(*client);
    DataAssetService::Async_DownloadAndProcessLocalization(*client);
    // These names are left out of the loading.
    DataAssetService::Async_GetDownloadAndProcessDataAssets(*client, {"reputation_track_rewards_1_1_0.csv"});
    return RunUntil([&] { return DataAssetService::AssetsReady() || !errors.empty(); }) && errors.empty();
  }
  // Returns false when any error is noted, including one left from before, so clear them first.
  bool LoadPlayer(const std::string& json) {
    server.On("/api/game/data", 200, json);
    PlayerDataService::Reset();
    PlayerDataService::Async_GetPlayerData(*client);
    return RunUntil([&] { return PlayerDataService::Initialized() || !errors.empty(); }) && errors.empty();
  }
  // Waits until something has arrived and returns the latest of it. Requests not taken earlier
  // count too, so empty the server's memory before the call under test.
  std::string LastTarget() {
    size_t seen = 0;
    std::string target;
    RunUntil([&] {
      for (const Seen& each : server.TakeSeen()) {
        target = each.target;
        ++seen;
      }
      return seen > 0;
    });
    return target;
  }
  static const Tables& AllTables() { return *DataContext::Current().tables; }

  // The entries without the brackets around them. Clear it to replace an offer, or the old entry
  // stays beside the new one.
  std::string list;
};

}  // namespace

TEST_F(Services, TablesAreDownloadedOnceAndThenReadFromTheDevice) {
  LocalizationDatabase texts;
  LocalizationHelper::database = &texts;
  Settings::SetLanguage(SystemLanguage::German);
  Offer("levels", R"([{"id":"A","scene":"a"},{"id":"B","scene":"b"}])");
  Offer("boosters", "[{}]");
  Offer("unknown_table", "{}");
  Offer("texts_de", R"([{"id":"HELLO","text":"Moin"}])", "localization");
  Offer("reputation_track_rewards_1_1_0", "[]");
  ASSERT_TRUE(LoadAssets());
  EXPECT_EQ(DataAssetService::LevelData().size(), 2u);
  EXPECT_FALSE(AllTables().reputationTrack.Loaded()) << "it was left out";
  DataAssetService::Reset();
  EXPECT_FALSE(DataAssetService::AssetsReady());
  EXPECT_EQ(DataAssetService::LevelData().size(), 2u) << "screens read it until the end";
  EXPECT_EQ(LocalizationHelper::Find("HELLO"), "Moin");
  std::vector<Seen> seen = server.TakeSeen();
  // The list and four of the five offers. The unknown table is downloaded too and does no harm;
  // the one left out is not asked for.
  EXPECT_EQ(seen.size(), 5u);
  // The tables come from the same server, but the session's token must not go along with them.
  for (const Seen& each : seen) EXPECT_EQ(each.headers.count("authorization"), 0u) << each.target;

  ASSERT_TRUE(LoadAssets());
  EXPECT_EQ(server.TakeSeen().size(), 2u) << "the list and the texts";

  // What lies on the device is ciphered, and damage is mended by a new download.
  std::string key =
      "/storage/levels." + engine::Sha256Hex(R"([{"id":"A","scene":"a"},{"id":"B","scene":"b"}])");
  std::string stored = *URLCache::Fetch(key);
  // The word occurs in the table's JSON, so finding it would mean that the text is stored as it
  // came.
  EXPECT_EQ(stored.find("scene"), stored.npos);
  // One entry is far too short and the other has its first 24 characters overwritten. Both must
  // lead to a third request, for the table, after the list and the texts.
  for (std::string damage : {std::string("x"), std::string(stored).replace(0, 24, 24, 'A')}) {
    URLCache::Add(key, damage);
    ASSERT_TRUE(LoadAssets());
    EXPECT_EQ(server.TakeSeen().size(), 3u);
    EXPECT_EQ(AllTables().levels->size(), 2u);
  }
  // The database is a local of this test, and the pointer would outlive it.
  LocalizationHelper::database = nullptr;
}

TEST_F(Services, AnUnreadableTableIsReportedAndNotKept) {
  Offer("levels", "[1,2");
  EXPECT_FALSE(LoadAssets());
  EXPECT_TRUE(errors.at(0).ends_with(" 5110")) << errors[0];
  errors.clear();
  // Without this the unreadable entry would be offered again beside the new one.
  list.clear();
  Offer("levels", "");
  EXPECT_FALSE(LoadAssets());
  errors.clear();
  list.clear();
  // An empty list is a table like any other, while the empty text before it was an error. Neither
  // failure may stand in the way of this load.
  Offer("levels", "[]");
  EXPECT_TRUE(LoadAssets());
}

// Null is valid JSON, so parsing alone doesn't refuse it. Each kind of answer reports it with its
// own number.
TEST_F(Services, NullIsNeitherAListNorAPlayer) {
  server.On("/download/assets", 200, "null");
  EXPECT_FALSE(LoadAssets());
  EXPECT_TRUE(errors.at(0).ends_with(" 5100")) << errors[0];
  errors.clear();
  EXPECT_FALSE(LoadPlayer("null"));
  EXPECT_TRUE(errors.at(0).ends_with(" 5200")) << errors[0];
}

TEST_F(Services, TablesCanBeFetchedStepByStep) {
  Offer("levels", R"([{"id":"A"}])");
  std::vector<AssetDataItem> assets;
  DataAssetService::Async_Test_GetAssetDataList(*client, [&](const auto& offered) { assets = offered; });
  ASSERT_TRUE(RunUntil([&] { return !assets.empty(); }));
  std::string text;
  DataAssetService::Async_Test_GetDownloadOneDataAsset(*client, assets[0],
                                                       [&](const std::string& raw) { text = raw; });
  ASSERT_TRUE(RunUntil([&] { return !text.empty(); }));
  // This step hands over the raw text and enters nothing into the tables.
  EXPECT_TRUE(AllTables().levels->empty());

  DataAssetService::Async_Test_DownloadAssets(*client, assets,
                                              [](auto&, auto&) -> bool { throw std::runtime_error("x"); });
  ASSERT_TRUE(RunUntil([&] { return !errors.empty(); }));
  EXPECT_TRUE(errors[0].ends_with(" 5115")) << errors[0];
  DataAssetService::Async_Test_GetDownloadAndProcessDataAsset(*client, assets[0]);
  // The failure before doesn't block this: the table is fetched and entered now.
  EXPECT_TRUE(RunUntil([] { return !AllTables().levels->empty(); }));
}

TEST_F(Services, LoadsThePlayerAndTellsOfChanges) {
  ASSERT_TRUE(LoadPlayer(R"({"id":"7","playerName":"Ann","gameFlags":["scrubs","Tricks"],
                             "alerts":[{"ordinal":12,"id":"a"},{"ordinal":15,"id":"b"}]})"));
  EXPECT_EQ(DataContext::Current().player, PlayerDataService::PlayerData());
  EXPECT_TRUE(Flags::IsFlagEnabled(Flags::Scrubs));
  EXPECT_TRUE(DataContext::Current().IsFlagEnabled("Tricks"));
  server.TakeSeen();

  PlayerDataService::SendSetPlayerName("");
  PlayerDataService::SendSetPlayerName("Bo & Co");
  EXPECT_EQ(LastTarget(), "/api/game/player");
  EXPECT_EQ(PlayerDataService::PlayerData()->playerName, "Bo & Co");
  PlayerDataService::SendSetFtueStep(40, true);
  EXPECT_EQ(LastTarget(), "/api/tutorial/ftue?stepCompleted=40&overrideStep=true");
  // Passes the record's own list, which is empty afterwards. Both ordinals, 12 and 15, have to be
  // in the address all the same.
  PlayerDataService::SendClearAlerts(PlayerDataService::PlayerData()->alerts);
  EXPECT_EQ(LastTarget(), "/api/alerts/clear?ordinals=12&ordinals=15");
  EXPECT_TRUE(PlayerDataService::PlayerData()->alerts.empty());
  PlayerDataService::SendSelectedTrick("");
  EXPECT_EQ(LastTarget(), "/api/game/tricks?selectedTrick=");

  // The identity travels as Base64Url text within the login arguments, so the test packs it the
  // same way.
  std::string identity = R"({"silo_user_id":"u","socialProviderIds":{"a":"1","b":"2"}})";
  ZARService::HandleLoginArguments({{"uid", "u"},
                                    {"access_token", "a"},
                                    {"refresh_token", "r"},
                                    {"id_token", engine::ToBase64Url(identity)}},
                                   true);
  // The same two providers with other ids are no news. With b missing below, there is something
  // new, and then both ids are sent, not just the missing one.
  PlayerDataService::PlayerData()->socialIds = {{"a", "9"}, {"b", "9"}};
  EXPECT_EQ(SocialProviderHelper::GetNewSocialProviderIds(), nullptr) << "only the providers are compared";
  PlayerDataService::PlayerData()->socialIds = {{"a", "1"}};
  PlayerDataService::UpdateMatchmakingGroup();
  EXPECT_EQ(LastTarget(), "/api/game/matchmaking?groupId=default");
  PlayerDataService::UpdateSocialProviderIds();
  ASSERT_TRUE(RunUntil([&] { return manager->Idle(); }));
  EXPECT_EQ(server.TakeSeen().at(0).body, R"({"a":"1","b":"2"})");

  // An answer without a body is a success too, and the callback has to run.
  server.On("/api/gameFlags", 204, "");
  bool told = false;
  PlayerDataService::SendGameFlagEvent("FTUE_DONE", false, [&] { told = true; });
  EXPECT_TRUE(RunUntil([&] { return told; }));
}

TEST_F(Services, AnotherRecordBringsItsOwnClothes) {
  // Filled directly, without a download, as this test is about the record alone.
  DataContext::Current().tables->Parse(
      "clothing_1_1_0",
      R"({"clothing":[{"id":"red","group":"Outfit","male":{"assembly":{"id":"RED"}}},
                      {"id":"blue","group":"Outfit","male":{"assembly":{"id":"BLUE"}}}]})");
  // The second record is loaded in the same run, so an assembly remembered from the first would
  // show up as COMBINED_RED again.
  for (auto [worn, assembly] : {std::pair("red", "COMBINED_RED"), std::pair("blue", "COMBINED_BLUE")}) {
    ASSERT_TRUE(LoadPlayer(R"({"characterCustomization":{"selectedGender":"male","male":{"clothing":[")" +
                           std::string(worn) + R"("]}}})"));
    EXPECT_EQ(PlayerDataService::PlayerData()->RiderAssembly().id, assembly);
  }
}

TEST_F(Services, AnUnreadableRecordStopsTheStart) {
  // A good record comes first, so the checks below show that the failed load leaves nothing of it
  // behind.
  ASSERT_TRUE(LoadPlayer("{}"));
  EXPECT_FALSE(LoadPlayer(R"({"currencies":[3]})"));
  EXPECT_TRUE(errors[0].ends_with(" 5200"));
  // One more second of frames, in case the start would go on after the error.
  RunUntil([] { return false; }, 1);
  EXPECT_FALSE(PlayerDataService::Initialized());
  EXPECT_EQ(PlayerDataService::PlayerData(), nullptr);
  EXPECT_EQ(DataContext::Current().player, nullptr);
}

TEST_F(Services, BuysInTheRecordFirst) {
  Tables& tables = *DataContext::Current().tables;
  tables.Parse("bikes_2_3_2", R"({"bikes":[{"id":"B"}]})");
  tables.Parse("tech_tree",
               R"({"techTrees":[{"id":"T","nodeData":[{"id":"n","unlockBikeId":"B","unlockPrice":300,
                                 "purchasePrice":{"SOFT_CURRENCY":50}}]}]})");
  ASSERT_TRUE(LoadPlayer(R"({"techTrees":{"T":{"techPoints":500}},"currencies":{"SOFT_CURRENCY":60}})"));
  game::PlayerData& player = *PlayerDataService::PlayerData();
  const BikeData* bike = BikeData::Find("B");
  server.On("/api/bikes/unlock", 200, "{}");
  server.On("/api/bikes/purchase", 200, "{}");
  server.TakeSeen();

  PlayerDataService::SendUnlockBike(bike, "TECH_POINTS", ItemSource::Garage);
  // No frame has run since the call, so the price is taken before the server answers: 500 - 300 =
  // 200.
  EXPECT_EQ(player.techTrees.Get("T").techPoints, 200);
  // Names the bike until the answer is there, so a screen can wait for it to become empty.
  EXPECT_EQ(PlayerDataService::PendingBikeUnlock(), "B");
  EXPECT_TRUE(RunUntil([] { return PlayerDataService::PendingBikeUnlock().empty(); }));
  PlayerDataService::SendPurchaseBike(bike, "SOFT_CURRENCY", ItemSource::Garage);
  // Paid at once as well: 60 - 50 = 10.
  EXPECT_EQ(player.GetCurrency("SOFT_CURRENCY"), 10);
  EXPECT_TRUE(RunUntil([] { return PlayerDataService::PendingBikePurchase().empty(); }));
  server.TakeSeen();

  server.On("/api/bikes/purchase", 500, "");
  PlayerDataService::SendPurchaseBike(bike, "SOFT_CURRENCY", ItemSource::Garage);
  // The server now fails at every attempt, so the error comes after the repeats.
  EXPECT_TRUE(RunUntil([&] { return !errors.empty(); }));
  EXPECT_EQ(PlayerDataService::PendingBikePurchase(), "") << "whoever waits for it must go on";
  PlayerDataService::Reset();  // a reload must not leave screens waiting
  EXPECT_EQ(PlayerDataService::PendingBikePurchase(), "");
}

TEST_F(Services, RacesAgainstGhosts) {
  Tables& tables = *DataContext::Current().tables;
  tables.Parse("levels", R"([{"id":"L","scene":"Dunes"}])");
  ASSERT_TRUE(LoadPlayer(R"({"fuel":{"capacity":5,"value":5}})"));
  RaceEvent::CreateNewRaceEvent("L", GameMode::PvpLadder, 3, true, "");
  RaceEvent::OverrideOpponents({"1", "2"});
  // Seven bytes with a zero in front and one at the end that is not valid UTF-8, so it survives
  // only if it is handled as bytes and not as text.
  std::string recording("\0ghost\xff", 7);
  server.On("/g", [&](const Seen&, httplib::Response& response) { response.body = recording; });
  // The second opponent has neither address nor checksum. It must not keep the first from being
  // delivered.
  server.On("/api/dev/opponents", 200,
            R"({"opponents":[{"ghostId":"1","url":")" + server.Address() + R"(/g","checksum":")" +
                engine::Sha256Hex(recording) +
                R"("},{"ghostId":"no recording"}],"fuel":{"capacity":5,"value":4},"raceRewards":{}})");
  server.TakeSeen();
  GhostService::Opponents opponents;
  GhostService::Async_GetOpponents(*client, "BIKE", *RaceEvent::Current(),
                                   [&](auto found) { opponents = found; });
  ASSERT_TRUE(RunUntil([&] { return opponents != nullptr; }));
  EXPECT_EQ(std::string(opponents->at(0).replayData.begin(), opponents->at(0).replayData.end()), recording);
  // The fuel in the answer replaces that of the record, here 5 by 4.
  EXPECT_EQ(PlayerDataService::PlayerData()->fuel.value, 4);
  EXPECT_TRUE(RaceEvent::Current()->RaceRewardsPvp);
  // The first request asks for the opponents and the recording is fetched after it. The comma
  // between the ghosts' numbers is escaped as %2C.
  EXPECT_EQ(server.TakeSeen()[0].target,
            "/api/dev/opponents?sceneName=Dunes&bikeId=BIKE&gameMode=PVP_LADDER&ghostIds=1%2C2&raceUuid=" +
                RaceEvent::Current()->Uuid);

  server.On("/api/dev/record", 200,
            R"({"newAlerts":[{"ordinal":3,"id":"RankUp"}],"seasonState":{"rewardPoints":7}})");
  // Listens for the season in the place of a screen, to show that the state in the answer is
  // passed on.
  struct Season : ServiceCalls {
    int points = 0;
    void UpdateSeasonTracking(const SeasonTrack& season) override { points = season.rewardPoints; }
  };
  Connected<ServiceCalls, Season> season;
  GhostService::SendGhostData(61234, recording, 2,
                              {.timesPerfectScrubs = 4, .timesTricks = 1, .trickName = "HEELCLICKER"});
  // Cleared by the sending, as no frame has run yet, and set once the answer has been handled.
  EXPECT_FALSE(GhostService::ghostDataResponseReceived);
  ASSERT_TRUE(RunUntil([] { return GhostService::ghostDataResponseReceived; }));
  Seen upload = server.TakeSeen()[0];
  // The recording is the whole body, byte for byte, so the result itself travels in the address.
  EXPECT_EQ(upload.body, recording);
  EXPECT_EQ(upload.target,
            "/api/dev/record?sceneName=Dunes&raceTimeMillis=61234&racePosition=2&bikeId=&gameMode=PVP_LADDER"
            "&victoryAnimation=&raceUuid=" +
                RaceEvent::Current()->Uuid + "&timesTricks=1&trickName=HEELCLICKER");
  EXPECT_EQ(PlayerDataService::PlayerData()->alerts.size(), 1u);
  EXPECT_EQ(season.points, 7);
}

// Wraps the call in a routine of its own, so that the test can ask whether it is done.
Routine task_DeliverLostResult(Component& host) { co_await GhostService::Async_DeliverLostResult(host); }

TEST_F(Services, AResultWaitsForAServerThatTakesOrRefusesIt) {
  engine::TemporaryFolder folder;
  // Cookies go to a folder of this test, so that results left by others don't mix with its own.
  Cookie::localConfigPath = folder.path();
  RaceEvent::CreateNewRaceEvent("L", GameMode::PvpLadder, 3, true, "");
  // A 503 is not repeated, so one request is sent and the result remains undelivered.
  server.On("/api/dev/record", 503, "");
  GhostService::SendGhostData(61234, "a recording", 2, {});
  const std::string first = Settle().front();

  auto deliver = [this] {
    AuthenticationService::InitConnectivity();
    Routine delivery = task_DeliverLostResult(*client);
    EXPECT_TRUE(RunUntil([&] { return delivery.Done(); })) << "the game has to start";
    return server.TakeSeen();
  };
  std::vector<Seen> sent = deliver();
  // Refused again after a single attempt. The delivery ends all the same, and the result is kept
  // for the next time.
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].target, first);
  EXPECT_EQ(sent[0].body, "{}") << "the recording may have been too much for the line";

  // A second result is lost while the first still waits. Both are delivered together below, the
  // older one first.
  GhostService::SendGhostData(59876, "a recording", 1, {});
  const std::string second = Settle().front();
  server.On("/api/dev/record", 200, "{}");
  sent = deliver();
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[0].target + sent[1].target, first + second);
  EXPECT_TRUE(deliver().empty()) << "they have arrived";
}

TEST_F(Services, FuelIsGoneAlsoWhenThePlayerLeavesBeforeTheOpponentsCome) {
  ASSERT_TRUE(LoadPlayer(R"({"fuel":{"capacity":5,"value":7}})"));
  server.On("/api/dev/opponents", 200, R"({"fuel":{"capacity":5,"value":6},"raceRewards":{}})");
  RaceEvent::CreateNewRaceEvent("L", GameMode::PvpLadder, 3, true, "");
  // Stops the routine before any frame, while its request is already on its way. The fuel in the
  // answer has to be booked without anyone waiting for it, from 7 to 6.
  GhostService::Async_GetOpponents(*client, "BIKE", *RaceEvent::Current(), {}).Stop();
  // Another race begins before the answer comes, so what the answer says about rewards must not be
  // attached to it.
  RaceEvent::CreateNewRaceEvent("L", GameMode::PvpLadder, 3, true, "");
  ASSERT_TRUE(RunUntil([&] { return manager->Idle(); }));
  EXPECT_EQ(PlayerDataService::PlayerData()->fuel.value, 6);
  EXPECT_FALSE(RaceEvent::Current()->RaceRewardsPvp) << "they were announced for the race before";
}
