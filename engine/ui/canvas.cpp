/*
 * Places canvases in window pixels and works out their scale, order and opacity. Canvases list
 * themselves while they exist, and TakePlace either fits one to the window or projects its
 * parent's position through a camera. The latter leaves behind the distance and the scale that
 * Distance and Scale report, so for a canvas in the world these are as old as its last TakePlace.
 * The other components here adjust a camera or a rectangle late in the frame.
 */
#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/input/screen.h"
#include "engine/ui/theme.h"

namespace engine {

COMPONENT(Canvas);
COMPONENT(CanvasCamera);
COMPONENT(CanvasGroup);
COMPONENT(RectMask);
COMPONENT(SafeArea);

namespace {
std::vector<Canvas*>& Registered() {
  static std::vector<Canvas*> canvases;
  return canvases;
}

// Walks up to the top and keeps the last canvas found. There must be one on the object or above
// it, since the result is dereferenced.
Canvas& Outermost(const Object& object) {
  Canvas* outermost = nullptr;
  for (const Object* above = &object; above; above = above->Parent())
    if (Canvas* canvas = above->Find<Canvas>()) outermost = canvas;
  return *outermost;
}

// Also while it is switched off: what it saw last is still there, as a still picture behind a dialog.
const Camera* LatestMainCamera() {
  static Ref<Camera> latest;
  if (Camera* main = Camera::Main()) latest = main;
  return latest.Get();
}
}  // namespace

Canvas::Canvas() { Registered().push_back(this); }

Canvas::~Canvas() { std::erase(Registered(), this); }

const std::vector<Canvas*>& Canvas::All() { return Registered(); }

void Canvas::OnCreated() { UiRect::Of(object()).Settle(); }

Canvas* Canvas::Of(const Object& object) { return object.FindInParents<Canvas>(); }

Canvas& Canvas::Root() { return Outermost(object()); }

float Canvas::WindowScale() {
  Vec2 window = Screen::Size();
  // The smaller ratio lets the whole reference fit: a window of 960 x 1708 gives 2, and one of 960
  // x 2000 still 2, with more units in height. The lower bound keeps FitWindow from dividing by
  // zero.
  return std::max(0.01f, std::min(window.x / kReference.x, window.y / kReference.y));
}

float Canvas::Scale() const {
  const Canvas& root = Outermost(object());
  return root.inWorld ? root.worldScale_ : WindowScale();
}

// Order 5 in layer 1 gives 65541. Layers stay apart only while the orders in them span less than
// 65536.
int Canvas::Depth() const {
  constexpr int kOrdersInALayer = 1 << 16;
  return Theme::SortingLayer(sortingLayer) * kOrdersInALayer + sortingOrder;
}

void Canvas::TakePlace() { inWorld ? FollowParent() : FitWindow(); }

void Canvas::FitWindow() {
  float scale = WindowScale();
  Vec2 window = Screen::Size();
  UiRect& rect = UiRect::Of(object());
  rect.anchorMin = rect.anchorMax = rect.pivot = {0.5f, 0.5f};
  rect.size = window / scale;
  Vec3 middle{window.x / 2, window.y / 2, 0};
  bool upright = object().Right().x > 0.9999f && object().Up().y > 0.9999f;  // whatever its parent does
  // Pose and scale are written only when they differ, so a canvas that already fits leaves its
  // object untouched.
  if (object().Position() != middle || !upright) object().SetPose(middle, {});
  if (object().LocalScale() != Vec3{scale, scale, scale}) object().SetLocalScale({scale, scale, scale});
}

void Canvas::FollowParent() {
  const Camera* eye = camera ? camera.Get() : LatestMainCamera();
  const Object* parent = object().Parent();
  // Reset before the early returns, so that a canvas that can't be seen reports 0.
  distance_ = 0;
  if (!eye || !parent) return;
  Vec3 seen = eye->WorldToScreen(parent->Position());
  if (seen.z < eye->nearPlane) return;
  distance_ = seen.z;
  // A second point, one unit to the camera's right, shows how many pixels a unit takes at this
  // depth: if it lands 2 pixels aside, the scale is 2. With 0 metres both points coincide, hence
  // the window's scale.
  Vec3 aside = eye->WorldToScreen(parent->Position() + eye->object().Right() * metresPerUnit);
  worldScale_ = metresPerUnit > 0 ? Vec2{aside.x - seen.x, aside.y - seen.y}.Length() : WindowScale();

  // Like every canvas it lives in window pixels, so what its parent's pose does to it is undone.
  Vec2 place = Vec2{seen.x, seen.y} + UiRect::Of(object()).position * worldScale_;
  // With a parent scaled by 4 and a wanted scale of 2, the local scale is 0.5.
  float scale = worldScale_ / std::max(parent->LocalToWorld().Direction(Vec3::Right()).Length(), 1e-6f);
  object().SetPose({place.x, place.y, 0}, {});
  object().SetLocalScale({scale, scale, scale});
}

void CanvasCamera::OnLateFrame() {
  Camera* camera = object().Find<Camera>();
  if (!camera) return;
  Vec2 middle = Screen::Size() / 2;
  // With a perspective projection, this is the distance at which the view is as high as the
  // window, so one unit at depth 0 covers one pixel. For a height of 1000 and a matrix entry of 2
  // it is 1000, with the planes at 500 and 2000.
  float distance = middle.y * camera->Projection().m[1][1];
  camera->nearPlane = distance / 2;
  camera->farPlane = distance * 2;
  object().SetPose({middle.x, middle.y, -distance}, {});
}

// A group that ignores its parents ends the multiplying but not the walk, because a disabled
// canvas further up must still give 0. The group's own alpha and the fade of its rectangle count.
float CanvasGroup::AlphaOf(const Object& object) {
  float alpha = 1;
  bool fades = true;
  for (const Object* at = &object; at; at = at->Parent()) {
    const UiRect* rect = at->Find<UiRect>();
    if (!rect) continue;
    const RectParts& parts = rect->parts();
    if (parts.canvas && !parts.canvas->enabled()) return 0;
    if (fades) alpha *= rect->fade;
    if (!fades || !parts.group || !parts.group->enabled()) continue;
    alpha *= parts.group->alpha;
    fades = !parts.group->ignoreParents;
  }
  return alpha;
}

void SafeArea::OnLateFrame() {
  Rect safe = Screen::SafeArea();
  Vec2 window = Screen::Size();
  UiRect& rect = UiRect::Of(object());
  // Anchors are fractions of the parent, so a safe area from 50 to 950 in a window 1000 high gives
  // 0.05 and 0.95. Zero offsets then put the edges right on them.
  rect.anchorMin = {safe.x / window.x, safe.y / window.y};
  rect.anchorMax = {safe.Right() / window.x, safe.Top() / window.y};
  rect.SetOffsets({}, {});
}

}  // namespace engine
