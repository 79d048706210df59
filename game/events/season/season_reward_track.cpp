/*
 * Fills the season's reward track and collects from it. When the tab gains focus, the scroller
 * gets the player's points and the levels; each row then draws a free and a paid half, whose
 * states come from the matching half of the season's track. A press goes through OnCollect to
 * ClaimReward, which enters the claim locally and then hands the request to the base class's
 * Collect.
 */
#include "game/events/season/season_reward_track.h"

#include "game/backend/requests/network_client.h"
#include "game/foundation/flags.h"
#include "game/services/season_service.h"

namespace game {

COMPONENT(SeasonRewardTrackScroller);
COMPONENT(SeasonTabViewRewardTrack);
COMPONENT(SeasonRewardTrackCollectButton);
COMPONENT(SeasonRewardTrackUIItem);

using Goal = RewardTrackItemBase::GoalType;

void SeasonTabViewRewardTrack::OnFocusGained() {
  SeasonTabViewBase::OnFocusGained();
  if (!SeasonService::HasSeasonData()) return;
  rewardTrackScroller->Populate(SeasonService::SeasonTrack()->rewardPoints,
                                SeasonService::SeasonData()->seasonRewardTrack.rewardTrack, content.Get(),
                                ItemSource::Season);
  // Cleared only after the list was filled; without season data the flag stays as it was.
  Flags::SetLocalFlag(Flags::PersonalSeasonCanCollectRewards, false);
}

// ---------------------------------------------------------------- looks

ReputationTrackBadgeBase* SeasonRewardTrackUIItem::RewardConfig::BadgeOf(
    const RewardTrackItemBase& item) const {
  if (item.IsCurrency()) return cashBadge.Get();
  if (item.Goal() == Goal::Lootbox) return lootboxBadge.Get();
  // This is a range test, so it depends on the order of GoalType: whatever is put between these
  // two values gets the unlock badge.
  if (item.Goal() >= Goal::UnlockMentors && item.Goal() <= Goal::UnlockDaily) return unlockBadge.Get();
  return item.Goal() == Goal::UnlockTrailEffect ? trailBadge.Get() : nullptr;
}

void SeasonRewardTrackUIItem::RewardConfig::SetContent(const RewardTrackItemBase* item,
                                                       RewardTrackUIItemBase& owner, bool isPaidTrack,
                                                       bool isHighlighted, bool isDimmed,
                                                       State collectButtonState) {
  // A level without a paid reward passes null here, and that whole side is switched off.
  half->SetActive(item != nullptr);
  if (!item) return;
  for (const Ref<CanvasGroup>& group : dimCanvasGroups) group->alpha = isDimmed ? 0.2f : 1;
  collectButton->IsPaidTrack = isPaidTrack;
  collectButton->Item(owner);
  collectButton->SetContent(collectButtonState);
  ReputationTrackBadgeBase* shown = BadgeOf(*item);
  // All four badges are set each time, so a row that is filled again doesn't keep the badge of its
  // former item. When no badge fits, shown is null and all four go dark.
  for (ReputationTrackBadgeBase* badge : std::initializer_list<ReputationTrackBadgeBase*>{
           cashBadge.Get(), lootboxBadge.Get(), unlockBadge.Get(), trailBadge.Get()})
    badge->object().SetActive(badge == shown);
  if (shown) shown->SetContent(*item, isHighlighted);
}

void SeasonRewardTrackUIItem::SetContent(const RewardTrackItemBase* item, const Track& track,
                                         int playersScore, ItemSource source) {
  // The base gets the call even for a null item; only the season's own part below needs an item
  // and season data.
  RewardTrackUIItemBase::SetContent(item, track, playersScore, source);
  if (!item || !SeasonService::HasSeasonData()) return;
  const SeasonTrack& season = *SeasonService::SeasonTrack();
  bool anyHighlighted = false;
  // Both halves are judged by the level's own item, its score and index, each against its own
  // track state. A collectable level that can be collected and isn't claimed yet is highlighted
  // and gets the Collectable button; once claimed it is Collected and dimmed to 0.2.
  auto show = [&](RewardConfig& config, const RewardTrackItemBase* reward, const SeasonRewardTrackState& half,
                  bool isPaid) {
    const bool claimed = half.IsClaimed(item->score);
    const bool waits = item->Collectable() && !claimed && half.CanCollect(item->Index());
    const State state = !item->Collectable() ? State::Hidden
                        : waits              ? State::Collectable
                        : claimed            ? State::Collected
                                             : State::Locked;
    config.SetContent(reward, *this, isPaid, waits, claimed, state);
    anyHighlighted |= waits;
  };
  show(freeReward, item, season.freeTrackState, false);
  show(paidReward, item->subItem.get(), season.paidTrackState, true);
  activeBackground->object().SetActive(anyHighlighted);
}

// ---------------------------------------------------------------- collecting

void SeasonRewardTrackUIItem::OnCollect(ReputationTrackCollectButton* button) {
  auto* pressed = dynamic_cast<SeasonRewardTrackCollectButton*>(button);
  if (!pressed || !rewardTrackItemData) return;
  const RewardTrackItemBase& item = *rewardTrackItemData;  // the list may give this row another one
  RewardTrackUIItemBase::OnCollect(button);
  ClaimReward(item, pressed->IsPaidTrack);
}

void SeasonRewardTrackUIItem::ClaimReward(const RewardTrackItemBase& item, bool isPaid) {
  const RewardTrackItemBase* reward = isPaid ? item.subItem.get() : &item;
  if (!reward || !SeasonService::HasSeasonData()) return;
  SeasonTrack& season = *SeasonService::SeasonTrack();
  SeasonRewardTrackState& half = isPaid ? season.paidTrackState : season.freeTrackState;
  if (!half.CanCollect(item.Index())) return;
  // The claim is entered before the request goes out, so the local state doesn't wait for the
  // answer.
  half.LocalClaimReward(reward->score);

  // The lambda holds half by reference and reward by pointer, both inside the season's data, so it
  // relies on that data staying in place until it has run.
  Collect(*reward, ItemSource::Season, [&half, reward](std::function<void()> answered) {
    return SeasonService::Async_SendClaimSeasonLevel(*NetworkClient::Instance(), half, *reward, answered);
  });
}

}  // namespace game
