#pragma once

#include "engine/ui/canvas.h"

namespace game {

// A control that lies above everything around it for a while, at its usual place, and the way back.
class LiftedControl {
 public:
  // Under another parent. A button still finds its action at home.
  static LiftedControl Into(Object& container, Object& control);
  // With its own parent, on a canvas of that sorting order.
  static LiftedControl InPlace(Object& control, int sortingOrder);
  // An empty object that asks a row or a column for the same room as the control.
  static Object& MakePlaceholder(Object& control);

  void FollowHome();
  void PutBack();  // a control whose home is gone goes too

 private:
  Ref<Object> control_, home_;
  int siblingIndex_ = 0;
  Vec2 anchorMin_, anchorMax_, position_, size_;
  Vec3 placeAtHome_, scaleAtHome_;
  float homeScale_ = 100;  // percent of the container's

  Ref<Canvas> canvas_;  // only in place
  bool canvasAdded_ = false, overrideSorting_ = false;
  int sortingOrder_ = 0;
};

}  // namespace game
