/*
 * Sells products by way of a sheet and tells one listener how each sale ends. A purchase is
 * written to the preferences before the listener hears of it, and stays there until
 * ConfirmPendingPurchase takes it out; each opening delivers what is left. Initialize has to come
 * first, since it sets the listener and the products are known only once the store has opened.
 */
#include "platform/store/store.h"

#include "engine/core/json.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/net/crypto.h"
#include "engine/text/culture.h"
#include "platform/device.h"
#include "platform/store/products/store_product_list.h"
#include "platform/store/products/store_receipt.h"
#include "platform/store/store_sheet.h"

namespace platform {

COMPONENT(Store);

using namespace engine;

namespace {

constexpr const char* kPendingKey = "StorePurchases";

// "purchase_hc_bag" of "com.kelvora.zelt.purchase_hc_bag"
std::string_view ShortId(std::string_view id) { return id.substr(id.rfind('.') + 1); }

}  // namespace

void Store::Initialize(std::vector<std::string> productIds, Listener& listener) {
  listener_ = &listener;
  task_Open(std::move(productIds));
}

// The ids come by value because the routine goes on after Initialize has returned.
Routine Store::task_Open(std::vector<std::string> productIds) {
  co_await NextFrame();
  if (closed) {
    listener_->OnStoreInitializeFailed(Failure::Unavailable);
    co_return;
  }
  // A second Initialize builds the list anew, so pointers that Find gave out before it no longer
  // hold.
  products_.clear();
  for (const std::string& id : productIds) {
    const StoreProductInfo* info = StoreProductInfo::Find(ShortId(id));
    // An id that isn't in the product list is left out silently; Find then returns null for it.
    if (!info) continue;
    std::string price = Culture::FormatCurrency(info->price, info->kCurrency).value_or("");
    products_.push_back({.id = id,
                         .available = true,
                         .localizedPrice = price,
                         .price = info->price,
                         .isoCurrencyCode = info->kCurrency});
  }
  // The listener hears that the store is open before old purchases reach it, and by then Find
  // knows the products.
  listener_->OnStoreInitialized();
  DeliverPending();
}

const Store::Product* Store::Find(std::string_view id) const {
  for (const Product& product : products_)
    if (product.id == id) return &product;
  return nullptr;
}

void Store::InitiatePurchase(const std::string& id) {
  const Product* product = Find(id);
  // An unknown id comes back as a failed purchase that carries nothing but the id. Before
  // Initialize there is no listener, and nothing happens.
  if (product) task_Sell(*product);
  if (!product && listener_) listener_->OnPurchaseFailed({.id = id}, Failure::Unavailable);
}

// Works on its own copy of the product, as products_ may be rebuilt while the sheet is up.
Routine Store::task_Sell(Product product) {
  Object& screen = Object::Instantiate("store/sheet");
  Scenes::Keep(screen);
  Ref<StoreSheet> sheet = screen.Find<StoreSheet>();
  sheet->Offer(product.localizedPrice);
  // A sheet that has gone without a choice ends the wait too, and counts as Cancel below;
  // otherwise the routine would wait for ever.
  auto decided = [sheet] { return !sheet || sheet->choice != StoreSheet::Choice::None; };
  co_await Until(decided);
  StoreSheet::Choice choice = sheet ? sheet->choice : StoreSheet::Choice::Cancel;
  if (sheet) sheet->object().DestroyNow();
  if (choice != StoreSheet::Choice::Buy) {
    bool cancelled = choice == StoreSheet::Choice::Cancel;
    listener_->OnPurchaseFailed(product, cancelled ? Failure::UserCancelled : Failure::PaymentDeclined);
    co_return;
  }
  // The receipt gets the short id, while the pending entry keeps the full one, which Find
  // compares.
  StoreReceipt receipt{
      std::string(ShortId(product.id)), NewGuid(),
      std::chrono::duration_cast<std::chrono::seconds>(Device::Now().time_since_epoch()).count()};
  product.transactionId = receipt.transactionId;
  product.receipt = receipt.Write();
  // Stored before the listener is told: if the game ends in between, the next opening delivers the
  // purchase, and a listener that confirms at once finds the entry to remove.
  std::vector<Pending> pending = ReadPending();
  pending.push_back({product.id, product.transactionId, product.receipt});
  WritePending(pending);
  listener_->OnPurchased(product);
}

// Goes through a list of its own, so the listener may confirm inside OnPurchased. A product that
// is no longer sold is still delivered, with its id, transaction and receipt but a price of 0.
void Store::DeliverPending() {
  for (const Pending& purchase : ReadPending()) {
    const Product* known = Find(purchase.id);
    Product product = known ? *known : Product{.id = purchase.id};
    product.transactionId = purchase.transactionId;
    product.receipt = purchase.receipt;
    listener_->OnPurchased(product);
  }
}

void Store::ConfirmPendingPurchase(const Product& product) {
  std::vector<Pending> pending = ReadPending();
  // Matched by transaction and not by product, so of two pending purchases of the same product
  // only the confirmed one goes. An unknown transaction removes nothing.
  std::erase_if(pending,
                [&product](const Pending& entry) { return entry.transactionId == product.transactionId; });
  WritePending(pending);
}

std::vector<Store::Pending> Store::ReadPending() {
  std::vector<Pending> pending;
  std::string text = Preferences::GetString(kPendingKey, "[]");
  FromJson(std::string_view(text), pending);
  return pending;
}

void Store::WritePending(const std::vector<Pending>& pending) {
  Preferences::SetString(kPendingKey, ToJson(pending));
  // Saved at once, because a purchase must outlast the game that made it.
  Preferences::Save();
}

}  // namespace platform
