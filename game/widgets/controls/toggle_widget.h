#pragma once

#include <functional>

#include "engine/core/routine.h"
#include "engine/math/curve.h"
#include "engine/ui/toggle.h"

namespace game {

// The on and off switch: a notch that is tapped or dragged to the other side of its track. It may stand on a
// whole row, with the track at its end.
class ToggleWidget : public engine::Toggle, public engine::DragHandler {
 public:
  FIELDS_OF(ToggleWidget, engine::Toggle, background, notch, animationCurve, bgImage, notchImage, notchPlaces,
            durationMultiplier, bgOnColor, bgOffColor, bgInteractColor, onColor, offColor, interactColor)
  Ref<UiRect> background, notch;
  engine::Curve animationCurve = engine::Curve::Linear({{0, 0}, {1, 1}});
  Ref<Image> bgImage, notchImage;
  engine::Vec2 notchPlaces{0.3f, -0.3f};  // on and off, as parts of half the track's width
  float durationMultiplier = 0.1f;        // seconds for the whole width
  engine::Color bgOnColor{0, 0, 0, 1}, bgOffColor{0, 0, 0, 1}, bgInteractColor{0, 0, 0, 1};
  engine::Color onColor{1, 235 / 255.0f, 4 / 255.0f, 1}, offColor{0.5f, 0.5f, 0.5f, 1},
      interactColor{0.5f, 0.5f, 0.5f, 1};
  std::function<void(bool)> OnValueChanged;

  bool IsOn() const { return on; }
  void SetIsOn(bool isOn);  // as a finger does it
  void SetOn(bool isOn) { SetSilently(isOn); }
  void OnClick_ToggleValue();

  void OnCreated() override;
  void OnDisabled() override;
  void OnAppFocus(bool focused) override;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerExit(engine::PointerEvent& event) override;
  void OnPointerClick(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 private:
  enum class Drag { None, Notch, List };  // what a finger moves: up and down it scrolls the list around

  void ShowState(bool moving) override;
  bool Springs() const override { return false; }
  void Paint(bool touched);
  float RestingPlace() const;
  void DropNotch();
  engine::Routine task_Animate();

  Drag drag_ = Drag::None;
  engine::Routine animation_;
};

}  // namespace game
