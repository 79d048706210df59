#include "game/backend/ghost_service.h"
#include "game/data/bike_data.h"
#include "game/data/ghosts.h"
#include "game/data/race_event.h"
#include "game/data/race_rewards.h"
#include "game/data/tables.h"
#include "tests/online/faulty_link.h"
#include "tests/online/online_game.h"

using namespace game;
using Fault = FaultyLink::Fault;

namespace {

class Online : public OnlineGame {
 protected:
  GhostService::Opponents FindOpponents() {
    GhostService::Opponents opponents;
    GhostService::Async_GetOpponents(*client, Player().recentBike, *RaceEvent::Current(),
                                     [&](auto found) { opponents = found; });
    EXPECT_TRUE(RunUntil([&] { return opponents != nullptr; })) << Errors();
    return opponents;
  }

  // From the choice in the menu to the results.
  void RideLadderRace(const LevelData& level, int milliseconds, int position) {
    RaceEvent::CreateNewRaceEvent(level.id, GameMode::PvpLadder, 3, true, "");
    FindOpponents();
    RaceEndHook::Hook_GetRaceRewards(position - 1);
    Player().UpdateGamePlayStatistics(position == 1);
    GhostService::SendGhostData(milliseconds, Recording(milliseconds), position, {.timesTricks = 2});
    ASSERT_TRUE(RunUntil([] { return GhostService::ghostDataResponseReceived; })) << Errors();
    RaceEvent::Clear();
  }

  static const LevelData& SomeLevel() {
    const std::vector<LevelData>& levels = *DataContext::Current().tables->levels;
    return *std::ranges::find_if(levels, &LevelData::inRandomPool);
  }
};

}  // namespace

TEST_F(Online, EverythingIsThereAgainAfterARestartOfBoth) {
  constexpr int time = 170000;  // slow enough for newcomers to meet the recording
  StartServer();
  StartGame("phone");
  for (std::string_view type : Tables::AssetTypes())
    EXPECT_TRUE(std::filesystem::exists(std::filesystem::path(CONTENT_DIR) / "tables" /
                                        (std::string(type) + ".json")))
        << type;
  int cash = Player().GetCurrency("SOFT_CURRENCY"),
      fuel = Player().fuel.Compute(DataContext::Current().Now()).fuelLeft;
  PlayerDataService::SendSetPlayerName("Ängström 7");
  RideLadderRace(SomeLevel(), time, 1);
  EXPECT_GT(Player().GetCurrency("SOFT_CURRENCY"), cash);
  EXPECT_EQ(Player().fuel.Compute(DataContext::Current().Now()).fuelLeft, fuel - 1);
  EXPECT_GT(Player().reputationTrack.playerReputation, 0);
  Settle();
  std::string before = Record();

  StopGame();
  StartServer();
  StartGame("phone");
  EXPECT_EQ(Record(), before);
  EXPECT_EQ(Player().playerName, "Ängström 7");

  // The recording waits for others.
  std::string rider = Player().publicId;
  StartGame("other phone");
  EXPECT_NE(Player().publicId, rider);
  RaceEvent::CreateNewRaceEvent(SomeLevel().id, GameMode::PvpLadder, 3, true, "");
  GhostService::Opponents opponents = FindOpponents();
  auto found = std::ranges::find(*opponents, rider, &OpponentData::publicId);
  ASSERT_NE(found, opponents->end());
  EXPECT_EQ(found->playerName, "Ängström 7");
  EXPECT_EQ(std::string(found->replayData.begin(), found->replayData.end()), Recording(time));
}

// Each request fails before the server has acted and again afterwards, and then arrives twice.
TEST_F(Online, ABadLineBooksNothingTwiceAndLosesNothing) {
  StartServer();
  FaultyLink link(port, [](const httplib::Request& request, int attempt) {
    if (request.path.starts_with("/storage/")) return Fault::None;
    bool late = request.path == "/api/dev/record" || request.path == "/api/bikes/upgrades";
    Fault faults[] = {Fault::LoseRequest,
                      late          ? Fault::Delay
                      : attempt % 2 ? Fault::CutAnswer
                                    : Fault::LoseAnswer,
                      Fault::Duplicate};
    return attempt < 3 ? faults[attempt] : Fault::None;
  });
  NetworkManager::SetVariables(1, 4);
  StartGame("phone", link.Address());

  RideLadderRace(SomeLevel(), 61000, 1);
  RideLadderRace(SomeLevel(), 62000, 2);
  const BikeData* bike = Player().RecentBike();
  ASSERT_TRUE(bike);
  ASSERT_TRUE(Player().UpgradeBike(bike, UpgradeType::Engine, 1, false));
  bool upgraded = false;
  PlayerDataService::SendUpgradeBike(bike, nullptr, [&] { upgraded = true; });
  ASSERT_TRUE(RunUntil([&] { return upgraded; })) << Errors();
  PlayerDataService::SendSetPlayerName("Patience");
  Settle();
  EXPECT_GT(link.Faults(), 20);
  std::string played = Record();

  StartGame("phone");  // on a good line
  EXPECT_EQ(Record(), played);
  EXPECT_EQ(Player().GetUpgradeLevel(Player().RecentBike(), UpgradeType::Engine), 1);
  EXPECT_EQ(Player().playerName, "Patience");
}

TEST_F(Online, AServerThatLostItsPlayersWelcomesThemAsNewOnes) {
  StartServer();
  StartGame("phone");
  std::string before = Player().publicId;
  StopGame();
  server.reset();
  std::filesystem::remove_all(folder / "server");
  StartServer();
  StartGame("phone");
  EXPECT_NE(Player().publicId, before);
  std::string after = Player().publicId;
  StartGame("phone");
  EXPECT_EQ(Player().publicId, after);
}
