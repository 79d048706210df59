#pragma once

#include <string>

namespace server {

class Errands;

// Passwords are stored with a salt and a hash that takes a while, so that a stolen file doesn't give them
// away.
struct Password {
  static constexpr size_t kShortest = 8, kLongest = 200;  // bytes

  static std::string Hash(Errands& errands, const std::string& password);
  static bool Matches(Errands& errands, const std::string& password, const std::string& hash);
};

}  // namespace server
