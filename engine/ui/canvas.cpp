#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/input/screen.h"

namespace engine {

COMPONENT(Canvas);
COMPONENT(CanvasGroup);
COMPONENT(RectMask);
COMPONENT(SafeArea);

namespace {
std::vector<Canvas*>& Registered() {
  static std::vector<Canvas*> canvases;
  return canvases;
}
}  // namespace

Canvas::Canvas() { Registered().push_back(this); }

Canvas::~Canvas() { std::erase(Registered(), this); }

const std::vector<Canvas*>& Canvas::All() { return Registered(); }

void Canvas::OnCreated() { UiRect::Of(object()).Settle(); }

Canvas* Canvas::Of(const Object& object) { return object.FindInParents<Canvas>(); }

Canvas& Canvas::Root() {
  Canvas* root = this;
  for (Object* above = object().Parent(); above; above = above->Parent())
    if (Canvas* canvas = above->Find<Canvas>()) root = canvas;
  return *root;
}

float Canvas::Scale() const {
  Vec2 window = Screen::Size();
  return std::max(0.01f, std::min(window.x / kReference.x, window.y / kReference.y));
}

void Canvas::FitWindow() {
  float scale = Scale();
  Vec2 window = Screen::Size();
  UiRect& rect = UiRect::Of(object());
  rect.anchorMin = rect.anchorMax = rect.pivot = {0.5f, 0.5f};
  rect.size = window / scale;
  Vec3 middle{window.x / 2, window.y / 2, 0};
  if (object().Position() != middle) object().SetPosition(middle);
  if (object().LocalScale() != Vec3{scale, scale, 1}) object().SetLocalScale({scale, scale, 1});
}

void SafeArea::OnLateFrame() {
  Rect safe = Screen::SafeArea();
  Vec2 window = Screen::Size();
  UiRect& rect = UiRect::Of(object());
  rect.anchorMin = {safe.x / window.x, safe.y / window.y};
  rect.anchorMax = {safe.Right() / window.x, safe.Top() / window.y};
  rect.SetOffsets({}, {});
}

}  // namespace engine
