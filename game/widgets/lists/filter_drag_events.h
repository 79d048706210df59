#pragma once

#include "engine/core/component.h"
#include "engine/ui/pointer.h"

namespace game {

// Hands drags on to the lists above, such as those across a list that lies in another one.
class FilterDragEvents : public engine::Component, public engine::DragHandler {
 public:
  FIELDS(FilterDragEvents, filterHorizontal, filterVertical)
  bool filterHorizontal = false,
       filterVertical = false;  // the direction that it keeps; none: it hands on all

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

 private:
  bool Routes(engine::Vec2 movement) const;
  bool dragBeginRouted_ = false;
};

}  // namespace game
