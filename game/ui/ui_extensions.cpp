#include "game/ui/ui_extensions.h"

#include <algorithm>

#include "engine/ui/scroll_rect.h"
#include "engine/ui/slider.h"

namespace game {

using namespace engine;

void ScrollRectExtension::Ext_FocusToChild(ScrollRect& scrollRect, const UiRect& child) {
  if (!scrollRect.content) return;
  scrollRect.StopMovement();
  UiRect& view = scrollRect.View();
  Rect screen = child.OnScreen(), window = view.Local();
  Vec2 away = view.FromScreen(screen.Center()) - window.Center();
  if (!scrollRect.horizontal) away.x = 0;
  if (!scrollRect.vertical) away.y = 0;
  scrollRect.content->position = scrollRect.content->position - away;
  Vec2 place = scrollRect.NormalizedPosition();
  scrollRect.SetNormalizedPosition({std::clamp(place.x, 0.0f, 1.0f), std::clamp(place.y, 0.0f, 1.0f)});
}

void ScrollRectExtension::Ext_AdjustVerticalNormalizedPosition(ScrollRect& scrollRect, float amount) {
  scrollRect.SetVerticalPosition(std::clamp(scrollRect.NormalizedPosition().y + amount, 0.0f, 1.0f));
}

void SliderExtensions::Ext_ClampNormalizedValue(Slider& slider, float minimum) {
  bool visible = slider.value > 0;
  if (slider.fill) slider.fill->object().SetActive(visible);
  if (visible) slider.Set(std::clamp(slider.value, minimum, 1.0f));
}

}  // namespace game
