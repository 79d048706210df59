#pragma once

#include "engine/core/routine.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"

namespace game {

// A switch whose knob slides from one end of its parent to the other.
class ToggleKnob : public Component {
 public:
  FIELDS(ToggleKnob, button, backgroundImage, knobImage, knobColor, enabledColor, disabledColor,
         useDefinedColorForInactive, inactiveKnobColor, inactiveColor)
  Ref<Button> button;
  Ref<Image> backgroundImage, knobImage;
  Color knobColor, enabledColor, disabledColor;
  bool useDefinedColorForInactive = false;  // else it pales halfway to white
  Color inactiveKnobColor, inactiveColor;

  bool IsToggled() const { return isToggled_; }  // nothing calls it
  bool Toggle();                                 // slides, and gives the new state
  void SetToggle(bool on);                       // jumps
  void SetInteractable(bool interactable);

 private:
  void UpdateGraphics(float duration);
  void PlaceKnob(float position);
  Routine Slide(float duration);

  bool isToggled_ = false;
  float position_ = 0;  // 0 off, 1 on
  Routine toggleAnimation_;
};

}  // namespace game
