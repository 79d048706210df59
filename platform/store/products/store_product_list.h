#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace platform {

// What the device's store sells for this game, and for how much: content/store/products.json.
struct StoreProductInfo {
  FIELDS(StoreProductInfo, id, price, tier)
  std::string id;    // without the application's prefix
  double price = 0;  // US dollars
  int tier = 0;      // the store's own number for that price

  static constexpr const char* kCurrency = "USD";
  static const StoreProductInfo* Find(std::string_view id);  // null when it isn't sold
};

}  // namespace platform
