/*
 * Resets, parents, copies and clears objects of the tree, and projects world points and box
 * colliders onto the screen. The projected rectangle is built from WorldToScreenPoint, so both
 * count y from the top.
 */
#include "game/foundation/transform_extension.h"

#include <algorithm>

#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"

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
  // Has to follow SetParent, since the local pose is relative to the new parent.
  Ext_ResetLocal(child);
}

Object& TransformExtension::Ext_InstantiateAndParent(Object& parent, const Object& source) {
  Object& copy = Object::Copy(source, &parent);
  Ext_ResetLocal(copy);
  return copy;
}

void TransformExtension::Ext_ClearChildren(Object& root, int from) {
  // Walks its own copy of the list from the back. With five children and `from` 2, those at 4, 3
  // and 2 go; a negative `from` clears all, one past the end none.
  std::vector<Object*> children = root.Children();
  for (int i = int(children.size()) - 1; i >= std::max(from, 0); --i) children[size_t(i)]->Destroy();
}

void TransformExtension::Ext_CopyPose(Object& target, const Object& copyFrom) {
  target.SetPose(copyFrom.Position(), copyFrom.Rotation());
  target.SetLocalScale(copyFrom.LocalScale());
}

Vec2 SceneObjectExtension::WorldToScreenPoint(Vec3 world, const Camera& camera) {
  Vec3 pixel = camera.WorldToScreen(world);
  // Flips y: on a screen 1080 high, 100 becomes 980.
  return {pixel.x, Screen::Size().y - pixel.y};
}

Rect SceneObjectExtension::Ext_GetBoxColliderRectProjectedOnCamera(const Object& object,
                                                                   const Camera& camera) {
  const BoxCollider* collider = object.Find<BoxCollider>();
  if (!collider) return {};
  Bounds box = collider->WorldBounds(), seen;
  // All eight corners are needed, because after projection any of them can be the outermost.
  for (float x : {box.min.x, box.max.x})
    for (float y : {box.min.y, box.max.y})
      for (float z : {box.min.z, box.max.z}) {
        Vec2 pixel = WorldToScreenPoint({x, y, z}, camera);
        seen.Add({pixel.x, pixel.y, 0});
      }
  return {seen.min.x, seen.min.y, seen.Size().x, seen.Size().y};
}

}  // namespace game
