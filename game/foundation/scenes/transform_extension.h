#pragma once

#include <array>
#include <string>
#include "engine/core/object.h"

namespace engine {
class Camera;
class Canvas;
class UiRect;
}  // namespace engine

// Placing, copying and clearing objects of the tree, beyond what an object does by itself.
namespace game {

struct TransformExtension {
  static void Ext_ResetLocal(engine::Object& node);  // to its parent's origin, unturned and unscaled
  static engine::Object& Ext_InstantiateAndParent(engine::Object& parent, const engine::Object& source);
  // The children from that index on, at the end of the frame.
  static void Ext_ClearChildren(engine::Object& root, int from = 0);

  // --- rectangles of the interface
  using Corners = std::array<Vec3, 4>;  // bottom left, top left, top right, bottom right
  // Unscaled under its new parent, and stretched over it if wanted.
  static void SetUIParent(UiRect& rect, Object& parent, bool fillParent);
  static Vec3 ToLocalSpace(const UiRect& rect, Vec3 worldPoint);
  static Corners WorldCorners(const UiRect& rect);
  static Rect CornersToRect(const Corners& corners);
  static Corners CornersToCanvasCorners(Corners corners, const UiRect& canvas, Vec3 offset);

  // The game calls none of these.
  static void Ext_ResetGlobal(engine::Object& node);                                 // the same in the world
  static void Ext_ParentSceneObject(engine::Object& parent, engine::Object& child);  // at its origin
  static void Ext_CopyPose(engine::Object& target, const engine::Object& copyFrom);
  static void Ext_SetLayer(Object& parent, int layer, bool recursive) { parent.SetLayer(layer, recursive); }
  static std::string Ext_FullPath(const Object& node) { return node.Path(); }  // "Root/Child/Node"
  static void Ext_SetLocalRotation(Object& node, float x, float y, float z) {
    node.SetLocalRotation(Quat::Euler(x, y, z));
  }
  static void Ext_SetGlobalRotation(Object& node, float x, float y, float z) {
    node.SetRotation(Quat::Euler(x, y, z));
  }
  static Vec3 ToWorldSpace(const UiRect& rect, Vec2 point);
  static Rect ToPixels(const UiRect& rect) { return CornersToRect(WorldCorners(rect)); }
  static Rect ToPixelsFromScreenSpace(const UiRect& rect, const Canvas& canvas);
};

struct SceneObjectExtension {
  // Places on the screen in pixels, with y counted from the top.
  static engine::Vec2 WorldToScreenPoint(engine::Vec3 world, const engine::Camera& camera);

  // The game calls none of these.
  static void Ext_SetLayersRecursively(Object& object, int layer) { object.SetLayer(layer, true); }
  // All zero without a box collider.
  static engine::Rect Ext_GetBoxColliderRectProjectedOnCamera(const engine::Object& object,
                                                              const engine::Camera& camera);
};

}  // namespace game
