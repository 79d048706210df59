#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

// One line for something that a watched video has earned besides: see content/shop/ad-reward.xml.
class AdRewardProgressItem : public engine::Component {
 public:
  FIELDS(AdRewardProgressItem, titleText, descriptionText, amountText, icon)
  Ref<Text> titleText, descriptionText, amountText;
  Ref<Image> icon;

  // Without a title or a description, that text is hidden.
  void SetContent(const std::string& title, const std::string& description, int amount,
                  const std::string& sprite, engine::Color color);
};

}  // namespace game
