/*
 * Renders the surroundings of a probe into a cube map and publishes its six face colours as shader
 * globals. Both forms of Bake end in the one that borrows a camera and leaves its result in the
 * probe. ReflectionHelper bakes with the caller's camera and offers the map afterwards, while
 * DebugFeedWeather bakes with a camera on its own object and hands the map to Weather.
 */
#include "game/presentation/weather/reflection_helper.h"

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/render/camera.h"
#include "engine/render/shader_globals.h"
#include "game/presentation/weather/sky.h"
#include "game/presentation/weather/weather.h"

namespace game {
COMPONENT(ReflectionProbe);
COMPONENT(ReflectionHelper);
COMPONENT(DebugFeedWeather);

const std::shared_ptr<CubeMap>& ReflectionProbe::Bake(Camera& camera) {
  Object& eye = camera.object();
  Vec3 position = eye.Position();
  Quat rotation = eye.Rotation();
  eye.SetPose(object().Position(), object().Rotation());
  // Has to follow SetPose, because the sky is centred on the position the eye has at this moment.
  Sky::AlignToTransform(eye);
  // A new map for each bake, so whoever still shares the previous one keeps that picture
  // unchanged.
  customBakedTexture = CubeMap::Make(resolution);
  camera.RenderCubeMap(*customBakedTexture);
  eye.SetPose(position, rotation);
  return customBakedTexture;
}

const std::shared_ptr<CubeMap>& ReflectionProbe::Bake() {
  Object& eye = Object::Make("Probe Camera", &object());
  Camera& camera = eye.Add<Camera>();
  camera.SetEnabled(false);
  camera.background = {0, 0, 0, 0};
  camera.nearPlane = 1;
  camera.farPlane = 3000;
  camera.shadows = false;
  uint32_t seen = layers.empty() ? ~0u : Layers::Mask(layers);
  // Water is taken out last, even if the list names it: "Terrain|Water" leaves Terrain.
  camera.SetMask(seen & ~Layers::Mask("Water"));
  Bake(camera);
  eye.Destroy();
  return customBakedTexture;
}

void ReflectionHelper::BakeReflection(Camera* probeCamera, Color fogColor) {
  auto* probe = object().Find<ReflectionProbe>();
  if (!probeCamera || !probe) return;
  probeCamera->background = fogColor;
  // With no layers named, the caller's own mask counts. Background and mask stay on the camera
  // after the bake; just its pose is put back.
  if (!probe->layers.empty()) probeCamera->SetMask(Layers::Mask(probe->layers));
  ExtractEnvironmentColors(*probe->Bake(*probeCamera));
  baked_ = true;
}

void ReflectionHelper::ExtractEnvironmentColors(const CubeMap& cubemap) {
  static constexpr const char* names[] = {"_EnvColor_posX", "_EnvColor_negX", "_EnvColor_posY",
                                          "_EnvColor_negY", "_EnvColor_posZ", "_EnvColor_negZ"};
  // The names follow the cube map's face order, so face 2 goes to _EnvColor_posY; reordering them
  // would swap the colours.
  for (int face = 0; face < 6; ++face) ShaderGlobals::Set(names[face], cubemap.FaceColor(face));
}

std::shared_ptr<CubeMap> ReflectionHelper::Cubemap() const {
  auto* probe = object().Find<ReflectionProbe>();
  // Null until BakeReflection has succeeded once, even if the probe already holds a map from
  // another bake.
  return baked_ && probe ? probe->customBakedTexture : nullptr;
}

void DebugFeedWeather::Refresh() {
  Log::Info("DebugFeedWeather", "Re-generating Weather parameters");
  ShaderGlobals::Set("_SkyTexture", skyTexture.Share());
  Camera* camera = object().Find<Camera>();
  // Refresh runs on enabling and again on start; the second run finds the camera that the first
  // one added.
  if (!camera) camera = &object().Add<Camera>();
  camera->SetEnabled(false);
  camera->clear = CameraClear::Everything;
  camera->nearPlane = 2;
  camera->farPlane = 3000;
  if (probe) {
    uint32_t mask = camera->Mask();
    camera->SetMask(Layers::Mask("Terrain|Sky"));
    ReflectionHelper::ExtractEnvironmentColors(*probe->Bake(*camera));
    camera->SetMask(mask);
    Weather::SetReflectionProbe(probe->customBakedTexture);
  }
  for (auto [name, value] : {std::pair("_AmbientLightAmount", 1.0f),
                             {"_EnvironmentLightAmount", 1},
                             {"_ShadowFadeStart", 59},
                             {"_ShadowFadeDistance", 20},
                             {"_TerrainFullDetailFadeStart", 20},
                             {"_TerrainFullDetailFadeDistance", 20}})
    ShaderGlobals::Set(name, value);
}

}  // namespace game
