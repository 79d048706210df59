/*
 * Pauses a race at awkward moments, such as the countdown, slow motion, a wreck or the finish, and
 * checks that it resumes, restarts or is left without a trace. PausedRace starts from a race that
 * waits at its line; Ride brings it under way, and Pause stops it by button or by loss of focus.
 * Oddities then gathers whatever still differs from a normal race, so an empty text means that all
 * is restored. The last test comes from the menu instead, quits two races and checks the menu
 * after each.
 */
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/tap_guard.h"
#include "engine/ui/test_driver.h"
#include "game/audio/audio_system.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/slow_motion.h"
#include "game/race/camera/game_camera.h"
#include "game/ui/covers/full_screen_fader.h"
#include "tests/boot/race_at_the_start.h"
#include "tests/boot/whole_game.h"

namespace game {
namespace {

using State = GameSession::State;

// Whatever a pause stops or hides and has not given back; "" when a race looks and runs as it should.
std::string Oddities() {
  // Needs a loaded race, as it reads the camera and the objects of the race's screen. It collects
  // all differences instead of ending at the first: with time stopped and the button hidden the
  // result is "time, pause button, ".
  std::string odd;
  auto expect = [&odd](bool normal, const char* what) {
    if (!normal) odd += std::string(what) + ", ";
  };
  GameCamera& camera = *GameCamera::Instance();
  expect(Time::scale == 1, "time");
  expect(std::abs(Time::fixedStep - 0.02f) < 1e-4f, "physics steps");
  // Most of these tests run without sound; the mixer is judged only where the audio system has
  // been set up.
  expect(!AudioSystem::Initialized() || AudioSystem::CurrentMixerSnapshot() == "Normal", "mixer");
  expect(camera.sceneCamera->enabled(), "camera");
  expect(TestDriver::Exists("Hud/Safe/Content"), "messages");
  expect(TestDriver::Exists("PauseButton"), "pause button");
  expect(!FullScreenFader::FadeInProgress(), "fade");
  expect(TestDriver::Get<CanvasGroup>("PauseMenu/Overlay").alpha == 0, "menu");
  return odd;
}

// Adds to a race at its start the two steps that the tests share: getting it under way and
// stopping it.
struct PausedRace : RaceAtTheStart {
  // Returns nothing, as ASSERT_TRUE requires of the function it stands in. The second at the end
  // lets the race clock move on before a test interferes.
  void Ride() {
    Tap();
    ASSERT_TRUE(Reach(State::Race));
    Wait(1);
  }
  // By its button where there is one, and by a call that comes in.
  void Pause() {
    if (player.Exists("PauseButton")) return player.Press("PauseButton");
    // The steps between losing and regaining the focus give the game frames in which to notice
    // that it was away.
    engine.SetFocus(false);
    player.Step(2);
    engine.SetFocus(true);
  }
};

// A name for the failure message and the way to reach that point from a race waiting at its start.
// The lambdas capture nothing, so they convert to plain function pointers and the table can be
// constexpr.
struct Moment {
  const char* name;
  void (*way)(PausedRace&);
};
constexpr Moment kMoments[] = {
    {"waiting", [](PausedRace&) {}},
    {"countdown",
     [](PausedRace& race) {
       race.Tap();
       race.Wait(1.5f);
     }},
    {"ride", [](PausedRace& race) { race.Ride(); }},
    {"slowing down",
     [](PausedRace& race) {
       race.Ride();
       SlowMotionUtil::SlowDown();
       race.Wait(0.3f);
     }},
    {"wreck",
     [](PausedRace& race) {
       race.Ride();
       PlayerSession::Bike()->Kill(false);
       race.Wait(0.5f);
     }},
    {"fade after a wreck",
     [](PausedRace& race) {
       // The same crash as in "wreck", but 3.3 seconds on instead of 0.5, when the screen is
       // already fading.
       race.Ride();
       PlayerSession::Bike()->Kill(false);
       race.Wait(3.3f);
     }},
};

// Each race begins as the last one was left.
TEST_F(PausedRace, LeavesNothingBehindInTheRaceAfterARestart) {
  // The moments share one game, so each one starts in the race that the restart before it has
  // left. Something left over would show up here or in the next round.
  for (const Moment& moment : kMoments) {
    SCOPED_TRACE(moment.name);
    moment.way(*this);
    Pause();
    Wait(1);
    ASSERT_EQ(Time::scale, 0);
    player.Press("Restart");
    player.Step(5);
    ASSERT_TRUE(Reach(State::WaitToStart));
    // Leaves time for the fade after the restart, which Oddities would otherwise report.
    Wait(0.6f);
    EXPECT_EQ(Oddities(), "");
  }
  Ride();
  // Ride waits a second once the race is on, so a clock that runs normally shows about 1.
  EXPECT_GT(PlayerSession::Bike()->RaceTime(), 0.9f);
}

TEST_F(PausedRace, GoesOnWithItsCountdown) {
  Tap();
  Wait(1.5f);
  const Object& three = player.Get("Countdown/Words/Count3");
  ASSERT_TRUE(GameCamera::Instance()->worldSpaceHudCamera->enabled());
  // A copy, while three is a reference to the living object: comparing the two after the pause
  // shows whether the animation stood still.
  Vec3 size = three.LocalScale();
  EXPECT_GT(size.x, 0.9f);
  Pause();
  // Far longer than the rest of the countdown, which ends within 3 seconds after resuming. If it
  // ran on during the pause, the race would have begun by now.
  Wait(9);
  EXPECT_EQ(GameSession::SessionState(), State::StartMinigame);
  EXPECT_FALSE(GameCamera::Instance()->sceneCamera->enabled()) << "a still picture stands for it";
  EXPECT_FALSE(GameCamera::Instance()->worldSpaceHudCamera->enabled());
  player.Press("Resume");
  EXPECT_TRUE(GameCamera::Instance()->worldSpaceHudCamera->enabled());
  EXPECT_EQ(three.LocalScale(), size);
  EXPECT_EQ(Oddities(), "");
  ASSERT_TRUE(Reach(State::Race, 3));
  Wait(3);
  EXPECT_FALSE(GameCamera::Instance()->worldSpaceHudCamera->enabled());
}

TEST_F(PausedRace, StandsStillInSlowMotionAndIsAsSlowAfterwards) {
  Ride();
  SlowMotionUtil::SlowDown();
  Wait(0.3f);
  float scale = Time::scale;
  // Slowing down is gradual. The pause has to fall between full speed and standstill, or there
  // would be no scale in between to restore.
  ASSERT_TRUE(scale > 0 && scale < 1);
  // Back opens the pause menu during a ride, and Back again closes it.
  player.Back();
  float time = PlayerSession::Bike()->RaceTime();
  Wait(2);
  EXPECT_EQ(Time::scale, 0);
  EXPECT_EQ(PlayerSession::Bike()->RaceTime(), time);
  player.Back();
  // Not exactly equal, since time goes on slowing as soon as the race resumes.
  EXPECT_NEAR(Time::scale, scale, 0.1f);
  Wait(1);
  // No pause is open here: the slowing itself has reached 0. The next pause therefore begins with
  // time already stopped, and ending it must not be taken for the end of the lesson.
  EXPECT_EQ(Time::scale, 0) << "the lesson waits for its touch";
  player.Back();
  player.Press("More/Quit");
  Wait(0.5f);
  EXPECT_FALSE(TapGuard::IsUp()) << "the question waits for its answer";
  player.Press("MessageBox/Cancel");
  player.Press("Resume");
  SlowMotionUtil::SpeedUp();
  Wait(1);
  EXPECT_EQ(Oddities(), "");
}

// The question whether to quit would say that the race doesn't count.
TEST_F(PausedRace, CannotBeStoppedOnceItCounts) {
  Ride();
  PlayerSession::Bike()->OnEnterGoal();
  // The waits add up, so the looks come about 0.1, 1.1 and 2.3 seconds after the goal. With the
  // button gone, Pause takes the way over the focus, and neither that nor Back may stop time.
  for (float seconds : {0.1f, 1.0f, 1.2f}) {  // at the line, while he cheers, and under the black cover
    Wait(seconds);
    EXPECT_FALSE(player.Exists("PauseButton"));
    Pause();
    player.Back();
    EXPECT_EQ(Time::scale, 1);
  }
  ASSERT_TRUE(FullScreenFader::Covers());
  Wait(5);
  EXPECT_TRUE(player.Exists("Results"));
}

TEST_F(PausedRace, IsHeardAsBefore) {
  // Brings in the sound that the mixer's snapshots depend on.
  Scenes::Keep(Object::Instantiate("audio/root"));
  Ride();
  PlayerSession::Bike()->Kill(false);
  Wait(1.7f);
  ASSERT_EQ(AudioSystem::CurrentMixerSnapshot(), "FinishLine") << "the engine dies away";
  player.Back();
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FullscreenPage");
  player.Back();
  // Resuming gives back the snapshot that was in force before the pause, not simply "Normal".
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FinishLine");
}

// A pause lifts the finger, and that may be what the lesson waits for.
TEST_F(PausedRace, IsClearAgainWhenTheSlowTimeEndsMeanwhile) {
  Scenes::Keep(Object::Instantiate("audio/root"));
  Ride();
  SlowMotionUtil::SlowDown();
  Wait(0.5f);
  player.Back();
  // The slow time ends under the open pause, so resuming must lead to the normal sound and not to
  // that of the moment when the pause began.
  SlowMotionUtil::SpeedUp();
  player.Back();
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Normal");
}

// A crash in a lesson that has slowed the time down.
TEST_F(PausedRace, RunsAgainWhenItsLevelIsLoadedAnew) {
  Ride();
  SlowMotionUtil::SlowDown();
  Wait(1.5f);
  // Nobody calls SpeedUp in this test: loading the level has to set time going by itself.
  ASSERT_EQ(Time::scale, 0);
  GameSession::ReloadLevel();
  player.Step(5);
  ASSERT_TRUE(Reach(State::WaitToStart));
  Wait(0.6f);
  EXPECT_EQ(Oddities(), "");
}

TEST_F(PausedRace, TakesUpItsSettingsWhenItGoesOn) {
  Ride();
  Camera& camera = *GameCamera::Instance()->sceneCamera;
  // The near plane without the helmet, as the measure for both rounds. The helmet's view brings it
  // closer, and taking the helmet off has to undo that.
  float outside = camera.nearPlane;
  for (bool helmet : {true, false}) {
    player.Back();
    player.Press("PauseMenu/Panel/Helmet");
    player.Back();
    EXPECT_EQ(camera.nearPlane < outside, helmet);
  }
}

TEST_F(PausedRace, HasNoWayOutInAPlayersFirstRaces) {
  // Quitting is withheld only while both hold: the player is at the step PvpRacing and has no
  // reputation. One point, or step 160, is enough to offer it.
  struct Case {
    int step, reputation;
    bool mayQuit;
  };
  PlayerData& record = *DataContext::Current().player;
  for (Case each :
       {Case{FTUEProgress::PvpRacing, 0, false}, {FTUEProgress::PvpRacing, 1, true}, {160, 0, true}}) {
    record.ftueProgress.ftueStepCompleted = each.step;
    record.reputationTrack.playerReputation = each.reputation;
    player.Press("PauseButton");
    EXPECT_EQ(player.Exists("PauseMenu/Panel/Quit"), each.mayQuit) << each.step << " " << each.reputation;
    player.Press("Resume");
  }
}

TEST_F(PausedRace, GivesWayToALessonThatFollowsIt) {
  struct Lesson : TutorialCalls {
    // Answers that a lesson has been launched, so quitting leads into it and the race on screen
    // has to be clear of the pause by then.
    bool LaunchPvpResultTutorial() override { return true; }
  };
  Connected<TutorialCalls, Lesson> lesson;
  DataContext::Current().player->ftueProgress.ftueStepCompleted = FTUEProgress::PvpIntroEnd;
  Ride();
  player.Back();
  player.Press("PauseMenu/Panel/Quit");
  player.Press("MessageBox/Ok");
  EXPECT_EQ(Oddities(), "");
}

TEST(QuitRace, LeavesTheMenuAsItAlwaysIs) {
  WholeGame game;
  TestDriver player(game.engine);
  ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands, 600));
  auto in = [](State state) { return [state] { return GameSession::SessionState() == state; }; };
  // The first round quits in slow motion, the second rides through the goal after quitting.
  // Neither may leave anything in the menu or in the race after it.
  for (bool finishing : {false, true}) {
    RaceEvent::CreateNewRaceEvent("TRACK_DESERT_LOW_1", GameMode::PvpLadder, 0, false, "");
    SceneLoader::LoadGameplay(RaceEvent::Current()->Level->scene);
    ASSERT_TRUE(game.RunUntil(in(State::WaitToStart), 600));
    player.Step(60);
    player.Tap(Screen::Size() * 0.4f);
    ASSERT_TRUE(game.RunUntil(in(State::Race)));
    player.Step(60);
    player.Back();
    player.Step(5);
    EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FullscreenPage");
    player.Back();
    EXPECT_EQ(Oddities(), "");
    if (!finishing) SlowMotionUtil::SlowDown();
    player.Step(10);
    player.Back();
    player.Press("PauseMenu/Panel/Quit");
    player.Back();  // takes the question away, not the pause
    player.Step(30);
    EXPECT_EQ(Time::scale, 0);
    player.Press("PauseMenu/Panel/Quit");
    player.Press("MessageBox/Ok");
    // Quitting may already have removed the bike, hence the check before it is sent through the
    // goal.
    if (finishing && PlayerSession::Bike()) PlayerSession::Bike()->OnEnterGoal();  // rolls on under the cover
    ASSERT_TRUE(game.RunUntil(WholeGame::MenuStands, 600));
    player.Step(60);
    EXPECT_EQ(Time::scale, 1);
    // Wide on purpose of the check: anything from about 0.013 to 0.053 passes, which includes both
    // 1/50 and 1/30.
    EXPECT_NEAR(Time::fixedStep, 1 / 30.0f, 0.02f);
    EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "Diorama");
    EXPECT_EQ(RaceEvent::Current(), nullptr);
    EXPECT_FALSE(FullScreenFader::FadeInProgress());
  }
  EXPECT_EQ(game.Errors(), 0);
}

}  // namespace
}  // namespace game
