#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/ui/test_driver.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/autopilot/simulated_rider.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "tests/boot/whole_game.h"
#include "tests/riding_finger.h"

namespace game {
namespace {

using namespace engine;

// A whole race against ghosts, and on to the next one, with a real server behind it.
TEST(Race, FromTheMenuToTheResult) {
  WholeGame game;
  ASSERT_TRUE(game.RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }, 30));
  ASSERT_NE(LevelData::CurrentLevel(), nullptr);
  RaceEvent::CreateNewRaceEvent(LevelData::CurrentLevel()->id, GameMode::PvpLadder, 3, true, "");
  SceneLoader::LoadGameplay(LevelData::CurrentLevel()->scene);
  using State = GameSession::State;
  ASSERT_TRUE(game.GetsToTheStart());
  EXPECT_EQ(GhostsManager::GhostPlayers().size(), 3u);
  ASSERT_NE(PlayerSession::Bike(), nullptr);

  // The first touch starts, the next ones ride.
  Bike& bike = *PlayerSession::Bike();
  SimulatedRider rider(bike, SimulatedRider::kPlain);
  RidingFinger finger;
  for (int step = 0; step < 50 * 120 && GameSession::SessionState() != State::RaceFinished; ++step) {
    finger.Hold(bike.BikeState() != Bike::State::Running || rider.Think());
    game.engine.Frame(0.02f);
  }
  ASSERT_EQ(GameSession::SessionState(), State::RaceFinished);
  ASSERT_EQ(SessionScore::Scores().size(), 4u);
  EXPECT_GT(SessionScore::GetPlayerFinishTime(), 20);
  EXPECT_GE(SessionScore::GetPlayerPositionIndex(), 0);

  // The results lead to the next race, and back to the menu.
  TestDriver driver(game.engine);
  driver.Press("ToRewards", 10);
  driver.Press("NextRace", 10);
  ASSERT_TRUE(game.GetsToTheStart());

  // After a crash the rider stands at a start again.
  finger.Hold(false);
  game.RunUntil([] { return false; }, 0.2f);
  finger.Hold(true);
  ASSERT_TRUE(game.RunUntil([] { return PlayerSession::Bike()->RaceTime() > 1; }, 10));
  finger.Hold(false);
  PlayerSession::Bike()->Kill(false);
  ASSERT_TRUE(game.GetsToTheStart());
  EXPECT_FALSE(PlayerSession::Bike()->IsDead());
  EXPECT_EQ(game.Errors(), 0);

  // The back key leaves the results for the menu.
  GameSession::ShowResultScreen();
  driver.WaitFor("Results");
  game.RunUntil([] { return false; }, 0.2f);
  Input::InjectKey(Key::Back);
  ASSERT_TRUE(game.RunUntil([] { return SceneLoader::IsMainMenuLoaded(); }, 30));
}

}  // namespace
}  // namespace game
