#pragma once

#include <string>
#include <vector>

#include "engine/render/camera.h"
#include "engine/ui/ui_rect.h"

namespace engine {

// The root of a screen: 480 x 854 units that grow in one direction to fill the window, so that content always
// fits. A canvas inside another one can lift its part of the screen above or below others.
//
// With `inWorld` it stands where its parent stands in the 3D world instead, with the size that it was given,
// always facing the camera: a name plate, a badge on a map. Of such canvases the nearer covers the farther.
class Canvas final : public UiPart {
 public:
  FIELDS(Canvas, overrideSorting, sortingOrder, sortingLayer, receivesTouches, camera, abovePeers, inWorld,
         metresPerUnit)
  static constexpr int kOrder = -300;
  static constexpr Vec2 kReference{480, 854};

  bool overrideSorting = false;  // for canvases inside a canvas
  int sortingOrder = 0;          // higher lies above
  std::string sortingLayer;      // named in the theme, lowest first; counts before the order
  bool receivesTouches = true;
  Ref<Camera> camera;       // when it names one, it is only there while that camera is on
  bool abovePeers = false;  // above the canvases with the same order
  bool inWorld = false;     // as `camera` sees it, or else the main one
  float metresPerUnit = 0;  // in the world; 0: as large as on a screen, however far away

  Canvas();
  ~Canvas() override;
  void OnCreated() override;
  // Window pixels per unit.
  float Scale() const;
  static float WindowScale();  // of every canvas that isn't in the world
  Canvas& Root();
  // The nearest one above (or on) an object; null outside of screens.
  static Canvas* Of(const Object& object);

  static const std::vector<Canvas*>& All();
  // Sizes a root canvas to the window, or takes it to its place in the world. Done each frame.
  void TakePlace();
  // From the camera, of a canvas in the world; not above 0 when the camera can't see it.
  float Distance() const { return distance_; }
  // Layer and order as one number.
  int Depth() const;

 protected:
  void Join(RectParts& parts) override { parts.canvas = this; }

 private:
  void FitWindow();
  void FollowParent();
  float distance_ = 0, worldScale_ = 1;
};

// Lets the camera beside it see the canvases as they lie on the window, so that a 3D object below a rectangle
// stands where that rectangle stands, measured in canvas units.
class CanvasCamera : public Component {
 public:
  FIELDS(CanvasCamera)
  void OnEnabled() override { OnLateFrame(); }
  void OnLateFrame() override;
};

// Fades and locks a whole branch of a screen.
class CanvasGroup : public UiPart {
 public:
  FIELDS(CanvasGroup, alpha, interactable, blocksTouches, ignoreParents)
  float alpha = 1;
  bool interactable = true;   // buttons answer
  bool blocksTouches = true;  // false: touches go through to what lies behind
  bool ignoreParents = false;

  // How much is seen of an object, after all groups and canvases above it; 1 outside of screens.
  static float AlphaOf(const Object& object);

  void SetVisible(bool visible) {
    alpha = visible ? 1 : 0;
    interactable = blocksTouches = visible;
  }

 protected:
  void Join(RectParts& parts) override { parts.group = this; }
};

// Children are cut off at this rectangle.
class RectMask : public UiPart {
 public:
  FIELDS(RectMask, margin)
  Margin margin;

 protected:
  void Join(RectParts& parts) override { parts.mask = this; }
};

// Keeps its rectangle, which should fill the canvas, clear of notches and rounded corners.
class SafeArea : public UiPart {
 public:
  FIELDS(SafeArea)
  void OnLateFrame() override;
};

}  // namespace engine
