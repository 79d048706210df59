#pragma once

#include <vector>

#include "engine/ui/text.h"
#include "game/garage/shop/shop_tab_view.h"
#include "game/widgets/controls/page_tabs.h"

namespace game {

enum class ShopTabType { Undefined, Default, TokenStore };
ENUM_NAMES(ShopTabType, Undefined, Default, TokenStore)

// Chooses one of the shop's tabs. The token store may be still to come.
class ShopTabButton : public PageTabButton<ShopTabType> {
 public:
  FIELDS_OF(ShopTabButton, PageTabButton<ShopTabType>, tabLabels)
  std::vector<Ref<Text>> tabLabels;

  void SetActive(bool active) override;
  void OnStarted() override;
  void OnEnabled() override;

 private:
  bool IsOpen() const;
};

using ShopTabsBase = PageTabs<ShopTabType, ShopTabViewBase>;

// The normal shop and the token store.
class ShopTabs : public ShopTabsBase {
 public:
  FIELDS_OF(ShopTabs, ShopTabsBase)
};

}  // namespace game
