/*
 * Shows the reward track of the achievements and claims its rewards. Gaining focus fetches the
 * track from the tables, numbers its items and populates the scroller with the player's score. A
 * tap on a row runs OnCollect, which passes the item to ClaimReward.
 */
#include "game/events/achievements/achievement_reward_track.h"

#include "game/backend/requests/network_client.h"
#include "game/data/tables.h"
#include "game/foundation/flags.h"
#include "game/services/achievements_service.h"

namespace game {

COMPONENT(AchievementRewardTrackScroller);
COMPONENT(AchievementTabViewRewardTrack);
COMPONENT(AchievementRewardTrackUIItem);

void AchievementTabViewRewardTrack::OnFocusGained() {
  AchievementTabViewBase::OnFocusGained();
  // Cleared before the checks below, so the flag goes even when there is no track to show.
  Flags::SetLocalFlag(Flags::AchievementsCanCollectRewards, false);
  Tables& tables = *DataContext::Current().tables;
  CustomRewardTrackData* track = tables.customRewardTracks->GetCustomRewardTrack(
      tables.achievements->rewardTrackId, std::make_shared<AchievementRewardItemRule>());
  if (!track || track->rewardTrack.empty()) return;
  int place = 0;
  // The places follow the order of the track, from 0, and must be set before the scroller reads
  // the items.
  for (CustomRewardTrackItemData& item : track->rewardTrack) item.SetIndex(place++);
  const AchievementTrack* state = AchievementsService::AchievementTrack();
  rewardTrackScroller->Populate(state ? state->score : 0, track->rewardTrack, content.Get(),
                                ItemSource::Achievements);
}

void AchievementRewardTrackUIItem::SetContent(const RewardTrackItemBase* item, const Track& track,
                                              int playersScore, ItemSource source) {
  ultimateEnabled = false;
  RewardTrackUIItemBase::SetContent(item, track, playersScore, source);
}

void AchievementRewardTrackUIItem::OnCollect(ReputationTrackCollectButton* button) {
  if (!rewardTrackItemData || !rewardTrackItemData->CanCollect()) return;
  const RewardTrackItemBase& item = *rewardTrackItemData;  // the list may give this row another one
  RewardTrackUIItemBase::OnCollect(button);
  ClaimReward(item);
}

void AchievementRewardTrackUIItem::ClaimReward(const RewardTrackItemBase& item) {
  // Marked as claimed locally before the request goes out, without waiting for the answer. The
  // request below holds the item by reference, so the item must outlive it.
  AchievementTrack::LocalClaimReward(item.score);
  Collect(item, ItemSource::Achievements, [&item](std::function<void()> answered) {
    return AchievementsService::Async_ClaimReward(*NetworkClient::Instance(), item, item.score, answered);
  });
}

}  // namespace game
