#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/render/renderer.h"
#include "game/frame_order.h"

namespace game {

// Puts a level's road and landscape into the scene, from the files that the track builder made for it.
class LevelGeometry : public Component {
 public:
  FIELDS(LevelGeometry, file)
  std::string file;  // resource path without suffix

  static inline bool showsSlopes = false;  // for developers: a line on the road that tells ramps and landings

  // One of the named shapes of the level that is loaded. Null for unknown names, and without a window.
  static std::shared_ptr<Mesh> FindShape(std::string_view name);

  void OnCreated() override;
  void OnFrame() override;
  static constexpr int kOrder = FrameOrder::Road;

 private:
  void AddRoad();
  void AddLandscape();

  Ref<Object> landscape_;
  float distanceScale_ = 0;  // of RenderQuality, that the landscape was set up for
};

// Shows one of the level's named shapes.
class LevelShape : public MeshRenderer {
 public:
  FIELDS_OF(LevelShape, MeshRenderer, shape)
  std::string shape;
  void OnCreated() override { mesh = LevelGeometry::FindShape(shape); }
};

// The box around the track's own land, in which cameras move.
class OcclusionArea : public Component {
 public:
  FIELDS(OcclusionArea, center, size)
  Vec3 center, size;
};

}  // namespace game
