#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// The store's proof that something has been paid. Whoever holds the key of settings.json can write one; with
// a real store only the store can.
struct StoreReceipt {
  std::string productId;      // without the application's prefix
  std::string transactionId;  // the store's, never used twice
  int64_t purchaseTime = 0;   // Unix seconds

  std::string Write() const;                                       // signed JSON
  static std::optional<StoreReceipt> Read(std::string_view text);  // none unless the signature is right
};

}  // namespace platform
