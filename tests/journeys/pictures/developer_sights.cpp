/*
 * Lists the pictures of the developer's tools: his page and its panels, the pause menu, the
 * instruments during a ride, the summary and the choice of opponents. OnHisPage and Pausing turn a
 * list of buttons into a step for a picture, while the other functions are such steps themselves.
 * All the sights are marked together at the end.
 */
#include "tests/journeys/pictures/sights.h"

namespace journeys {

namespace {

using namespace game;

// The buttons are pressed in order, and an empty list shows the page itself. The list is copied
// into the function, which runs later.
Phone::Doing OnHisPage(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    player.GoHome();
    player.Press("Content/Developer");
    for (const std::string& button : buttons) player.ScrollAndPress(button);
    player.Settle();
  };
}

void IntoTheRace(Player& player) {
  player.GoHome();
  player.Press("Race");
  player.GoToTheStart();
  player.Ride(Player::Habits(SimulatedRider::kGood), 8);
}

// Rides for a while first, so there is a race to pause; without buttons the picture is the pause
// menu.
Phone::Doing Pausing(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    IntoTheRace(player);
    player.Back();
    for (const std::string& button : buttons) player.Press(button);
  };
}

void WithInstruments(Player& player) {
  // Pausing just builds the step, so it is called at once with the player. Going back then leaves
  // the pause, and the ride continues with the instruments on.
  Pausing({"PauseButtons/OnClick_GameplaySettings", "Rules/ShowInstruments", "Rules/Back"})(player);
  player.Back();
  player.Ride(Player::Habits(SimulatedRider::kGood), 4);
}

void AfterARace(Player& player) {
  player.GoHome();
  player.Race(SimulatedRider::kPlain);
  player.Press("SummaryButton");
}

void ChoosingOpponents(Player& player) {
  player.GoHome();
  player.Press("Race");
  // Stops at the choice of bikes instead of going to the start, because the opponents are chosen
  // there.
  player.WaitFor("Ways/Start", 40);
  player.Settle();
  player.Press("CustomOpponents/Open");
  player.Type("Input/Field", "7, 8");
  player.Press("Input/Buttons/Race");
}

}  // namespace

std::vector<Sight> DeveloperSights() {
  std::vector<Sight> sights = {
      {"developer-menu", [](Player& player) { player.GoHome(); }},
      {"developer-page", OnHisPage({})},
      {"developer-log", OnHisPage({"OnClick_LoggerSettings"})},
      {"developer-logins", OnHisPage({"OnClick_LoginPanels"})},
      {"developer-portraits", OnHisPage({"OnClick_Portraits"})},
      {"developer-tutorial", OnHisPage({"OnClick_OpenFTUEMenu"})},
      {"developer-tracks", OnHisPage({"OnClick_TrackSelect"})},
      {"developer-opponents", ChoosingOpponents},
      {"developer-pause", Pausing({})},
      {"developer-bike", Pausing({"PauseButtons/OnClick_GameplaySettings"})},
      {"developer-ride", WithInstruments},
      {"developer-summary", AfterARace},
  };
  // Marked in one place, so a sight added to the list cannot miss it.
  for (Sight& sight : sights) sight.developer = true;
  return sights;
}

}  // namespace journeys
