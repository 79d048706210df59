/*
 * Shows the player's reputation and the reward it leads to. A refresh waits until the game has
 * loaded and the loading screen no longer covers the scene, then writes the number and passes it
 * to UpdateReward. That picks one reward, sets the bar to the way towards it and switches on the
 * one picture that fits its goal.
 */
#include "game/widgets/players/player_reputation_observer.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/covers/loading_screen.h"
#include "game/widgets/markers/simple_ui_states_resolver.h"

namespace game {

COMPONENT(PlayerReputationObserver);

Routine PlayerReputationObserver::task_Refresh() {
  auto seen = [] { return BootState::allLoaded && !LoadingScreen::CoversScene(); };
  co_await Until(seen);
  co_await EndOfFrame();
  const PlayerData* player = DataContext::Current().player;
  // The wait above doesn't ask for a player, and UpdateReward dereferences it without a test.
  if (!player) co_return;
  int reputation = player->GetPlayerReputation();
  if (repView) repView->UpdateValue(reputation);
  if (amountText) amountText->text = std::to_string(reputation);
  UpdateReward(reputation);
}

void PlayerReputationObserver::UpdateReward(int reputation) {
  // Just one picture is switched on at the end, so those of an earlier refresh have to go first.
  for (const Ref<Image>* image : {&rewardImage, &cashImage, &goldImage, &tokenCurrencyImage, &clothesImage})
    if (*image) (*image)->SetEnabled(false);
  const PlayerData& player = *DataContext::Current().player;
  const ReputationTrackData& track = *DataContext::Current().tables->reputationTrack;
  const RewardTrackItemBase* waiting = track.GetLowestUnclaimedReward();
  // A reward that waits to be claimed goes before the next one to be reached.
  const RewardTrackItemBase* reward = waiting ? waiting : player.GetNextReward();
  Show(noRewardAvailable, !reward);
  Show(rewardBadge, reward != nullptr);
  Show(progressBar, reward != nullptr);
  Show(nextRewardLabel, reward != nullptr);
  bool collectable = SimpleUIStatesResolver::HasUnclaimedReputationTrackItems();
  for (const Ref<Object>& element : activeElements) Show(element, collectable);
  if (!reward) return;

  const RewardTrackItemBase* before = track.GetPreviousReward(*reward);
  int previous = before ? before->score : 0;
  // The share of the way from the previous reward's score to this one's: from 100 to 200, a
  // reputation of 150 gives 0.5. Equal scores leave no way to divide by, so the bar is then either
  // full or empty.
  float way = reward->score > previous ? InverseLerp(float(previous), float(reward->score), float(reputation))
                                       : float(reputation > previous);
  if (slider) slider->Set(way, false);
  if (nextRewardLabel)
    nextRewardLabel->text = LocalizationHelper::Find(collectable ? "COLLECT_EXCLAMATION" : "NEXT_REWARD");

  using Goal = RewardTrackItemBase::GoalType;
  const RewardTrackItemBase* shown = reward;
  // A sub-item lends its picture to the reward, unless it unlocks mentors; then the reward's own
  // goal decides.
  if (reward->subItem && reward->subItem->Goal() != Goal::UnlockMentors) shown = reward->subItem.get();
  const Ref<Image>* image = &rewardImage;
  switch (shown->Goal()) {
    case Goal::SoftCurrency:
      image = &cashImage;
      break;
    case Goal::HardCurrency:
      image = &goldImage;
      break;
    case Goal::TokenStoreCurrency:
      image = &tokenCurrencyImage;
      break;
    case Goal::UnlockClothing:
    case Goal::UnlockClothingCustomVisuals:
      image = &clothesImage;
      break;
    default:
      if (rewardImage) rewardImage->overrideSprite = shown->Sprite();
      break;
  }
  if (*image) (*image)->SetEnabled(true);
}

}  // namespace game
