#pragma once

#include <vector>

#include "engine/core/object.h"
#include "game/race/track/surface_material.h"

namespace game {

// Knows in which of a level's surface volumes the trigger on its object is.
class SurfaceMaterialSensor : public Component, public SurfaceListener {
 public:
  FIELDS(SurfaceMaterialSensor)

  void Activate();
  // Of several the one with the highest number; Undefined outside all of them.
  SurfaceMaterialType Material() const;

  void EnterMaterialArea(SurfaceMaterialType material) override { materials_.push_back(material); }
  void ExitMaterialArea(SurfaceMaterialType material) override;

 private:
  std::vector<SurfaceMaterialType> materials_;  // one for each volume
};

// Says what the bike rides on, from the sensors below it. Outside all volumes the last ground goes on.
class SurfaceMaterialResolver : public Component {
 public:
  FIELDS(SurfaceMaterialResolver)

  void Activate();
  SurfaceMaterialType Material();

 private:
  std::vector<Ref<SurfaceMaterialSensor>> sensors_;
  SurfaceMaterialType currentMaterial_ = SurfaceMaterial::FALLBACK_MATERIAL;
};

}  // namespace game
