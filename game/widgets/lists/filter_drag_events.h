#pragma once

#include "engine/core/component.h"
#include "engine/ui/pointer.h"

namespace game {

// Hands drags on to the lists above, such as those across a list that lies in another one.
class FilterDragEvents : public engine::Component, public engine::DragHandler {
 public:
  FIELDS(FilterDragEvents, filterHorizontal, filterVertical)
  // The direction that it keeps; with none it hands on all.
  bool filterHorizontal = false, filterVertical = false;

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 private:
  bool Routes(engine::Vec2 way) const;
  bool dragBeginRouted_ = false;
};

}  // namespace game
