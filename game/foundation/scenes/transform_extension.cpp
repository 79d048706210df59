/*
 * Resets, parents, copies and clears objects, and converts interface rectangles and world points
 * between coordinate spaces. The rectangle helpers form a chain: world corners are taken, moved
 * into a canvas's local space with an offset, then reduced to position and size. The screen
 * helpers project through a camera and flip y so that it counts from the top. No state is kept
 * between calls.
 */
#include "game/foundation/scenes/transform_extension.h"

#include <algorithm>

#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas.h"

namespace game {

void TransformExtension::Ext_ResetGlobal(Object& node) {
  node.SetPose({}, {});
  node.SetLocalScale({1, 1, 1});
}

void TransformExtension::Ext_ResetLocal(Object& node) {
  node.SetLocalPose({}, {});
  node.SetLocalScale({1, 1, 1});
}

void TransformExtension::Ext_ParentSceneObject(Object& parent, Object& child) {
  child.SetParent(&parent);
  // Comes after the parenting, because the local pose and scale are relative to the new parent.
  Ext_ResetLocal(child);
}

Object& TransformExtension::Ext_InstantiateAndParent(Object& parent, const Object& source) {
  Object& copy = Object::Copy(source, &parent);
  Ext_ResetLocal(copy);
  return copy;
}

void TransformExtension::Ext_ClearChildren(Object& root, int from) {
  // Works on its own copy of the list, so destroying children cannot shift the indices. With five
  // children and from = 2, the indices 4, 3 and 2 go; a negative start counts as 0, and one past
  // the end destroys nothing.
  std::vector<Object*> children = root.Children();
  for (int i = int(children.size()) - 1; i >= std::max(from, 0); --i) children[size_t(i)]->Destroy();
}

void TransformExtension::Ext_CopyPose(Object& target, const Object& copyFrom) {
  // Position and rotation are copied in world terms, the scale relative to each object's parent.
  target.SetPose(copyFrom.Position(), copyFrom.Rotation());
  target.SetLocalScale(copyFrom.LocalScale());
}

void TransformExtension::SetUIParent(UiRect& rect, Object& parent, bool fillParent) {
  rect.object().SetParent(&parent, false);
  rect.object().SetLocalScale({1, 1, 1});
  if (fillParent) rect.Fill();
}

Vec3 TransformExtension::ToWorldSpace(const UiRect& rect, Vec2 point) {
  rect.Settle();
  return rect.object().ToWorld({point.x, point.y, 0});
}

Vec3 TransformExtension::ToLocalSpace(const UiRect& rect, Vec3 worldPoint) {
  rect.Settle();
  return rect.object().ToLocal(worldPoint);
}

TransformExtension::Corners TransformExtension::WorldCorners(const UiRect& rect) {
  return rect.WorldCorners();
}

Rect TransformExtension::CornersToRect(const Corners& corners) {
  // Uses just the bottom left and top right corners, so the sides must run along the axes. (10,
  // 20) and (110, 70) give x 10, y 20, width 100, height 50.
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

TransformExtension::Corners TransformExtension::CornersToCanvasCorners(Corners corners, const UiRect& canvas,
                                                                       Vec3 offset) {
  // The offset is added after the conversion, so it is in the canvas's local units. The corners
  // came by value; the caller's stay unchanged.
  for (Vec3& corner : corners) corner = ToLocalSpace(canvas, corner) + offset;
  return corners;
}

Rect TransformExtension::ToPixelsFromScreenSpace(const UiRect& rect, const Canvas& canvas) {
  // Shifts the origin by half the scaled reference size: with a half of (400, 300), the local
  // point (-400, -300) becomes (0, 0).
  Vec2 half = Canvas::kReference * canvas.Scale() * 0.5f;
  return CornersToRect(
      CornersToCanvasCorners(WorldCorners(rect), UiRect::Of(canvas.object()), {half.x, half.y, 0}));
}

Vec2 SceneObjectExtension::WorldToScreenPoint(Vec3 world, const Camera& camera) {
  Vec3 pixel = camera.WorldToScreen(world);
  // On a screen 1080 pixels high, a y of 200 from the bottom becomes 880 from the top.
  return {pixel.x, Screen::Size().y - pixel.y};
}

Rect SceneObjectExtension::Ext_GetBoxColliderRectProjectedOnCamera(const Object& object,
                                                                   const Camera& camera) {
  const BoxCollider* collider = object.Find<BoxCollider>();
  if (!collider) return {};
  Bounds box = collider->WorldBounds(), seen;
  // Which of the eight corners lies outermost on the screen depends on the view, so all are
  // projected and the rectangle grows around them.
  for (float x : {box.min.x, box.max.x})
    for (float y : {box.min.y, box.max.y})
      for (float z : {box.min.z, box.max.z}) {
        Vec2 pixel = WorldToScreenPoint({x, y, z}, camera);
        seen.Add({pixel.x, pixel.y, 0});
      }
  return {seen.min.x, seen.min.y, seen.Size().x, seen.Size().y};
}

}  // namespace game
