/*
 * Fills in a price: the picture is hidden when it has no sprite, and one of two labels takes the
 * caption.
 */
#include "game/widgets/counters/price_view.h"

namespace game {

COMPONENT(PriceView);

void PriceView::SetContent(const std::string& currencySprite, int currencyValue, Color textColor) {
  SetContent(currencySprite, std::to_string(currencyValue), textColor, true);
}

void PriceView::SetContent(const std::string& currencySprite, const std::string& textCaption, Color textColor,
                           bool numbersOnly) {
  if (priceImage) {
    priceImage->sprite = currencySprite;
    priceImage->preserveAspect = true;
    priceImage->object().SetActive(!currencySprite.empty());
  }
  // Words fall back to priceText when there is no textOverride; numbers never use textOverride.
  Text* shown = numbersOnly || !textOverride ? priceText.Get() : textOverride.Get();
  for (Text* label : {priceText.Get(), textOverride.Get()})
    if (label) label->object().SetActive(label == shown);
  if (!shown) return;
  // An active object isn't enough if the label itself was switched off.
  shown->SetEnabled(true);
  shown->text = textCaption;
  shown->color = textColor;
}

}  // namespace game
