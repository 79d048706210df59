/*
 * Lists the sights of the tutorial, pairing a tutorial step with a way, a function that drives a
 * Player from where that step begins to the moment of interest. The helpers build such ways: some
 * skip the film and open a screen directly, others ride as a Pupil until a hint shows, or play on
 * as a Newcomer until a control is highlighted. Nothing is driven while the list is built; the
 * ways run later, when somebody calls them with a Player. TutorialSights() is the one entry, and
 * the rest stays private to the file.
 */
#include "engine/input/screen.h"
#include "game/backend/player_data_service.h"
#include "game/data/races/race_event.h"
#include "game/dialogue/mentor_dialog.h"
#include "game/dialogue/tutorial_button.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/race_setup.h"
#include "game/ui/video/video_manager.h"
#include "tests/journeys/kit/newcomer.h"
#include "tests/journeys/kit/pupil.h"
#include "tests/journeys/pictures/sights.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

// Comes first in the ways that start on the track with a film before them. It waits for the track,
// lets things settle, and then waits until the film is no longer buffering, because until then its
// state doesn't tell whether it will play.
void SkipTheFilm(Player& player) {
  using State = VideoManager::State;
  player.WaitUntil(GameSessionSetup::GameplayReady, "the track");
  player.Settle();
  player.WaitUntil([] { return VideoManager::VideoState() != State::Buffering; }, "the film");
  // On the track itself Back leads to the pause menu, as the first sight below uses it. It must
  // therefore not be pressed when no film is playing.
  if (VideoManager::VideoState() != State::Playing) return;
  player.Wait(1);  // for the loading screen to be gone
  player.Back();
}

// A screen that a step opens over the track.
Phone::Doing OverTheTrack(std::function<void()> open, std::vector<std::string> buttons) {
  // The captures are copies, since the way is kept in a Sight and runs long after this function
  // has returned. The two seconds after opening and after each button let the screen finish moving
  // before the next press or the end.
  return [open, buttons](Player& player) {
    SkipTheFilm(player);
    TutorialRoot::Instance()->ForceHide();  // whoever has something to say first
    open();
    player.Wait(2);
    for (const std::string& button : buttons) {
      player.Press(button);
      player.Wait(2);
    }
  };
}

// In a lesson, when the finger shows those words.
Phone::Doing Told(std::string key, float seconds = 1) {
  // The mentor may speak several times before the start, in a dialog or in a box, so both are
  // looked for every half second until the player is at the start. A tap in the middle of the
  // screen moves the box on. Only then does the pupil ride, until the hint with this key is shown.
  return [=](Player& player) {
    while (!Player::AtTheStart()) {
      if (MentorDialog::Visible()) player.Press("ContinueRow/Continue");
      if (Player::Exists("Mentor/Box")) player.Tap(Screen::Size() * 0.5f);
      player.Wait(0.5f);
    }
    Pupil(player).RideUntilTold(key);
    player.Wait(seconds);
  };
}

// The ride goes to its end here, unlike in Told(), because the tally of stars appears after it.
// The last three seconds leave time for the stars to be counted up.
void Stars(Player& player) {
  player.GoToTheStart();
  Pupil(player).Ride();
  player.WaitFor("Panel/Stars/Tally", 20);
  player.Wait(3);
}

void MeetKelune(Player& player) {
  SkipTheFilm(player);
  player.WaitFor("Mentor/Box", 60);
  player.Wait(1);
}

// Jumps to the ladder race without the menu. The tutorial step and the race event are set before
// the scene loads, and the event names the same track as the load.
void FirstLadderRace() {
  PlayerDataService::SendSetFtueStep(FTUEProgress::PvpIntroEnd);
  RaceEvent::CreateNewRaceEvent("TRACK_DESERT_LOW_1", GameMode::PvpLadder, 3, false, "");
  SceneLoader::LoadGameplay("TRACK_DESERT_LOW_1");
}

// Before a race on the ladder.
void Revs(Player& player) {
  FirstLadderRace();
  MeetKelune(player);
}

// Given to Finishing() in place of its default ToTheStart(), which would press a button of the
// menu to get into a race.
void ToTheFirstLadderRace(Player& player) {
  FirstLadderRace();
  player.GoToTheStart();
}

// Where the first ride has ended.
Phone::Doing FirstBike(std::vector<std::string> buttons) {
  // With {"FirstBike/Front/Safe/Lower", "Ways/Confirm"}, for instance, the screen opens, the lower
  // bike is chosen and then confirmed, with a pause after each press. An empty list shows the
  // screen as it opens.
  return OverTheTrack([] { TutorialRoot::Instance()->ShowBikeSelectionScreen(); }, std::move(buttons));
}

