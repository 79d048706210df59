/*
 * Fills the widgets for won items and boxes straight from the caller's values, and a voucher
 * preview that hides itself or starts a picture download.
 */
#include "game/events/timed/prizes/event_reward_items.h"

#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(EventRewardItem);
COMPONENT(EventRewardLootbox);
COMPONENT(EventPrizePreviewWidget);

void EventRewardItem::SetContent(const std::string& title, int amount, const std::string& sprite,
                                 std::optional<Color> rewardColor) {
  titleText->text = title;
  amountText->text = std::to_string(amount);
  rewardImage->sprite = sprite;
  // With no colour given the image keeps the one it has, so an item filled again keeps its earlier
  // tint.
  if (rewardColor) rewardImage->color = *rewardColor;
}

void EventRewardLootbox::SetContent(const LootboxVisualDefinition& lootbox) {
  header->text = lootbox.LocalizedTitle();
  lootboxImage->sprite = lootbox.sprite;
}

void EventPrizePreviewWidget::BeginDownload(const EventData& eventData) {
  const bool offered =
      eventData.uiDefinition && eventData.rewardTiers && eventData.rewardTiers->CanGetVouchers();
  object().SetActive(offered);
  if (!offered) return;
  const EventUIDefinitionData::CommonUIData& look = eventData.uiDefinition->common;
  label->text = LocalizationHelper::Find(look.eventPrizesPreviewHeader, true);
  ShowWebImage(image, look.eventPrizesPreviewImageUrl);
}

bool EventPrizePreviewWidget::AllDownloaded() const {
  // A widget that BeginDownload has hidden asked for no picture, so it counts as done and holds up
  // nobody who waits.
  return !object().activeSelf() || HiddenOrDownloaded(image);
}

}  // namespace game
