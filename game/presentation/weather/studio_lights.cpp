#include "game/presentation/weather/studio_lights.h"

#include "engine/core/scene.h"
#include "engine/render/camera.h"
#include "engine/render/effects/lens_flare.h"
#include "engine/render/shader_globals.h"
#include "game/presentation/weather/weather.h"

namespace game {
COMPONENT(StudioLights);
COMPONENT(StudioLightsPreview);
COMPONENT(CustomSunAngle);

void StudioLights::SwitchOn() const {
  std::erase_if(shown_, [this](const auto& lights) { return !lights || lights == this; });
  shown_.emplace_back(this);
  Enable();
}

// Whoever goes may leave after the next studio has lit up.
void StudioLights::SwitchOff() const {
  const bool shone = !shown_.empty() && shown_.back() == this;
  std::erase_if(shown_, [this](const auto& lights) { return !lights || lights == this; });
  if (!shone) return;
  shown_.empty() ? Disable() : shown_.back()->Enable();
}

void StudioLights::Enable() const {
  if (Weather* weather = Scenes::FindComponent<Weather>()) weather->ActivateStudioLights(this);
}

void StudioLights::Disable() const {
  if (Weather* weather = Scenes::FindComponent<Weather>()) weather->ActivateStudioLights(nullptr);
}

void StudioLightsPreview::OnStarted() {
  if (studioLights && studioLightsOn) studioLights->Enable();
}

bool StudioLights::AlreadyEnabled() {
  Weather* weather = Scenes::FindComponent<Weather>();
  return weather && weather->ActiveStudioLights();
}

namespace {

// The air of a studio: the menu's late sun, even where a race is ridden by night.
struct Air {
  const char* name;
  uint32_t rgb;
};
constexpr Air kStudioAir[] = {
    {"_AmbientColor", 0x93aecb},      {"_GroundColor", 0x94674c},      {"_SkyHigh", 0x3f7fb0},
    {"_SkyMiddle", 0x9dbfc4},         {"_SkyLow", 0xffdca0},           {"_HorizonColorLeft", 0xf4c596},
    {"_HorizonColorRight", 0xf4c596}, {"_HorizonColorBack", 0xdcc0aa},
};

Color FromRgb(uint32_t rgb) {
  auto part = [rgb](int shift) { return static_cast<float>(rgb >> shift & 0xff) / 255; };
  return {part(16), part(8), part(0), 1};
}

}  // namespace

void Weather::ActivateStudioLights(const StudioLights* studioLights) {
  activeStudioLights_ = studioLights;
  if (!studioLights) {
    if (stored_) RestoreWeatherSettings();
    return;
  }
  if (!stored_) StoreWeatherSettings();
  nightTime_ = false;
  SetStudioLights(*studioLights);
}

void Weather::StoreWeatherSettings() {
  stored_.emplace();
  stored_->reflectionProbe = ReflectionProbe();
  stored_->ambientLightIntensity = ShaderGlobals::GetFloat("_AmbientLightAmount");
  stored_->environmentLightIntensity = ShaderGlobals::GetFloat("_EnvironmentLightAmount");
  stored_->fogColor = primaryFogColor_;
  for (const Air& air : kStudioAir) stored_->air.push_back(ShaderGlobals::GetColor(air.name));
  stored_->nightTime = nightTime_;
  stored_->lensFlaresEnabled = LensFlare::shown;
  if (!sun) return;
  stored_->sunOrientation = sun->object().Rotation();
  stored_->sunColor = sun->color;
  stored_->sunIntensity = sun->intensity;
  stored_->shadows = sun->shadows;
}

void Weather::SetStudioLights(const StudioLights& lights) {
  if (sun) {
    sun->color = lights.lightSourceColor;
    sun->intensity = lights.lightSourceIntensity;
    sun->shadows = ShadowKind::None;
    sun->object().SetRotation(
        Quat::Euler(std::clamp(lights.lightSourceAltitude, 0.0f, 90.0f), lights.lightSourceAzimuth, 0));
  }
  // What was mirrored by night is too dark.
  if (lights.reflectionProbe || stored_->nightTime) SetReflectionProbe(lights.reflectionProbe);
  for (const Air& air : kStudioAir) ShaderGlobals::Set(air.name, FromRgb(air.rgb));
  ShaderGlobals::Set("_NightLight", 0.0f);
  ShaderGlobals::Set("_AmbientLightAmount", lights.ambientLightIntensity);
  ShaderGlobals::Set("_EnvironmentLightAmount", lights.environmentLightIntensity);
  ShaderGlobals::Set("_FogColor", Color{0, 0, 0, 0});
  if (lights.colorCorrectionLut) ShaderGlobals::Set("_ColorLut", lights.colorCorrectionLut.Share());
  ShaderGlobals::Set("_ColorLutOpacity", lights.colorCorrectionLut ? lights.colorCorrectionStrength : 0.0f);
  LensFlare::shown = false;
}

void Weather::RestoreWeatherSettings() {
  SetReflectionProbe(stored_->reflectionProbe);
  ShaderGlobals::Set("_AmbientLightAmount", stored_->ambientLightIntensity);
  ShaderGlobals::Set("_EnvironmentLightAmount", stored_->environmentLightIntensity);
  ShaderGlobals::Set("_FogColor", stored_->fogColor);
  for (size_t i = 0; i < stored_->air.size(); ++i) ShaderGlobals::Set(kStudioAir[i].name, stored_->air[i]);
  ShaderGlobals::Set("_NightLight", stored_->nightTime ? 1.0f : 0.0f);
  ShaderGlobals::Set("_ColorLut", activeColorLut_);
  ShaderGlobals::Set("_ColorLutOpacity", activeColorLutStrength_);
  if (sun) {
    sun->color = stored_->sunColor;
    sun->intensity = stored_->sunIntensity;
    sun->shadows = stored_->shadows;
    sun->object().SetRotation(stored_->sunOrientation);
  }
  nightTime_ = stored_->nightTime;
  LensFlare::shown = stored_->lensFlaresEnabled;
  stored_.reset();
}

void CustomSunAngle::Enable() {
  if (turned_) return;
  turned_ = true;
  Weather* weather = Scenes::FindComponent<Weather>();
  if (!weather) return;
  Vec3 right = object().Right();
  right.y = 0;
  right = right.LengthSquared() > 0.001f ? right / right.Length() : Vec3::Right();
  float angle = std::acos(std::clamp(-right.x, -1.0f, 1.0f)) * kDegrees;
  weather->SetSunPosition(weather->SunAltitude(), sunAzimuth + angle - 90);
}

void CustomSunAngle::Disable() {
  if (!turned_) return;
  turned_ = false;
  if (Weather* weather = Scenes::FindComponent<Weather>())
    weather->SetSunPosition(weather->SunAltitude(), weather->SunAzimuth());
}

}  // namespace game