// Where the first race has.
Phone::Doing Rider(std::vector<std::string> buttons) {
  return OverTheTrack([] { TutorialRoot::Instance()->ShowCharacterSelectionScreen({}); }, std::move(buttons));
}

// A newcomer's way to the moment in which that control is pointed at.
Phone::Doing PointingAt(std::string button) {
  return [button](Player& player) {
    // The button may not exist yet while the newcomer is still on his way, so a null result counts
    // as not highlighted and he plays on.
    auto highlighted = [&button] {
      const TutorialButton* found = TutorialButton::FindButton(button);
      return found && found->IsHighlighted();
    };
    Newcomer(player).PlayUntil(highlighted, button);
    player.Wait(1);
  };
}

// Where scrubs and tricks come later, the ladder follows at once.
void ReputationReminder(Player& player) {
  // The flag is turned off before the newcomer starts to play, so that his whole way runs without
  // those lessons.
  Flags::SetLocalFlag(Flags::EnableScrubsAndTricksInFtue, false);
  PointingAt("MENU_REP_TRACK_NO_BUTTON")(player);
}

}  // namespace

// An entry without a way of its own shows what the step itself brings up, as At() then presses
// nothing. The step's number becomes part of the name, so a short name may return under another
// step but not under the same one.
std::vector<Sight> TutorialSights() {
  return {
      At(FTUEProgress::FirstRide, "account-from-the-pause",
         [](Player& player) {
           SkipTheFilm(player);
           ListenToKelune(player);
           player.Ride(SimulatedRider::kPlain, 2);
           player.Back();
           player.Press("PauseMenu/SignIn");
         }),
      At(FTUEProgress::InitialLogin, "login"),
      At(FTUEProgress::InitialLogin, "login-page", Pressing({"Choice/Returning"})),
      At(FTUEProgress::FirstRide, "bikes", FirstBike({})),
      At(FTUEProgress::FirstRide, "bikes-upper", FirstBike({"FirstBike/Front/Safe/Upper"})),
      At(FTUEProgress::FirstRide, "bikes-lower", FirstBike({"FirstBike/Front/Safe/Lower"})),
      At(FTUEProgress::FirstRide, "my-bike", FirstBike({"FirstBike/Front/Safe/Lower", "Ways/Confirm"})),
      At(FTUEProgress::FirstRide, "kelune", MeetKelune),
      At(FTUEProgress::FirstRide, "start", Told("INGAME_MESSAGE_TAP_TO_START")),
      At(FTUEProgress::FirstRide, "fly", Told("TUTORIAL_FINGER_FLY")),
      At(FTUEProgress::FirstRide, "land", Told("TUTORIAL_FINGER_LAND")),
      At(FTUEProgress::FirstRide, "red", Told("TUTORIAL_FINGER_RED")),
      At(FTUEProgress::FirstRide, "boost", Told("TUTORIAL_FINGER_BOOST")),
      At(FTUEProgress::Scrub, "scrub", Told("TUTORIAL_FINGER_SCRUB")),
      At(FTUEProgress::Scrub, "stars", Stars),
      At(FTUEProgress::TricksFtue, "trick", Told("TUTORIAL_FINGER_TRICK")),
      At(FTUEProgress::Race1, "duel"),
      At(FTUEProgress::Race1, "rider", Rider({})),
      At(FTUEProgress::Race1, "rider-outfit", Rider({"Riders/Choices/Female"})),
      At(FTUEProgress::Race1, "rider-name", Rider({"Riders/Choices/Male", "Outfit/Panel/Ways/Done"})),
      At(FTUEProgress::Race2, "better-bike"),
      At(FTUEProgress::BikeUpgrade1, "garage-button"),
      At(FTUEProgress::Race3, "rematch"),
      At(FTUEProgress::PvpIntroStart, "ladder"),
      At(FTUEProgress::PvpIntroEnd, "revs", Revs),
      At(FTUEProgress::PvpIntroEnd, "rewards", Finishing(1, true, ToTheFirstLadderRace)),
      At(FTUEProgress::RepTrackIntro, "reputation-button"),
      At(FTUEProgress::RepTrackIntro, "helmet", PointingAt("ULTIMATE_REWARD")),
      At(FTUEProgress::RepTrackIntro, "present", PointingAt("REP_TUTORIAL_BUTTON_0")),
      At(FTUEProgress::RepTrackIntro, "reminder", ReputationReminder),
      At(FTUEProgress::PersonalSeasonIntro, "season"),
      At(FTUEProgress::PersonalSeasonIntro, "season-rewards", PointingAt("PERSONAL_SEASON_REWARDS_TAB")),
      At(FTUEProgress::TeamsIntroForced, "teams"),
      At(FTUEProgress::Store, "store"),
  };
}

}  // namespace journeys
