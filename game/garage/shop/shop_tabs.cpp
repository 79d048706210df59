/*
 * Decides whether the token store's button can be pressed, what its labels say and when it presses
 * itself; for other tab types PageTabButton's handling stands as it is.
 */
#include "game/garage/shop/shop_tabs.h"

#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(ShopTabButton);
COMPONENT(ShopTabs);

bool ShopTabButton::IsOpen() const {
  return type != ShopTabType::TokenStore || Flags::IsFlagEnabled(Flags::TokenStore);
}

void ShopTabButton::SetActive(bool active) {
  PageTabButton::SetActive(active);
  // Comes after the base call, so that whatever that does to the button, a closed token store ends
  // up unpressable.
  if (!IsOpen()) button->interactable = false;
}

void ShopTabButton::OnStarted() {
  if (type != ShopTabType::TokenStore) return;
  button->interactable = IsOpen();
  for (const Ref<Text>& label : tabLabels)
    label->text = IsOpen() ? LocalizationHelper::Find("SHOP_TAB_TOKEN_STORE")
                           : LocalizationHelper::Find("SHOP_COMING_SOON") + "...";
}

void ShopTabButton::OnEnabled() {
  const auto& redirect = MenuRedirect::ActiveRedirect();
  if (type == ShopTabType::TokenStore && redirect && redirect->extraParam == "CHAIN_STORE") OnClick();
}

}  // namespace game
