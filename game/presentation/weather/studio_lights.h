#pragma once

#include "engine/core/object.h"
#include "engine/render/asset.h"
#include "game/presentation/weather/reflection_helper.h"
#include "game/race/track/diorama_light.h"

namespace game {

// Lights for pages that show a bike or rider as in a photo studio, whatever the weather is. Such a page has
// one and switches it on while it is open.
class StudioLights : public Component {
 public:
  FIELDS(StudioLights, reflectionProbe, lightSourceAltitude, lightSourceAzimuth, lightSourceColor,
         lightSourceIntensity, ambientLightIntensity, environmentLightIntensity, colorCorrectionLut,
         colorCorrectionStrength)
  Ref<ReflectionProbe> reflectionProbe;  // what paint and metal mirror; none: the studio's own air
  float lightSourceAltitude = 40, lightSourceAzimuth = 150;  // degrees
  Color lightSourceColor;
  float lightSourceIntensity = 1;
  float ambientLightIntensity = 1, environmentLightIntensity = 1;
  Asset<Texture> colorCorrectionLut;
  float colorCorrectionStrength = 0;

  // For every page: whoever is left on top when another goes is in his own light again.
  void SwitchOn() const;
  void SwitchOff() const;
  // One preset in place of the weather, or the weather.
  void Enable() const;
  void Disable() const;
  // Some studio's lights are on in this scene.
  static bool AlreadyEnabled();

 private:
  static inline std::vector<Ref<const StudioLights>> shown_;  // the last one shines
};

// For a developer's scene: the lights that he is trying out.
class StudioLightsPreview : public Component {
 public:
  FIELDS(StudioLightsPreview, studioLights, studioLightsOn)
  Ref<StudioLights> studioLights;
  bool studioLightsOn = false;
  void OnStarted() override;
};

// Turns the weather's sun to light a diorama's riders from their front. Lamps of a studio stay as they are.
class CustomSunAngle : public Component, public IDioramaLight {
 public:
  FIELDS(CustomSunAngle, sunAzimuth)
  float sunAzimuth = 0;  // degrees

  void Enable() override;
  void Disable() override;

 private:
  bool turned_ = false;
};

}  // namespace game
