#pragma once

#include <string>
#include <string_view>

namespace server {

// Passwords are stored with a salt and a hash that takes a while, so that a stolen file doesn't give them
// away.
struct Password {
  static constexpr size_t kShortest = 8, kLongest = 200;  // bytes

  static std::string Hash(std::string_view password);
  static bool Matches(std::string_view password, std::string_view hash);
};

}  // namespace server
