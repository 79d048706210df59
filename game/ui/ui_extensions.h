#pragma once

namespace engine {
class ScrollRect;
class Slider;
class UiRect;
}  // namespace engine

// Small helps for elements of the interface that many pages need.
namespace game {

struct ScrollRectExtension {
  // Brings the child into the middle of the view, as far as the content allows. Its layout must stand
  // already.
  static void Ext_FocusToChild(engine::ScrollRect& scrollRect, const engine::UiRect& child);
  static void Ext_AdjustVerticalNormalizedPosition(engine::ScrollRect& scrollRect, float amount);
};

struct SliderExtensions {
  // Keeps a small progress visible: nothing for 0, and at least `minimum` above it.
  static void Ext_ClampNormalizedValue(engine::Slider& slider, float minimum);
};

}  // namespace game
