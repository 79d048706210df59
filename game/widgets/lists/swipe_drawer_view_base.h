#pragma once

#include "engine/core/routine.h"
#include "game/widgets/lists/swipe_drawer.h"

namespace game {

// Base of the views whose items lie in a drawer.
class SwipeDrawerViewBase : public engine::Component {
 public:
  FIELDS(SwipeDrawerViewBase, scrollRect, swipeDrawer)
  Ref<ScrollRect> scrollRect;
  Ref<SwipeDrawer> swipeDrawer;

  // Where an item's top may stand at most, from the top of the view (below 0), and what stays free under it.
  virtual float TopMarginFudge() const = 0;
  virtual float BottomMarginFudge() const = 0;
  // Scrolls just so far that all of the item is seen.
  void EnforceSelectedItemToView(bool immediate, const engine::UiRect* item);
  // The same once the list has taken in what has just changed.
  engine::Routine task_ScrollIntoView(Ref<UiRect> item);
  // Brings the item into the middle; without one, a drawer that has moved shows its list from the start.
  void Focus(const engine::Component* item);

 private:
  engine::Vec2 WayIntoView(const engine::UiRect& item) const;
  void KeepContentInView();
  engine::Routine task_RealignScrollbox(engine::Vec2 offset, float duration);
};

}  // namespace game
