/*
 * Plays the whole game through its menu as a player would, with touches, the back key and pauses,
 * and checks what the screen, the player's data and the server make of it. A test builds a
 * TestDriver on the engine that WholeGame brings and waits for MenuStands before its first touch.
 * From then on it alternates presses with RunUntil, which lets the game run until a condition
 * holds. Some tests change the client's PlayerData directly to reach a state quickly, and most end
 * by asking that Errors() is still 0.
 */
#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "engine/ui/test_driver.h"
#include "game/audio/music_player.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_manager.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/race_event.h"
#include "game/data/tables.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/settings.h"
#include "game/race/game_session.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/pages_stack.h"
#include "platform/browser.h"
#include "tests/boot/whole_game.h"
#include "tests/riding_finger.h"

namespace game {
namespace {

using namespace engine;

// GoogleTest builds a new Menu for each test, so a test boots its own game and no purchase or
// setting is carried over by the fixture.
class Menu : public testing::Test, public WholeGame {};

// A player opens the settings, silences the music and learns German.
TEST_F(Menu, SettingsByTouch) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));

  // Music has to be heard first, or the switch pressed below would have nothing to silence.
  EXPECT_TRUE(RunUntil(MusicPlayer::IsPlaying));
  player.Press("Bar/Settings");
  player.Press("Scroll/Music");
  EXPECT_FALSE(Settings::MusicOn());
  // The two switches are independent: turning the music off must leave the sounds on.
  EXPECT_TRUE(Settings::SoundsOn());
  player.Press("Scroll/Language");
  player.Press("LanguageSelection/de");
  // Choosing a language reloads the menu. Waiting first for the old menu to go keeps the next wait
  // from being satisfied by the menu that is about to vanish.
  ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }));
  ASSERT_TRUE(RunUntil(MenuStands));
  player.Press("Bar/Settings");
  EXPECT_EQ(TestDriver::TextOf("PageHeader/Title"), "Einstellungen");

  // The first Back closes the settings and leaves the stack of pages empty; the second finds no
  // page to close and asks whether to quit. The question also proves that the new language reaches
  // message boxes.
  player.Back();
  EXPECT_EQ(PagesStack::Depth(), 0);
  player.Back();
  EXPECT_EQ(TestDriver::TextOf("MessageBox/Title"), "Spiel beenden?");
  player.Press("MessageBox/Ok");
  EXPECT_TRUE(engine.quitting());
  EXPECT_EQ(Errors(), 0);
}

// What reputation has brought is collected by touch; the server has the last word.
TEST_F(Menu, RewardsOfTheReputationTrack) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));
  PlayerData& record = *PlayerDataService::PlayerData();
  // Takes the first reward on the track that pays soft currency. Its score serves as the
  // reputation needed, as the entry among the unclaimed and as the number in the name of its row.
  const RewardTrackItemBase* money = nullptr;
  for (const RewardTrackItemBase& item : *DataContext::Current().tables->reputationTrack)
    if (!money && item.type == "SOFT_CURRENCY") money = &item;
  ASSERT_NE(money, nullptr);
  // Only the client's record is changed here, so the server knows nothing of this reputation. That
  // is why it falls back to 0 further down, once the server has answered.
  record.reputationTrack.playerReputation = money->score;
  record.reputationTrack.unclaimed = {money->score};
  int cash = record.GetCurrency("SOFT_CURRENCY");

  player.Press("Main/Reputation");
  std::string row = "Reward" + std::to_string(money->score);
  player.Press(row + "/Collect");
  // The reward's parameter is text holding a number: with 100 in cash and "50" as parameter, 150
  // is expected. The sum is checked straight after the touch, with no wait for the server.
  EXPECT_EQ(record.GetCurrency("SOFT_CURRENCY"), cash + std::stoi(money->parameter));
  EXPECT_FALSE(TestDriver::Exists(row + "/Collect/Collect"));
  EXPECT_TRUE(TestDriver::Exists(row + "/Collect/Collected"));
  // This server has never heard of that race, and says so.
  EXPECT_TRUE(RunUntil([&] { return record.GetPlayerReputation() == 0; }));
  EXPECT_EQ(Errors(), 0);
}

// The first money goes into the engine, and the server knows.
TEST_F(Menu, ABetterEngine) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));
  // Asks PlayerDataService afresh at each call instead of keeping a reference, since the test
  // reloads the game between its calls.
  auto level = [] {
    const PlayerData& record = *PlayerDataService::PlayerData();
    return record.GetUpgradeLevel(record.RecentBike(), UpgradeType::Engine);
  };
  int cash = PlayerDataService::PlayerData()->GetCurrency("SOFT_CURRENCY");
  player.Press("GARAGE");
  player.Press("Foot/Upgrade");
  player.Press("PartPanel/Upgrade");
  EXPECT_EQ(level(), 1);
  EXPECT_LT(PlayerDataService::PlayerData()->GetCurrency("SOFT_CURRENCY"), cash);
  player.Press("PartPanel/Upgrade");
  EXPECT_EQ(level(), 1) << "the second step costs more than there is";
  player.Press("UpgradeView/Close");
  EXPECT_EQ(PagesStack::Depth(), 0);

  // The purchase has to be through before the reload, otherwise the data loaded anew could still
  // be that from before it.
  ASSERT_TRUE(RunUntil([] { return NetworkManager::Instance()->Idle(); }));
  Upstairs<BootCalls>().ReloadGame(true);
  ASSERT_TRUE(RunUntil([] { return !SceneLoader::IsMainMenuLoaded(); }));
  ASSERT_TRUE(RunUntil(MenuStands));
  // After the reload the level can no longer be just what the touch changed on the client.
  EXPECT_EQ(level(), 1);
  EXPECT_EQ(Errors(), 0);
}

