#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "game/data/data_constants.h"
#include "game/garage/shop/ui_shop_block.h"
#include "game/ui/menu_redirect.h"

namespace game {

// Turns while a tab of the shop is being filled.
class ShopBusyIndicator : public engine::Component {
 public:
  FIELDS(ShopBusyIndicator, gearImage, canvasGroup)
  static constexpr float ANGULAR_SPEED = 300;  // degrees a second, clockwise
  Ref<Image> gearImage;
  Ref<CanvasGroup> canvasGroup;

  void SetVisible(bool visible) { canvasGroup->SetVisible(visible); }
  void OnFrame() override;
};

// One tab of the shop: its blocks, one below the other, made one a frame when it is first seen and again when
// the catalogue has changed.
class ShopTabViewBase : public engine::Component {
 public:
  FIELDS(ShopTabViewBase, blockContainer, scrollRect, shopBusyContent, canvasGroup, empty)
  Ref<Object> blockContainer;
  Ref<ScrollRect> scrollRect;
  Ref<ShopBusyIndicator> shopBusyContent;
  Ref<CanvasGroup> canvasGroup;
  Ref<Object> empty;  // stands there when nothing is for sale

  virtual const char* TabId() const = 0;  // in the catalogue
  void OnFocusGained();
  void OnFocusLost();
  void RefreshOnNextPageLoad() { initialized_ = false; }
  void SetFocus(MenuRedirect::ShopFocusType focus);

  bool Initialized() const { return initialized_; }
  bool Visible() const { return canvasGroup->alpha > 0.99f; }
  UIShopBlock* FindBlock(std::string_view blockId) const;
  static std::vector<PurchasesBlock> FindBlocksByTab(std::string_view tabId);

 private:
  engine::Routine task_PopulateShopTab();
  engine::Routine task_ScrollToRedirectPosition(MenuRedirect::ShopFocusType focus);
  void CreateBlock(const PurchasesBlock& block);
  void ClearExistingBlocks();
  void SetBusyIndicator(bool busy);
  void CheckRedirect();

  bool initialized_ = false, focused_ = false;
  std::vector<Ref<UIShopBlock>> shopBlocks_;
  engine::Routine populating_, scrolling_;
};

class ShopTabViewNormal : public ShopTabViewBase {
 public:
  FIELDS_OF(ShopTabViewNormal, ShopTabViewBase)
  const char* TabId() const override { return SHOP_TAB_NORMAL; }
};

class ShopTabViewTokenStore : public ShopTabViewBase {
 public:
  FIELDS_OF(ShopTabViewTokenStore, ShopTabViewBase)
  const char* TabId() const override { return SHOP_TAB_TOKEN_STORE; }
};

}  // namespace game
