/*
 * Builds the sights around a race: the map, choosing a bike, the countdown, the ride, the finish,
 * results and rewards. RaceSights pairs a name with a function that brings the phone into the
 * wanted state. Where a way needs arguments, a small factory returns a lambda that keeps its own
 * copies, since it runs only after the list has been built. Many ways start from shared steps such
 * as OnTheMap, ToTheStart and Finishing, then press buttons, write into the player's record or
 * call the game directly. State is written before the page that shows it is opened, or is followed
 * by a refresh.
 */
#include "tests/journeys/pictures/sights.h"

#include "game/foundation/developer_mode.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/live/live_race_popups.h"
#include "game/live/photon_manager.h"
#include "game/live/pvp_manager.h"
#include "game/menus/map/story_missions_list.h"
#include "game/race/feedback/feedback_root.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/ui/popups/popup_host.h"
#include "tests/journeys/pictures/ways.h"
#include "tests/riding_finger.h"

namespace journeys {

using namespace game;

namespace {

// Before a duel, when whoever waits there has said his line. The race may lend a bike.
Phone::Doing ChoosingABikeForADuel(std::string lent) {
  // The order counts: the scene's name is read from RaceEvent::Current(), so the event has to
  // exist before LoadGameplay. An empty name means that no bike is lent and the override is left
  // alone.
  return [lent](Player& player) {
    RaceEvent::CreateNewRaceEvent(*Player::Record().GetCurrentMission(), false);
    if (!lent.empty()) RaceEvent::SetOverrideBike(lent);
    SceneLoader::LoadGameplay(RaceEvent::Current()->Level->scene);
    player.WaitFor("ContinueRow/Continue", 40);
    // Pressed again for as long as the button is there, so the number of lines he says doesn't
    // matter. The second between presses gives the next line time to come up.
    while (player.Exists("ContinueRow/Continue")) {
      player.Press("ContinueRow/Continue");
      player.Wait(1);
    }
  };
}

// With a finger on the throttle, so many seconds into the countdown; the picture comes a second later.
Phone::Doing Revving(float seconds) {
  // With 0 the picture falls about one second after the throttle goes down, with 2.95 about 3.95
  // seconds after it.
  return [seconds](Player& player) {
    ToTheStart(player);
    RidingFinger().Hold(true);
    player.Wait(seconds);
  };
}

// Its paint job brings more cash.
void ToTheStartInGlacier(Player& player) {
  // Bought by a request and not through the shop, so the game is reloaded to learn of the new skin
  // before it goes to the start. RaceSights hands this function to Finishing in place of a plain
  // start.
  player.Post("/api/bikes/skins/purchase?purchaseMode=Currency&skinId=BIKE_TIER_1_KTM_125XC_GLACIER");
  player.Reload();
  ToTheStart(player);
}

void IntoTheRace(Player& player) {
  ToTheStart(player);
  player.Ride(SimulatedRider::kGood, 8);
}

void WinByATenth(Player& player) {
  IntoTheRace(player);
  // Stays at 1000 if there are no ghosts, and the rider then finishes with 999.9.
  float best = 1000;
  for (GhostPlayer* ghost : GhostsManager::GhostPlayers()) best = std::min(best, ghost->Score());
  // A lower score is better here. With ghosts at 41.2 and 39.8 the rider is given 39.7. The finish
  // is reported to the session directly, so the margin doesn't depend on how the simulated rider
  // did.
  PlayerSession::Instance()->OnFinishLineCrossed(best - 0.1f);
}

void Praise(Player& player) {
  IntoTheRace(player);
  // The message is put up by hand in the middle of a ride, so no perfect landing is needed. At a
  // time scale of 0.3, three seconds of game time last ten real ones.
  FeedbackRoot::ShowLargeMessage(true, LocalizationHelper::Find("INGAME_MESSAGE_PERFECT"),
                                 LocalizationHelper::Find("INGAME_MESSAGE_LANDING"), 3);
  Time::scale = 0.3f;  // so that it still stands when the picture is taken
}

void Pause(Player& player) {
  IntoTheRace(player);
  player.Back();
}

void OfferAVideo(Player& player) {
  // Finishing returns a function, which is run at once. The button for doubling is then switched
  // on by hand, so that the picture doesn't hang on whether a video is on offer at the moment.
  Finishing(0, true)(player);
  player.Get("Pages/RewardsPage").Descendant("Double")->SetActive(true);
  player.Wait(0.5f);
}

// To the results of a lost duel of the story, and into the workshop after it.
Phone::Doing LosingADuel(std::vector<std::string> buttons) {
  // The buttons decide how far the story goes: one press ends at the results, while going on to
  // the rewards and answering No or Yes gives the other two endings.
  return [buttons](Player& player) {
    RaceEvent::CreateNewRaceEvent(*Player::Record().GetCurrentMission(), false);
    SceneLoader::LoadGameplay(RaceEvent::Current()->Level->scene);
    player.GoToTheStart();
    player.Ride(SimulatedRider::kGood, 7);
    // The ride is cut short and the finish reported as 100. As lower scores win, this loses to an
    // opponent who stays below 100.
    PlayerSession::Instance()->OnFinishLineCrossed(100);
    player.WaitFor("Results", 40);
    player.Settle();
    player.Wait(6);
    // The pause after a press lets the next page or dialogue arrive before its button is looked
    // for.
    for (const std::string& button : buttons) {
      player.Press(button, 10);
      player.Wait(6);
    }
  };
}

// As if he had ridden so far.
Phone::Doing OnTheMapAt(std::string mission, std::string lastCompleted, std::vector<std::string> buttons) {
  return [=](Player& player) {
    // Both tracks get the same pair of missions, so one helper serves sights of the story and of
    // the storyline. The pointers lead into the record itself, and it is changed before OnTheMap
    // opens the map that shows it.
    for (StoryProgress* progress : {&Player::Record().story, &Player::Record().storyline}) {
      progress->currentMission = mission;
      progress->lastCompletedMission = lastCompleted;
    }
    OnTheMap(buttons)(player);
  };
}

// The storyline wants a better bike than his.
void AskForABike(Player& player) {
  // With no bikes at all, none can meet what the mission asks for. This has to happen before the
  // map is opened.
  Player::Record().bikes = {};
  OnTheMapAt("TOUR_2_1", "TOUR_1_REWARD", {"Places/STORYLINE/Storyline/Plate"})(player);
}

void FinishAnAct(Player& player) {
  OnTheMap({"Places/STORYLINE/Storyline/Plate"})(player);
  // Chosen before the popup is shown, so that the animation is already set when the celebration
  // starts.
  Player::Record().victoryAnimationTrack.selectedAnimation = "FIST_PUMP";
  Scenes::FindComponent<StoryActCompletedCelebrationPopup>(true)->Show(0);
  player.Wait(2);
}

void SearchForAnOpponent(Player& player) {
  DeveloperMode::on = true;
  PhotonManager::Instance()->Initialize();
  // Joining a room depends on answers from Photon, which take real time. The way ends only when
  // the player is in a room, so this sight needs a working connection.
  player.LiveInRealTime();
  PvpManager::Instance()->Play();
  player.WaitUntil([] { return PhotonManager::Instance()->IsPlayerInRoom(); }, "a room");
}

}  // namespace

// The entries keep the default owner, a seasoned one, and differ only in their way. Functions,
// lambdas and the results of factories can stand side by side because they all convert to
// Phone::Doing.
std::vector<Sight> RaceSights() {
  return {
      {"map", OnTheMap({})},
      {"map-story", OnTheMap({"Story/Plate"})},
      {"map-last-act", OnTheMapAt("SUMMIT_1", "OUTSKIRTS_REWARD", {})},
      {"map-storyline", OnTheMap({"Places/STORYLINE/Storyline/Plate"})},
      {"map-box", OnTheMapAt("DESERT_REWARD", "DESERT_5", {"Story/Plate"})},
      {"map-storyline-box", OnTheMapAt("TOUR_1_REWARD", "TOUR_1_2", {"Places/STORYLINE/Storyline/Plate"})},
      {"map-all-won", OnTheMapAt("TOUR_2_REWARD", "TOUR_2_REWARD", {"Places/STORYLINE/Storyline/Plate"})},
      {"map-needs-bike", AskForABike},
      {"map-act-done", FinishAnAct},
      {"map-tech-points",
       [](Player& player) {
         // The points are added while the map is already open. The record is written directly, so
         // Refresh is needed to make the page take notice.
         OnTheMap({})(player);
         Player::Record().AdjustTechPoints("KTM_1", 45);
         UIObservables::Refresh();
         player.Wait(1);
       }},
      {"selection", ChooseABike},
      {"selection-paint",
       [](Player& player) {
         ChooseABike(player);
         player.Press("Foot/Upgrade");
         Revealing("BIKE_TIER_1_KTM_125XC", "BIKE_TIER_1_KTM_125XC_GLACIER")(player);
       }},
      {"selection-duel", ChoosingABikeForADuel("")},
      {"selection-lent", ChoosingABikeForADuel("BIKE_TIER_2_HALBREK_150")},
      {"start", ToTheStart},
      {"countdown", Revving(0)},
      {"go", Revving(2.95f)},
      {"race", IntoTheRace},
      {"live-search", SearchForAnOpponent},
      {"live-waiting",
       [](Player& player) {
         // The view is laid over an ordinary start, so nobody has to be waited for.
         ToTheStart(player);
         PopupHost::Show<WaitingForPlayersView>();
       }},
      {"praise", Praise},
      {"pause", Pause},
      {"goal",
       [](Player& player) {
         ToTheStart(player);
         player.Ride(SimulatedRider::kGood);
       }},
      {"goal-close", WinByATenth},
      {"results", Finishing(0, false)},
      {"results-last", Finishing(3, false)},
      {"results-progress",
       [](Player& player) {
         // Only one second passes after the results appear, to catch them while they still move.
         // LosingADuel settles and waits six seconds more.
         ToTheStart(player);
         player.Ride(SimulatedRider::kGood);
         player.WaitFor("Results", 40);
         player.Wait(1);
       }},
      {"results-card",
       [](Player& player) {
         Finishing(0, false)(player);
         player.Press("Rows/Row2");
         player.Wait(1);
       }},
      {"rewards", Finishing(1, true, ToTheStartInGlacier)},
      {"rewards-team",
       [](Player& player) {
         // The team is founded before the race, so that it exists when the rewards are given out.
         player.Post("/api/team/create",
                     R"({"teamName":"Mudlarks","description":"","teamIcon":{"id":"FLAG"}})");
         Finishing(1, true)(player);
       }},
      {"rewards-video", OfferAVideo},
      {"duel-lost", LosingADuel({"MentorDialog/Continue"})},
      {"duel-nothing", LosingADuel({"MentorDialog/Continue", "ToRewards", "MentorDialog/No"})},
      {"duel-workshop", LosingADuel({"MentorDialog/Continue", "ToRewards", "MentorDialog/Yes"})},
  };
}

}  // namespace journeys
