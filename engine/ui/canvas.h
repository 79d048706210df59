#pragma once

#include <string>
#include <vector>

#include "engine/render/camera.h"
#include "engine/ui/ui_rect.h"

namespace engine {

// The root of a screen: 480 x 854 units that grow in one direction to fill the window, so that content always
// fits. A canvas inside another one can lift its part of the screen above or below others.
class Canvas final : public UiPart {
 public:
  FIELDS(Canvas, overrideSorting, sortingOrder, sortingLayer, receivesTouches, camera)
  static constexpr int kOrder = -300;
  static constexpr Vec2 kReference{480, 854};

  bool overrideSorting = false;  // for canvases inside a canvas
  int sortingOrder = 0;          // higher lies above
  std::string sortingLayer;      // named in the theme, lowest first; counts before the order
  bool receivesTouches = true;
  Ref<Camera> camera;  // when it names one, it is only there while that camera is on

  Canvas();
  ~Canvas() override;
  void OnCreated() override;
  // Window pixels per unit.
  float Scale() const;
  Canvas& Root();
  // The nearest one above (or on) an object; null outside of screens.
  static Canvas* Of(const Object& object);

  static const std::vector<Canvas*>& All();
  // Sizes a root canvas to the window. Done each frame.
  void FitWindow();

 protected:
  void Join(RectParts& parts) override { parts.canvas = this; }
};

// Fades and locks a whole branch of a screen.
class CanvasGroup : public UiPart {
 public:
  FIELDS(CanvasGroup, alpha, interactable, blocksTouches, ignoreParents)
  float alpha = 1;
  bool interactable = true;   // buttons answer
  bool blocksTouches = true;  // false: touches go through to what lies behind
  bool ignoreParents = false;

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