// The game is put away over the open workshop.
TEST_F(Menu, WhatWasBoughtLastIsNotLostWithTheGame) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));
  player.Press("GARAGE");
  player.Press("Foot/Upgrade");
  player.Press("PartPanel/Upgrade");
  // Pausing the engine while the workshop is still open is the point here: no page has been closed
  // that could have sent off the purchase.
  engine.SetPaused(true);
  ASSERT_TRUE(RunUntil([] { return NetworkManager::Instance()->Idle(); }));
  // Fetches the player's data again, so that the level checked below is the one the server holds.
  // The record is looked up only after the routine is done.
  Routine load = PlayerDataService::Async_GetPlayerData(*NetworkManager::Instance());
  ASSERT_TRUE(RunUntil([&] { return load.Done(); }));
  const PlayerData& record = *PlayerDataService::PlayerData();
  EXPECT_EQ(record.GetUpgradeLevel(record.RecentBike(), UpgradeType::Engine), 1);
}

TEST_F(Menu, AnEmptyTankStartsNoRaceUntilItIsRefilled) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));
  // Both helpers replace the whole fuel record: one leaves it without a value to spend, the other
  // sets exactly 1, enough for one start.
  auto emptyTank = [] {
    PlayerDataService::PlayerData()->fuel = {
        .capacity = 10, .epoch = NetworkClient::ServerTimeStamp(), .timeOne = 100000};
  };
  auto aCanArrives = [] { PlayerDataService::PlayerData()->fuel = {.capacity = 10, .value = 1}; };
  emptyTank();
  player.Press("Race");
  EXPECT_EQ(TestDriver::TextOf("FuelPrompt/Title"), "Out of fuel");
  player.Press("FuelPrompt/Close");
  EXPECT_EQ(RaceEvent::Current(), nullptr);
  player.Press("Race");
  // Fuel that arrives while the prompt stands takes the prompt away, but from the menu no race
  // follows by itself. The player has to press Race once more.
  aCanArrives();
  player.WaitUntilGone("FuelPrompt/Close");
  EXPECT_EQ(RaceEvent::Current(), nullptr);
  player.Press("Race", 10);
  ASSERT_TRUE(GetsToTheStart());

  // Who refills on the way from one race to the next goes on at once.
  emptyTank();
  // A copy of the id, because the current event is replaced when the next race begins.
  const std::string first = RaceEvent::Current()->Uuid;
  GameSession::ShowResultScreen();
  player.Press("ToRewards", 10);
  player.Press("NextRace", 10);
  // Closing the prompt keeps the player at the finished race, so the event is still the first one.
  player.Press("FuelPrompt/Close");
  EXPECT_EQ(RaceEvent::Current()->Uuid, first);
  player.Press("NextRace");
  aCanArrives();
  // There may be no current event for a while between two races, hence the check for null before
  // its id is read.
  EXPECT_TRUE(RunUntil([&first] { return RaceEvent::Current() && RaceEvent::Current()->Uuid != first; }));
  EXPECT_EQ(Errors(), 0);
}

TEST_F(Menu, AnOutdatedGameLeadsToTheStore) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));
  std::string opened;
  // Stands in for the platform's browser and notes the address, so nothing is opened on the
  // machine that runs the test.
  platform::Browser::launch = [&](const std::string& url) { opened = url; };
  AuthenticationService::ShowUnsupportedClientError();
  // One frame lets the popup appear. Its button is the same Reload as for a lost connection, but
  // here it leads to the store.
  engine.Frame(0.02f);
  player.Press("NetworkError/Reload");
  EXPECT_EQ(opened, "market://details?id=com.kelvora.zelt");
}

// Into a race, a break in it, and out again.
TEST_F(Menu, ARacePausesAndCanBeLeft) {
  TestDriver player(engine);
  ASSERT_TRUE(RunUntil(MenuStands));
  player.Press("Race");
  ASSERT_TRUE(GetsToTheStart());
  // The race begins under a held finger, which is let go before the pause button is touched.
  RidingFinger finger;
  finger.Hold(true);
  ASSERT_TRUE(RunUntil([] { return GameSession::SessionState() == GameSession::State::Race; }));
  finger.Hold(false);

  player.Press("PauseButton");
  EXPECT_EQ(Time::scale, 0);
  player.Press("Overlay/HowToPlay");
  player.Back();
  EXPECT_EQ(Time::scale, 0) << "one press closes the popup, not the pause too";
  player.Press("Overlay/Resume");
  EXPECT_EQ(Time::scale, 1);

  // Losing the focus pauses the race, and getting it back doesn't resume it: time still stands at
  // 0 until the player chooses.
  engine.SetFocus(false);
  engine.SetFocus(true);
  EXPECT_EQ(Time::scale, 0) << "who leaves the game finds the race as it was";
  player.Press("Overlay/Quit");
  player.Press("MessageBox/Ok");
  ASSERT_TRUE(RunUntil(MenuStands));
  EXPECT_EQ(Time::scale, 1);
  EXPECT_EQ(Errors(), 0);
}

}  // namespace
}  // namespace game
