/*
 * Polls the fuel each frame while the gauge can be seen and passes changes on to the counter, the
 * tooltip and the fill bar. It compares previousResult_ with currentResult_, so the first such
 * frame only records the amount and draws the bar. While a gain is still counting up, polling
 * rests and clicks are ignored.
 */
#include "game/widgets/counters/fuel_view.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/ui/canvas.h"
#include "game/audio/ui_sounds.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/calls/garage_calls.h"

namespace game {

COMPONENT(FuelView);

void FuelView::SetText(const std::string& currentValueString) {
  if (text) text->text = currentValueString;
  if (capacityText) capacityText->text = "/" + std::to_string(Fuel::Capacity());
}

std::string FuelView::GetTooltipText() const {
  if (currentResult_.timeToNext == -1) return LocalizationHelper::Find("FUEL_FULL");
  return LocalizationHelper::Find("FUEL_REGENERATING") + " " + currentResult_.formattedTime();
}

void FuelView::OnClick_OpenToolTip() {
  if (Hoovering()) return;
  UISounds::Play(AudioEnum::TooltipOpen);
  // The callback may run after this view is gone, hence the Ref instead of a bare this.
  auto closed = [view = Ref<FuelView>(this)] {
    if (view) view->tooltip_ = nullptr;
  };
  if (TooltipObject* bubble = TooltipManager::Show(fuelIconSprite, GetTooltipText(), {}, closed))
    tooltip_ = bubble;
  Upstairs<GarageCalls>().ShowFuelViewPrompt();
}

void FuelView::OnFrame() {
  if (!BootState::allLoaded || CanvasGroup::AlphaOf(object()) <= 0) return;
  // previousResult_ is left alone here, so a change during the count is noticed afterwards.
  if (Hoovering()) {
    if (tooltip_) TooltipManager::Hide();
    return;
  }
  currentResult_ = Fuel::GetCurrentFuelValue();
  if (previousResult_) {
    if (previousResult_->fuelLeft != currentResult_.fuelLeft) UpdateValue(currentResult_.fuelLeft);
    if (previousResult_->timeToNext != currentResult_.timeToNext && tooltip_)
      tooltip_->SetText(GetTooltipText());
  }
  ShowFill();
  previousResult_ = currentResult_;
}

void FuelView::ShowFill() {
  bool filling = currentResult_.fuelLeft < Fuel::Capacity();
  if (fillBar && fillBar->activeSelf() != filling) fillBar->SetActive(filling);
  // With TimeOne at 600 and 150 to go, fill is 0.75, which by default gives a height of 40.25 at
  // (-1.25, -5.75).
  float fill = 1 - float(currentResult_.timeToNext) / float(std::max(Fuel::TimeOne(), 1));
  if (!filling || !fillRect || Approximately(fill, previousFill_)) return;
  previousFill_ = fill;
  float part = Clamp01(fill);
  fillRect->size.y = Lerp(minFill, maxFill, part);
  fillRect->position = {fillMinX * (1 - part), fillMinY * (1 - part)};
}

}  // namespace game
