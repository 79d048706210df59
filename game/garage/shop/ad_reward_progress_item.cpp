/*
 * Writes one reward into its row, with a single colour for all three texts.
 */
#include "game/garage/shop/ad_reward_progress_item.h"

#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(AdRewardProgressItem);

void AdRewardProgressItem::SetContent(const std::string& title, const std::string& description, int amount,
                                      const std::string& sprite, engine::Color color) {
  WriteOrHide(titleText, title);
  WriteOrHide(descriptionText, description);
  // The plus sign is put before the number here, so 5 reads "+5".
  Write(amountText, "+" + std::to_string(amount));
  for (const Ref<Text>& label : {titleText, descriptionText, amountText}) label->color = color;
  icon->sprite = sprite;
}

}  // namespace game
