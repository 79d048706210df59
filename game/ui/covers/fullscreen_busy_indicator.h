#pragma once

#include "engine/core/only.h"
#include "engine/ui/text.h"
#include "game/foundation/device/back_key.h"

namespace game {

// "Please wait" over everything, while an answer of the server is awaited. Calls count: it goes when every
// Enabled(true) has had its Enabled(false). Raise it with a BusyScope, which can't forget the second.
class FullscreenBusyIndicator : public Only<FullscreenBusyIndicator> {
 public:
  FIELDS(FullscreenBusyIndicator, label)
  Ref<Text> label;

  static bool Enabled() { return instance_ && instance_->refCount_ > 0; }
  static void Enabled(bool enabled);
  // Whoever still waited is gone: the game starts anew.
  static void Reset();

  void OnCreated() override;

 private:
  void Show(bool visible);
  BackKeyLock backKeyLock_;
  int refCount_ = 0;
};

}  // namespace game
