#pragma once

#include <string>

#include "engine/core/object.h"

namespace game {

// Puts a level's road and landscape into the scene, from the files that the track builder made for it.
class LevelGeometry : public Component {
 public:
  FIELDS(LevelGeometry, file)
  std::string file;  // resource path without suffix

  static inline bool showsSlopes = false;  // for developers: a line on the road that tells ramps and landings

  void OnCreated() override;
  void OnFrame() override;
  static constexpr int kOrder = -50;  // the road lies before anything asks for it

 private:
  void AddRoad();
  void AddLandscape();

  Ref<Object> landscape_;
  float distanceScale_ = 0;  // of RenderQuality, that the landscape was set up for
};

// The box around the track's own land, in which cameras move.
class OcclusionArea : public Component {
 public:
  FIELDS(OcclusionArea, center, size)
  Vec3 center, size;
};

}  // namespace game
