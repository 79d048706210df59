/*
 * Tells a SurfaceListener on the object that enters or leaves the volume which material it has;
 * objects without a listener are passed over.
 */
#include "game/race/track/surface_material.h"

#include "engine/core/object.h"

namespace game {
COMPONENT(SurfaceMaterial);

void SurfaceMaterial::OnTriggerEnter(Collider& other) {
  if (auto* listener = other.object().Find<SurfaceListener>()) listener->EnterMaterialArea(material);
}

void SurfaceMaterial::OnTriggerExit(Collider& other) {
  if (auto* listener = other.object().Find<SurfaceListener>()) listener->ExitMaterialArea(material);
}

}  // namespace game
