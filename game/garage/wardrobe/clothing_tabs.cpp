/*
 * Switches the wardrobe between kinds of clothes and shows the title of the selected piece. When
 * the page gains focus the default tab is activated; a tapped button calls ActivateTab itself,
 * which highlights one button and refills the drawer for the player's gender.
 */
#include "game/garage/wardrobe/clothing_tabs.h"

#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/garage/wardrobe/clothing_items_view.h"

namespace game {

COMPONENT(ClothingTabButton);
COMPONENT(ClothingTabs);
COMPONENT(ClothingTitleBar);

void ClothingTabButton::SetHighlighted(bool highlighted) {
  if (highlight) highlight->SetActive(highlighted);
  if (auto* button = object().Find<Button>()) button->interactable = !highlighted;
}

void ClothingTabButton::OnClick() {
  if (tabsContainer_) tabsContainer_->ActivateTab(group);
}

void ClothingTabs::OnCreated() {
  for (ClothingTabButton* button : object().FindAllInChildren<ClothingTabButton>(true))
    buttons_.emplace_back(button);
}

void ClothingTabs::OnPageFocusGained() {
  if (buttons_.empty()) return;
  // The exchange yields the old value, so the buttons are tied to this row only the first time.
  if (!std::exchange(initialized_, true))
    for (const Ref<ClothingTabButton>& button : buttons_) button->SetTabs(*this);
  ActivateTab(defaultSelectedGroup);
}

void ClothingTabs::ActivateTab(ClothingData::ClothingGroup group) {
  for (const Ref<ClothingTabButton>& button : buttons_)
    if (button) button->SetHighlighted(button->group == group);
  const PlayerData* player = PlayerDataService::PlayerData();
  // Also called with the tab that is already active, when the gender has changed and the same
  // group needs other clothes.
  if (itemsView && player) itemsView->SetContent(group, player->SelectedGender());
  activeTab_ = group;
}

void ClothingTitleBar::OnCreated() { Show(false); }

// Fades by alpha, so the object stays active. The bar is blank from its creation until the first
// SetContent.
void ClothingTitleBar::Show(bool visible) {
  if (auto* group = object().Find<CanvasGroup>()) group->alpha = visible ? 1 : 0;
}

void ClothingTitleBar::SetContent(const std::string& headerText, const std::string& subHeaderText) {
  if (header) header->text = headerText;
  if (subHeader) subHeader->text = subHeaderText;
  Show(true);
}

}  // namespace game
