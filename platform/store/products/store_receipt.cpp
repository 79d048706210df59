/*
 * Writes and reads a receipt as nested JSON: the purchase, around it the proof with its signature,
 * around that the store's name and transaction id. The inner texts stay strings because the
 * signature covers their exact characters; parsing and writing them again could change these.
 */
#include "platform/store/products/store_receipt.h"

#include "engine/core/build_settings.h"
#include "engine/core/json.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"

namespace platform {

namespace {

constexpr const char* kStore = "StandIn";

// Three texts of JSON, one inside the other, as real stores write them.
struct Outside {
  FIELDS(Outside, Store, TransactionID, Payload)
  std::string Store, TransactionID, Payload;
};
struct Proof {
  FIELDS(Proof, json, signature)
  std::string json, signature;
};
struct Purchase {
  FIELDS(Purchase, productId, purchaseToken, purchaseTime)
  std::string productId, purchaseToken;
  int64_t purchaseTime = 0;  // Unix milliseconds
};

// Write and Read both sign through here, so a receipt passes only where the same storeKey is set.
std::string Sign(std::string_view text) {
  return engine::ToHex(engine::HmacSha256(engine::BuildSettings::Get("storeKey"), text));
}

}  // namespace

std::string StoreReceipt::Write() const {
  // Seconds become milliseconds here, and Read divides them back: 1700000000 is written as
  // 1700000000000.
  Proof proof{.json = engine::ToJson(Purchase{productId, transactionId, purchaseTime * 1000})};
  proof.signature = Sign(proof.json);
  return engine::ToJson(Outside{kStore, transactionId, engine::ToJson(proof)});
}

std::optional<StoreReceipt> StoreReceipt::Read(std::string_view text) {
  Outside outside;
  Proof proof;
  Purchase purchase;
  // The order counts: each layer comes out of the one before, and the signature is compared before
  // the purchase is parsed.
  if (!engine::FromJson(text, outside) || !engine::FromJson(std::string_view(outside.Payload), proof) ||
      !engine::SameSecret(Sign(proof.json), proof.signature) ||
      !engine::FromJson(std::string_view(proof.json), purchase) || purchase.purchaseToken.empty())
    return {};
  // The id is taken from the signed purchase; the one in the outer layer isn't covered by the
  // signature.
  return StoreReceipt{purchase.productId, purchase.purchaseToken, purchase.purchaseTime / 1000};
}

}  // namespace platform
