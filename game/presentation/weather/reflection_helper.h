#pragma once

#include "engine/core/object.h"
#include "engine/render/asset.h"
#include "engine/render/pictures/texture.h"

namespace engine {
class Camera;
}

namespace game {

// A place from which the surroundings are pictured, for everything that mirrors them.
class ReflectionProbe : public Component {
 public:
  FIELDS(ReflectionProbe, resolution, layers)
  int resolution = 64;  // pixels
  std::string layers;   // "Terrain|Sky"; empty = all
  std::shared_ptr<CubeMap> customBakedTexture;

  // Pictures everything around it but water.
  const std::shared_ptr<CubeMap>& Bake();
  // With another camera and what that one sees; it comes back to its place afterwards.
  const std::shared_ptr<CubeMap>& Bake(Camera& camera);
};

// Pictures a scene once it has its weather, and takes six colours from that for plain shaders.
class ReflectionHelper : public Component {
 public:
  FIELDS(ReflectionHelper)
  void BakeReflection(Camera* probeCamera, Color fogColor);
  static void ExtractEnvironmentColors(const CubeMap& cubemap);
  std::shared_ptr<CubeMap> Cubemap() const;

 private:
  bool baked_ = false;
};

// For a developer's scene without a Weather: plain light, and something to mirror.
class DebugFeedWeather : public Component {
 public:
  FIELDS(DebugFeedWeather, skyTexture, probe)
  Asset<Texture> skyTexture;
  Ref<ReflectionProbe> probe;

  void Refresh();
  void OnEnabled() override { Refresh(); }
  void OnStarted() override { Refresh(); }
};

}  // namespace game
