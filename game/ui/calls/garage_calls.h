#pragma once

#include <string>
#include <vector>

#include "game/foundation/calls/upstairs.h"
#include "game/ui/menu_redirect.h"

namespace game {

// What widgets and races ask of garage and shop.
// GarageAnswers answers, in garage/garage_answers.h.
struct GarageCalls {
  virtual ~GarageCalls() = default;
  // The choice of bikes before a race, which ends with GameSession::StartMatchMaking. False: there is none.
  virtual bool ShowBikeSelection() { return false; }
  // The fuel gauge was touched: offers a way to more when the tank is low.
  virtual void ShowFuelViewPrompt() {}
  // Opens the shop's tab with that block, and scrolls to it. The shop itself must be open.
  virtual void SetShopFocus(MenuRedirect::ShopFocusType) {}
};

}  // namespace game
