#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

// What something costs: an amount with the picture of its currency, or words such as "Free" or a store's
// price.
class PriceView : public engine::Component {
 public:
  FIELDS(PriceView, priceImage, priceText, textOverride)
  Ref<Image> priceImage;
  Ref<Text> priceText;
  Ref<Text> textOverride;  // for words, where they look different from numbers

  void SetContent(const std::string& currencySprite, int currencyValue, engine::Color textColor);
  void SetContent(const std::string& currencySprite, const std::string& textCaption, engine::Color textColor,
                  bool numbersOnly);
};

}  // namespace game
