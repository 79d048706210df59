/*
 * Runs the reputation track: the list fades its background towards the league colour of a row in
 * view, and its rows claim what the player taps. A tap goes from OnCollect to ClaimReward, which
 * books the claim in the local player data before Collect sends it to the server. A reward that
 * hangs under a box is parked in ClaimableSubItem and claimed by RefreshItem once the box has
 * closed.
 */
#include "game/garage/tracks/reputation_track_scroller.h"

#include "engine/core/frame_pace.h"
#include "engine/core/time.h"
#include "engine/math/numbers.h"
#include "game/backend/requests/network_client.h"
#include "game/data/player/tutorial_helper.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/services/lootbox_service.h"

namespace game {

COMPONENT(ReputationTrackScroller);
COMPONENT(ReputationTrackUiItem);

using Goal = RewardTrackItemBase::GoalType;

void ReputationTrackScroller::Focus(int currentScore) {
  RewardTrackScrollerBase::Focus(currentScore);
  Flags::SetLocalFlags("REP_TRACK_VIEWED", false);
}

void ReputationTrackScroller::OnDeactivated() {
  RewardTrackScrollerBase::OnDeactivated();
  if (TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackIntroFinal, true))
    Upstairs<TutorialCalls>().LaunchRepTrackFinal();
}

// The way is taken anew from where the colour stands, so that it eases out.
void ReputationTrackScroller::UpdateBackgroundColor() {
  // Counted from 0, so this is the third row; with fewer rows the last target stays.
  constexpr size_t kInSight = 2;
  if (const RewardTrackUIItemBase* row = VisibleRow(kInSight)) bgTargetColor = row->LeagueColor();
  if (bgTargetColor != previousColor) {
    colorLerp = 0;
    previousColor = bgTargetColor;
  } else {
    // At 1.2 a second the fade is full after about 0.83 seconds of updates.
    colorLerp = Clamp01(colorLerp + Time::delta * COLOR_LERP_TIME);
  }
  if (bgImage)
    bgImage->color =
        Lerp(bgImage->color, bgTargetColor.WithAlpha(bgImage->color.a), FramePace::Eased(colorLerp));
}

// ---------------------------------------------------------------- collecting

void ReputationTrackUiItem::OnCollect(ReputationTrackCollectButton* button) {
  if (!rewardTrackItemData || !rewardTrackItemData->CanCollect()) return;
  RewardTrackUIItemBase::OnCollect(button);
  ClaimReward(*rewardTrackItemData);
}

void ReputationTrackUiItem::ClaimReward(const RewardTrackItemBase& item) {
  PlayerData* player = DataContext::Current().player;
  if (!player) return;
  player->reputationTrack.LocalClaimReward(item.score);
  // A rank with something under it is just booked locally; the request goes out for the sub item.
  if (item.Goal() == Goal::Rank && item.subItem) return ClaimReward(*item.subItem);
  if (item.IsLootbox())
    ClaimableSubItem = item.subItem && item.subItem->Goal() != Goal::Rank ? item.subItem.get() : nullptr;
  Collect(item, ItemSource::RepTrack, [&item](std::function<void()> answered) {
    return LootboxService::Async_SendClaim_RepTrack(*NetworkClient::Instance(), item.score, &item, answered);
  });
}

void ReputationTrackUiItem::RefreshItem() {
  RewardTrackUIItemBase::RefreshItem();
  ClaimSubItemAfterReferesh();
}

void ReputationTrackUiItem::ClaimSubItemAfterReferesh() {
  // Emptied before the claim, because a box claimed here would park its own sub item in the same
  // field.
  if (const RewardTrackItemBase* item = std::exchange(ClaimableSubItem, nullptr)) ClaimReward(*item);
  TutorialCalls& tutorial = Upstairs<TutorialCalls>();
  if (tutorial.IsScrubsAndTricksInFtueEnabled() &&
      TutorialHelper::IsFtueProgressCurrentOrLower(FTUEProgress::RepTrackPostCollect, true))
    tutorial.LaunchRepPostCollect();
}

}  // namespace game
