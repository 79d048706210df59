/*
 * Fills labels, moves scroll views, shows or fades graphics, compares colours and keeps small
 * slider values visible. The helpers hold no state and work on the elements handed to them.
 * Focusing on a child measures where it stands on the screen, so its layout has to be done first;
 * FocusToNewChild sees to that and then waits a frame.
 */
#include "game/ui/ui_extensions.h"

#include <algorithm>

#include "engine/core/time.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/ui.h"

namespace game {

void Write(const Ref<Text>& label, std::string words, std::optional<Color> color) {
  if (!label) return;
  label->text = std::move(words);
  if (color) label->color = *color;
}

void WriteOrHide(const Ref<Text>& label, const std::string& words) {
  Write(label, words);
  if (label) label->object().SetActive(!words.empty());
}

void ScrollRectExtension::Ext_FocusToChild(ScrollRect& scrollRect, const UiRect& child) {
  if (!scrollRect.content) return;
  scrollRect.StopMovement();
  UiRect& view = scrollRect.View();
  Rect screen = child.OnScreen(), window = view.Local();
  // The distance from the window's middle to the child's, in the view's own coordinates. A child
  // 120 to the right gives 120, and the content then moves back by as much.
  Vec2 away = view.FromScreen(screen.Center()) - window.Center();
  if (!scrollRect.horizontal) away.x = 0;
  if (!scrollRect.vertical) away.y = 0;
  // Along an axis where the content fits into the view nothing is hidden, so it is not moved
  // there.
  Vec2 hidden = scrollRect.content->Size() - view.Size();
  if (hidden.x <= 0) away.x = 0;
  if (hidden.y <= 0) away.y = 0;
  if (away == Vec2{}) return;
  scrollRect.content->position = scrollRect.content->position - away;
  // Centring a child near an edge can pull the content past its end. Reading the place back and
  // limiting it to 0..1 stops it at the edge.
  Vec2 place = scrollRect.NormalizedPosition();
  scrollRect.SetNormalizedPosition({std::clamp(place.x, 0.0f, 1.0f), std::clamp(place.y, 0.0f, 1.0f)});
}

Routine ScrollRectExtension::FocusToNewChild(ScrollRect& scrollRect, Ref<Object> child) {
  Ui::Layout();
  co_await NextFrame();
  // The child may have been destroyed during the wait; then nothing moves.
  if (child) Ext_FocusToChild(scrollRect, UiRect::Of(*child));
}

void ScrollRectExtension::Ext_AdjustVerticalNormalizedPosition(ScrollRect& scrollRect, float amount) {
  scrollRect.SetVerticalPosition(std::clamp(scrollRect.NormalizedPosition().y + amount, 0.0f, 1.0f));
}

void UIHelpers::SetUIVisiblity(const Object& root, bool visible) {
  for (Graphic* graphic : root.FindAllInChildren<Graphic>()) graphic->SetEnabled(visible);
}

// With a duration of 0 the loop is skipped, so nothing is divided by it and the image is opaque at
// once.
Routine UIHelpers::FadeRawImageIn(RawImage& rawImage, float duration) {
  for (float t = 0; t < duration; t += Time::delta) {
    rawImage.color = {1, 1, 1, t / duration};
    co_await EndOfFrame();
  }
  rawImage.color = {1, 1, 1, 1};
}

bool ColorExtension::Ext_IsEqual(Color a, Color b, int tolerance) {
  return IsFloatInRange(a.r, b.r, tolerance) && IsFloatInRange(a.g, b.g, tolerance) &&
         IsFloatInRange(a.b, b.b, tolerance);
}

bool ColorExtension::IsFloatInRange(float a, float b, int tolerance) {
  // Both are cut to whole thousandths first: 0.5 and 0.5625 become 500 and 562, which differ by
  // 62.
  return std::abs(int(a * 1000) - int(b * 1000)) <= tolerance;
}

void SliderExtensions::Ext_ClampNormalizedValue(Slider& slider, float minimum) {
  bool visible = slider.value > 0;
  if (slider.fill) slider.fill->object().SetActive(visible);
  // With a minimum of 0.05, a value of 0.01 becomes 0.05. The minimum must not be above 1, or the
  // limits of the clamp would cross.
  if (visible) slider.Set(std::clamp(slider.value, minimum, 1.0f));
}

}  // namespace game
