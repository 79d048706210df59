#include "platform/store/products/store_product_list.h"

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace platform {

namespace {

std::vector<StoreProductInfo> ReadProducts() {
  std::vector<StoreProductInfo> products;
  std::string text = engine::Resources::ReadText("store/products.json").value_or(""), error;
  if (engine::FromJson(std::string_view(text), products, &error)) return products;
  engine::Log::Error("StoreProductInfo",
                     "content/store/products.json can't be read, so the store is empty: " + error);
  return {};
}

}  // namespace

const StoreProductInfo* StoreProductInfo::Find(std::string_view id) {
  static const std::vector<StoreProductInfo> products = ReadProducts();
  for (const StoreProductInfo& product : products)
    if (product.id == id) return &product;
  return nullptr;
}

}  // namespace platform
