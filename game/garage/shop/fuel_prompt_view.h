#pragma once

#include "engine/ui/text.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/page.h"

namespace game {

// The cans that gold buys, on the prompt itself: see content/pages/fuel-prompt.xml.
class FuelPromptItem : public UIShopItem {
 public:
  FIELDS_OF(FuelPromptItem, UIShopItem)

 protected:
  void SetupTitle() override;
  void OnPurchaseEnded() override;
};

// "FUEL_PROMPT": the tank is low or empty, and these are the ways to more.
class FuelPromptView : public Page {
 public:
  enum class FuelPromptViewState { FUEL_OUT_TO_SHOP, FUEL_OUT_TO_SHOP_AND_VIDEO, FUEL_LOW_TO_VIDEO };

  FIELDS_OF(FuelPromptView, Page, titleLabel, descriptionText, waitText, rewardAmountText, OutImage, LowImage,
            KeluneImage, CloseButton, LaterButton, ShopButton, VideoButton, shopItem)
  ACTIONS_OF(Page, OnClick_WatchVideo, OnClick_GoToShop, OnClick_Cancel)
  Ref<Text> titleLabel, descriptionText, rewardAmountText;
  Ref<Text> waitText;  // when the next can comes
  Ref<Object> OutImage, LowImage, KeluneImage, CloseButton, LaterButton, ShopButton, VideoButton;

  Ref<FuelPromptItem> shopItem;  // hidden from whoever can't pay

  static void Open(FuelPromptViewState state, AnalyticsHit::AdPlacement adPlacement,
                   const std::string& videoPlacement);

  void OnClick_WatchVideo();
  void OnClick_GoToShop();
  void OnClick_Cancel();  // no more such offers until the player comes home
  void OnClick_Close() override;
  void OnBackButtonPressed() override { OnClick_Cancel(); }
  void OnFrame() override;

 private:
  void Fill(FuelPromptViewState state);
  void SetupShopItem();

  AnalyticsHit::AdPlacement adPlacement_ = AnalyticsHit::AdPlacement::Undefined;
  std::string videoPlacement_;
  bool empty_ = false;  // the tank, when the page was opened
};

}  // namespace game
