#include "game/presentation/weather/reflection_helper.h"

#include "engine/core/layers.h"
#include "engine/render/camera.h"
#include "engine/render/shader_globals.h"
#include "game/presentation/weather/sky.h"

namespace game {
COMPONENT(ReflectionProbe);
COMPONENT(ReflectionHelper);

void ReflectionHelper::BakeReflection(Camera* probeCamera, Color fogColor) {
  auto* probe = object().Find<ReflectionProbe>();
  if (!probeCamera || !probe) return;
  Object& eye = probeCamera->object();
  Vec3 position = eye.Position();
  Quat rotation = eye.Rotation();
  probeCamera->background = fogColor;
  eye.SetPose(object().Position(), object().Rotation());
  if (!probe->layers.empty()) probeCamera->SetMask(Layers::Mask(probe->layers));
  Sky::AlignToTransform(eye);
  auto cube = CubeMap::Make(probe->resolution);
  probeCamera->RenderCubeMap(*cube);
  eye.SetPose(position, rotation);
  probe->customBakedTexture = cube;
  ExtractEnvironmentColors(*cube);
  baked_ = true;
}

void ReflectionHelper::ExtractEnvironmentColors(const CubeMap& cubemap) {
  static constexpr const char* names[] = {"_EnvColor_posX", "_EnvColor_negX", "_EnvColor_posY",
                                          "_EnvColor_negY", "_EnvColor_posZ", "_EnvColor_negZ"};
  for (int face = 0; face < 6; ++face) ShaderGlobals::Set(names[face], cubemap.FaceColor(face));
}

std::shared_ptr<CubeMap> ReflectionHelper::Cubemap() const {
  auto* probe = object().Find<ReflectionProbe>();
  return baked_ && probe ? probe->customBakedTexture : nullptr;
}

}  // namespace game
