#pragma once

#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "game/ui/menu_redirect.h"

namespace game {

struct ClothingData;

// A badge that makes known one thing that is new in the token store, and leads there: something to wear that
// the player doesn't have, or else a paint job. Hidden when there is none.
class NewOfferWidget : public engine::Component, public engine::ActionTarget {
 public:
  struct OfferIcon {
    FIELDS(OfferIcon, iconId, image)
    std::string iconId;  // a group of clothes such as "Helmet", or "BikeSkin"
    std::string image;
  };
  FIELDS(NewOfferWidget, offerIcons, iconImage)
  ACTIONS(OnClick_OpenStore)
  std::vector<OfferIcon> offerIcons;
  Ref<Image> iconImage;

  void Initialize();
  void OnClick_OpenStore();

 private:
  void SetupGear(const ClothingData& clothing);
  void SetupBikeSkin(const std::string& bikeSkinId);
  void ShowIcon(std::string_view iconId);

  MenuRedirect::ShopFocusType type_ = MenuRedirect::ShopFocusType::Gear;
};

}  // namespace game
