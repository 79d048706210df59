#pragma once

#include <optional>
#include <string>

#include "engine/core/type.h"
#include "engine/render/asset.h"
#include "engine/render/texture.h"

namespace game {

// What stands at the sun's place when it shines into the lens.
struct LensFlareSettings {
  FIELDS(LensFlareSettings, color, brightness, fadeSpeed)
  Color color;
  float brightness = 1;
  float fadeSpeed = 0.3f;
};

// The sky over a scene: its colours from the top down, and the glare of its sun.
struct SkyTexture {
  FIELDS(SkyTexture, high, middle, low, lensFlareAltitude, lensFlare)
  Color high{0.25f, 0.5f, 0.69f, 1}, middle{0.62f, 0.75f, 0.77f, 1}, low{1, 0.86f, 0.63f, 1};
  float lensFlareAltitude = -1;  // degrees; below 0: where the sun stands
  std::optional<LensFlareSettings> lensFlare;
};

// How one kind of weather lights a landscape.
struct WeatherSettings {
  struct SunSettings {
    FIELDS(SunSettings, tempKelvin, color, overrideIntensity, intensity)
    float tempKelvin = 3750;
    Color color;
    bool overrideIntensity = true;  // otherwise height and colour temperature decide
    float intensity = 1;
  };
  struct EnvironmentLightSettings {
    FIELDS(EnvironmentLightSettings, ambientLightIntensity, environmentLightIntensity, skyColor, groundColor)
    float ambientLightIntensity = 0.75f;
    float environmentLightIntensity = 1;  // of reflections
    Color skyColor, groundColor;          // light from above and below
  };
  struct FogSettings {
    FIELDS(FogSettings, startDistance, exponent, sunDiscSpread, primaryColor, horizonColorLeft,
           horizonColorRight, horizonColorBack, sunDiscColor)
    float startDistance = 25;  // metres
    float exponent = 0.0035f;  // share that a metre takes away
    float sunDiscSpread = 2;   // the larger, the closer to the sun the horizon glows
    Color primaryColor;
    // Seen with the sun in front; like the primary one where they are see-through.
    Color horizonColorLeft{0, 0, 0, 0}, horizonColorRight{0, 0, 0, 0}, horizonColorBack{0, 0, 0, 0};
    Color sunDiscColor;
  };

  FIELDS(WeatherSettings, name, sky, sun, environmentLight, fog, nightTime, showStars, colorCorrectionLut,
         colorCorrectionStrength)
  std::string name;  // the same weather doesn't come twice in a row
  SkyTexture sky;
  SunSettings sun;
  EnvironmentLightSettings environmentLight;
  FogSettings fog;
  bool nightTime = false;
  bool showStars = false;
  Asset<Texture> colorCorrectionLut;
  float colorCorrectionStrength = 0;
};

}  // namespace game
