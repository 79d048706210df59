#pragma once

#include <optional>

#include "engine/core/object.h"
#include "engine/core/only.h"
#include "engine/render/asset.h"
#include "engine/render/pictures/texture.h"

namespace engine {
class LensFlare;
}

namespace game {

// A sky that a weather can load: its picture, its light, and the glare of its sun.
class SkyTexture : public Component {
 public:
  struct LensFlareSettings {
    FIELDS(LensFlareSettings, color, brightness, fadeSpeed)
    Color color;
    float brightness = 1;
    float fadeSpeed = 0.3f;
  };
  FIELDS(SkyTexture, skyTexture, approximateColor, high, middle, low, lensFlareAltitude, lensFlareSettings)
  Asset<Texture> skyTexture;  // once around with the sun in the middle, from the zenith to the horizon
  Color approximateColor;     // the light that comes from it
  // Its colours from the top down, for what mirrors it roughly or fades into it.
  Color high{0.25f, 0.5f, 0.69f, 1}, middle{0.62f, 0.75f, 0.77f, 1}, low{1, 0.86f, 0.63f, 1};
  float lensFlareAltitude = 0;  // degrees at which the picture shows the sun
  std::optional<LensFlareSettings> lensFlareSettings;
};

// The dome with the sky's picture. It moves with whoever looks, so that nobody comes closer to it.
class Sky : public Only<Sky> {
 public:
  FIELDS(Sky, skyAltitude, followTarget)
  float skyAltitude = 0;  // metres that the dome's mesh is moved along the forward axis
  Ref<Object> followTarget;

  static constexpr std::string_view SHADER =
      "Tolvanex/Environmental/Sky";  // of its material; nothing reads it
  static void FollowTarget(Object* target);
  // Before a picture is taken from another place.
  static void AlignToTransform(const Object& place);

  void OnEnabled() override;
  void OnFrame() override;
};

// Beside the flare that serves as pattern for the sun's: makes a copy where the sun stands in the sky.
class LensFlareHelper : public Component {
 public:
  FIELDS(LensFlareHelper)
  static constexpr std::string_view TEMP_OBJECT_NAME = "[Temp]LensFlare";
  static void ClearExistingFlareObject();
  void UpdateSceneLensFlare(const SkyTexture::LensFlareSettings& settings, float altitude, float azimuth);
  // Switches the copy. The pattern never shines: it would be a second sun, also by night.
  void ShowFlare(bool shown);
  void OnCreated() override;

 private:
  Ref<LensFlare> lensFlare_;
};

}  // namespace game
