#pragma once

#include <string_view>

namespace game {

// Hands a text to others. Where the device has no sheet for that, the text goes to the clipboard.
struct NativeShareWrapper {
  static void Share(std::string_view subject, std::string_view message);
};

}  // namespace game
