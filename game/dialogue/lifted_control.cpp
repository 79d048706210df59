/*
 * Brings a control to the front for a while and restores it later. Into moves it to another
 * container and remembers its parent, sibling index, rect and scale; InPlace leaves it where it is
 * and raises a canvas's sorting order. PutBack tells the two apart by `canvas_`. After Into,
 * FollowHome can be repeated to keep the control over the spot it left. MakePlaceholder holds that
 * spot open and has to be called while the control is still at home.
 */
#include "game/dialogue/lifted_control.h"

#include "engine/ui/layout.h"
#include "engine/ui/selectable.h"

namespace game {

LiftedControl LiftedControl::Into(Object& container, Object& control) {
  UiRect& rect = UiRect::Of(control);
  rect.Settle();
  // Under a finger buttons shrink about their middle, and one that hung from an edge would run away from it.
  if (control.Find<Selectable>()) {
    // Done before anything is recorded, so that the saved position belongs to the new pivot.
    // PutBack doesn't bring the old pivot back.
    rect.SetPivot({0.5f, 0.5f});
    rect.Settle();
  }
  LiftedControl lifted;
  lifted.control_ = &control;
  lifted.home_ = control.Parent();
  lifted.siblingIndex_ = control.SiblingIndex();
  lifted.anchorMin_ = rect.anchorMin;
  lifted.anchorMax_ = rect.anchorMax;
  lifted.position_ = rect.position;
  lifted.size_ = rect.size;
  lifted.placeAtHome_ = control.LocalPosition() - Vec3{rect.shift.x, rect.shift.y, 0};
  lifted.scaleAtHome_ = control.LocalScale();

  // Size() has to be read while the old anchors still apply. With both anchors on the container's
  // pivot, `position` is then in the container's own coordinates, as FollowHome sets it.
  rect.size = rect.Size();
  rect.anchorMin = rect.anchorMax = UiRect::Of(container).pivot;
  // Taken before SetParent, after which Parent() is the container.
  if (Button* button = control.Find<Button>()) button->home = control.Parent();
  control.SetParent(&container, false);
  lifted.FollowHome();
  return lifted;
}

LiftedControl LiftedControl::InPlace(Object& control, int sortingOrder) {
  LiftedControl lifted;
  lifted.control_ = &control;
  lifted.canvasAdded_ = !control.Find<Canvas>();
  Canvas& canvas = lifted.canvasAdded_ ? control.Add<Canvas>() : *control.Find<Canvas>();
  lifted.canvas_ = &canvas;
  lifted.overrideSorting_ = std::exchange(canvas.overrideSorting, true);
  lifted.sortingOrder_ = std::exchange(canvas.sortingOrder, sortingOrder);
  return lifted;
}

Object& LiftedControl::MakePlaceholder(Object& control) {
  UiRect& from = UiRect::Of(control);
  Object& placeholder = Object::Make("Placeholder", control.Parent());
  placeholder.SetSiblingIndex(control.SiblingIndex() + 1);
  UiRect& rect = UiRect::Of(placeholder);
  rect.anchorMin = from.anchorMin;
  rect.anchorMax = from.anchorMax;
  rect.pivot = from.pivot;
  rect.position = from.position;
  rect.size = from.size;

  Layouter layouter;
  LayoutElement& element = placeholder.Add<LayoutElement>();
  element.ignoreLayout = from.parts().element && from.parts().element->ignoreLayout;
  // The control's own wishes are fixed here, so that the layout around the gap can stay as it was.
  element.minimumWidth = layouter.Minimum(from, 0);
  element.minimumHeight = layouter.Minimum(from, 1);
  element.preferredWidth = layouter.Preferred(from, 0);
  element.preferredHeight = layouter.Preferred(from, 1);
  element.flexibleWidth = Layouter::Flexible(from, 0);
  element.flexibleHeight = Layouter::Flexible(from, 1);
  return placeholder;
}

void LiftedControl::FollowHome() {
  if (!control_ || !home_) return;
  Object& container = *control_->Parent();
  UiRect::Of(*home_).Settle();
  UiRect::Of(container).Settle();
  Vec3 place = container.ToLocal(home_->ToWorld(placeAtHome_));
  UiRect::Of(*control_).position = {place.x, place.y};
  // Only when the scales of its parents have changed: a pressed button changes its own.
  float scale = container.ToLocal(home_->ToWorld(placeAtHome_ + Vec3::Right() * 100)).x - place.x;
  // `scale` is the length that 100 units at home have in the container. If that is 50, the control
  // gets half of scaleAtHome_.
  if (std::abs(scale - std::exchange(homeScale_, scale)) > 0.01f)
    control_->SetLocalScale(scaleAtHome_ * (scale / 100));
}

void LiftedControl::PutBack() {
  if (!control_) return;
  if (canvas_) {
    canvas_->overrideSorting = overrideSorting_;
    canvas_->sortingOrder = sortingOrder_;
    if (canvasAdded_) control_->Remove(*canvas_);
    return;
  }
  // With its former parent gone there is nowhere to return to, so the control is destroyed.
  if (!home_) return control_->Destroy();
  // The parent comes first, as the index counts among its children.
  control_->SetParent(home_.Get(), false);
  control_->SetSiblingIndex(siblingIndex_);
  control_->SetLocalScale(scaleAtHome_);
  if (Button* button = control_->Find<Button>()) button->home = nullptr;
  UiRect& rect = UiRect::Of(*control_);
  rect.anchorMin = anchorMin_;
  rect.anchorMax = anchorMax_;
  rect.position = position_;
  rect.size = size_;
}

}  // namespace game
