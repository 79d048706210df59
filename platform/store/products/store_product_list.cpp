/*
 * Finds a product by its id in a list that is read at the first call and then kept, so the
 * pointers it returns stay valid.
 */
#include "platform/store/products/store_product_list.h"

#include "engine/core/read_json.h"

namespace platform {

const StoreProductInfo* StoreProductInfo::Find(std::string_view id) {
  static const auto products = engine::ReadJson<std::vector<StoreProductInfo>>("store/products.json");
  for (const StoreProductInfo& product : products)
    if (product.id == id) return &product;
  return nullptr;
}

}  // namespace platform
