#pragma once

#include <functional>

namespace game {

// Tells a rider that the event is over. Until events have a dialog of their own it is the plain one.
struct EventMessageBox {
  static void ShowTimeUp(std::function<void()> callback_OnContinue);
};

}  // namespace game
