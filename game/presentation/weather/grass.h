#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/render/renderer.h"
#include "game/presentation/weather/weather.h"

namespace game {

// Many small plants in one place, drawn in one call a kind. They take the ground's light and stand in the
// shade where the sun can't reach them.
class GrassPatch : public Component, public IWeatherChangeListener {
 public:
  // One kind of plant.
  struct Variant {
    FIELDS(Variant, mesh, material, probability, scale, scaleVariance)
    Asset<Mesh> mesh;
    Asset<Material> material;
    int probability = 1;  // against the other kinds
    float scale = 1, scaleVariance = 0.1f;
  };
  struct Plant {
    int variant = 0;
    Vec3 position;
    Quat rotation;
    float scale = 1;
    Vec3 terrainNormal = Vec3::Up();
    float shadowCoverage = 0;  // 0 in the sun .. 1 in the shade
  };
  FIELDS(GrassPatch, variants, size, count, seed)
  std::vector<Variant> variants;
  Vec2 size{10, 10};  // metres of ground, to the right and forwards
  int count = 100;
  int seed = 1;

  const std::vector<Plant>& Plants() const { return plants_; }
  // Near enough and in the main camera's view.
  bool IsVisible() const;
  std::string ListenerName() const override { return object().name; }
  void OnWeatherSettingsChanged() override;
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  void Bake();  // lets the plants fall on the ground
  void UpdateShadowProbe();
  void CreateInstanceData();  // the meshes, from the plants
  Bounds PatchBounds() const;

  std::vector<Plant> plants_;
  Vec3 sunDirection_;
  std::vector<Ref<Object>> groups_;
};

// Lets the material of a renderer wave in the wind.
class WindWaving : public Component {
 public:
  FIELDS(WindWaving, targetRenderer, windDirection, windSpeed, windFrequency, windAmplitude)
  Ref<Renderer> targetRenderer;  // none: the one beside
  Vec3 windDirection{0, 0, 1};
  float windSpeed = 1, windFrequency = 1, windAmplitude = 0.1f;
  void ApplyParameters(Material& material) const;
  void OnStarted() override;
};

}  // namespace game
