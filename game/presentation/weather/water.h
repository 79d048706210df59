#pragma once

#include <string>

#include "engine/core/object.h"
#include "game/presentation/weather/reflection_helper.h"
#include "game/presentation/weather/weather.h"

namespace game {

// A lake, river or puddle. Mirrors what stands around it: a picture of its own when it has a probe, or the
// scene's.
class Water : public Component, public IWeatherChangeListener {
 public:
  FIELDS(Water, probeOverride, detailsFadeStartDistance, detailsFadeExponent, useRiverFlow, useSpecular,
         useSphericalHarmonicFog)
  Ref<ReflectionProbe> probeOverride;
  float detailsFadeStartDistance = 180, detailsFadeExponent = 0.05f;
  bool useRiverFlow = false, useSpecular = true, useSphericalHarmonicFog = false;

  void UpdateWater();
  std::string ListenerName() const override { return object().name; }
  void OnWeatherSettingsChanged() override { UpdateWater(); }
  void OnCreated() override { Weather::AddChangeListener(this); }
  void OnDestroyed() override { Weather::RemoveChangeListener(this); }

 private:
  void UpdateShaderKeywords(Material& material) const;
  std::shared_ptr<Texture> Reflection();
};

}  // namespace game
