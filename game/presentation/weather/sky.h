#pragma once

#include "engine/core/object.h"
#include "game/presentation/weather/weather_settings.h"

namespace engine {
class LensFlare;
}

namespace game {

// The dome with the sky's picture. It moves with whoever looks, so that nobody comes closer to it.
class Sky : public Component {
 public:
  FIELDS(Sky, skyAltitude, followTarget)
  float skyAltitude = 0;  // metres that the dome's mesh is moved along the forward axis
  Ref<Object> followTarget;

  static constexpr std::string_view SHADER = "Tolvanex/Environmental/Sky";
  static void FollowTarget(Object* target);
  // Before a picture is taken from another place.
  static void AlignToTransform(const Object& place);

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  static inline Ref<Sky> instance_;
};

// Beside the flare that serves as pattern for the sun's: makes a copy where the sun stands in the sky.
class LensFlareHelper : public Component {
 public:
  FIELDS(LensFlareHelper)
  static constexpr std::string_view TEMP_OBJECT_NAME = "[Temp]LensFlare";
  static void ClearExistingFlareObject();
  void UpdateSceneLensFlare(const LensFlareSettings& settings, float altitude, float azimuth);

 private:
  Ref<LensFlare> lensFlare_;
};

}  // namespace game
