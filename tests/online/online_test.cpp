/*
 * Plays the game without screens against its server and checks that what the player did is still
 * there, booked once, after a restart or a reload. A test brings up the server, calls StartGame
 * and then plays through RideLadderRace and the PlayerDataService calls, whose answers arrive only
 * while RunUntil or Settle turns the frames. Record() is taken before and after the game reads its
 * data from the server again, and the two texts must match. The tests differ in what gets in the
 * way: an abrupt end, a bad line, an empty tank or a refused purchase.
 */
#include "engine/core/resources.h"
#include "game/backend/ghost_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/races/ghosts.h"
#include "game/data/races/race_event.h"
#include "game/data/races/race_rewards.h"
#include "game/data/tables.h"
#include "tests/online/faulty_link.h"
#include "tests/online/online_game.h"
#include "tests/server/made_up_ride.h"
#include "tests/server/server_process.h"

using namespace game;
using Fault = FaultyLink::Fault;

namespace {

class Online : public OnlineGame {
 protected:
  // Needs a current RaceEvent, which it dereferences. The callback writes to a local variable by
  // reference, so the method has to wait here for the answer. The result stays null if an error or
  // the time limit comes first.
  GhostService::Opponents FindOpponents() {
    GhostService::Opponents opponents;
    GhostService::Async_GetOpponents(*client, Player().recentBike, *RaceEvent::Current(),
                                     [&](auto found) { opponents = found; });
    EXPECT_TRUE(RunUntil([&] { return opponents != nullptr; })) << Errors();
    return opponents;
  }

  // From the choice in the menu to the results.
  void RideLadderRace(const LevelData& level, int milliseconds, int position) {
    // The event has to exist before opponents are sought, because FindOpponents reads it.
    RaceEvent::CreateNewRaceEvent(level.id, GameMode::PvpLadder, 3, true, "");
    FindOpponents();
    // The hook counts places from zero, so position 4 goes in as 3.
    RaceEndHook::Hook_GetRaceRewards(position - 1);
    Player().UpdateGamePlayStatistics(position == 1);
    // The recording is made from course length and time alone, so a test can build the same bytes
    // again later and compare them.
    GhostService::SendGhostData(milliseconds, MadeUpRide(CourseLength(level.scene), milliseconds), position,
                                {.timesTricks = 2});
    ASSERT_TRUE(RunUntil([] { return GhostService::ghostDataResponseReceived; })) << Errors();
    RaceEvent::Clear();
  }

  // Gives the first level of the random pool, thus the same one on every call while the tables
  // stay. Two riders can meet only because both ride this course.
  static const LevelData& SomeLevel() {
    const std::vector<LevelData>& levels = *DataContext::Current().tables->levels;
    return *std::ranges::find_if(levels, &LevelData::inRandomPool);
  }
};

}  // namespace

TEST_F(Online, EverythingIsThereAgainAfterARestartOfBoth) {
  constexpr int time = 60000;
  std::optional<ServerProcess> process(folder / "server");
  // SwitchOn builds the game's address from this port, so it must be set before StartGame, in the
  // child as well.
  port = process->port;
  // The first game runs in a process of its own. Nothing it held in static memory can reach the
  // second game, so what is found later must have come from the folders or the server.
  pid_t firstGame = fork();
  if (firstGame == 0) {
    StartGame("phone");
    const Tables& tables = *DataContext::Current().tables;
    EXPECT_TRUE(tables.physicsMapper.Loaded() && tables.trailEffects.Loaded());
    int cash = Player().GetCurrency("SOFT_CURRENCY"), fuel = Fuel::GetCurrentFuelValue().fuelLeft;
    PlayerDataService::SendSetPlayerName("Ängström 7");
    RideLadderRace(SomeLevel(), time, 4);
    EXPECT_GT(Player().GetCurrency("SOFT_CURRENCY"), cash);
    EXPECT_EQ(Fuel::GetCurrentFuelValue().fuelLeft, fuel - 1);
    EXPECT_GT(Player().reputationTrack.playerReputation, 0);
    // The child's memory ends with it, so its record goes to the parent through the shared folder.
    engine::WriteFileSafely(folder / "record", Record());
    // _exit does not flush the C streams, and without this the messages of failed expectations
    // could be lost.
    std::fflush(stdout);
    _exit(HasFailure());  // as abruptly as the server below
  }
  int status = -1;
  waitpid(firstGame, &status, 0);
  // Zero means that the child ended by itself and without a failed expectation. A crash by signal
  // gives another status too.
  ASSERT_EQ(status, 0);

  // emplace destroys the old process before it starts the new one, so two servers never hold the
  // folder at once. The port may change and is read again.
  process.emplace(folder / "server");
  port = process->port;
  StartGame("phone");
  EXPECT_EQ(Record(), engine::ReadFile(folder / "record"));
  EXPECT_EQ(Player().playerName, "Ängström 7");

  // The recording waits for others.
  std::string rider = Player().publicId;
  // Another device name means another data folder without a login, so the server registers a
  // second player.
  StartGame("other phone");
  EXPECT_NE(Player().publicId, rider);
  RideLadderRace(SomeLevel(), time, 4);  // as good as the first, so they meet
  std::optional<OpponentData> found;
  // If they have just met, it takes some races until they do again.
  for (int race = 0; race < 20 && !found; ++race) {
    // RideLadderRace has cleared its event, and each search needs one. These turns only look for
    // opponents and ride nothing.
    RaceEvent::CreateNewRaceEvent(SomeLevel().id, GameMode::PvpLadder, 3, true, "");
    GhostService::Opponents opponents = FindOpponents();
    for (const OpponentData& opponent : *opponents)
      if (opponent.publicId == rider) found = opponent;
  }
  ASSERT_TRUE(found);
  EXPECT_EQ(found->playerName, "Ängström 7");
  // The replay must hold the very bytes that the child sent, rebuilt here from the same level and
  // time.
  EXPECT_EQ(std::string(found->replayData.begin(), found->replayData.end()),
            MadeUpRide(CourseLength(SomeLevel().scene), time));
}

