#pragma once

#include "engine/core/object.h"
#include "engine/core/routine.h"

namespace game {

// Marks the way back to the menu when something waits there because of this race.
class ResultScreenBackToMenuButton : public Component {
 public:
  FIELDS(ResultScreenBackToMenuButton, attentionMarker)
  Ref<Object> attentionMarker;
  void OnStarted() override { task_Initialize(); }

 private:
  Routine task_Initialize();
};

}  // namespace game
