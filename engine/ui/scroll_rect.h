#pragma once

#include "engine/core/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_rect.h"

namespace engine {

enum class ScrollMovement { Unrestricted, Elastic, Clamped };
ENUM_NAMES(ScrollMovement, Unrestricted, Elastic, Clamped)

// Moves its content under a finger and lets it glide on. `content` is a child of `viewport`; without a
// viewport the component's own rectangle is the window onto it. May be derived from: call the base first.
class ScrollRect : public UiPart, public DragHandler, public PointerDownHandler, public ScrollHandler {
 public:
  FIELDS(ScrollRect, content, viewport, horizontal, vertical, movementType, elasticity, inertia,
         decelerationRate)
  Ref<UiRect> content, viewport;
  bool horizontal = false, vertical = true;
  ScrollMovement movementType = ScrollMovement::Elastic;
  float elasticity = 0.1f;  // seconds to spring back
  bool inertia = true;
  float decelerationRate = 0.135f;  // what is left of the speed after a second

  Vec2 velocity;   // canvas units a second
  Vec2 dragStart;  // position of the content when the drag began; may be written
  Event<> moved;

  // 0 is left or bottom, 1 right or top.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }
  void SetHorizontalPosition(float position) { SetNormalizedPosition({position, NormalizedPosition().y}); }
  void StopMovement() { velocity = {}; }
  bool IsDragging() const { return dragging_; }
  UiRect& View() const;

  void OnPointerDown(PointerEvent&) override { velocity = {}; }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(float notches) override;
  void OnLateFrame() override;
  void OnDisabled() override { dragging_ = false; }

 protected:
  // How far the content, moved by `movement`, stands away from where it may be.
  Vec2 Overshoot(Vec2 movement = {}) const;
  void MoveContent(Vec2 position);
  // For content that was rearranged to look the same from there: neither a finger nor the glide notices.
  void ShiftContent(Vec2 way);

 private:
  bool dragging_ = false;
  Vec2 fingerStart_, lastPosition_;
};

}  // namespace engine
