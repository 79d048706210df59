#pragma once

#include <string>

namespace game {

// What the statistics note of a product that was bought in the device's store.
struct StoreProduct {
  std::string storeId;
  std::string type;  // "Consumable", "NonConsumable" or "Subscription"
  double localizedPrice = 0;
  std::string isoCurrencyCode;
  std::string receipt;  // JSON, as the store has written it
};

}  // namespace game
