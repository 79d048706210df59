#pragma once

#include <string>

#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace game {

// One line at the bottom of the screen: how to start, and for new riders what to do better after a mistake.
class RidingHint : public Component {
 public:
  FIELDS(RidingHint, group, text)
  Ref<CanvasGroup> group;
  Ref<Text> text;

  static bool IsNewRider();
  void OnFrame() override;

 private:
  const char* WantedKey();

  float adviceLeft_ = 0;  // seconds
  int adviceGiven_ = 0;
};

}  // namespace game
