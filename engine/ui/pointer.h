#pragma once

#include "engine/core/ref.h"
#include "engine/math/vector.h"

// What touches do to objects. A component implements the interfaces it cares for; an object under a touch
// that doesn't care leaves it to its parents. Objects of the 3D world take part with their colliders: behind
// all screens, or between them where their camera draws there.
namespace engine {

struct PointerEvent {
  int id = 0;     // of the touch
  Vec2 position;  // window pixels, y up
  Vec2 pressPosition;
  Vec2 movement;       // since the last event; of a release the last one, unless the finger has rested since
  Ref<Object> target;  // what lay under the touch when it began
  bool dragging = false;
};

class PointerDownHandler {
 public:
  virtual void OnPointerDown(PointerEvent& event) = 0;

 protected:
  virtual ~PointerDownHandler() = default;
};

// Whoever got the "down" gets the "up", wherever it happens.
class PointerUpHandler {
 public:
  virtual void OnPointerUp(PointerEvent& event) = 0;

 protected:
  virtual ~PointerUpHandler() = default;
};

// Down and up on the same object without a drag between them.
class PointerClickHandler {
 public:
  virtual void OnPointerClick(PointerEvent& event) = 0;

 protected:
  virtual ~PointerClickHandler() = default;
};

// The touch that went down here moves off the object, or back onto it.
class PointerExitHandler {
 public:
  virtual void OnPointerExit(PointerEvent& event) = 0;
  virtual void OnPointerEnter(PointerEvent&) {}

 protected:
  virtual ~PointerExitHandler() = default;
};

class DragHandler {
 public:
  virtual void OnBeginDrag(PointerEvent& event) = 0;
  virtual void OnDrag(PointerEvent& event) = 0;
  virtual void OnEndDrag(PointerEvent& event) = 0;

 protected:
  virtual ~DragHandler() = default;
};

class ScrollHandler {
 public:
  virtual void OnScroll(float notches) = 0;

 protected:
  virtual ~ScrollHandler() = default;
};

// Turns the touches of each frame into the calls above.
class Pointers {
 public:
  static void Update();
  // Lets go of everything without a click: a page that covers the screen, a change of scene.
  static void CancelAll();
  // Hands a step of a drag on to every drag handler above the object, the nearest first:
  // PassUp(object(), &DragHandler::OnDrag, event).
  static void PassUp(const Object& from, void (DragHandler::*step)(PointerEvent&), PointerEvent& event);
};

}  // namespace engine
