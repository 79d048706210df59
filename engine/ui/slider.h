#pragma once

#include "engine/ui/selectable.h"

namespace engine {

// A bar with a value. With a handle a finger can move it; without one it shows progress.
class Slider : public Selectable, public DragHandler {
 public:
  FIELDS_OF(Slider, Selectable, value, minimum, maximum, wholeNumbers, fill, handle)
  float value = 0;
  float minimum = 0, maximum = 1;
  bool wholeNumbers = false;
  Ref<UiRect> fill;    // grows from the left over its parent
  Ref<UiRect> handle;  // moves along its parent

  Event<float> changed;

  float Part() const;  // of the way, 0..1
  void Set(float newValue, bool tell = true);

  void OnEnabled() override { Show(); }
  void OnLateFrame() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override { Follow(event); }
  void OnEndDrag(PointerEvent&) override {}

 protected:
  bool Springs() const override { return false; }

 private:
  void Follow(const PointerEvent& event);
  void Show();
  float shown_ = -1e30f;
};

}  // namespace engine
