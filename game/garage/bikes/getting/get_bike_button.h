#pragma once

#include "engine/ui/selectable.h"
#include "game/widgets/counters/price_view.h"

namespace game {

struct BikeData;

// What the button of a get-bike popup asks of it.
class IGetBikePopup {
 public:
  virtual void RedirectToGarage(const BikeData* bike) = 0;
  virtual void PurchaseBike(const BikeData* bike) = 0;
  virtual void RedirectToShop(const BikeData* bike) = 0;  // something is missing to pay it

 protected:
  virtual ~IGetBikePopup() = default;
};

// The way to a bike: at once, for tech points and cash, or through the garage.
class GetBikeButton : public engine::Component, public engine::ActionTarget {
 public:
  enum class ButtonAction { Undefined, RedirectToGarage, Purchase };
  FIELDS(GetBikeButton, layoutGarage, layoutPrices, techpointsPrice, cashPrice)
  ACTIONS(OnClick)
  Ref<Object> layoutGarage, layoutPrices;
  Ref<PriceView> techpointsPrice, cashPrice;

  void SetContent(const BikeData* bike, IGetBikePopup& popup, bool shouldAlwaysRedirectToGarage);
  void OnClick();
  ButtonAction Action() const { return action_; }

 private:
  const BikeData* bike_ = nullptr;
  IGetBikePopup* popup_ = nullptr;  // the button is a part of it
  ButtonAction action_ = ButtonAction::Undefined;
  bool canAfford_ = false;
};

}  // namespace game
