#include "game/menus/map/map_race_info_tutorial.h"

#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/menus/map/map_badge_tutorial.h"
#include "game/menus/map/map_tutorial_controller.h"

namespace game {

COMPONENT(MapRaceInfoTutorial);

void MapRaceInfoTutorial::Initialize(std::string raceId, bool locked, std::function<void()> closeCallback) {
  MapRaceInfoBase::Initialize(raceId, locked, std::move(closeCallback));
  SetText(actText, LocalizationHelper::Find("GENERIC_LESSON"));
  SetText(raceText, MapBadgeTutorial::TitleOf(raceId));
  SetText(trackNameText, MapBadgeTutorial::DescriptionOf(raceId));
  if (trackImageWidget)
    trackImageWidget->SetContent(std::string(MapTutorialController::TUTORIAL_LEVEL_IMAGE));
  SetText(lockedHintText, locked ? MapBadgeTutorial::UnlockHintOf(raceId, true) : "");
  Show(lockedHintText, locked);
  SetText(raceButtonCaption, LocalizationHelper::Find("BUTTON_RACE"));
  Show(content, true);
}

void MapRaceInfoTutorial::OnClick_StartRace() { MapTutorialController::StartTutorialRace(raceId_); }

}  // namespace game
