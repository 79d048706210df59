/*
 * Builds the ways that several groups of sights share: pressing buttons, opening pages of the
 * account, revealing a bike, crossing the finish line or loading the map. Some are plain functions
 * that drive a Player at once; others take arguments and return a function that does so later,
 * with its arguments copied into it.
 */
#include "tests/journeys/pictures/ways.h"

#include "game/data/bikes/bike_skins.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/player_session.h"
#include "tests/journeys/kit/accounts.h"

namespace journeys {

using namespace game;

Phone::Doing Pressing(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    for (const std::string& button : buttons) player.Press(button);
  };
}

// Step 3 and the name "login", for example, give "tutorial-3-login". The owner is a Beginner who
// starts at that step.
Sight At(int tutorialStep, const std::string& name, Phone::Doing way) {
  return {.name = "tutorial-" + std::to_string(tutorialStep) + "-" + name,
          .way = std::move(way),
          .owner = Phone::Owner::Beginner,
          .tutorialStep = tutorialStep};
}

Phone::Doing Reading(std::string link) {
  return [link](Player& player) {
    player.Press(link);
    player.Settle();
  };
}

Phone::Doing Revealing(const char* bike, const char* skin) {
  return [bike, skin](Player& player) {
    BikeUnlockView::Show(BikeData::Find(bike), BikeSkinData::Find(skin), {});
    player.WaitFor("BikeReveal/Content/Front/Safe/Collect");
    player.Wait(1);
  };
}

void SignInPage(Player& player) {
  OpenTheAccount(player, "New");
  OpenTheLoginPage(player);
}

void CreateAccountPage(Player& player) {
  SignInPage(player);
  player.Press("Content/create");
  player.WaitFor("Content/save");
}

void SignedIn(Player& player) {
  CreateAnAccount(player);
  player.Press("Bar/Settings");
  player.Press("Scroll/Account");
}

void ChooseABike(Player& player) {
  player.Press("Race");
  player.WaitFor("Ways/Start", 40);
  player.Settle();
  player.Wait(1);
}

void ToTheStart(Player& player) {
  player.Press("Race");
  player.GoToTheStart();
}

Phone::Doing Finishing(int place, bool rewards, Phone::Doing toTheStart) {
  return [=](Player& player) {
    toTheStart(player);
    player.Ride(SimulatedRider::kGood, 7);
    std::vector<float> times;
    // Ghosts at 40, 42 and 45 give 40, 42, 45 and an added 46. Place 1 crosses at 41.9, behind one
    // ghost; place 3 crosses at 45.9, behind all three. The added time makes last place possible,
    // and place runs from 0 to the number of ghosts. At least one ghost is needed, and neighbours
    // more than 0.1 apart.
    for (GhostPlayer* ghost : GhostsManager::GhostPlayers()) times.push_back(ghost->Score());
    std::ranges::sort(times);
    times.push_back(times.back() + 1);
    PlayerSession::Instance()->OnFinishLineCrossed(times[static_cast<size_t>(place)] - 0.1f);
    player.WaitFor("Results", 40);
    player.Settle();
    player.Wait(2);
    if (!rewards) return;
    player.Press("ToRewards");
    player.Wait(3);
  };
}

Phone::Doing OnTheMap(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    SceneLoader::LoadMap(LoadingSource::ReturnToMap);
    // Loaded alone isn't enough: the buttons are pressed once no scene is loading any more.
    player.WaitUntil([] { return SceneLoader::IsMapSceneLoaded() && !SceneLoader::SceneLoading(); },
                     "the map");
    player.Settle();
    Pressing(buttons)(player);
    player.Wait(1);
  };
}

}  // namespace journeys
