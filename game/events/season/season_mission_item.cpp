/*
 * Shows a season mission as a row with its colours, progress and rewards, and lets the player
 * collect them. The row keeps the mission's id and looks the mission up again for each click and
 * after collecting, since the season's data may have changed. A claim goes out first; then the row
 * finishes at once, or through the lootbox popup if there is a lootbox. Finishing refreshes the
 * observers and fills the row again.
 */
#include "game/events/season/season_mission_item.h"

#include <algorithm>

#include "game/backend/requests/network_client.h"
#include "game/data/find.h"
#include "game/data/shipped/scene_databases.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/events/season/season_tab_view_missions.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/season_service.h"
#include "game/ui/popups/message_box.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(SeasonMissionColors);
COMPONENT(SeasonMissionRewardItem);
COMPONENT(SeasonMissionItem);

void SeasonMissionColors::OnCreated() {
  // The first one created supplies the colours for all rows; later ones don't replace it.
  if (!instance) instance = this;
}

SeasonMissionColors::ColorScheme SeasonMissionColors::GetColorScheme(const MissionData& mission) {
  // Before there is an instance, rows get a default-made scheme.
  if (!instance) return {};
  return mission.repeatable ? instance->colorSchemeRepeatable : instance->colorSchemeDaily;
}

void SeasonMissionRewardItem::SetContent(const std::string& sprite, int amount) {
  icon->sprite = sprite;
  amountLabel->text = std::to_string(amount) + " x";
}

void SeasonMissionItem::ProgressBar::SetContent(int score, int target, bool claimed, float leastFill) {
  progressLabel->object().SetActive(!claimed);
  // The score is capped for the label: 12 of 10 reads "10/10".
  progressLabel->text = std::to_string(std::min(score, target)) + "/" + std::to_string(target);
  // A target of 0 counts as done, which also avoids dividing by it.
  const float done = target > 0 ? Clamp01(float(score) / float(target)) : 1;
  // The bar runs from leastFill to 1, not from 0. With a leastFill of 0.2, a score of 3 out of 4
  // gives 0.2 + 0.8 * 0.75 = 0.8.
  slider->value = Lerp(leastFill, 1.0f, done);
}

void SeasonMissionItem::SetContent(const MissionData& mission, SeasonTabViewMissions& view) {
  missionId_ = mission.id;
  missionsView = &view;
  object().name = mission.id;
  const SeasonMissionColors::ColorScheme colors = SeasonMissionColors::GetColorScheme(mission);
  missionHeader->color = colors.titleTextColor;
  missionHeader->text = mission.LocalizedName();
  missionDescription->text = mission.LocalizedDescription();
  missionIcon->sprite = SeasonMissionIconDatabase::FindIcon(mission.icon);
  backgroundImage->color = colors.bgColor;
  descriptionBg->color = colors.descriptionBgColor;
  rewardsBg->color = colors.rewardsBgColor;
  progressBar.background->color = colors.progressBgColor;
  progressBar.fill->color = colors.progressFillColor;
  // Also a mission that has only begun shows a little of its colour.
  progressBar.SetContent(mission.score, mission.target, mission.claimed, ProgressBar::MIN_FILL);
  // A mission that is still under way gets neither this layout nor the claimed one.
  collectLayout->SetActive(!mission.claimed && mission.IsCompleted());
  claimedLayout->SetActive(mission.claimed);
  newMissionTimerView->SetTime(SeasonService::SeasonTrack()->missionsDeadline);
  SetRewards(mission);
}

void SeasonMissionItem::SetRewards(const MissionData& mission) {
  // SetContent runs again on the same row after collecting, and would otherwise add the rewards a
  // second time.
  rewardsArea->DestroyChildren();
  if (mission.rewards.rewardPoints > 0) AddReward(missionPointsIcon, mission.rewards.rewardPoints);
  if (mission.rewards.lootbox)
    if (const LootboxVisualDefinition* look = mission.rewards.lootbox->VisualDefinition())
      AddReward(look->sprite, 1);
  for (const auto& [currency, amount] : mission.rewards.currencies)
    AddReward(UIBank::FindSprite(currency), amount);
}

void SeasonMissionItem::AddReward(const std::string& sprite, int amount) {
  AddRow(rewardItemPrototype, *rewardsArea).SetContent(sprite, amount);
}

// ---------------------------------------------------------------- collecting

MissionData* SeasonMissionItem::Mission() const {
  return SeasonService::HasSeasonData() ? FindById(SeasonService::SeasonTrack()->missions, missionId_)
                                        : nullptr;
}

void SeasonMissionItem::OnClick_Collect() {
  MissionData* mission = Mission();
  // The mission may have been claimed or replaced since the row was filled, so its state is
  // checked afresh.
  if (!mission || mission->claimed || !mission->IsCompleted()) return;
  // Read before the claim goes out, so the branch below follows the mission as it was when
  // clicked.
  const bool hasLootbox = mission->rewards.HasLootbox();
  // Not on this row: the list may be made anew before the answer comes.
  Routine claim = SeasonService::Async_SendClaimSeasonMission(*NetworkClient::Instance(), *mission);
  // The row may be destroyed before the popup is done with it; the Ref then tests false and
  // nothing happens.
  auto finish = [row = Ref<SeasonMissionItem>(this)] {
    if (row) row->FinishCollecting();
  };
  // The popup is handed the claim along with the callback. Without a lootbox, finish runs right
  // away and doesn't wait for the claim.
  if (hasLootbox)
    LootboxController::OpenLootboxPopup(finish, ItemSource::Season, "", claim);
  else
    finish();
}

void SeasonMissionItem::FinishCollecting() {
  UIObservables::Refresh();
  if (!SeasonService::HasSeasonData()) return;
  if (SeasonService::SeasonTrack()->AllPointsCollected()) {
    // Holds the view instead of the row, because the message may outlast the row.
    auto seen = [view = missionsView] {
      if (view) view->OnAllPointsCollected();
    };
    MessageBoxPopup::Tell(LocalizationHelper::Find("SEASON_SEASON_COMPLETE"),
                          LocalizationHelper::Find("SEASON_SEASON_COMPLETE_POPUP_CONTENT"), "BUTTON_CONTINUE",
                          seen);
  }
  // Looked up again after the refresh: if the mission is no longer in the season, the row stays as
  // it is.
  if (const MissionData* mission = Mission(); mission && missionsView) SetContent(*mission, *missionsView);
}

}  // namespace game
