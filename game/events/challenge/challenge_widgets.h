#pragma once

#include <string>

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

// A tier's number, with all that stands around it in its colour. `header` may be missing.
void ShowTier(int tier, const engine::Ref<engine::Text>& number, const engine::Ref<engine::Text>& header,
              const engine::Ref<engine::Graphic>& badge);

// What another attempt costs.
class ChallengeContinuePriceItem : public engine::Component {
 public:
  FIELDS(ChallengeContinuePriceItem, priceIcon, priceText, buttonImage)
  engine::Ref<engine::Image> priceIcon;
  engine::Ref<engine::Text> priceText;
  engine::Ref<engine::Graphic> buttonImage;
  void SetContent(const std::string& currencyType, int amount, bool canAfford);
};

// Beside the choice of bikes: the tier, and the number of the race in it. Gone in other modes.
class BikeSelectionChallengeInfo : public engine::Component {
 public:
  FIELDS(BikeSelectionChallengeInfo, title, description)
  engine::Ref<engine::Text> title, description;
  void OnStarted() override;
};

}  // namespace game
