#pragma once

#include <functional>

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

namespace game {

struct BikeSkinPerkData;

// One perk of a paint job: its picture and what it brings.
class BikePerkItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(BikePerkItem, perkImage, perkLabel, perkTitleLabel, lockSprite, labelColorLocked,
         labelColorAvailable)
  ACTIONS(OnClick)
  Ref<Image> perkImage;
  Ref<Text> perkLabel, perkTitleLabel;
  std::string lockSprite = "lock";
  engine::Color labelColorLocked{0.65f, 0.69f, 0.73f, 1}, labelColorAvailable{1, 1, 1, 1};

  void SetContent(const BikeSkinPerkData& perk);
  // In the garage, where the paint job may still be for sale.
  void SetContentUpgrade(const BikeSkinPerkData& perk, bool locked,
                         std::function<void()> onClickCallback = {});
  void OnClick();

 private:
  std::function<void()> onClickCallback_;
};

}  // namespace game
