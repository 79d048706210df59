/*
 * Fills the card of one challenge tier and passes its taps on. Initialize copies the tier, finds
 * out whether the player has its bike, sets the lock and the dimming accordingly, and lets
 * ShowRewards add up what the missions pay. A tap goes to DailyChallengeView, which answers by
 * calling ToggleSelected on its cards. Buying the bike leads to a second Initialize.
 */
#include "game/events/challenge/daily_challenge_tier_item.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/shipped/npc_character.h"
#include "game/events/challenge/challenge_controller.h"
#include "game/events/challenge/challenge_widgets.h"
#include "game/events/challenge/daily_challenge_view.h"
#include "game/foundation/scenes/optional_parts.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(DailyChallengeTierItem);

namespace {

// An amount of 0 hides the chip, though its texts are still set.
void ShowChip(const Ref<UIShopLootItem>& chip, int amount, const std::string& description) {
  chip->object().SetActive(amount > 0);
  chip->lootAmount->text = std::to_string(amount);
  chip->description->text = description;
}

// Only the first of several is shown.
Reward FirstOf(const std::vector<ConvertableReward>& tokens) {
  return tokens.empty() ? Reward() : tokens.front().defaultReward;
}

}  // namespace

void DailyChallengeTierItem::Initialize(const ChallengeTier& challengeTierData,
                                        DailyChallengeView& dailyChallengeView) {
  dailyChallengeView_ = &dailyChallengeView;
  // Has to come before the rest, since the lines below and ShowRewards read the member and not the
  // parameter.
  challengeTierData_ = challengeTierData;
  const BikeData* bike = BikeData::Find(challengeTierData_.bikeId);
  const PlayerData* player = DataContext::Current().player;
  // A bike that isn't found or a missing player makes the tier locked, just as a bike the player
  // lacks.
  available_ = bike && player && player->IsBikeAvailable(bike);
  dimmerCanvasGroup->alpha = available_ ? 1 : LOCKED_DIMMER_ALPHA;
  selectButton->interactable = available_;
  Show(lockImage, !available_);
  Show(bikeLockedText, !available_);
  Show(getBikeButton, !available_);

  ShowTier(challengeTierData_.tier, tierText, tierHeader, tierBadge);

  bikeSelectionItem->Initialize(bike, nullptr, !available_, false, false);
  ShowRewards();
  const LevelData* level = LevelData::FindLevel(challengeTierData_.trackId);
  if (level) trackNameText->text = level->LocalizedNameOnOneLine();
  trackImageWidget->SetContent(level);
}

void DailyChallengeTierItem::ShowRewards() {
  LootboxReward fixed;
  int boxes = 0;
  // Missions with a fixed reward go into one sum, those without count as loot boxes: 5 missions, 2
  // of them with a reward, give 3 boxes. The cast to void lets both branches have the same type.
  for (const ChallengeMission& mission : challengeTierData_.missions)
    mission.reward ? fixed.Append(*mission.reward) : void(++boxes);
  lootboxDescriptionText->text = LocalizationHelper::Format("REWARD_LOOTBOX_AMOUNT", {std::to_string(boxes)});

  // Null when no mission pays this currency; the chip then gets 0 and is hidden.
  const int* gold = fixed.currencies.Find(KEY_CURRENCY_HARD);
  ShowChip(lootboxRewardGold, gold ? *gold : 0, LocalizationHelper::Find("HARD_CURRENCY_COUNTED"));
  const Reward mentor = FirstOf(fixed.convertableRewards.mentorTokens);
  // Looks the character up only for a token that will be shown.
  ShowChip(lootboxRewardMentorToken, mentor.amount,
           mentor.amount > 0 ? NPCCharacter::FindCharacter(mentor.id).LocalizedName() : "");
  const Reward rank = FirstOf(fixed.convertableRewards.bikeRankTokens);
  const BikeData* bike = BikeData::Find(rank.id);
  ShowChip(lootboxRewardBikeRankToken, rank.amount, bike ? bike->LocalizedNickname() : "");
}

void DailyChallengeTierItem::ToggleSelected(bool selected) {
  Show(selectedBackgroundEffect, selected);
  Show(selectedEffect, selected);
  trackBorderHighlight->SetEnabled(selected);
  // The selected card can't be tapped again, and a locked one stays disabled whatever is passed.
  selectButton->interactable = available_ && !selected;
}

void DailyChallengeTierItem::OnClick_Select() {
  if (dailyChallengeView_) dailyChallengeView_->SelectTier(*this);
}

void DailyChallengeTierItem::OnClick_GetBike() {
  // The purchase may finish after the card is gone, so the callback holds a Ref and tests it
  // before use.
  ChallengeController::GetBike(BikeData::Find(challengeTierData_.bikeId), [card = Ref(this)] {
    if (card && card->dailyChallengeView_)
      card->Initialize(ChallengeTier(card->challengeTierData_), *card->dailyChallengeView_);
  });
}

}  // namespace game
