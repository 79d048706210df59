/*
 * Plays journeys on phones with the developer option, and one without it to see that the tools are
 * absent there. Some tests work on the debug page in the menu, others use the extra buttons in a
 * race's pause menu to win or to change the bike. The helpers that open the page or start a race
 * go home first, so a test can call them again wherever the last button has led.
 */
#include <set>

#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/reach.h"
#include "engine/ui/slider.h"
#include "game/devtools/race/debug_race_summary_view.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/time_utils.h"
#include "game/live/live_race_popups.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/results/session_score.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/network_error_popup.h"
#include "game/ui/popups/popup_host.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

Phone::Options Developer() {
  Phone::Options options;
  options.developer = true;
  return options;
}

// Goes back every half second for as long as a rank-up page shows, so several in a row are put
// away as well.
void OpenThePage(Player& player) {
  for (; Player::Exists("RankUp/Content"); player.Wait(0.5f)) player.Back();  // past the new league
  player.GoHome();
  player.Press("Content/Developer");
  player.Settle();
}

// Collects the names from the page itself, so a button added there is pressed by the test below
// without being listed anywhere.
std::vector<std::string> ButtonsOfThePage() {
  std::vector<std::string> buttons;
  for (const Button* button : Player::Get("DebugSettings/Content/Safe/Scroll").FindAllInChildren<Button>())
    buttons.push_back(button->object().name);
  return buttons;
}

// Rides only a part of the track, so the race is still running on return and can be paused or won
// by a button.
void IntoTheRace(Player& player) {
  player.GoHome();
  player.Press("Race");
  player.GoToTheStart();
  player.Ride(SimulatedRider::kPlain, 5);
}

}  // namespace

TEST_F(Journey, ADeveloperPressesEveryButton) {
  Phone phone(server, Phone::Owner::Seasoned, Developer());
  phone.Play([](Player& player) {
    // The two buttons whose purpose is an error. If any other brings up the error popup, or one of
    // these doesn't, the check in the loop fails.
    const std::set<std::string> mustFail = {"OnClick_NetworkError", "OnClick_ThrowException"};
    OpenThePage(player);
    const int64_t cash = Cash();
    // Names are kept instead of pointers, because the page is opened anew for each button.
    const std::vector<std::string> buttons = ButtonsOfThePage();
    // Without this a page with no buttons would pass, since the loop would have nothing to do.
    EXPECT_GT(buttons.size(), 25u);
    for (const std::string& button : buttons) {
      if (button == "OnClick_ForceCrash") continue;
      SCOPED_TRACE(button);
      OpenThePage(player);
      player.ScrollAndPress("DebugSettings/Content/" + button);
      player.Settle();
      player.Wait(1);
      EXPECT_EQ(NetworkErrorPopup::Visible(), mustFail.contains(button));
      // Checked for each button, so the popup has to open for this one and stay away for all the
      // others.
      EXPECT_EQ(PopupHost::IsOpen<MatchmakingPopup>(), button == "OnClick_PlayPvp");
      if (NetworkErrorPopup::Visible()) player.Press("NetworkError/Reload");
      player.Settle();
    }
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    // At least one of the buttons has to have paid out, and the line above wants the server to
    // agree with the result.
    EXPECT_GT(Cash(), cash);
  });
}

TEST_F(Journey, ADoubleTapBeginsTheSearchForALiveRaceAndDoesNotCancelIt) {
  Phone phone(server, Phone::Owner::Seasoned, Developer());
  phone.Play([](Player& player) {
    OpenThePage(player);
    player.ScrollAndPress("DebugSettings/Content/OnClick_PlayPvp");
    player.Wait(0.25f);  // the popup has sprung up
    // Taps the place of the button directly, a quarter of a second after the first press, as the
    // second half of a double tap would. This tap must be ignored, while the press a second later
    // has to cancel the search.
    player.Tap(*Reach::PlaceOf(player.Get("Matchmaking/Cancel")));
    player.Wait(1);
    EXPECT_TRUE(PopupHost::IsOpen<MatchmakingPopup>());
    player.Press("Matchmaking/Cancel");
    player.Wait(1);
    EXPECT_FALSE(PopupHost::IsOpen<MatchmakingPopup>());
  });
}

TEST_F(Journey, ADeveloperSeesWhatHeIsGiven) {
  Phone phone(server, Phone::Owner::Seasoned, Developer());
  phone.Play([](Player& player) {
    OpenThePage(player);
    // Taken as a plain number before the press, since the record changes with it: 200 points
    // before have to read "1200" afterwards.
    const int points = Player::Record().techTrees["KTM_1"].techPoints;
    player.Press("OnCheatPointsButtonClicked");
    player.Settle();
    player.Wait(5);  // until all of them have flown in
    EXPECT_EQ(Player::TextOf("DebugSettings/TechPoints/Ridgeline/Amount"), std::to_string(points + 1000));

    player.ScrollAndPress("OnClick_ShowRankUpPopup");
    player.Wait(1);
    EXPECT_TRUE(Player::Exists("RankUp/Content"));
    EXPECT_FALSE(Player::Exists("DebugSettings/Content")) << "it would hide the trophy";
  });
}

TEST_F(Journey, APlayerFindsNoToolsOfDevelopers) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    // Asked once in the menu and once in the paused race, because each place has tools of its own
    // that could show up.
    auto none = [] {
      return Scenes::FindComponents<DebugRaceSummaryView>(true).empty() &&
             !PagesStack::Find("DEBUG_SETTINGS") && !Player::Exists("Developer/OnClick_Reset") &&
             !Player::Exists("CustomOpponents");
    };
    player.GoHome();
    EXPECT_FALSE(Player::Exists("Content/Developer"));
    player.Press("Bar/Settings");
    EXPECT_FALSE(Player::Exists("Scroll/Developer"));
    EXPECT_TRUE(none());
    IntoTheRace(player);
    player.Back();
    EXPECT_TRUE(Player::Exists("PauseMenu/Overlay"));
    EXPECT_TRUE(none());
    EXPECT_EQ(PlayerSession::Bike()->raceSummary, nullptr);
  });
}

