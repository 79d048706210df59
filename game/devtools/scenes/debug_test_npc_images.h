#pragma once

#include "engine/core/routine.h"
#include "engine/ui/image.h"

namespace game {

// Shows every portrait of the characters, and tells of the first that is missing.
class DebugTestNPCImages : public Component {
 public:
  FIELDS(DebugTestNPCImages, gridLayout, imagePrototype)
  Ref<Object> gridLayout;
  Ref<RawImage> imagePrototype;  // copied for each portrait

  void OnStarted() override;

 private:
  Routine task_Initialize();
};

}  // namespace game
