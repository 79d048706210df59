#pragma once

#include <optional>
#include <vector>

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"

namespace game {

// The view that a drawer belongs to.
class ISwipeDrawerContext {
 public:
  virtual void OnDrawerStateChanged(bool isOpened) = 0;

 protected:
  virtual ~ISwipeDrawerContext() = default;
};

// The shelf at the bottom of the garage: a row that scrolls sideways, and a grid once it is pulled up.
class SwipeDrawer : public engine::Component {
 public:
  enum class Position { Undefined, Down, Up, Hidden };
  FIELDS(SwipeDrawer, heightClosed, heightOpen, items_y, smoothTime, highlightColor, defaultColor,
         shelfTransform, gridLayout, scrollRect, highlightedImages, disableScrollRectIfFit,
         paddingDownPosition, paddingUpPosition, handle)
  static constexpr float SWIPE_THRESHOLD = 20;  // canvas units, like all lengths here

  float heightClosed = 180, heightOpen = 680;
  float items_y = -95;
  float smoothTime = 0.05f;  // seconds
  engine::Color highlightColor, defaultColor{0, 0, 0, 1};
  Ref<UiRect> shelfTransform;
  Ref<GridLayout> gridLayout;
  Ref<ScrollRect> scrollRect;
  std::vector<Ref<Image>> highlightedImages;  // while a finger holds the handle
  bool disableScrollRectIfFit = false;
  engine::Margin paddingDownPosition, paddingUpPosition;
  Ref<Object> handle;
  Ref<Component> Context;  // an ISwipeDrawerContext

  void SetDownPosition() { SetPosition(Position::Down); }
  void SetUpPosition() { SetPosition(Position::Up); }
  void SetHidden();
  void Realign();  // after the items have changed
  Position DrawerPosition() const { return position_; }
  bool Transitioning() const { return transitioning_; }  // only tests call it
  bool Dragging() const { return dragging_; }            // only tests call it
  void SetDragging(bool dragging);

  void OnStarted() override;
  void OnFrame() override;
  void OnDisabled() override { SetDragging(false); }

 private:
  void SetPosition(Position position);
  void FollowFinger();
  void Release();
  void MoveShelf();
  void ShowItems(float alpha);

  Position position_ = Position::Undefined;
  bool dragging_ = false, transitioning_ = false;
  std::optional<float> grabbedAt_;      // height of the finger
  float pulled_ = 0;                    // since then
  std::optional<float> animStartSize_;  // none while it only springs back
  float currentSize_ = 0, targetSize_ = 0, velocity_ = 0;
  float shownX_ = 0;  // of the list, while it is hidden
};

// On the drawer's handle.
class SwipeDrawerDragDetector : public engine::Component,
                                public engine::PointerDownHandler,
                                public engine::PointerUpHandler {
 public:
  FIELDS(SwipeDrawerDragDetector, swipeDrawer)
  Ref<SwipeDrawer> swipeDrawer;
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
};

}  // namespace game
