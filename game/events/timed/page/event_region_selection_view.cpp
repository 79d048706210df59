/*
 * Builds a row for each of an event's regions and reports the index of the chosen one. Initialize
 * has to run first, on an event that has parameters, since it copies the regions and stores the
 * callback. A row that is switched on sets selected_ and frees the OK button; OnClick_Ok then
 * reports the choice, after a question if the region has a confirmation text.
 */
#include "game/events/timed/page/event_region_selection_view.h"

#include "game/foundation/scenes/add_row.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(EventRegionSelectionItem);
COMPONENT(EventRegionSelectionView);

void EventRegionSelectionItem::Initialize(const EventRegionData& region, ToggleGroup& group,
                                          Color highlightColor, std::function<void()> onToggleClicked) {
  toggleComponent->group = &group;
  // A row that is switched off is ignored; the choice moves when another one is switched on.
  toggleComponent->changed.Add(*this, [onToggleClicked](bool on) {
    if (on) onToggleClicked();
  });
  title->text = LocalizationHelper::Find(region.name);
  description->text = region.description.empty() ? "" : LocalizationHelper::Find(region.description);
  // An alpha of 0 stands for an event without a look, and the row then keeps its own colours.
  if (highlightColor.a > 0) title->color = selectedImage->color = highlightColor;
}

void EventRegionSelectionView::Initialize(const EventData& eventData,
                                          std::function<void(int)> regionSelectedCallback) {
  regions_ = eventData.parameters->regions;
  onRegionSelected_ = std::move(regionSelectedCallback);
  selected_ = -1;
  okButton->interactable = false;
  // Nothing is chosen at first, so the group has to allow that no row is on.
  toggleGroup->allowSwitchOff = true;
  const Color color = eventData.uiDefinition ? eventData.uiDefinition->EventIconColor() : Color{0, 0, 0, 0};
  regionsContentPanel->DestroyChildren();
  for (int i = 0; i < int(regions_.size()); ++i) {
    auto& row = AddRow<EventRegionSelectionItem>(*prototype, *regionsContentPanel);
    row.object().name = regions_[size_t(i)].name;
    auto choose = [this, i] {
      selected_ = i;
      okButton->interactable = true;
      toggleGroup->allowSwitchOff = false;  // from now on there is always one
    };
    row.Initialize(regions_[size_t(i)], *toggleGroup, color, choose);
  }
}

void EventRegionSelectionView::OnClick_Ok() {
  if (selected_ < 0) return;
  const EventRegionData& region = regions_[size_t(selected_)];
  // Holds copies of the callback and the index, so a late answer does not depend on the view's
  // members.
  auto report = [onSelected = onRegionSelected_, chosen = selected_] { onSelected(chosen); };
  const bool asks =
      !region.confirmationText.empty() &&
      MessageBoxPopup::Tell(LocalizationHelper::Find(region.name),
                            LocalizationHelper::Find(region.confirmationText), "BUTTON_OK", report);
  // Without a confirmation text, or if Tell returns false, the choice is reported at once.
  if (!asks) report();
}

}  // namespace game
