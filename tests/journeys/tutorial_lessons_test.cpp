/*
 * Takes the riding lessons of the tutorial as a player would, with a finger that obeys or
 * disobeys. Tests start a Phone against the fixture's server, usually at a chosen tutorial step,
 * and drive it inside Play: Player presses, waits and looks, while Pupil holds, lets go and
 * reports what he is being told. Lessons stop time at the decisive moment, so Time::scale is what
 * the tests watch to know that the game waits for the finger. Where a test plays the same Phone
 * twice, the first session only prepares the record on the server and the second one takes the
 * lesson.
 */
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "game/audio/audio_system.h"
#include "game/backend/player_data_service.h"
#include "game/data/races/race_event.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/start/rpm_gauge.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/pupil.h"

namespace journeys {
namespace {

// Needs a living bike: between a crash and the next try Bike() is null, so callers wait until the
// new bike is at the start.
float BikeX() { return PlayerSession::Bike()->BodyPosition().x; }
// Exactly zero, so a lesson that merely slows time down does not count as standing.
bool TimeStands() { return Time::scale == 0; }
// The phone's own record; what the server believes has to be asked for with RecordOnServer.
int Step() { return Player::Record().FtueProgress(); }

TEST_F(Journey, ANewPlayerFollowsTheFingerToHisFirstBike) {
  Phone(server, Phone::Owner::New).Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Press("SkipLogin");
    TakeTheFirstLessons(player);
    player.Press("MentorDialog/Continue");
    player.WaitFor("FirstBike/Front");
  });
}

// Told() is the measure here: it is empty while the finger does the right thing, and "Up" or
// "Down" when the finger has to change.
TEST_F(Journey, NobodyIsLostInTheFirstRide) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide}).Play([](Player& player) {
    player.WaitFor("Mentor/Box", 60);
    Pupil pupil(player);
    // He holds as soon as Kelune says so, and then looks out of the window.
    pupil.Hold(true);
    player.WaitUntil([] { return GameSession::SessionState() == GameSession::State::Race; }, "the ride");
    EXPECT_EQ(pupil.Told(), "");
    player.Wait(1);
    // Letting go at the wrong time must bring the advice back, although he held correctly at
    // first.
    pupil.Hold(false);
    player.WaitUntil([&] { return pupil.Told() == "Down"; }, "advice");

    // Who holds on is told to let go, and can put the phone away first.
    pupil.Hold(true);
    player.WaitUntil(TimeStands, "the first jump");
    EXPECT_EQ(pupil.Told(), "Up");
    EXPECT_EQ(Player::Get<CanvasGroup>("RaceInterface/ControlButton").alpha, 0) << "says what holding does";
    // The finger goes up while the game is paused, so the lesson doesn't see the release as it
    // happens. After the resume it must still notice that the finger is up and go on to "Down".
    player.Back();
    player.Wait(2);
    pupil.Hold(false);  // to press the button
    player.Press("Panel/Resume");
    player.WaitUntil([&] { return pupil.Told() == "Down"; }, "the way down");
    EXPECT_FALSE(Player::Exists("PauseMenu/Safe/PauseButton"));
    player.WaitUntil(TimeStands, "the way down");
    // With time standing and no pause button there, Back must not disturb the lesson; the slowed
    // sound shows that it is still in force.
    for (int i = 0; i < 2; ++i) player.Back();
    EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "TutorialSlowdown");

    // A crash costs a lesson, not the ride.
    for (const char* moment : {"TUTORIAL_FINGER_FLY", "TUTORIAL_FINGER_RED"}) {
      pupil.RideUntilTold(moment);
      pupil.Hold(false);
      // Time has to run again before the bike is killed, so that the crash happens in the ride and
      // not in the frozen moment.
      player.WaitUntil([] { return Time::scale == 1; }, "the ride");
      // Taken before the crash, since there is no bike to ask afterwards.
      const float crash = BikeX();
      PlayerSession::Bike()->Kill(false);
      // First the old bike has to be gone; otherwise the next wait could be answered by the try
      // that is just ending.
      player.WaitUntil([] { return !PlayerSession::Bike(); }, "the next try");
      player.WaitUntil(Player::AtTheStart, "the next try");
      // The next try begins near the crash and not at the beginning of the track: after a crash at
      // 200, a start from 140 to 260 is accepted.
      EXPECT_NEAR(BikeX(), crash, 60) << moment;
    }
    EXPECT_TRUE(pupil.Ride());
    player.WaitFor("MentorDialog/Continue");
    // The ride alone doesn't move the step on; the dialog is still waiting for its button.
    EXPECT_EQ(Step(), FTUEProgress::FirstRide);
  });
}

TEST_F(Journey, WhoSkipsTheTutorialWhileTimeStandsIsSoonInTheMenu) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::FirstRide}).Play([](Player& player) {
    ListenToKelune(player);
    Pupil(player).RideUntilTold("TUTORIAL_FINGER_FLY");
    player.WaitUntil(TimeStands, "the jump");
    player.Press("Skip/Safe/Button");
    player.WaitUntil(Player::AtHome, "the menu");
    // The skip came while the scale was 0, and a menu that inherited this would stand still.
    EXPECT_EQ(Time::scale, 1);
  });
}

