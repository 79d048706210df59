#pragma once

#include "game/foundation/calls/upstairs.h"

namespace game {

// Flags and alerts have changed: the dots on buttons behind which something new waits must follow.
// WidgetAnswers answers, in widgets/markers/attention_markers_helper.h.
struct WidgetCalls {
  virtual ~WidgetCalls() = default;
  virtual void RefreshMarkers() {}   // each reads its flag again
  virtual void EvaluateMarkers() {}  // their flags are worked out anew from the player's record
};

}  // namespace game
