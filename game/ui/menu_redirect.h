#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "game/data/data_constants.h"

namespace game {

// The one pending navigation: a main tab or page that the next menu scene opens. Survives scene loads;
// whoever carries it out clears it.
class MenuRedirect {
 public:
  enum class Type { Undefined, Tab, Page };
  enum class RedirectScene { Undefined, MainMenu, Map };
  enum class ShopFocusType { Undefined, DailyDeals, Fuel, Cash, Gold, Gear = 20, BikeSkin = 21 };

  // Blocks of the shop.
  static constexpr std::string_view SOFT_CURRENCIES_BLOCK = "SOFT_CURRENCIES";
  static constexpr std::string_view HARD_CURRENCIES_BLOCK = "HARD_CURRENCIES";
  static constexpr std::string_view CONSUMABLES_BLOCK = "CONSUMABLE";
  static constexpr std::string_view GEAR_BLOCK = "GEN_GEAR";
  static constexpr std::string_view BIKE_SKIN_BLOCK = "GEN_SKIN";

  struct RedirectData {
    std::string id;  // of a tab, a page, or a view that knows it; "" when only the scene matters
    Type type = Type::Undefined;
    RedirectScene scene = RedirectScene::Undefined;
    ShopFocusType shopFocus = ShopFocusType::Undefined;
    std::string extraParam;  // a bike, a challenge, a player's event
  };

  static void SetRedirect(std::string id, Type type, ShopFocusType focus) {
    redirectData_ = {std::move(id), type, RedirectScene::MainMenu, focus, ""};
  }
  static void SetRedirect(std::string id, Type type, RedirectScene scene, std::string extraParam) {
    redirectData_ = {std::move(id), type, scene, ShopFocusType::Undefined, std::move(extraParam)};
  }
  static void SetChainStoreRedirect(std::string id, Type type, ShopFocusType focus, std::string extraParam) {
    redirectData_ = {std::move(id), type, RedirectScene::MainMenu, focus, std::move(extraParam)};
  }

  static bool HasRedirect() { return redirectData_.has_value(); }
  static const std::optional<RedirectData>& ActiveRedirect() { return redirectData_; }
  static bool HasRedirectWithId(std::string_view id) { return redirectData_ && redirectData_->id == id; }
  static void ClearRedirection() { redirectData_.reset(); }

  // "" for a focus without a block.
  static std::string_view GetShopBlockIdByFocusType(ShopFocusType focus) {
    switch (focus) {
      case ShopFocusType::DailyDeals:
        return FTUE_DAILY_DEALS_BLOCK_ID;
      case ShopFocusType::Fuel:
        return CONSUMABLES_BLOCK;
      case ShopFocusType::Cash:
        return SOFT_CURRENCIES_BLOCK;
      case ShopFocusType::Gold:
        return HARD_CURRENCIES_BLOCK;
      case ShopFocusType::Gear:
        return GEAR_BLOCK;
      case ShopFocusType::BikeSkin:
        return BIKE_SKIN_BLOCK;
      case ShopFocusType::Undefined:
        break;
    }
    return "";
  }

 private:
  static inline std::optional<RedirectData> redirectData_;
};

}  // namespace game
