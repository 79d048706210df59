/*
 * Carries out requests that reach the garage through the GarageCalls and RewardCalls interfaces,
 * by passing them on to the menu, prompt, shop page or badge concerned.
 */
#pragma once

#include "game/backend/reward_calls.h"
#include "game/garage/lootboxes/lootbox_gain_badges.h"
#include "game/garage/selection/bike_selection_menu.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/garage/shop/shop_page.h"
#include "game/ui/calls/garage_calls.h"
#include "game/ui/pages_stack.h"

namespace game {

struct GarageAnswers : GarageCalls {
  bool ShowBikeSelection() override {
    // Tells the caller that nothing was shown when there is no menu.
    if (!BikeSelectionMenu::Instance()) return false;
    BikeSelectionMenu::Instance()->Show();
    return true;
  }
  void ShowFuelViewPrompt() override { FuelPromptController::ShowFuelViewPrompt(); }
  void SetShopFocus(MenuRedirect::ShopFocusType focus) override {
    // Without an open shop page the request is dropped, and not kept for later.
    if (auto* shop = PagesStack::Find<ShopPage>("SHOP")) shop->SetFocus(focus);
  }
};

struct RewardAnswers : RewardCalls {
  void RewardsComing() override { LootboxCurrencyGainBadge::CacheCurrencyState(); }
};

}  // namespace game
