#pragma once

#include <string>
#include <string_view>

namespace platform {

struct WebAddress {
  // In lower case; "" when the address has none.
  static std::string Scheme(std::string_view address);
  // Where a link on the page at `base` leads.
  static std::string Resolve(std::string_view base, std::string_view link);
  static std::string_view WithoutQuery(std::string_view address) {
    return address.substr(0, address.find_first_of("?#"));
  }
};

}  // namespace platform
