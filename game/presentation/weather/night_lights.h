#pragma once

#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/render/effects/decal.h"
#include "engine/render/effects/lens_flare.h"
#include "game/presentation/weather/weather.h"

namespace game {

// A lamp that throws a spot on the ground, with glare for those who look into it. Only by night.
class ProjectorSpotlight : public Component, public IWeatherChangeListener {
 public:
  FIELDS(ProjectorSpotlight, manualControl, projector, lensFlare, falloff, ghostly)
  bool manualControl = false;  // the weather doesn't switch it
  Ref<Decal> projector;
  Ref<LensFlare> lensFlare;
  float falloff = 10;  // metres
  bool ghostly = false;

  std::string ListenerName() const override { return object().name; }
  void OnWeatherSettingsChanged() override;
  static void Aim(Decal& projector);  // tells its material where the light comes from
  // How much of its glare is seen: `towards` is the cosine between the lamp's and the camera's direction.
  static float Glare(float towards) {
    float turned = towards > 0 ? 0 : std::min(-towards, 1.0f);
    return turned * turned;
  }
  void OnCreated() override;
  void OnStarted() override;
  void OnFrame() override;
  void OnAppPaused(bool paused) override {
    if (!paused) InitParams();
  }
  void OnDestroyed() override;

 private:
  void InitParams();
  float lensFlareMaxBrightness_ = -1;
};

// Lit windows, signs and the like, which show at night.
class NightTimeDecals : public Component, public IWeatherChangeListener {
 public:
  FIELDS(NightTimeDecals)
  static constexpr std::string_view OPACITY_KEY = "_OpacityMultiplier";
  std::string ListenerName() const override { return object().name; }
  void OnWeatherSettingsChanged() override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void QueryRenderers();
  std::vector<Ref<Renderer>> renderers_;
};

}  // namespace game
