#pragma once

#include <functional>
#include <optional>

#include "game/data/goals/event_data.h"
#include "game/garage/bikes/bike_selection_item.h"
#include "game/garage/bikes/upgrades/bike_upgrade_page.h"

namespace game {

// The bike that an event makes everybody ride: lent, or the player's own with a way to get or upgrade it.
// <use template="events/fixed-bike"/>
class MapEventFixedBikeItem : public engine::Component, public engine::ActionTarget, public IBikesList {
 public:
  FIELDS(MapEventFixedBikeItem, bikeSelectionItem, lockImage, getBikeButton, upgradeButton, fixedBikeHeader,
         rankBar)
  ACTIONS(OnClick_GetBike, OnClick_UpgradeBike)
  Ref<BikeSelectionItem> bikeSelectionItem;
  Ref<Object> lockImage, getBikeButton, upgradeButton, rankBar;
  Ref<Object> fixedBikeHeader;  // optional

  void SetContent(const std::optional<FixedBikeSetup>& fixedBike);  // none: it hides
  void SetPurchaseSuccessListener(std::function<void()> bought) {
    purchaseSuccessCallback_ = std::move(bought);
  }
  void SetUpgradeWindowClosedListener(std::function<void()> closed) { upgradesClosed_ = std::move(closed); }

  void OnClick_GetBike();
  void OnClick_UpgradeBike();
  void OnPurchaseSuccess();  // also called by the race button, which may have sold the bike
  void RefreshBikesList(bool bikeSkinChanged) override;

 private:
  std::optional<FixedBikeSetup> fixedBike_;
  std::function<void()> purchaseSuccessCallback_, upgradesClosed_;
};

}  // namespace game
