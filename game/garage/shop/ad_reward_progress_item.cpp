#include "game/garage/shop/ad_reward_progress_item.h"

namespace game {

COMPONENT(AdRewardProgressItem);

void AdRewardProgressItem::SetContent(const std::string& title, const std::string& description, int amount,
                                      const std::string& sprite, engine::Color color) {
  auto write = [color](const Ref<Text>& label, const std::string& words) {
    label->object().SetActive(!words.empty());
    label->text = words;
    label->color = color;
  };
  write(titleText, title);
  write(descriptionText, description);
  write(amountText, "+" + std::to_string(amount));
  icon->sprite = sprite;
}

}  // namespace game
