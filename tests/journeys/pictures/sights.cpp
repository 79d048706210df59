#include "tests/journeys/pictures/sights.h"

#include "game/backend/network_client.h"
#include "game/data/fuel.h"
#include "game/foundation/localization_helper.h"
#include "game/ui/fullscreen_busy_indicator.h"
#include "game/ui/loading_screen.h"

namespace journeys {

using namespace game;

namespace {

Phone::Doing Pressing(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    for (const std::string& button : buttons) player.Press(button);
  };
}

void ToTheStart(Player& player) {
  player.Press("Next/Race");
  player.WaitUntil(Player::AtTheStart, "the start");
}

void IntoTheRace(Player& player) {
  ToTheStart(player);
  player.Ride(SimulatedRider::kGood, 8);
}

void Pause(Player& player) {
  IntoTheRace(player);
  player.Back();
}

void RaceOnAnEmptyTank(Player& player) {
  while (Fuel::ConsumeFuel()) continue;
  player.Press("Next/Race");
}

void LoseTheConnection(Player&) {
  NetworkClient::Instance()->ErrorHandler()->HandleNetworkError(
      10000, LocalizationHelper::Find("NETWORK_ERROR_NO_INTERNET"), RequestEntry());
}

}  // namespace

std::vector<Sight> AllSights() {
  return {
      {"first-start", Pressing({}), Phone::Owner::New},
      {"menu", Pressing({})},
      {"leave", [](Player& player) { player.Back(); }},
      {"reputation", Pressing({"Safe/Reputation"})},
      {"workshop", Pressing({"Next/Garage"})},
      {"gear", Pressing({"Next/Rider"})},
      {"settings", Pressing({"Bar/Settings"})},
      {"help", Pressing({"Bar/Settings", "Scroll/Help"})},
      {"languages", Pressing({"Bar/Settings", "Scroll/Language"})},
      {"fuel", RaceOnAnEmptyTank},
      {"start", ToTheStart},
      {"race", IntoTheRace},
      {"pause", Pause},
      {"results", [](Player& player) { player.Race(); }},
      {"loading", [](Player&) { LoadingScreen::Instance()->Show(LoadingSource::LoadTrack, false); }},
      {"busy", [](Player&) { FullscreenBusyIndicator::Enabled(true); }},
      {"error", LoseTheConnection},
  };
}

}  // namespace journeys