TEST_F(Journey, SlidersChangeTheBikeThatIsRidden) {
  Phone phone(server, Phone::Owner::Seasoned, Developer());
  phone.Play([](Player& player) {
    IntoTheRace(player);
    const float before = PlayerSession::Bike()->maxSpeed;
    // Opens the rules from the pause menu, moves the slider, presses the switch if asked to, and
    // returns to the pause menu. The two steps at the end let the change reach the bike before it
    // is measured.
    auto visit = [&player](float topSpeed, bool pressSwitch) {
      player.Press("PauseButtons/OnClick_GameplaySettings");
      Player::Get<Slider>("Rules/TopSpeed").Set(topSpeed);
      if (pressSwitch) player.Press("Rules/UseStats");
      player.Press("Rules/Back");
      player.Step(2);
    };
    player.Back();
    // This visit turns the switch on and leaves the bike as it is. The next one leaves the switch
    // alone, and its slider value has to show: the setting reads 11 and the bike is more than 5
    // slower than before.
    visit(0.02f, true);
    EXPECT_EQ(PlayerSession::Bike()->maxSpeed, before) << "the switch counts from the next visit on";
    visit(0.0106f, false);
    EXPECT_LT(PlayerSession::Bike()->maxSpeed, before - 5);
    EXPECT_EQ(Settings::DebugStat_TopSpeed(), 11);
    player.Back();
    EXPECT_FALSE(player.Ride(SimulatedRider::kPlain, 3)) << "the ride goes on";
  });
}

TEST_F(Journey, ARaceIsSummedUpAndAnotherWonWithoutRiding) {
  Phone phone(server, Phone::Owner::Seasoned, Developer());
  phone.Play([](Player& player) {
    player.GoHome();
    player.Race();
    player.Press("SummaryButton");
    player.Step(2);
    const DebugRaceSummary& race = *DebugRaceSummary::Instance();
    const float seconds = SessionScore::GetPlayerFinishTime();
    // Counts fifty frames to a second: a race of 60 seconds should have about 3000 of them, and a
    // tenth of a second allows for five more or less.
    EXPECT_NEAR(static_cast<float>(race.FrameCount()) / 50, seconds, 0.1f);
    EXPECT_GT(race.GetAverageSpeed(), 30);
    EXPECT_EQ(Player::Get<CanvasGroup>("RacePanels/Panels/Summary").alpha, 1);
    EXPECT_NE(Player::TextOf("Summary/Panel/RaceTime").find(TimeUtils::GetFormattedSmallTime(seconds)),
              std::string::npos);
    player.Press("Summary/Panel/Close");

    IntoTheRace(player);
    player.Back();
    player.Press("PauseButtons/OnClick_Win");
    player.Settle();
    // The index counts from zero, so 0 is the first place. The player has covered only the
    // beginning of the track when he wins.
    EXPECT_EQ(SessionScore::GetPlayerPositionIndex(), 0);
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ADeveloperWinsDuringTheCountdownAndInALesson) {
  Phone phone(server, Phone::Owner::Seasoned, Developer());
  // The flag is posted in a session of its own, so it is on the server before the session that
  // needs the lesson begins.
  phone.Play([](Player& player) { player.Post("/api/gameFlags?condition=REP_TRACK_SCRUBUNLOCK"); });
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Race");
    player.GoToTheStart();
    player.Tap(Screen::Size() * 0.4f);
    player.Wait(1.5f);
    // Makes sure that the win really falls into the countdown; otherwise the checks below would
    // say nothing about it.
    ASSERT_TRUE(Player::Exists("Countdown/Words"));
    player.Back();
    player.Press("PauseButtons/OnClick_Win");
    player.Settle();
    for (const char* part : {"RevGauge/Dial", "Countdown/Words"}) EXPECT_FALSE(Player::Exists(part)) << part;
    // Long enough for the interrupted countdown to have run out, had it gone on behind the
    // results.
    player.Wait(5);
    EXPECT_EQ(GameSession::SessionState(), GameSession::State::RaceFinished) << "nobody starts any more";

    player.GoToTheMap();
    player.Press("TUTORIAL_SCRUB/Lesson/Plate");
    player.Press("LessonPanel/Panel/Race");
    player.GoToTheStart();
    player.Ride(SimulatedRider::kPlain, 2);
    player.Back();
    player.Press("PauseButtons/OnClick_Win");
    player.Wait(3);
    // After winning in the lesson the screen must not stay covered.
    EXPECT_FALSE(FullScreenFader::Covers());
  });
}

// The phone starts at the step PvpRacing, and the win by button alone has to carry the progress on
// to PvpIntroEnd.
TEST_F(Journey, ARaceThatADeveloperWinsCountsForTheTutorial) {
  Phone::Options options = Developer();
  options.tutorialStep = FTUEProgress::PvpRacing;
  Phone phone(server, Phone::Owner::Beginner, options);
  phone.Play([](Player& player) {
    player.GoHome();
    player.Press("Race");
    player.GoToTheStart();
    player.Press("PauseButton");
    player.Press("PauseButtons/OnClick_Win");
    player.Settle();
    EXPECT_EQ(Player::Record().FtueProgress(), FTUEProgress::PvpIntroEnd);
  });
}

}  // namespace journeys