// With the space bar for a finger.
TEST_F(Journey, TheTrickLessonEndsAtTheSeason) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::TricksFtue}).Play([](Player& player) {
    player.GoToTheStart();
    Pupil pupil(player, Touch::kSpaceBar);
    // Whoever falls while time is about to stand still tries again, too.
    pupil.RideUntilTold("TUTORIAL_FINGER_TRICK");
    // Time still runs here and the finger is still down; it is lifted only when the bike is gone.
    PlayerSession::Bike()->Kill(false);
    player.WaitUntil([] { return !PlayerSession::Bike(); }, "the next try");
    pupil.Hold(false);
    player.WaitUntil(Player::AtTheStart, "the next try");

    pupil.RideUntilTold("TUTORIAL_FINGER_TRICK");
    player.WaitUntil(TimeStands, "the jump");
    pupil.Hold(false);
    player.Wait(1);
    // Letting go doesn't free time in this lesson; the tap that follows is the other half.
    EXPECT_TRUE(TimeStands()) << "that is half of it";
    pupil.Tap();
    EXPECT_TRUE(PlayerSession::Bike()->TrickEngaged());
    EXPECT_TRUE(pupil.Ride());
    player.WaitUntil([] { return Step() == FTUEProgress::PersonalSeasonIntro; }, "the season");
    player.WaitUntil([] { return SceneLoader::IsMainMenuLoaded(); }, "the menu");
    // The step is checked on the server too, as the phone's own record could be ahead of it.
    EXPECT_EQ(player.RecordOnServer().FtueProgress(), FTUEProgress::PersonalSeasonIntro);
  });
}

TEST_F(Journey, TheScrubLessonLeadsToTheTrickLesson) {
  // The first session puts the record where the scrub lesson comes next, and the second one starts
  // the game from that record.
  Phone phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::RepTrackIntro});
  phone.Play([](Player& player) {
    player.Post("/api/reputationTrack/claim?playerReputation=0");
    player.Bot("add flag EnableScrubsAndTricksInFtue");  // as for whoever began while these lessons came next
    player.Post("/api/tutorial/ftue?stepCompleted=290");
  });
  phone.Play([](Player& player) {
    player.GoToTheStart();
    EXPECT_TRUE(Pupil(player).Ride());
    player.WaitFor("Panel/Stars/Tally", 20);
    player.Wait(3);
    EXPECT_EQ(player.TextOf("Stars/Tally/Score"), "6/6");
    EXPECT_EQ(player.TextOf("Stars/Tally/Kind"), "Scrubs");
    player.Back();
    // The step moves on once the tally has been put away, and the next track must then hold the
    // trick lesson.
    player.WaitUntil([] { return Step() == FTUEProgress::TricksFtue; }, "the next step");
    player.GoToTheStart();
    Pupil(player).RideUntilTold("TUTORIAL_FINGER_TRICK");
  });
}

TEST_F(Journey, ALessonOfTheMapCanBeRepeatedAndEndsOnTheMap) {
  Phone phone(server, Phone::Owner::Beginner);
  phone.Play([](Player& player) { player.Post("/api/gameFlags?condition=REP_TRACK_SCRUBUNLOCK"); });
  phone.Play([](Player& player) {
    player.GoToTheMap();
    player.Press("TUTORIAL_SCRUB/Lesson/Plate");
    player.Press("LessonPanel/Panel/Race");
    player.GoToTheStart();
    EXPECT_TRUE(Pupil(player).Ride());
    player.Press("LessonSummary/Overlay/Panel/Retry");
    // Gives the retry a moment to begin, so that the wait below isn't met by the ride that has
    // just ended.
    player.Wait(1);
    player.WaitUntil(Player::AtTheStart, "the next try, without a word");
    EXPECT_TRUE(Pupil(player).Ride());
    player.Press("LessonSummary/Overlay/Panel/Finish");
    player.Wait(1);
    player.WaitUntil(SceneLoader::IsMapSceneLoaded, "the map");
    player.Settle();
    EXPECT_TRUE(Flags::IsFlagEnabled(Flags::ScrubLessonComplete));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, KeluneExplainsTheRevsOnce) {
  Phone(server, Phone::Owner::Beginner, {.tutorialStep = FTUEProgress::PvpRacing}).Play([](Player& player) {
    // This state of the session marks the revving before the start; it must come after the
    // mentor's box has been put away.
    auto revs = [] { return GameSession::SessionState() == GameSession::State::StartMinigame; };
    player.Press("Race");
    player.GoToTheStart();
    player.WaitFor("Mentor/Box");
    player.Back();
    player.WaitUntil(revs, "revs");
    EXPECT_FALSE(Player::Exists("Mentor/Box"));
    EXPECT_TRUE(RpmGauge::Instance()->ShowTutorialTexts);
    EXPECT_TRUE(player.Ride());
    // The flag is off after one race, and that stands for "once": the test rides no second race.
    EXPECT_FALSE(Flags::IsFlagEnabled(Flags::StartMinigameTutorial));
  });
}

}  // namespace
}  // namespace journeys
