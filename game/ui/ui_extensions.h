#pragma once

#include <optional>
#include <string>

#include "engine/core/routine.h"
#include "engine/math/vector.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace engine {
class ScrollRect;
class Slider;
}  // namespace engine

// Small helps for elements of the interface that many pages need.
namespace game {

// Words on a label that not every page has, and their colour.
void Write(const Ref<Text>& label, std::string words, std::optional<engine::Color> color = {});
// The same; without words the label goes.
void WriteOrHide(const Ref<Text>& label, const std::string& words);

struct ScrollRectExtension {
  // Brings the child into the middle of the view, as far as the content allows. Its layout must stand
  // already.
  static void Ext_FocusToChild(engine::ScrollRect& scrollRect, const engine::UiRect& child);
  // The same for one that has just been made: in the next frame, with its layout.
  static engine::Routine FocusToNewChild(engine::ScrollRect& scrollRect, Ref<Object> child);
  static void Ext_AdjustVerticalNormalizedPosition(engine::ScrollRect& scrollRect, float amount);
};

struct SliderExtensions {
  // Keeps a small progress visible: nothing for 0, and at least `minimum` above it.
  static void Ext_ClampNormalizedValue(engine::Slider& slider, float minimum);
};

// Nothing calls these.
struct ImageExtension {
  static void SetSprite(Image& image, std::string_view sprite) { image.sprite = sprite; }  // "": none
};

struct CanvasGroupExtension {
  static void Ext_SetVisiblity(CanvasGroup& group, bool visible) { group.SetVisible(visible); }
};

struct UIHelpers {
  // All pictures and texts on the active objects from `root` down; the objects themselves stay.
  static void SetUIVisiblity(const engine::Object& root, bool visible);
  static void ShowUIElements(const engine::Object& root) { SetUIVisiblity(root, true); }
  static void HideUIElements(const engine::Object& root) { SetUIVisiblity(root, false); }
  static engine::Routine FadeRawImageIn(engine::RawImage& rawImage, float duration);  // runs on the image
};

struct ColorExtension {
  // Red, green and blue differ by so many thousandths at most.
  static bool Ext_IsEqual(engine::Color a, engine::Color b, int tolerance);
  static bool IsFloatInRange(float a, float b, int tolerance);
};

}  // namespace game
