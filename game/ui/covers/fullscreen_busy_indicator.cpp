/*
 * Counts requests to wait and shows the canvas, with the back key held, while the count is above
 * zero.
 */
#include "game/ui/covers/fullscreen_busy_indicator.h"

#include <algorithm>

#include "engine/ui/canvas.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(FullscreenBusyIndicator);

void FullscreenBusyIndicator::OnCreated() {
  Only::OnCreated();
  Show(false);
}

void FullscreenBusyIndicator::Enabled(bool enabled) {
  if (!instance_) return;
  bool before = instance_->refCount_ > 0;
  // A surplus Enabled(false) leaves the count at 0; at -1 the next Enabled(true) would only bring
  // it back to 0 and show nothing.
  instance_->refCount_ = std::max(0, instance_->refCount_ + (enabled ? 1 : -1));
  if (Enabled() != before) instance_->Show(!before);
}

void FullscreenBusyIndicator::Reset() {
  BusyScope::ForgetAll();
  if (!instance_) return;
  instance_->refCount_ = 0;
  instance_->Show(false);
}

void FullscreenBusyIndicator::Show(bool visible) {
  backKeyLock_.Hold(visible);
  if (visible && label) label->text = LocalizationHelper::Find("BUSY_INDICATOR_CAPTION");
  if (engine::Canvas* canvas = object().Find<engine::Canvas>()) canvas->SetEnabled(visible);
}

}  // namespace game
