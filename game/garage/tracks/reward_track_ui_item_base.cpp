/*
 * Draws one reward of a track and carries its claim through to the end. SetContent resets a reused
 * row, works out its neighbours and league colour, and leaves the button's state and the badges to
 * ShowState and EnableBadge. Collect sends a claim along one of three ways: currency is not waited
 * for, a box opens its popup, and anything else is announced in cb_OnUnlockClaimComplete.
 * Callbacks hold the row by Ref and check it, since the row may be gone when they run.
 */
#include "game/garage/tracks/reward_track_ui_item_base.h"

#include "game/data/data_constants.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/garage/lootboxes/bike_unlock_view.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/garage/lootboxes/unlock_page.h"
#include "game/garage/tracks/reward_track_scroller_base.h"
#include "game/services/lootbox_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(RewardTrackUIItemBase);

using Goal = RewardTrackItemBase::GoalType;

RewardTrackScrollerBase* RewardTrackUIItemBase::Scroller() const {
  return dynamic_cast<RewardTrackScrollerBase*>(scroller.Get());
}

// ---------------------------------------------------------------- looks

void RewardTrackUIItemBase::SetContent(const RewardTrackItemBase* item, const Track& track, int playersScore,
                                       ItemSource source) {
  rewardTrackItemData = item;
  rewardTrackData = track;
  currentScore = playersScore;
  itemSource = source;
  // Without a reward the row keeps its former looks.
  if (!item || track.empty()) return;
  score = item->score;
  object().name = "Reward" + std::to_string(score);
  auto place = static_cast<size_t>(std::ranges::find(track, item) - track.begin());
  index = static_cast<int>(place);
  // For rewards at 100, 200 and 300, the one at 200 gets 100 and 300; the first has 0 before it
  // and the last has its own score after it.
  prevLevelScore = place > 0 && place < track.size() ? track[place - 1]->score : 0;
  nextLevelScore = place + 1 < track.size() ? track[place + 1]->score : score;
  leagueColor = RewardTrackItemBase::FindItemLeagueColor(track, score);
  if (scoreLimit) {
    scoreLimit->text = std::to_string(score);
    scoreLimit->fontSize = repDefaultSize;
  }
  // A reused row may still show the badges of its former reward, so they are hidden before the
  // right ones are switched on.
  Show(barSeparator, true);
  Show(RankItemBG, false);
  Show(cashBadge, false);
  Show(lootboxBadge, false);
  Show(unlockBadge, false);
  Show(newRankBadge, false);
  Show(trailBadge, false);
  for (const Ref<CanvasGroup>& group : dimCanvasGroups)
    if (group) group->alpha = item->AlreadyClaimed() ? 0.2f : 1;
  ShowState(*item);
}

void RewardTrackUIItemBase::ShowState(const RewardTrackItemBase& item) {
  using State = ReputationTrackCollectButton::State;
  bool claimed = item.AlreadyClaimed();
  bool highlighted = item.Collectable() && item.CanCollect() && !claimed;
  // A reward that is reached but cannot be collected counts as collected; with 150 points, an
  // unclaimed one at 200 is locked.
  State state = !item.Collectable()                ? State::Hidden
                : highlighted                      ? State::Collectable
                : currentScore >= score || claimed ? State::Collected
                                                   : State::Locked;
  if (collectButton) {
    collectButton->Item(*this);
    collectButton->SetContent(state);
  }
  if (tutorialButton)
    tutorialButton->id = item.Collectable() ? KEY_REP_TUTORIAL_BUTTON_PREFIX + std::to_string(index) : "";
  // Set before the badges, as a rank or the ultimate reward puts its own colour over it.
  if (scoreLimit) scoreLimit->color = highlighted ? UIBank::FindColor("HIGHLIGHT_YELLOW") : repDefaultColor;
  Show(activeBackground, highlighted);

  // The track is lowest first and not empty here, so its back is the highest reward.
  bool ultimate = ultimateEnabled && score == rewardTrackData.back()->score;
  EnableBadge(item, highlighted, ultimate);
  // A rank with a box under it thus shows two badges; if both use the same one, the sub item's
  // content stays.
  if (item.subItem) EnableBadge(*item.subItem, highlighted, ultimate);
}

