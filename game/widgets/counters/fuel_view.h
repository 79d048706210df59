#pragma once

#include "engine/ui/selectable.h"
#include "game/data/player/fuel.h"
#include "game/ui/popups/tooltip.h"
#include "game/widgets/counters/currency_view.h"

namespace game {

// The fuel gauge: what is left of the tank, how the next unit comes along, and a tooltip that says when.
class FuelView : public CurrencyView, public engine::ActionTarget {
 public:
  FIELDS_OF(FuelView, CurrencyView, fuelIconSprite, capacityText, fillBar, fillRect, fillMinY, fillMinX,
            minFill, maxFill)
  ACTIONS(OnClick_OpenToolTip)
  std::string fuelIconSprite = "fuel";
  Ref<Text> capacityText;
  Ref<Object> fillBar;  // shown while the tank isn't full
  Ref<UiRect> fillRect;
  float fillMinY = -23, fillMinX = -5;  // where it stands when empty
  float minFill = 11, maxFill = 50;     // its height

  void SetText(const std::string& currentValueString) override;
  void OnClick_OpenToolTip();
  void OnFrame() override;

 private:
  std::string GetTooltipText() const;
  void ShowFill();

  std::optional<Fuel::FuelResult> previousResult_;
  Fuel::FuelResult currentResult_;
  Ref<TooltipObject> tooltip_;
  float previousFill_ = -1;
};

}  // namespace game
