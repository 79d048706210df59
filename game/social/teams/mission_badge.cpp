/*
 * Draws one mission of a team's board and lets the player collect its reward. SetContent stores
 * the mission and picks one of two layouts: progress and reward while it is unclaimed, the best
 * contributor once it is claimed. A touch on a claimable mission claims it and switches the layout
 * at once; any other touch goes to the tab view.
 */
#include "game/social/teams/mission_badge.h"

#include "game/audio/ui_sounds.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/services/teams_service.h"
#include "game/social/teams/missions_tab_view.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(MissionBadge);

void MissionBadge::ProgressBar::SetContent(const game::Mission& mission) const {
  // Both bars are measured by the same Share against the same mission, so the player's part can be
  // compared with the team's. The text gives the team's total only.
  fillTotal->value = MissionTooltip::Share(mission.TotalEffort(), mission);
  fillPlayerEffort->value = MissionTooltip::Share(mission.PlayerEffort(), mission);
  fillText->text = std::to_string(mission.TotalEffort()) + "/" + std::to_string(mission.target);
}

void MissionBadge::RewardArea::SetContent(const game::Mission& mission) const {
  const PriceMap& pay = DataAssetService::TeamsData().rewards.completeMission;
  // With nothing to pay the area stays hidden even for a claimable mission, which also keeps
  // pay.begin() below from being read on an empty map.
  const bool waits = mission.Claimable() && !pay.empty();
  root->SetActive(waits);
  if (!waits) return;
  // Only the first entry of the map is shown; further currencies would not appear here.
  const auto& [currency, amount] = *pay.begin();
  icon->sprite = UIBank::FindSprite(currency);
  background->color = UIBank::FindColor(currency);
  label->text = std::to_string(amount);
}

void MissionBadge::CompletedLayout::SetContent(const game::Mission& mission) const {
  playerName->SetText(mission.BestEffortMemberName());
  // May be null when nobody stands out as best. The badge list then stays empty, while name and
  // icon still come from the mission.
  const TeamMember* best = mission.BestEffortMember();
  const bool isPlayer = best && best->isPlayer;
  std::vector<SeasonBadgeData> badges;
  // The player's own badges come from his own data, those of others from the team's record.
  if (best) badges = isPlayer ? PlayerDataService::PlayerData()->earnedBadges : best->earnedBadges;
  playerIconWidget->SetContent(mission.BestEffortIcon(), badges, isPlayer);
}

void MissionBadge::SetContent(const game::Mission& mission, MissionsTabView& tabView,
                              MissionTooltip::Alignment alignment) {
  // Set before a layout is chosen, because both layouts read mission_.
  mission_ = mission;
  tabView_ = tabView;
  alignment_ = alignment;
  object().name = mission.reward;
  for (const Ref<Image>& icon : missionIcon) icon->sprite = mission.Icon();
  // Claimed decides on the layout, not claimable: a mission that is done but not collected keeps
  // the default one, where its reward is shown.
  mission.Claimed() ? SetCompletedLayout() : SetDefaultLayout();
}

void MissionBadge::ShowLayout(bool completed) {
  layoutDefault->SetActive(!completed);
  layoutCompleted->SetActive(completed);
}

void MissionBadge::SetDefaultLayout() {
  ShowLayout(false);
  rewardArea.SetContent(mission_);
  progressBar.SetContent(mission_);
}

void MissionBadge::SetCompletedLayout() {
  ShowLayout(true);
  completedLayout.SetContent(mission_);
}

void MissionBadge::OnClick() {
  // Covers a mission still under way as well as one already claimed; both get the tooltip and its
  // sound.
  if (!mission_.Claimable()) {
    UISounds::Play(AudioEnum::TooltipOpen);
    return tabView_->OnMissionHighlighted(*this);
  }
  TeamsService::ClaimMissionRewards_Local(mission_.reward);
  // Switched directly, without waiting for a new SetContent, and before the animation starts.
  SetCompletedLayout();
  completeAnimator->SetTrigger("LevelUp");
  UISounds::Play(AudioEnum::CollectReward);
  // Comes after the claim, so that what is refreshed can already take it into account.
  UIObservables::Refresh();
}

}  // namespace game
