#pragma once

#include <functional>
#include <string>

namespace platform {

// Shows web pages outside the game.
class Browser {
 public:
  // False for anything but http and https, which could start other programs.
  static bool Open(const std::string& url);

  // The desktop's own browser; nothing without a window.
  static std::function<void(const std::string& url)> launch;
};

}  // namespace platform
