#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

// A tier's number, with all that stands around it in its colour. `header` may be missing.
void ShowTier(int tier, const Ref<Text>& number, const Ref<Text>& header, const Ref<Graphic>& badge);

// What another attempt costs.
class ChallengeContinuePriceItem : public engine::Component {
 public:
  FIELDS(ChallengeContinuePriceItem, priceIcon, priceText, buttonImage)
  Ref<Image> priceIcon;
  Ref<Text> priceText;
  Ref<Graphic> buttonImage;
  void SetContent(const std::string& currencyType, int amount, bool canAfford);
};

// Beside the choice of bikes: the tier, and the number of the race in it. Gone in other modes.
class BikeSelectionChallengeInfo : public engine::Component {
 public:
  FIELDS(BikeSelectionChallengeInfo, title, description)
  Ref<Text> title, description;
  void OnStarted() override;
};

}  // namespace game
