#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// The ids under which the login service knows this game: for a login, and for the two ways to move an
// account.
std::vector<std::string> BrandApplications();

// What a token says that the private half of `publicKey` (PEM) has signed. None when it hasn't.
std::optional<std::string> SignedPayload(std::string_view token, const std::string& publicKey);

// The account that an identity token of the brand's login service names. Empty unless the service has signed
// it with the private half of `publicKey` (PEM), for this game, and it is still valid.
std::string AccountOf(std::string_view token, const std::string& publicKey, int64_t now);

}  // namespace server
