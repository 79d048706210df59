#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/routine.h"

namespace platform {

// The device's store, where players pay with real money. Here a sheet of paper stands in for it (StoreSheet):
// no money is ever taken. What has been bought stays pending, also when the game ends, until the game has
// confirmed it; until then it is delivered again at every start.
class Store : public engine::Component {
 public:
  FIELDS(Store)

  struct Product {
    std::string id;  // with the application's prefix
    bool available = false;
    std::string localizedPrice;  // "$4.99"
    double price = 0;
    std::string isoCurrencyCode;
    std::string receipt, transactionId;  // of a purchase
  };
  enum class Failure { Unavailable, UserCancelled, PaymentDeclined, Unknown };

  class Listener {
   public:
    virtual ~Listener() = default;
    virtual void OnStoreInitialized() = 0;
    virtual void OnStoreInitializeFailed(Failure reason) = 0;
    virtual void OnPurchased(const Product& product) = 0;  // to be confirmed
    virtual void OnPurchaseFailed(const Product& product, Failure reason) = 0;
  };

  static inline bool closed = false;  // for tests: it never opens

  // The listener must outlive the store. It hears of the opening in a later frame.
  void Initialize(std::vector<std::string> productIds, Listener& listener);
  const Product* Find(std::string_view id) const;  // null when it isn't sold
  void InitiatePurchase(const std::string& id);    // the listener hears how it ends
  void ConfirmPendingPurchase(const Product& product);
  void DeliverPending();

 private:
  struct Pending {
    FIELDS(Pending, id, transactionId, receipt)
    std::string id, transactionId, receipt;
  };
  engine::Routine task_Open(std::vector<std::string> productIds);
  engine::Routine task_Sell(Product product);
  static std::vector<Pending> ReadPending();
  static void WritePending(const std::vector<Pending>& pending);

  Listener* listener_ = nullptr;
  std::vector<Product> products_;
};
ENUM_NAMES(Store::Failure, Unavailable, UserCancelled, PaymentDeclined, Unknown)

}  // namespace platform
