#include "game/garage/shop/shop_tabs.h"

#include "game/audio/ui_sounds.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(ShopTabButton);
COMPONENT(ShopTabs);

void ShopTabButton::Active(bool active) {
  const bool open = type != ShopTabType::TokenStore || Flags::IsFlagEnabled(Flags::TokenStore);
  button->interactable = !active && open;
  up->SetActive(!active);
  down->SetActive(active);
}

void ShopTabButton::OnStarted() {
  if (type != ShopTabType::TokenStore) return;
  const bool open = Flags::IsFlagEnabled(Flags::TokenStore);
  button->interactable = open;
  for (const Ref<Text>& label : tabLabels)
    label->text = open ? LocalizationHelper::Find("SHOP_TAB_TOKEN_STORE")
                       : LocalizationHelper::Find("SHOP_COMING_SOON") + "...";
}

void ShopTabButton::OnEnabled() {
  const auto& redirect = MenuRedirect::ActiveRedirect();
  if (type == ShopTabType::TokenStore && redirect && redirect->extraParam == "CHAIN_STORE")
    object().FindInParents<ShopTabs>()->ActivateTab(type);
}

void ShopTabButton::OnClick() {
  UISounds::Play(AudioEnum::TabChange);
  object().FindInParents<ShopTabs>()->ActivateTab(type);
}

void ShopTabs::ActivateTab(TabType tab) {
  for (const TabConfig& config : tabs) {
    const bool active = config.button->TabType() == tab;
    config.button->Active(active);
    active ? config.tabView->OnFocusGained() : config.tabView->OnFocusLost();
  }
  currentTab_ = tab;
}

ShopTabs::TabType ShopTabs::GetViewTabType(const ShopTabViewBase* view) const {
  for (const TabConfig& config : tabs)
    if (config.tabView == view) return config.button->TabType();
  return TabType::Undefined;
}

}  // namespace game
