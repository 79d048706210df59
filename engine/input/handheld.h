#pragma once

namespace engine {

// Whether the game runs on a phone or a tablet, as the system tells it.
class Handheld {
 public:
  static bool IsOne();
  // It shows one window at a time, and whoever leaves that only takes its focus: nothing is ever minimised.
  static bool HasPhoneShell();
};

}  // namespace engine
