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

std::shared_ptr<Texture> Water::Reflection() {
  if (probeOverride) return probeOverride->customBakedTexture;
  if (ReflectionProbe* probe = object().FindInChildren<ReflectionProbe>()) return UseLocalProbe(*probe);
  return Weather::ReflectionProbe();
}

std::shared_ptr<Texture> Water::UseLocalProbe(ReflectionProbe& probe) {
  Object& eye = Object::Make("Probe Camera", &probe.object());
  Camera& camera = eye.Add<Camera>();
  camera.SetEnabled(false);
  camera.background = {0, 0, 0, 0};
  camera.nearPlane = 1;
  camera.farPlane = 3000;
  camera.shadows = false;
  uint32_t seen = probe.layers.empty() ? ~0u : Layers::Mask(probe.layers);
  camera.SetMask(seen & ~(1u << Layers::Add("Water")));
  Sky::AlignToTransform(eye);
  probe.customBakedTexture = CubeMap::Make(probe.resolution);
  camera.RenderCubeMap(*probe.customBakedTexture);
  eye.Destroy();
  return probe.customBakedTexture;
}

}  // namespace game
