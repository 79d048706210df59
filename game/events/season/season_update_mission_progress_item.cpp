/*
 * Fills and starts the notice that a season mission has advanced. Show sets the colour, the icon
 * and the premium mark itself, then passes the texts, the scores with their target and the
 * callback to Begin.
 */
#include "game/events/season/season_update_mission_progress_item.h"

#include "game/data/goals/season.h"
#include "game/data/shipped/scene_databases.h"
#include "game/events/season/season_mission_item.h"

namespace game {

COMPONENT(SeasonUpdateMissionProgressItem);

void SeasonUpdateMissionProgressItem::Show(const MissionData& mission, float predelay, int scoreFrom,
                                           int scoreTo, Disappeared onDisappeared) {
  // The background and the icon may be absent; the premium mark is expected to be there.
  if (background) background->color = SeasonMissionColors::GetColorScheme(mission).bgColor;
  if (icon) icon->sprite = SeasonMissionIconDatabase::FindIcon(mission.icon);
  proMission->SetActive(mission.requireSeasonPass);
  Begin(Type::SeasonMission, mission.LocalizedName(), mission.LocalizedDescription(),
        {scoreFrom, scoreTo, mission.target}, predelay, std::move(onDisappeared));
}

}  // namespace game
