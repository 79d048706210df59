/*
 * Shows a message box through UiCalls and runs the caller's callback once it is answered. The
 * helper object is made on first use and holds the callback until then.
 */
#include "game/foundation/device/native_helper.h"

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "game/foundation/calls/ui_calls.h"

namespace game {

COMPONENT(AndroidNativeHelper);

void AndroidNativeHelper::ShowOkMessage(const std::string& title, const std::string& message,
                                        const std::string& ok, std::function<void()> onComplete) {
  if (!instance_) instance_ = &engine::Object::Make("AndroidNativeCallbacks").Add<AndroidNativeHelper>();
  instance_->onComplete_ = std::move(onComplete);
  engine::Ref<AndroidNativeHelper> self = instance_;
  // Holds a Ref instead of this, so that an answer arriving after the helper is gone does nothing.
  auto answered = [self] {
    if (self) self->cb_OnOkMessageClicked();
  };
  if (!Upstairs<UiCalls>().ShowOkMessage(title, message, ok, answered))
    engine::Log::Warning("AndroidNativeHelper", "no message box could be shown for \"" + title + "\"");
}

void AndroidNativeHelper::cb_OnOkMessageClicked() {
  // Emptied before the call: the callback may open another box, whose own callback must not be
  // wiped afterwards.
  std::function<void()> complete = std::exchange(onComplete_, nullptr);
  if (complete) complete();
}

}  // namespace game
