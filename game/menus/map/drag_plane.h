#pragma once

#include <optional>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/math/vector.h"

namespace game {

// Carries the world map, and lets a finger move it. Upwards the land slides; sideways it turns about an axis
// high above it, one degree with each unit: so the land lies in a wide trough, and whatever is in view lies
// level.
class DragPlane : public engine::Component {
 public:
  static constexpr float DAMP_DURATION = 0.13f;         // seconds
  static constexpr float LARGE_SWIPE_THRESHOLD = 1.0f;  // units in a frame

  // Where the plane may be.
  struct Limits {
    FIELDS(Limits, x, y, width, height)
    float x = 0, y = 0, width = 0, height = 0;
  };
  FIELDS(DragPlane, dragSpeed, rectZoomedOut, rectZoomedIn, elasticBoundOffset)
  float dragSpeed = 0.1f;  // units for each pixel of a window that is 540 wide
  Limits rectZoomedOut{-40, -70, 90, 60}, rectZoomedIn{-120, -120, 200, 120};
  float elasticBoundOffset = 30;  // how far a finger pulls it beyond them

  void MoveMap(engine::Vec2 movement);
  // The same for as long as something lies over the map. Afterwards it goes back to where the player had it,
  // unless he has dragged it since.
  void MakeRoom(engine::Vec2 movement);
  void MoveBack();
  // Puts the map where that badge is seen as a whole. It stays as near as possible to where it was.
  void SetTarget(const engine::Object& badge);
  // Where the plane must be for the badge to stand at that place of the window, as the camera sees it.
  engine::Vec2 GetFocusPoint(const engine::Object& badge, engine::Vec2 screenPoint) const;
  void ResizeRect(float scale);  // 0: the limits of a map that is zoomed out, 1: of one zoomed in
  // While it is on, drags that begin on the interface don't move the map.
  void FilterUIDrags(bool filter) { filterUIDrags_ = filter; }

  const Limits& AreaRect() const { return areaRect_; }
  engine::Vec2 GetClosestPointInRect(engine::Vec2 position) const;
  engine::Vec2 Place() const;

  void OnCreated() override;
  void OnFrame() override;

 private:
  void InputBegin(engine::Vec2 pointer);
  void InputActive(engine::Vec2 pointer);
  void InputEnd();
  void Follow(engine::Vec2 pointer);
  void UpdatePosition();
  void Put(engine::Vec2 place, float turn);
  engine::Routine task_MoveMap();

  Limits areaRect_;
  engine::Vec2 targetPosition_{0, -40};
  std::optional<engine::Vec2> playersPlace_;  // while room is made
  engine::Vec2 inputStart_, dragDelta_, velocity_, dampVelocity_;
  bool dragging_ = false, largeSwipeDetected_ = false, filterUIDrags_ = false, firstFrame_ = true;
  engine::Routine glide_;
};

// Two fingers or the wheel bring the map closer. Who is close may drag it further.
class MapZoom : public engine::Component {
 public:
  static constexpr float ZoomSpeedTouch = 2, ZoomSpeedMouse = 10;
  static constexpr float ZoomBounds[2] = {30, 65};  // degrees of the camera's view

  FIELDS(MapZoom, dragPlane)
  Ref<DragPlane> dragPlane;

  void OnFrame() override;

 private:
  void Zoom(float amount, float speed);
  float targetFov_ = 60, fovVelocity_ = 0;
};

}  // namespace game
