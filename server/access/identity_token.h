#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace server {

// The account that an identity token of the brand's login service names. Empty unless the service has signed
// it with the private half of `publicKey` (PEM) and it is still valid.
std::string AccountOf(std::string_view token, const std::string& publicKey, int64_t now);

}  // namespace server