// Each request, the registration too, is lost before the server has acted and then meets one more fault.
class BadLine : public Online, public testing::WithParamInterface<Fault> {};
INSTANTIATE_TEST_SUITE_P(Each, BadLine,
                         testing::Values(Fault::LoseAnswer, Fault::CutAnswer, Fault::Duplicate, Fault::Delay,
                                         Fault::Overtaken));

// Runs once for each fault. The game has to repeat its requests until they get through, and the
// server has to recognise a repetition that it has already booked.
TEST_P(BadLine, BooksNothingTwiceAndLosesNothing) {
  StartServer();
  // Attempts count from zero. A POST under Delay is lost at attempt 0, delayed at attempt 1 and
  // let through from attempt 2 on.
  FaultyLink link(port, [fault = GetParam()](const httplib::Request& request, int attempt) {
    bool slow = fault == Fault::Delay && request.method == "GET";  // each costs a real second
    if (request.path.starts_with("/storage/") || slow || attempt > 1) return Fault::None;
    return attempt == 0 ? Fault::LoseRequest : fault;
  });
  // With so short a limit a busy machine adds failures of its own, hence the many attempts.
  if (GetParam() == Fault::Delay) NetworkManager::NetworkTimeout = 1, NetworkManager::RetryCount = 50;
  StartGame("phone", link.Address());
  // However often the registration was sent, it made one player, the first.
  EXPECT_EQ(Player().id, "1");
  const int cash = Player().GetCurrency("SOFT_CURRENCY");
  PlayerDataService::Async_GetDebugFunds(*client, {});  // the one request that would simply add up
  Settle();
  // Waits for any change, not for the right sum, so that a double booking would show as cash +
  // 20000 in the next line.
  ASSERT_TRUE(RunUntil([&] { return Player().GetCurrency("SOFT_CURRENCY") != cash; }));
  EXPECT_EQ(Player().GetCurrency("SOFT_CURRENCY"), cash + 10000);

  RideLadderRace(SomeLevel(), 61000, 1);
  RideLadderRace(SomeLevel(), 56000, 2);
  const BikeData* bike = Player().RecentBike();
  ASSERT_TRUE(bike);
  // The game changes its own record first, and SendUpgradeBike then reports the change to the
  // server.
  ASSERT_TRUE(Player().UpgradeBike(bike, UpgradeType::Engine, 1, false));
  bool upgraded = false;
  PlayerDataService::SendUpgradeBike(bike, nullptr, [&] { upgraded = true; });
  ASSERT_TRUE(RunUntil([&] { return upgraded; })) << Errors();
  PlayerDataService::SendSetPlayerName("Patience");
  Settle();
  // Makes sure that the fault really struck. Without it the test would also pass on a line that
  // never failed.
  EXPECT_GE(link.Count(GetParam()), 10);
  std::string played = Record();

  // The same device folder gives the same player, now read straight from the server's books.
  StartGame("phone");  // on a good line
  EXPECT_EQ(Record(), played);
  EXPECT_EQ(Player().GetUpgradeLevel(Player().RecentBike(), UpgradeType::Engine), 1);
  EXPECT_EQ(Player().playerName, "Patience");
}

TEST_F(Online, BothBooksAgreeWhenTheTankRunsDry) {
  StartServer();
  StartGame("phone");
  int races = 0;
  // Each race takes one unit of fuel, so as many races as the tank holds leave exactly nothing.
  for (; races < Fuel::Capacity(); ++races) RideLadderRace(SomeLevel(), 61000, 1);
  EXPECT_EQ(Fuel::GetCurrentFuelValue().fuelLeft, 0);
  // This is the game's own reckoning after the races. Reload replaces it with the server's.
  std::string before = Record();
  Reload();
  Player().loyaltyTrackState = {};  // the calendar comes with this start
  EXPECT_EQ(Record(), before);
  EXPECT_EQ(Player().statistics.gameplay.racesFinished, races);
}

TEST_F(Online, ARefusedPurchaseIsToldAndTheReloadTakesItBack) {
  StartServer();
  StartGame("phone");
  std::string before = Record();
  // These five levels stand in the game's record only. The server hears of them with
  // SendUpgradeBike and refuses.
  for (int level = 1; level <= 5; ++level)
    Player().UpgradeBike(Player().RecentBike(), UpgradeType::Engine, level, false);
  bool booked = false;
  PlayerDataService::SendUpgradeBike(Player().RecentBike(), nullptr, [&] { booked = true; });
  ASSERT_TRUE(RunUntil([&] { return !errors.empty(); }));
  EXPECT_TRUE(errors[0].ends_with(" 5220")) << errors[0];
  EXPECT_FALSE(booked);
  // RunUntil stops as soon as an error is noted, so Reload could not get anywhere with the old one
  // still in the list.
  errors.clear();
  Reload();
  EXPECT_EQ(Record(), before);
}
