#include "game/events/season/season_tabs.h"

namespace game {

COMPONENT(SeasonTabButton);
COMPONENT(SeasonTabs);

void SeasonTabButton::SetActive(bool active) {
  if (button) button->interactable = !active;
  if (down) down->SetActive(active);
  if (up) up->SetActive(!active);
}

void SeasonTabButton::OnClick() {
  if (auto* tabs = object().FindInParents<SeasonTabs>()) tabs->ActivateTab(type);
}

void SeasonTabViewBase::OnFocusGained() {
  if (canvasGroup) canvasGroup->SetVisible(true);
}

void SeasonTabViewBase::OnFocusLost() {
  if (canvasGroup) canvasGroup->SetVisible(false);
}

void SeasonTabs::ActivateTab(TabType tab) {
  currentTab = tab;
  for (const TabConfig& config : tabs) {
    if (!config.button) continue;
    const bool active = config.button->type == tab;
    config.button->SetActive(active);
    if (config.tabView) active ? config.tabView->OnFocusGained() : config.tabView->OnFocusLost();
  }
}

}  // namespace game
