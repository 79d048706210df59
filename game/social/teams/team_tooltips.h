#pragma once

#include <string>

#include "engine/ui/selectable.h"

namespace game {

// Explains the clock of a team's round while it is touched.
class TeamTimerTooltip : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TeamTimerTooltip, button, localizationText, accentColor)
  ACTIONS(OnClick)
  Ref<Button> button;            // off while the bubble is there
  std::string localizationText;  // text key
  engine::Color accentColor{1, 1, 1, 1};
  void OnClick();

 private:
  void cb_OnTooltipClosed();
};

}  // namespace game
