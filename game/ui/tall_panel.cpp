/*
 * Measures the content in every late frame, but resets the position only when scrolling begins, so
 * later scrolling is kept.
 */
#include "game/ui/tall_panel.h"

namespace game {

COMPONENT(TallPanel);

void TallPanel::OnLateFrame() {
  if (!content) return;
  bool begins = !std::exchange(vertical, content->Size().y > View().Size().y) && vertical;
  if (begins) SetVerticalPosition(1);
  if (!vertical) content->position.y = 0;
  ScrollRect::OnLateFrame();
}

}  // namespace game
