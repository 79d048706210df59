/*
 * Shows how a team's season ended and lets the player claim the prizes. It is filled either from
 * an alert or from an unclaimed badge; both set the season and the titles and then choose prizes
 * by position. A claim goes to the server, fetches the player's data and may open a lootbox before
 * Finish runs. Finish clears the alert, if one is still held, and calls the caller's finished
 * action.
 */
#include "game/social/teams/team_season_end_popup.h"

#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/shipped/data_manager.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/services/teams_service.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"
#include "game/widgets/rewards/team_leaderboard_reward_widget.h"

namespace game {

COMPONENT(TeamSeasonEndPopup);

void TeamSeasonEndPopup::RewardItem::SetContent(const std::string& label, const std::string& sprite) const {
  root->SetActive(true);
  amountLabel->text = label;
  image->sprite = sprite;
}

void TeamSeasonEndPopup::Open(const TeamAlertResponse& response, std::function<void()> finished) {
  auto* popup = PagesStack::Find<TeamSeasonEndPopup>("TEAM_SEASON_END");
  popup->SetContent(response, SeasonEnd::HasBadge(response.endedBoardProgress->season));
  // Set after SetContent, because SetTitles empties finished_.
  popup->finished_ = std::move(finished);
  popup->Show();
}

void TeamSeasonEndPopup::SetContent(const TeamAlertResponse& response, bool hasBadge) {
  alert_ = response;
  season_ = response.endedBoardProgress ? response.endedBoardProgress->season : 0;
  SetTitles("TEAM_COOP_SEASON_END_HEADER_TOP", "TEAM_COOP_SEASON_END_HEADER_BOTTOM");
  SetContentByPosition(response.leaderboardPosition, hasBadge);
}

void TeamSeasonEndPopup::SetContent(const SeasonBadgeData& badgeData) {
  // A badge comes without an alert, so Finish has none to clear.
  alert_.reset();
  season_ = badgeData.seasonNumber;
  SetTitles("TEAM_COOP_UNCLAIMED_BADGE_HEADER_TOP", "TEAM_COOP_UNCLAIMED_BADGE_HEADER_BOTTOM");
  SetContentByPosition(badgeData.leaderboardPosition, true);
}

void TeamSeasonEndPopup::SetTitles(const char* topKey, const char* bottomKey) {
  titleHeader->text = LocalizationHelper::Find(topKey);
  titleBottom->text = LocalizationHelper::Find(bottomKey);
  finished_ = nullptr;
}

void TeamSeasonEndPopup::SetContentByPosition(int position, bool eligible) {
  const SeasonEnd& prizes = DataAssetService::TeamsData().seasonEnd;
  // The popup is reused, so prizes of an earlier showing are dropped and hidden before new ones
  // are chosen.
  tierData_.reset();
  badgeRewardHolder->SetActive(false);
  goldReward.root->SetActive(false);
  lootboxReward.root->SetActive(false);
  const bool wins = prizes.CheckIfInTopWinningPosition(position);
  // A winning place shows prizes to collect if eligible and this note if not; any other place
  // shows just the position. The last two offer to continue.
  notEligibleText->object().SetActive(wins && !eligible);
  placementLabel->text = "#" + std::to_string(position);
  claimButtonLabel->text =
      LocalizationHelper::Find(wins && eligible ? "TEAM_COOP_COLLECT" : "BUTTON_CONTINUE");
  if (wins && eligible) ShowPrizes(*prizes.GetTierDataByPosition(position));
}

void TeamSeasonEndPopup::ShowPrizes(const SeasonEndTier& tier) {
  tierData_ = tier;
  if (int gold = tier.HardCurrencyRewardCount(); gold > 0)
    goldReward.SetContent(std::to_string(gold), UIBank::FindSprite(KEY_CURRENCY_HARD));
  if (tier.HasLootboxRewards()) {
    // Only the first lootbox of the tier is shown, and task_Claim takes its look for the opening
    // too.
    const RewardLootbox& box = tier.LootboxRewards().front();
    const LootboxVisualDefinition* look =
        DataManager::LootboxVisualDefinitionDatabase().Find(box.visualization);
    lootboxReward.SetContent(TeamLeaderboardRewardWidget::BoxMultiplier(box.reward),
                             look ? look->sprite : "");
  }
  badgeRewardHolder->SetActive(true);
  badgeImage->sprite = UIBank::FindSprite(tier.badgeId + BADGE_ICON_POSTFIX_BIG);
  badgeRewardLabel->color = UIBank::FindColor(tier.badgeId);
  badgeBackground->color = badgeRewardLabel->color;
}

void TeamSeasonEndPopup::OnClick_Claim() {
  PageManager::CloseOverlay();
  // ShowPrizes alone fills tierData_, so without prizes the button goes straight to Finish.
  tierData_ ? void(task_Claim()) : Finish();
}

// What the server refuses brings nothing, and the alert stays: the menu asks again when it is next entered.
Routine TeamSeasonEndPopup::task_Claim() {
  // Moved into the routine's own copy, which lasts over the awaits whatever happens to tierData_.
  const SeasonEndTier prizes = *std::exchange(tierData_, {});
  bool claimed = false;
  {
    // Released at the end of this block, before the observers are refreshed or a lootbox opens.
    BusyScope busy;
    co_await TeamsService::Async_SendClaimSeasonEnd(*this, season_);
    claimed = LootboxRewardsHandler::lastRewards.has_value();
    if (claimed)
      PlayerDataService::PlayerData()->AdjustCurrency(KEY_CURRENCY_HARD, prizes.HardCurrencyRewardCount(),
                                                      ItemSource::TeamSeasonEndReward);
    co_await PlayerDataService::Async_GetPlayerData(*this);
  }
  UIObservables::Refresh();
  // Dropped so that Finish does not clear an alert whose claim failed.
  if (!claimed) alert_.reset();
  if (!claimed || !prizes.HasLootboxRewards()) co_return Finish();
  LootboxRewardsHandler::lastLootboxVisual = prizes.LootboxRewards().front().visualization;
  // Finish waits until the lootbox is closed; the popup may be gone by then, so the reference is
  // tested.
  auto closed = [popup = Ref<TeamSeasonEndPopup>(this)] {
    LootboxRewardsHandler::ClearLastRewards();
    if (popup) popup->Finish();
  };
  LootboxController::OpenLootboxPopup(closed, ItemSource::TeamSeasonEndReward);
}

void TeamSeasonEndPopup::Finish() {
  if (alert_) ClearAlert();
  // Emptied before the call, so the action runs once and may set a new one by opening the popup
  // again.
  if (const std::function<void()> finished = std::exchange(finished_, nullptr)) finished();
}

void TeamSeasonEndPopup::ClearAlert() {
  const TeamAlertResponse alert = *std::exchange(alert_, {});
  if (alert.needsRedirect) MainTabs::ActivateTab("TEAMS");
  PlayerDataService::SendClearAlert(TeamsService::CreateBoardProgressAlert(alert));
}

}  // namespace game
