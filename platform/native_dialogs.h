#pragma once

#include <functional>
#include <string>

namespace platform {

// A dialog of the system itself, outside the game's own picture. Without one on this machine the game's
// message box puts itself in here.
struct NativeDialogs {
  // Calls `onOk` when the player presses the button. False: no dialog could be shown.
  using ShowOk = std::function<bool(const std::string& title, const std::string& message,
                                    const std::string& ok, std::function<void()> onOk)>;
  static inline ShowOk showOkMessage = [](auto&&...) { return false; };
};

}  // namespace platform
