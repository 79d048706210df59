#pragma once

#include <string>

#include "engine/core/type.h"
#include "engine/render/asset.h"
#include "engine/render/pictures/texture.h"

namespace game {

// How one kind of weather lights a landscape.
struct WeatherSettings {
  struct SunSettings {
    FIELDS(SunSettings, useKelvin, tempKelvin, color, overrideIntensity, intensity)
    bool useKelvin = true;  // a note for whoever chooses the colour
    float tempKelvin = 3750;
    Color color;
    bool overrideIntensity = true;  // otherwise height and colour temperature decide
    float intensity = 1;
  };
  struct EnvironmentLightSettings {
    FIELDS(EnvironmentLightSettings, ambientLightIntensity, environmentLightIntensity, groundColor)
    float ambientLightIntensity = 0.75f;
    float environmentLightIntensity = 1;  // of reflections
    Color groundColor;                    // light from below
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

  FIELDS(WeatherSettings, name, skyAssetPath, sun, environmentLight, fog, nightTime, showStars,
         colorCorrectionLut, colorCorrectionStrength)
  std::string name;          // the same weather doesn't come twice in a row
  std::string skyAssetPath;  // a template with a SkyTexture
  SunSettings sun;
  EnvironmentLightSettings environmentLight;
  FogSettings fog;
  bool nightTime = false;
  bool showStars = false;
  Asset<Texture> colorCorrectionLut;
  float colorCorrectionStrength = 0;
};

}  // namespace game
