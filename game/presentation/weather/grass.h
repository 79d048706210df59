#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/render/renderer.h"
#include "game/frame_order.h"
#include "game/presentation/weather/weather.h"

namespace game {

// A single plant that finds out by itself how its ground lies and whether the sun reaches it.
class GrassUnit : public Component, public IWeatherChangeListener {
 public:
  struct GrassUnitSettings {
    float scaleVariance = 0.1f, alignToTerrain = 0;
    Vec3 position;  // from which it looks for the sun
    Vec3 terrainNormal = Vec3::Up();
    Color terrainColor;
    std::vector<int> shadowPoints;  // of its patch, each with a weight
    std::vector<float> shadowPointWeights;
    float shadowCoverage = 0;  // 0 in the sun .. 1 in the shade

    // Nothing calls it.
    void CopySharedPropertiesFrom(const GrassUnitSettings& other) {
      scaleVariance = other.scaleVariance;
      alignToTerrain = other.alignToTerrain;
    }
  };
  FIELDS(GrassUnit, overrideLayerMask, customLayerMask)
  bool overrideLayerMask = false;
  std::string customLayerMask;  // "Terrain|Default": what throws shade, instead of the weather's layers

  float GetShadowCoverage() const;
  Vec3 GetTerrainNormal() const;
  void UpdateMaterialProperties();

  std::string ListenerName() const override { return object().name; }
  void OnWeatherSettingsChanged() override;
  void OnCreated() override { Weather::AddChangeListener(this); }
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  Ref<MeshRenderer> meshRenderer_;
  std::vector<Asset<Material>> originalMaterials_;
  std::optional<Vec3> sunDirection_;  // that the shade was found for
};

// Many small plants along a stretch of road, drawn in one call a kind. They take the ground's light and stand
// in the shade where the sun can't reach them.
class GrassPatch : public Component, public IWeatherChangeListener {
 public:
  struct RenderableGrass {
    GrassUnit::GrassUnitSettings settings;
    Mat4 matrix;  // to the world
    std::shared_ptr<Mesh> mesh;
    std::shared_ptr<Material> material;
  };
  // The plants that share a mesh and a material.
  struct InstanceData {
    std::shared_ptr<Mesh> mesh;
    std::shared_ptr<Material> material;
    Ref<MeshRenderer> renderer;
  };
  static constexpr float EXPAND_BOUND_BOX = 3, SHADOW_PROXY_RESOLUTION = 1.5f, SHADOW_OFFSET = 0.2f,
                         SHADOW_RAY_LENGTH = 200;  // metres

  FIELDS(GrassPatch, kinds, material, plants, isBaked, overrideLayerMask, customLayerMask)
  std::vector<std::string> kinds;  // shapes of the level
  Asset<Material> material;
  // As the track builder sows them, each "kind x y z turn scale normalX normalZ red green blue". They become
  // `grass` where there is a window to see them in.
  std::string plants;
  bool isBaked = false;
  bool overrideLayerMask = false;
  std::string customLayerMask;

  std::vector<RenderableGrass> grass;
  std::vector<Vec3> shadowProbePoints;  // shared by the plants around them

  // Near enough and in the main camera's view.
  bool IsVisible() const;
  void RecalculateBounds();
  void UpdateShadowProbe();
  void CreateInstanceData();
  const std::vector<InstanceData>& Groups() const { return instanceData_; }

  std::string ListenerName() const override { return object().name; }
  void OnWeatherSettingsChanged() override;
  void OnCreated() override;
  void OnLateFrame() override;
  void OnDestroyed() override;
  static constexpr int kOrder = FrameOrder::Grass;

 private:
  void ReadPlants();
  void ShareProbePoints();

  std::vector<InstanceData> instanceData_;
  std::optional<Vec3> sunDirection_;  // that the shade was found for
};

// Lets the material of a renderer wave in the wind, as far as a picture says for each of its places.
class WindWaving : public Component {
 public:
  FIELDS(WindWaving, targetRenderer, windMaskTexture, windDirection, windSpeed, windFrequency, windAmplitude)
  Ref<Renderer> targetRenderer;
  Asset<Texture> windMaskTexture;  // white moves, black stays
  Vec3 windDirection{0, 0, 1};
  float windSpeed = 1, windFrequency = 1, windAmplitude = 0.1f;
  void ApplyParameters(Material& material) const;
  void OnStarted() override;
};

}  // namespace game
