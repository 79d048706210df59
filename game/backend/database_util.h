#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game {

// The cipher of what the game keeps on the device and nobody should read or edit by hand: the login and the
// configuration tables. Its password stands in the build's settings; files can be read only with the same
// one.
struct DatabaseUtil {
  static std::optional<std::string> Encrypt(std::string_view text);  // as Base64
  static std::optional<std::string> Decrypt(std::string_view text);  // zeros at the end are lost
};

}  // namespace game
