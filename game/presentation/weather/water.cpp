/*
 * Gives the materials of a water surface their shader keywords, fade values and reflection
 * texture. UpdateWater runs when Weather reports changed settings; it settles on one texture and
 * hands it to each part of the renderers found beneath the object.
 */
#include "game/presentation/weather/water.h"

#include "engine/core/layers.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"
#include "game/presentation/weather/sky.h"

namespace game {
COMPONENT(Water);

void Water::UpdateWater() {
  std::vector<Renderer*> renderers = object().FindAllInChildren<Renderer>();
  if (renderers.empty()) return;
  // Fetched once before the loop, since Reflection may have to bake a probe.
  std::shared_ptr<Texture> reflection = Reflection();
  for (Renderer* renderer : renderers) {
    for (int part = 0; part < renderer->PartCount(); ++part) {
      Material& material = renderer->OwnMaterial(part);
      UpdateShaderKeywords(material);
      material.Set("_LocalWaterReflection", reflection);
      material.SetKeyword("MIRRORS", reflection != nullptr);
    }
  }
}

void Water::UpdateShaderKeywords(Material& material) const {
  material.SetKeyword("RIVER_VARIANT", useRiverFlow);
  material.SetKeyword("USE_SPECULAR", useSpecular);
  material.SetKeyword("USE_SPHERICAL_HARMONIC_FOG", useSphericalHarmonicFog);
  if (material.Has("_DetailsFadeStartDistance"))
    material.Set("_DetailsFadeStartDistance", detailsFadeStartDistance);
  if (material.Has("_DetailsFadeExponent")) material.Set("_DetailsFadeExponent", detailsFadeExponent);
}

// An override wins over a probe among the children, and that one over the scene's texture; a null
// result turns MIRRORS off in UpdateWater.
std::shared_ptr<Texture> Water::Reflection() {
  if (probeOverride) return probeOverride->customBakedTexture;
  if (ReflectionProbe* probe = object().FindInChildren<ReflectionProbe>()) return probe->Bake();
  return Weather::ReflectionProbe();
}

}  // namespace game
