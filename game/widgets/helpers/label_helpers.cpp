/*
 * Small helpers for labels: one turns on culling, one limits a label's width, one sets a name.
 */
#include "game/widgets/helpers/label_helpers.h"

#include "engine/core/time.h"
#include "engine/ui/ui.h"

namespace game {

COMPONENT(EnableTMPCulling);
COMPONENT(MaxWidthHelper);
COMPONENT(BikeName);

void EnableTMPCulling::OnStarted() {
  if (text) text->cull = true;
}

void MaxWidthHelper::CheckWidth() {
  if (!text || !layoutElement || !rectTransform) return;
  // Held at its limit, a label would always seem to fit.
  layoutElement->SetEnabled(false);
  // The width read next is that of the bare words. With a limit of 200, words 260 wide switch the
  // element on and let the letters shrink to smallestSize.
  Ui::Layout(object());
  bool tooWide = rectTransform->size.x > maxWidth;
  layoutElement->SetEnabled(tooWide);
  text->minimumSize = tooWide ? smallestSize : 0;
}

void MaxWidthHelper::OnLateFrame() {
  timer_ += Time::delta;
  if (timer_ <= 1) return;
  timer_ = 0;
  // Compares lengths, not words, and stores the new length in the same step.
  if (text && std::exchange(previousTextLength_, text->text.size()) != text->text.size()) CheckWidth();
}

void BikeName::SetName(const std::string& name) {
  if (bikeNameTextComponent) bikeNameTextComponent->text = name;
}

}  // namespace game
