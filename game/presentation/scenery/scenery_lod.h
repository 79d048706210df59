#pragma once

#include <vector>

#include "engine/core/object.h"
#include "engine/core/only.h"
#include "engine/render/renderer.h"

namespace game {

// Scenery that changes its material with the distance and hides far away.
class LODInfo : public Component {
 public:
  struct LODLevel {
    FIELDS(LODLevel, maxDistance, material)
    float maxDistance = 0;  // metres
    Asset<Material> material;
  };
  FIELDS(LODInfo, levels, radius, maxDistance, renderers, boundsMin, boundsMax, useBounds)
  std::vector<LODLevel> levels;  // near to far; at least two
  float radius = 10;             // added to all distances
  float maxDistance = 500;
  std::vector<Ref<Renderer>> renderers;
  Vec3 boundsMin, boundsMax;  // instead of its place, with useBounds
  bool useBounds = false;

  bool CheckLevels() const;
  bool CheckRenderers() const;
  int CurrentLodLevel() const { return currentLodLevel_; }
  void OnCreated() override;

 private:
  friend class LODManager;
  void Update(Vec3 eye);
  void ApplyLODLevel(int level);
  Vec3 center_;
  int currentLodLevel_ = -1;
  bool visible_ = true;
};

// Looks after all of them, half in each frame. One a level.
class LODManager : public Only<LODManager> {
 public:
  FIELDS(LODManager)
  static void Register(LODInfo& info);
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  static inline std::vector<Ref<LODInfo>> lodInfoList_;
  bool evenFrame_ = true;
};

// The same for a single renderer that looks after itself.
class MaterialLOD : public Component {
 public:
  struct MaterialSet {
    FIELDS(MaterialSet, maxDistance, material)
    float maxDistance = 0;
    Asset<Material> material;
  };
  FIELDS(MaterialLOD, materialSets)
  std::vector<MaterialSet> materialSets;  // near to far
  void UpdateState();
  void OnStarted() override;
  void OnLateFrame() override;

 private:
  static inline bool runningToggle_ = true;
  int currentSet_ = -1;
  bool updateOnEvenFrame_ = false;
  Ref<Renderer> renderer_;
};

// Keeps the ground below from fading with the distance.
class IgnoreTerrainLODBlending : public Component {
 public:
  FIELDS(IgnoreTerrainLODBlending)
  void OnStarted() override;
};

}  // namespace game
