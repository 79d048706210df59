#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/bikes/bike_upgrades.h"
#include "game/widgets/counters/price_view.h"

namespace game {

// The next step of one part of the bike: what it does and what it costs.
class PartUpgradePanel : public engine::Component {
 public:
  struct UpgradeButton {
    FIELDS(UpgradeButton, button, freeUpgradeLabel, priceView)
    Ref<Button> button;
    Ref<Object> freeUpgradeLabel;
    Ref<PriceView> priceView;
  };
  struct MaxedOutImage {
    FIELDS(MaxedOutImage, upgradeType, sprite)
    UpgradeType upgradeType = UpgradeType::Undefined;
    std::string sprite;
  };
  FIELDS(PartUpgradePanel, levelText, partHeaderText, partDescriptionText, partOutlineImage, partFillImages,
         upgradeButton, maxedOutImages)
  Ref<Text> levelText, partHeaderText, partDescriptionText;
  Ref<Image> partOutlineImage;
  std::vector<Ref<Image>> partFillImages;
  UpgradeButton upgradeButton;
  std::vector<MaxedOutImage> maxedOutImages;

  void SetContent(const BikeData* bike, UpgradeType type);
  // Shows the old step a little longer, while the upgrade is celebrated. The button waits meanwhile.
  void SetContentWithDelay(const BikeData* bike, UpgradeType type, float delay);
  void SkipDelay();
  void Hide();

  std::string FindMaxedOutImage(UpgradeType type) const;
  static std::string FindMaxedOutMessage(UpgradeType type);  // a text key
  // The tutorial gives the first step to a bike as a present.
  static bool IsNextUpgradeFree(const BikeData* bike);

 private:
  void ShowMaxedOut(UpgradeType type);
  void ShowStep(const BikeUpgrade& step);
  void ShowPrice(const BikeUpgrade& step);
  engine::Routine task_ShowLater(float delay);

  engine::Routine delayedContentChange_;
  const BikeData* bikeData_ = nullptr;
  UpgradeType upgradeType_ = UpgradeType::Undefined;  // Undefined: nothing is waiting
};

}  // namespace game
