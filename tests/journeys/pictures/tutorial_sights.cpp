#include "tests/journeys/pictures/sights.h"
#include "tests/journeys/pictures/ways.h"

namespace journeys {

using namespace game;

namespace {

Sight At(int step, std::string name, Phone::Doing way = Pressing({})) {
  return {"tutorial-" + std::to_string(step) + "-" + std::move(name), std::move(way), Phone::Owner::Beginner,
          false, step};
}

}  // namespace

std::vector<Sight> TutorialSights() {
  return {
      At(FTUEProgress::InitialLogin, "login"),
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
