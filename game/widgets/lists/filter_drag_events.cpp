#include "game/widgets/lists/filter_drag_events.h"

#include <cmath>

namespace game {

COMPONENT(FilterDragEvents);

bool FilterDragEvents::Routes(Vec2 way) const {
  if (!filterHorizontal && !filterVertical) return true;
  float across = std::abs(way.x), upright = std::abs(way.y);
  return (filterHorizontal && upright > 2 * across) || (filterVertical && across > 2 * upright);
}

void FilterDragEvents::OnBeginDrag(PointerEvent& event) {
  // The last step of a slow finger is a single pixel, which has no direction to speak of.
  dragBeginRouted_ = Routes(event.position - event.pressPosition);
  if (dragBeginRouted_) Pointers::PassUp(object(), &DragHandler::OnBeginDrag, event);
}

void FilterDragEvents::OnDrag(PointerEvent& event) {
  if (dragBeginRouted_) Pointers::PassUp(object(), &DragHandler::OnDrag, event);
}

void FilterDragEvents::OnEndDrag(PointerEvent& event) {
  if (dragBeginRouted_) Pointers::PassUp(object(), &DragHandler::OnEndDrag, event);
}

}  // namespace game
