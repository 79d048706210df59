/*
 * Fills the panel of one tutorial lesson with the texts that MapBadgeTutorial has for its id, and
 * starts that lesson from the button.
 */
#include "game/menus/map/map_race_info_tutorial.h"

#include "game/menus/map/map_badge_tutorial.h"
#include "game/menus/map/map_tutorial_controller.h"
#include "game/menus/map/story_actions.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(MapRaceInfoTutorial);

void MapRaceInfoTutorial::Initialize(const std::string& raceId, bool locked, std::function<void()> closed) {
  Open(UIBank::FindColor(StoryActions::kColor), std::move(closed));
  // Kept for OnClick_StartRace, which gets no argument and needs to know which lesson is shown.
  raceId_ = raceId;
  raceText->text = MapBadgeTutorial::TitleOf(raceId);
  trackNameText->text = MapBadgeTutorial::DescriptionOf(raceId);
  trackImageWidget->SetContent(std::string(MapTutorialController::TUTORIAL_LEVEL_IMAGE));
  WriteOrHide(lockedHintText, locked ? MapBadgeTutorial::UnlockHintOf(raceId, true) : "");
  // A locked lesson can still be opened and read, but not started.
  raceButton->interactable = !locked;
  content->SetActive(true);
}

void MapRaceInfoTutorial::OnClick_StartRace() { MapTutorialController::StartTutorialRace(raceId_); }

}  // namespace game