void RewardTrackUIItemBase::EnableBadge(const RewardTrackItemBase& item, bool highlighted, bool ultimate) {
  // The ultimate badge is just a first choice: unlocks keep it, while currency, ranks, boxes and
  // trails put their own in its place.
  ReputationTrackBadgeBase* badge = ultimate ? ultimateBadge.Get() : nullptr;
  if (!ultimate) Show(ultimateBadge, false);
  if (TutorialButton* button = ultimateBadge ? ultimateBadge->object().Find<TutorialButton>() : nullptr)
    button->id = ultimate ? "ULTIMATE_REWARD" : "";
  if (ultimate && scoreLimit) {
    scoreLimit->fontSize = repRankSize;
    scoreLimit->color = UIBank::FindColor("HIGHLIGHT_YELLOW");
  }
  auto unlock = [&] {
    if (!badge) badge = unlockBadge.Get();
  };
  switch (item.Goal()) {
    case Goal::SoftCurrency:
    case Goal::HardCurrency:
    case Goal::TokenStoreCurrency:
      badge = cashBadge.Get();
      break;
    case Goal::Rank:
      badge = newRankBadge.Get();
      Show(barSeparator, false);
      Show(RankItemBG, true);
      if (RankItemBG) RankItemBG->color = item.Color().WithAlpha(0.5f);
      if (scoreLimit) {
        scoreLimit->fontSize = repRankSize;
        scoreLimit->color = item.Color();
      }
      break;
    case Goal::Lootbox:
    case Goal::LootboxCustom:
      badge = lootboxBadge.Get();
      break;
    case Goal::UnlockMentors:
      if (!Upstairs<TutorialCalls>().IsScrubsAndTricksInFtueEnabled()) unlock();
      break;
    case Goal::UnlockTrick:
    case Goal::UnlockScrub:
    case Goal::UnlockClothing:
    case Goal::UnlockClothingCustomVisuals:
    case Goal::UnlockDaily:
      unlock();
      break;
    case Goal::UnlockTrailEffect:
      badge = trailBadge.Get();
      break;
    case Goal::UnlockVictoryAnimation:
    case Goal::Undefined:
      break;
  }
  if (!badge) return;
  badge->object().SetActive(true);
  badge->SetContent(item, highlighted);
}

void RewardTrackUIItemBase::RefreshItem() {
  auto item = std::ranges::find(rewardTrackData, score, &RewardTrackItemBase::score);
  // Given a copy, because SetContent assigns to the very member that the argument would refer to.
  if (item != rewardTrackData.end()) SetContent(*item, Track(rewardTrackData), currentScore, itemSource);
}

// ---------------------------------------------------------------- collecting

void RewardTrackUIItemBase::OnCollect(ReputationTrackCollectButton* /*button*/) {
  Show(activeBackground, false);
  if (!scroller) return;
  scroller->StopMovement();
  Scroller()->RegenerateItems();
}

void RewardTrackUIItemBase::Collect(const RewardTrackItemBase& item, ItemSource source, const Claim& claim) {
  if (item.IsCurrency()) {
    claim({});
  } else if (item.IsLootbox()) {
    OpenLootbox(source, claim({}));
    if (Scroller()) Scroller()->Focus(currentScore);  // behind the box it goes on to what waits next
  } else {
    // The item lies in the scroller's list, so the callback shares ownership of that list in case
    // the track is replaced before the answer comes.
    auto kept = Scroller() ? Scroller()->Rewards() : nullptr;
    claim([row = Ref<RewardTrackUIItemBase>(this), &item, kept, busy = BusyScope()] {
      if (row) row->cb_OnUnlockClaimComplete(item);
    });
  }
  // Redrawn at once, not after the answer; an unlock is drawn again when its rewards have come.
  if (Scroller()) Scroller()->RegenerateItems();
  UIObservables::Refresh();
}

void RewardTrackUIItemBase::OpenLootbox(ItemSource source, Routine claim) {
  auto goOn = [row = Ref<RewardTrackUIItemBase>(this)] {
    if (row) row->RefreshItem();
  };
  auto closed = [goOn, source] {
    // Bikes from the box come before the refresh of the row; without rewards the refresh follows
    // at once.
    const auto& shown = LootboxController::ShownRewards();
    shown ? BikeUnlockView::ShowPrizes(shown->bikes, source, goOn) : goOn();
  };
  LootboxController::OpenLootboxPopup(closed, source, "", std::move(claim));
}

void RewardTrackUIItemBase::cb_OnUnlockClaimComplete(const RewardTrackItemBase& item) {
  if (!LootboxService::LastRewards()) return;
  // Copied before the original is cleared, as the page and the analytics both need it.
  LootboxReward rewards = *LootboxService::LastRewards();
  LootboxRewardsHandler::ClearLastRewards();
  UnlockPage::Announce(item, rewards, itemSource);
  AnalyticsHit::RewardTrackItemUnlocked(item, itemSource, rewards);
  if (Scroller()) Scroller()->RegenerateItems();
}

}  // namespace game
