#include "game/menus/map/story_actions.h"

#include <memory>
#include <optional>

#include "game/backend/requests/network_client.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/transform_extension.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/menus/map/map_controller.h"
#include "game/services/lootbox_service.h"
#include "game/services/story_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

void StoryActions::StartRace(const PvERaceMission& mission, bool isStoryline) {
  RaceEvent::CreateNewRaceEvent(mission, isStoryline);
  if (const LevelData* level = RaceEvent::Current()->Level) SceneLoader::LoadGameplay(level->scene);
}

void StoryActions::Claim(const PvERaceMission& mission, const std::string& storylineId,
                         std::function<void()> closed) {
  if (!mission.rewards.lootbox || !NetworkClient::Instance()) return;
  auto shown = [closed] {
    MapController::ToggleUIVisibility(true);
    closed();
  };
  auto open = [shown, id = mission.id, isStoryline = !storylineId.empty(),
               busy = std::make_shared<std::optional<BusyScope>>(std::in_place)] {
    busy->reset();
    StoryService::FollowPlayer();  // he may be in another storyline now
    MapController::ToggleUIVisibility(false);
    LootboxController::OpenLootboxPopup(shown, ItemSource::Map);
    AnalyticsHit::StoryProgress(true, id, isStoryline);
  };
  LootboxService::Async_SendClaimLootbox_PveMission(*NetworkClient::Instance(), mission.id, open,
                                                    mission.rewards.lootbox->visual, storylineId);
}

std::string StoryActions::StepOf(const PvERaceProgress& progress) {
  if (progress.Mission && progress.Mission->rewardOnly) return LocalizationHelper::Find("STORY_REWARD_ONLY");
  return LocalizationHelper::Format("REGULATION_RACE_PROGRESS", {std::to_string(progress.RaceIndex + 1)});
}

StoryActions::MissionState StoryActions::StateOf(int missionOrder, const PvERaceProgress& progress) {
  if (progress.RaceIndex < 0 || missionOrder < progress.RaceIndex) return MissionState::Completed;
  return missionOrder == progress.RaceIndex ? MissionState::Current : MissionState::Locked;
}

RaceInfoRewardBadge* StoryActions::ListMissions(const PvERaceProgress& progress,
                                                const RaceInfoRewardBadge& badge, Object& list,
                                                IRewardBadgeParent& parent,
                                                const std::string& highlightColor) {
  list.DestroyChildren();
  RaceInfoRewardBadge* current = nullptr;
  int order = 0, races = 0;
  for (const PvERaceMission& mission : progress.Act->missions) {
    Object& made = TransformExtension::Ext_InstantiateAndParent(list, badge.object());
    made.SetActive(true);
    auto* entry = made.Find<RaceInfoRewardBadge>();
    const MissionState state = StateOf(order, progress);
    entry->SetPVEContent(mission, order++, races, state, parent, highlightColor);
    entry->SetSelected(false);
    if (!mission.rewardOnly) ++races;
    if (state == MissionState::Current) current = entry;
  }
  return current;
}

const PvERaceMission* StoryActions::MissionAt(const PvERaceProgress& progress, int missionOrder) {
  const std::vector<PvERaceMission>* missions = progress.Act ? &progress.Act->missions : nullptr;
  return missions && missionOrder >= 0 && missionOrder < int(missions->size()) ? &(*missions)[missionOrder]
                                                                               : nullptr;
}

}  // namespace game
