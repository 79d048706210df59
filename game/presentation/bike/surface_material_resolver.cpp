/*
 * Finds the ground under the bike as the highest material that its sensors report. Each sensor
 * keeps a list that the surface volumes fill and empty, and the resolver remembers the last
 * defined result. Activate has to run first, since it gathers the sensors and enables their
 * triggers.
 */
#include "game/presentation/bike/surface_material_resolver.h"

#include <algorithm>

namespace game {

COMPONENT(SurfaceMaterialSensor);
COMPONENT(SurfaceMaterialResolver);

void SurfaceMaterialSensor::Activate() {
  if (auto* trigger = object().Find<Collider>()) trigger->SetEnabled(true);
}

SurfaceMaterialType SurfaceMaterialSensor::Material() const {
  return materials_.empty() ? SurfaceMaterialType::Undefined : std::ranges::max(materials_);
}

void SurfaceMaterialSensor::ExitMaterialArea(SurfaceMaterialType material) {
  // Removes a single entry: with two overlapping volumes of one material, leaving the first must
  // still leave the second counted.
  if (auto found = std::ranges::find(materials_, material); found != materials_.end())
    materials_.erase(found);
}

void SurfaceMaterialResolver::Activate() {
  sensors_.clear();
  for (SurfaceMaterialSensor* sensor : object().FindAllInChildren<SurfaceMaterialSensor>(true)) {
    sensor->Activate();
    sensors_.push_back(sensor);
  }
  currentMaterial_ = SurfaceMaterial::FALLBACK_MATERIAL;
}

SurfaceMaterialType SurfaceMaterialResolver::Material() {
  SurfaceMaterialType highest = SurfaceMaterialType::Undefined;
  for (const Ref<SurfaceMaterialSensor>& sensor : sensors_)
    if (sensor) highest = std::max(highest, sensor->Material());
  if (highest != SurfaceMaterialType::Undefined) currentMaterial_ = highest;
  return currentMaterial_;
}

}  // namespace game
