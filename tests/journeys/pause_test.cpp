/*
 * Interrupts races at several moments and checks that nothing of the interruption is left behind,
 * neither in the clock, the sound and the screen nor in the fuel. The table of moments drives the
 * tests for restarting and for leaving: its function brings a waiting race to the moment, PauseIn
 * stops it there, and then Restart or the quit button takes over. The duel borrows one entry of
 * the same table, and the last test wrecks the bike without any pause.
 */
#include "engine/core/engine.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "game/audio/audio_system.h"
#include "game/backend/requests/network_client.h"
#include "game/data/player/fuel.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/camera/game_camera.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/ui/covers/full_screen_fader.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using State = GameSession::State;

// What the last race has taken along; "" when this one can start as usual.
std::string OdditiesAtTheStart() {
  std::string odd;
  // Collects all that is wrong instead of stopping at the first. A halted clock under a visible
  // pause menu gives "time, pause menu, ", so a single failure shows the whole picture.
  auto expect = [&odd](bool normal, const char* what) {
    if (!normal) odd += std::string(what) + ", ";
  };
  const GameCamera& camera = *GameCamera::Instance();
  expect(Time::scale == 1, "time");
  expect(AudioSystem::CurrentMixerSnapshot() == "Normal", "mixer");
  expect(camera.sceneCamera->enabled(), "camera");
  expect(!camera.worldSpaceHudCamera->enabled(), "the countdown's camera");
  expect(Player::Exists("Hud/Safe/Content"), "messages");
  expect(Player::Exists("PauseButton"), "pause button");
  expect(!FullScreenFader::FadeInProgress(), "fade");
  expect(Player::Get<CanvasGroup>("PauseMenu/Overlay").alpha == 0, "pause menu");
  return odd;
}

void RideAWhile(Player& player) { player.Ride(SimulatedRider::kPlain, 6); }

// One point in a race at which to interrupt it; way starts from a race that waits at its start. It
// is a plain function pointer, so the lambdas in the table cannot capture anything.
struct Moment {
  const char* name;
  void (*way)(Player&);
};
// The duel takes the ride by its index 2, so a new entry belongs behind it.
constexpr Moment kMoments[] = {
    {"waiting", [](Player&) {}},
    {"countdown", [](Player& player) { player.Tap(Screen::Size() * 0.4f); }},
    {"ride", RideAWhile},
    {"wreck",
     [](Player& player) {
       RideAWhile(player);
       PlayerSession::Bike()->Kill(false);
     }},
};

void PauseIn(Player& player, const Moment& moment) {
  moment.way(player);
  player.Wait(0.5f);
  // Where the button is not on the screen, the way back has to pause the race as well.
  Player::Exists("PauseButton") ? player.Press("PauseButton") : player.Back();
  ASSERT_EQ(Time::scale, 0);
}

void Restart(Player& player) {
  player.Press("PauseMenu/Panel/Restart");
  // The focus goes and comes back while the race is being rebuilt, with one step after each change
  // so that the game notices it. The clock must still run at 1 afterwards.
  for (bool focused : {false, true}) {  // a call comes in
    Engine::Get().SetFocus(focused);
    player.Step();
  }
  player.WaitFor("Ways/Start", 40);
  player.Settle();
  EXPECT_EQ(GameSession::SessionState(), State::BikeSelection);
  EXPECT_EQ(Time::scale, 1);
}

TEST_F(Journey, ARestartLeadsThroughTheChoiceOfBikesAndTakesFuelWithTheRace) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Press("Race");
    player.GoToTheStart();
    // Read when the first race has already taken its fuel. The restart costs nothing up to the
    // choice of bikes, and the new start costs one: from 5, the four moments lead to 4, 3, 2 and
    // 1.
    int fuel = player.FuelLeft();
    for (const Moment& moment : kMoments) {
      SCOPED_TRACE(moment.name);
      PauseIn(player, moment);
      Restart(player);
      EXPECT_EQ(player.FuelLeft(), fuel);
      player.GoToTheStart();
      player.Wait(0.5f);
      EXPECT_EQ(player.FuelLeft(), --fuel);
      EXPECT_EQ(OdditiesAtTheStart(), "");
    }
    EXPECT_TRUE(player.Ride());
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ARaceCanBeLeftAtAnyMoment) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    // Read before the first race here, so each turn of the loop costs one, even if he leaves while
    // the race is still waiting.
    int fuel = player.FuelLeft();
    for (const Moment& moment : kMoments) {
      SCOPED_TRACE(moment.name);
      player.Press("Race");
      player.GoToTheStart();
      PauseIn(player, moment);
      player.Press("PauseMenu/Panel/Quit");
      player.Press("MessageBox/Ok");
      player.Settle();
      EXPECT_TRUE(Player::AtHome()) << Player::Place();
      EXPECT_EQ(Time::scale, 1);
      // The menu has its own mix; a race starts with "Normal".
      EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Diorama");
      EXPECT_EQ(player.FuelLeft(), --fuel);
      EXPECT_EQ(player.Disagreement(), "");
    }
  });
}

TEST_F(Journey, ADuelBeginsAnewUntilItIsWon) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.GoToTheMap();
    player.Press("Story/Plate");
    player.Press("StoryPanel/Panel/Race");
    player.GoToTheStart();
    PauseIn(player, kMoments[2]);
    Restart(player);
    // The restart must bring back the same duel, not an ordinary race.
    EXPECT_EQ(RaceEvent::Current()->GameModeParam, "DESERT_1");
    player.GoToTheStart();
    ASSERT_TRUE(player.Ride(SimulatedRider::kGood));
    EXPECT_FALSE(Player::Exists("PauseButton")) << "his server lets him ride it only once";
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, AWreckLeadsToTheChoiceOfBikesAlsoWithAnEmptyTank) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Press("Race");
    player.GoToTheStart();
    while (Fuel::ConsumeFuel()) continue;
    // This race has taken its fuel at the start, so it goes on with an empty tank, and the
    // shortage shows when the wreck asks for another.
    RideAWhile(player);
    PlayerSession::Bike()->Kill(false);
    player.WaitFor("FuelPrompt/Close", 20);
    // The prompt lies over the choice of bikes, which is already there and can be left once the
    // prompt is closed.
    EXPECT_EQ(GameSession::SessionState(), State::BikeSelection);
    player.Press("FuelPrompt/Close");
    player.Press("Ways/Quit");
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
  });
}

}  // namespace
}  // namespace journeys
