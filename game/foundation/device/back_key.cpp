/*
 * Passes a press of the back key through a row of gates and then to the last registered listener
 * alone. Text fields, the tutorial, locks, the loading screen and popups can each stop it first.
 * The static methods work on the one current instance.
 */
#include "game/foundation/device/back_key.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/input/input.h"
#include "engine/ui/input_field.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/calls/ui_calls.h"

namespace game {

COMPONENT(AndroidBackListener);

void AndroidBackListener::AddListener(IAndroidBackButtonListener* listener) {
  if (!instance_) return engine::Log::Error("AndroidBackListener", "Instance is null");
  if (!IsRegistered(listener)) instance_->listeners_.push_back(listener);
}

void AndroidBackListener::RemoveListener(IAndroidBackButtonListener* listener) {
  // Without an instance there is no list to clean, so this does nothing, where AddListener logs an
  // error.
  if (instance_) std::erase(instance_->listeners_, listener);
}

bool AndroidBackListener::IsRegistered(const IAndroidBackButtonListener* listener) {
  return instance_ && std::find(instance_->listeners_.begin(), instance_->listeners_.end(), listener) !=
                          instance_->listeners_.end();
}

void AndroidBackListener::OnFrame() {
  if (instance_ != this || !engine::Input::BackWentDown() || engine::InputField::OwnsBackKey()) return;
  if (!Upstairs<TutorialCalls>().CanUseBackButton()) return;
  if (BackKeyLock::AnyHeld() || Upstairs<UiCalls>().LoadingScreenBlocksInput()) return;
  if (Upstairs<UiCalls>().PopupTakesBackKey()) return;
  // References to destroyed listeners are null by now. They must go before back() is used, or the
  // call could go through one of them.
  std::erase_if(listeners_, [](const Ref<IAndroidBackButtonListener>& listener) { return !listener; });
  if (!listeners_.empty()) listeners_.back()->OnBackKeyPressed();
}

}  // namespace game
