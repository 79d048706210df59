#include "game/dialogue/tutorial_root.h"
#include "game/race/race_setup.h"
#include "tests/journeys/pictures/sights.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

Sight At(int step, std::string name, Phone::Doing way = Pressing({})) {
  return {"tutorial-" + std::to_string(step) + "-" + std::move(name), std::move(way), Phone::Owner::Beginner,
          false, step};
}

// The choice of the first bike, where the first ride has ended.
Phone::Doing FirstBike(std::vector<std::string> buttons) {
  return [buttons](Player& player) {
    player.WaitUntil(GameSessionSetup::GameplayReady, "the track");
    player.Settle();
    TutorialRoot::Instance()->ShowBikeSelectionScreen();
    player.Wait(2);
    for (const std::string& button : buttons) {
      player.Press(button);
      player.Wait(2);
    }
  };
}

}  // namespace

std::vector<Sight> TutorialSights() {
  return {
      At(FTUEProgress::InitialLogin, "login"),
      At(FTUEProgress::InitialLogin, "login-page", Pressing({"Choice/Returning"})),
      At(FTUEProgress::FirstRide, "bikes", FirstBike({})),
      At(FTUEProgress::FirstRide, "bikes-upper", FirstBike({"FirstBike/Front/Safe/Upper"})),
      At(FTUEProgress::FirstRide, "bikes-lower", FirstBike({"FirstBike/Front/Safe/Lower"})),
      At(FTUEProgress::FirstRide, "my-bike", FirstBike({"FirstBike/Front/Safe/Lower", "Ways/Confirm"})),
      At(FTUEProgress::Race1, "duel"),
      At(FTUEProgress::BikeUpgrade1, "garage-button"),
      At(FTUEProgress::Race3, "rematch"),
      At(FTUEProgress::PvpIntroStart, "ladder"),
      At(FTUEProgress::RepTrackIntro, "reputation-button"),
      At(FTUEProgress::PersonalSeasonIntro, "season"),
      At(FTUEProgress::TeamsIntroForced, "teams"),
      At(FTUEProgress::Store, "store"),
  };
}

}  // namespace journeys
