/*
 * Leads a daily present from the click to what the player sees afterwards. A claim takes one of
 * two ways: a box opens in its popup while the request runs, and other rewards wait for the reply
 * behind a busy scope. Both ways meet in one handler, which closes the calendar, takes the rewards
 * and shows what there is to show.
 */
#include "game/garage/tracks/loyalty_track_controller.h"

#include "game/backend/player_data_service.h"
#include "game/backend/requests/network_client.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/garage/tracks/loyalty_track_popup.h"
#include "game/services/lootbox_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

using Goal = RewardTrackItemBase::GoalType;

namespace {

constexpr std::string_view kPage = "LOYALTY_TRACK";

bool IsUnlock(const RewardTrackItemBase& item) {
  // Relies on the order of the enum: goals between these two, both included, count as unlocks.
  return item.Goal() >= Goal::UnlockMentors && item.Goal() <= Goal::UnlockDaily;
}

}  // namespace

bool LoyaltyTrackController::RewardClaimable() {
  const PlayerData* player = PlayerDataService::PlayerData();
  return player && player->FtueProgress() > FTUEProgress::Race3Won &&
         !player->loyaltyTrackState.trackId.empty() && player->loyaltyTrackState.canClaim;
}

void LoyaltyTrackController::ShowLoyaltyTrackPopup() {
  auto* page = PagesStack::Find<LoyaltyTrackPopUp>(kPage);
  const CustomRewardTrackData* track = CustomRewardTracksData::CurrentLoyaltyTrack();
  if (!page || !track) return;
  page->Populate(*track, PlayerDataService::PlayerData()->loyaltyTrackState);
  page->Show();
}

void LoyaltyTrackController::ClaimReward(int index, const RewardTrackItemBase& item) {
  ClaimReward_Impl(index, item);
  // The index counts from zero and the day from one, so index 2 reports day 3.
  HandleUACAnalytics(index + 1);
}

void LoyaltyTrackController::HandleUACAnalytics(int day) {
  if (day == 3 || day == 5 || day == 7)
    AnalyticsHit::UniqueEvent("CollectLoyaltyTrack_" + std::to_string(day));
}

// The box opens while the server still answers, and lies over the calendar until it has been emptied.
void LoyaltyTrackController::ClaimReward_Impl(int index, const RewardTrackItemBase& item) {
  if (item.Goal() == Goal::Undefined || item.Goal() == Goal::Rank || item.Goal() > Goal::LootboxCustom)
    return;
  Component& host = *NetworkClient::Instance();
  if (!item.IsLootbox()) {
    // The callback owns the busy scope, which therefore lasts until the callback is destroyed. It
    // holds the item by reference, so the item must outlive the request.
    LootboxService::Async_SendClaim_LoyaltyRewardTrack(
        host, index, &item, [&item, busy = BusyScope()] { OnRewardClaimed(item, {}); });
    return;
  }
  Routine claim = LootboxService::Async_SendClaim_LoyaltyRewardTrack(host, index, &item);
  LootboxController::OpenLootboxPopup(
      [&item] {
        // With no rewards shown the handler is skipped, and the calendar isn't closed from here.
        if (const auto& shown = LootboxController::ShownRewards()) OnRewardClaimed(item, shown);
      },
      ItemSource::LoyaltyTrack, item.LocalizedTitle(), claim);
}

void LoyaltyTrackController::OnRewardClaimed(const RewardTrackItemBase& item,
                                             std::optional<LootboxReward> rewards) {
  // Another page may lie on top by now, and closing blindly would take that one away.
  if (PageManager::IsTopmostPageOfId(kPage)) PageManager::CloseOverlay();
  // The path without a box arrives empty. The stored rewards must be copied before the next line
  // clears them.
  if (!rewards) rewards = LootboxService::LastRewards();
  LootboxRewardsHandler::ClearLastRewards();
  auto goOn = [] { Upstairs<TutorialCalls>().CheckFTUE(); };
  if (item.IsLootbox() && rewards) {
    BikeUnlockView::ShowPrizes(rewards->bikes, ItemSource::LoyaltyTrack, goOn);
  } else if (!IsUnlock(item)) {
    goOn();
  } else if (rewards) {
    UnlockPage::Announce(item, *rewards, ItemSource::LoyaltyTrack, goOn);
    AnalyticsHit::RewardTrackItemUnlocked(item, ItemSource::LoyaltyTrack, *rewards);
  }
}

}  // namespace game
