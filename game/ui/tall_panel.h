#pragma once

#include "engine/ui/scroll_rect.h"

namespace game {

// Keeps a dialog's buttons in reach: its content stands in the middle, and scrolls from its top when it is
// taller than the window.
class TallPanel : public engine::ScrollRect {
 public:
  FIELDS_OF(TallPanel, engine::ScrollRect)
  void OnEnabled() override { vertical = false; }
  void OnLateFrame() override;
};

}  // namespace game
