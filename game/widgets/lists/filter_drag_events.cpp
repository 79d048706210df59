#include "game/widgets/lists/filter_drag_events.h"

#include <cmath>

namespace game {

COMPONENT(FilterDragEvents);

bool FilterDragEvents::Routes(Vec2 movement) const {
  if (!filterHorizontal && !filterVertical) return true;
  if (std::abs(movement.x) <= 0.01f || std::abs(movement.y) <= 0.01f) return false;
  float flatness = std::abs(movement.x / movement.y);
  return (filterHorizontal && flatness < 0.5f) || (filterVertical && flatness > 2);
}

void FilterDragEvents::OnBeginDrag(PointerEvent& event) {
  dragBeginRouted_ = Routes(event.movement);
  if (dragBeginRouted_) Pointers::PassUp(object(), &DragHandler::OnBeginDrag, event);
}

void FilterDragEvents::OnDrag(PointerEvent& event) {
  if (dragBeginRouted_) Pointers::PassUp(object(), &DragHandler::OnDrag, event);
}

void FilterDragEvents::OnEndDrag(PointerEvent& event) {
  if (dragBeginRouted_) Pointers::PassUp(object(), &DragHandler::OnEndDrag, event);
}

}  // namespace game
