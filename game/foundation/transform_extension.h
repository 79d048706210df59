#pragma once

#include "engine/core/object.h"

namespace engine {
class Camera;
}

// Placing, copying and clearing objects of the tree, beyond what an object does by itself.
namespace game {

struct TransformExtension {
  static void Ext_ResetGlobal(engine::Object& node);  // to the world's origin, unturned and unscaled
  static void Ext_ResetLocal(engine::Object& node);   // the same onto its parent
  static void Ext_ParentSceneObject(engine::Object& parent, engine::Object& child);  // and onto it
  static engine::Object& Ext_InstantiateAndParent(engine::Object& parent, const engine::Object& source);
  // The children from that index on, at the end of the frame.
  static void Ext_ClearChildren(engine::Object& root, int from = 0);
  static void Ext_CopyPose(engine::Object& target, const engine::Object& copyFrom);
};

// Places on the screen in pixels, with y counted from the top.
struct SceneObjectExtension {
  static engine::Vec2 WorldToScreenPoint(engine::Vec3 world, const engine::Camera& camera);
  // All zero without a box collider.
  static engine::Rect Ext_GetBoxColliderRectProjectedOnCamera(const engine::Object& object,
                                                              const engine::Camera& camera);
};

}  // namespace game
