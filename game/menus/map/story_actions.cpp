/*
 * Holds the stateless steps that story screens share: finding a mission, listing an act's missions
 * as badges, showing one in detail and beginning it. Begin splits in two: a race creates its event
 * and loads the scene, while a reward is claimed over the network and opened as a lootbox. In the
 * second case the caller's callback runs at the end of a chain of callbacks, so it must stay valid
 * after Begin has returned.
 */
#include "game/menus/map/story_actions.h"

#include <memory>
#include <optional>

#include "game/backend/requests/network_client.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/menus/map/map_controller.h"
#include "game/services/lootbox_service.h"
#include "game/services/story_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

namespace {

using State = RaceInfoRewardBadge::State;

// A negative race index means that nothing is left to race, so every mission counts as completed.
// With an index of 2, missions 0 and 1 are completed, 2 is current and 3 is locked.
State StateOf(int missionOrder, const PvERaceProgress& progress) {
  if (progress.RaceIndex < 0 || missionOrder < progress.RaceIndex) return State::Completed;
  return missionOrder == progress.RaceIndex ? State::Current : State::Locked;
}

}  // namespace

// Opponent and lootbox exclude each other, and without a mission both are hidden along with the
// button. The visibility is set before the early returns, so no element of the previous mission
// stays up.
void StoryActions::ShowMission(const PvERaceMission* mission, const Details& details) {
  const bool reward = mission && mission->rewardOnly;
  details.opponent->object().SetActive(mission && !reward);
  details.lootbox->SetActive(reward);
  details.button->object().SetActive(mission != nullptr);
  if (!mission) return;
  details.buttonCaption->text = LocalizationHelper::Find(reward ? "BUTTON_CLAIM" : "BUTTON_RACE");
  if (!reward) return details.opponent->SetPvEInfo(&mission->opponent);
  const LootboxVisualDefinition* look = LootboxLook(*mission);
  // Without a look the caption and visibility are already set, and the picture and title are left
  // as they are.
  if (!look) return;
  details.lootboxImage->sprite = look->sprite;
  details.lootboxTitle->text = look->LocalizedTitle();
}

const LootboxVisualDefinition* StoryActions::LootboxLook(const PvERaceMission& mission) {
  return mission.rewards.lootbox ? mission.rewards.lootbox->VisualDefinition() : nullptr;
}

void StoryActions::Begin(const PvERaceMission& mission, const std::string& storylineId,
                         std::function<void()> closed) {
  if (!mission.rewardOnly) {
    // A storyline's race is told from the main story's by its id not being empty.
    RaceEvent::CreateNewRaceEvent(mission, !storylineId.empty());
    // The scene's name comes from the level of the event just made, so the event has to be created
    // first; without a level nothing is loaded.
    if (const LevelData* level = RaceEvent::Current()->Level) SceneLoader::LoadGameplay(level->scene);
    return;
  }
  if (!mission.rewards.lootbox || !NetworkClient::Instance()) return;
  // Captures a copy of the callback, because this runs after the popup, long after the parameter
  // is gone. The map's interface returns before the caller is told.
  auto shown = [closed] {
    MapController::ToggleUIVisibility(true);
    closed();
  };
  // The busy scope starts when this lambda is made, before the request is sent. It is shared, so
  // that copies of the lambda hold the same scope and one reset ends it for them all; if the
  // lambda is dropped without running, the last copy ends it.
  auto open = [shown, id = mission.id, isStoryline = !storylineId.empty(),
               busy = std::make_shared<std::optional<BusyScope>>(std::in_place)] {
    // The wait ends before the popup opens, so the two don't overlap.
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
  // A reward has no race number, so it gets a text of its own. Otherwise the index counts from
  // zero, and 2 is written as 3.
  if (progress.Mission && progress.Mission->rewardOnly) return LocalizationHelper::Find("STORY_REWARD_ONLY");
  return LocalizationHelper::Format("REGULATION_RACE_PROGRESS", {std::to_string(progress.RaceIndex + 1)});
}

RaceInfoRewardBadge* StoryActions::ListMissions(const PvERaceProgress& progress,
                                                const RaceInfoRewardBadge& badge, Object& list,
                                                IRewardBadgeParent& parent, const std::string& color) {
  // The old badges go first, since the list is filled again after a claim. The act must not be
  // null here.
  list.DestroyChildren();
  RaceInfoRewardBadge* current = nullptr;
  int order = 0, races = 0;
  for (const PvERaceMission& mission : progress.Act->missions) {
    auto& entry = AddRow<RaceInfoRewardBadge>(badge.object(), list);
    const State state = StateOf(order, progress);
    // order counts all missions and is what a touched badge gives back for MissionAt, while races
    // leaves out the rewards. For a race, a reward and a race, the orders are 0, 1, 2 and the race
    // counts passed are 0, 1, 1.
    entry.SetPVEContent(mission, order++, races, state, parent, color);
    entry.SetSelected(false);
    if (!mission.rewardOnly) ++races;
    if (state == State::Current) current = &entry;
  }
  return current;
}

void StoryActions::Select(const RaceInfoRewardBadge& badge, const Object& list) {
  // One pass both selects the badge and clears the others, by comparing addresses.
  for (auto* other : list.FindAllInChildren<RaceInfoRewardBadge>()) other->SetSelected(other == &badge);
}

// Accepts any order and gives null outside the act, so the -1 of missing progress needs no test by
// the caller. The pointer leads into the act's own list and is valid as long as that is.
const PvERaceMission* StoryActions::MissionAt(const PvERaceProgress& progress, int missionOrder) {
  const std::vector<PvERaceMission>* missions = progress.Act ? &progress.Act->missions : nullptr;
  return missions && missionOrder >= 0 && missionOrder < int(missions->size()) ? &(*missions)[missionOrder]
                                                                               : nullptr;
}

}  // namespace game
