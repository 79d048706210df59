#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"

namespace game {

// Asks the system for a message box with one button and takes its answer. One at a time: a second question
// replaces the first.
class AndroidNativeHelper : public engine::Component {
 public:
  FIELDS(AndroidNativeHelper)
  static void ShowOkMessage(const std::string& title, const std::string& message, const std::string& ok,
                            std::function<void()> onComplete);
  void cb_OnOkMessageClicked();

 private:
  static inline Ref<AndroidNativeHelper> instance_;
  std::function<void()> onComplete_;
};

}  // namespace game
