/*
 * Picks one of a scene's weather variants, loads its sky, places the sun and hands fog, light and
 * colour grading to the shaders as globals. OnCreated activates the variant at once; baking the
 * reflections and telling the listeners wait in task_Initialize until there is a camera. A photo
 * studio can take over the same sun and shader values: they are saved in stored_ first and put
 * back when the studio ends, so a filled stored_ means that the lamp belongs to the studio. What
 * other classes ask about, such as night, shadows and the light's direction, is static.
 */
#include "game/presentation/weather/weather.h"

#include <algorithm>

#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "engine/render/camera.h"
#include "engine/render/effects/lens_flare.h"
#include "engine/render/shader_globals.h"
#include "game/data/find.h"
#include "game/presentation/weather/reflection_helper.h"
#include "game/presentation/weather/sky.h"
#include "game/presentation/weather/stars.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/race/track/track_root.h"
#include "platform/device.h"

namespace game {
COMPONENT(Weather);
COMPONENT(TimedWeather);

void Weather::PostWeatherChangedMessage() {
  listeners_.Tell([](IWeatherChangeListener& listener) { listener.OnWeatherSettingsChanged(); });
}

uint32_t Weather::RaycastMask() { return Layers::Mask("Default|Terrain|RoadWorldSpace"); }

std::vector<float> Weather::LayerCullDistances() {
  // Indexed by layer number. The vector starts out with zeros, so only the small foliage gets a
  // limit of its own.
  std::vector<float> distances(32);
  distances[static_cast<size_t>(Layers::Find("SmallFoliage"))] = 100;
  return distances;
}

std::shared_ptr<Texture> Weather::ReflectionProbe() { return ShaderGlobals::GetTexture("_ReflectionProbe"); }

void Weather::SetReflectionProbe(std::shared_ptr<Texture> cubeMap) {
  // The amount has to be set first: the next line moves cubeMap away, and it would test as null
  // afterwards.
  ShaderGlobals::Set("_ReflectionAmount", cubeMap ? 1.0f : 0.0f);
  ShaderGlobals::Set("_ReflectionProbe", std::move(cubeMap));
}

void Weather::SetShadowDistance(bool useDioramaShadows) {
  shadowDistanceMode_ = useDioramaShadows ? ShadowDistanceMode::Diorama : ShadowDistanceMode::Ingame;
  ApplyShadowDistance();
}

// Shadows on show have faded out after 20 + 10 = 30 m, those of a race after 70 + 25 = 95 m, which
// is MaxShadowDistance. The mode is static, so SetupShadows can call this again and get the mode
// chosen last.
void Weather::ApplyShadowDistance() {
  bool diorama = shadowDistanceMode_ == ShadowDistanceMode::Diorama;
  GraphicsDetailManager::SetCloseupShadows(diorama);
  RenderQuality::showsOff = diorama;
  ShaderGlobals::Set("_ShadowFadeStart", diorama ? 20.0f : 70.0f);
  ShaderGlobals::Set("_ShadowFadeDistance", diorama ? 10.0f : 25.0f);
}

Object* Weather::FindTaggedObject(std::string_view tag) {
  // When several objects share the tag the first one found counts. Null means there is none, and
  // callers have to test for it.
  std::vector<Object*> found = Scenes::FindTagged(tag);
  return found.empty() ? nullptr : found.front();
}

void Weather::OnCreated() {
  GraphicsDetailManager::AddChangeListener(this);
  // The look is there before the first picture; who listens hears of it once a camera is there, too.
  if (!weatherVariants.empty()) ActivateVariant(GetRandomWeatherIndex());
}

void Weather::OnStarted() { task_Initialize(); }

void Weather::OnDestroyed() {
  GraphicsDetailManager::RemoveChangeListener(this);
  if (stored_) LensFlare::shown = stored_->lensFlaresEnabled;  // the next scene has a sun of its own
}

Routine Weather::task_Initialize() {
  co_await Until([] { return Camera::Main() != nullptr; });
  Camera::Main()->background = primaryFogColor_;
  // A race may begin in the studio where bikes are chosen. What the level mirrors is lit by its own sun, and
  // its lamps and waters hear of its own light.
  const StudioLights* studio = ActiveStudioLights();
  // The weather is put back before the bake and the message, and the studio returns at the end
  // through the pointer kept here. SetSunPosition has to follow the restoring, because it leaves
  // the lamp alone while stored_ is filled.
  if (studio) {
    ActivateStudioLights(nullptr);
    SetSunPosition(SunAltitude(), SunAzimuth());
  }
  if (activeSkyTexture_) {
    TrackRoot::SetLODColors();
    BakeReflectionProbe();
  }
  // Comes after the bake, because a listener such as Water fetches the scene's reflection texture
  // the moment it hears of the change.
  PostWeatherChangedMessage();
  if (studio) ActivateStudioLights(studio);
  // From here on ActivateVariant bakes by itself, and OnGraphicsDetailChanged no longer turns back
  // at once.
  initialized_ = true;
}

// The clock of a TimedWeather goes before the name in only, and that goes before chance. A name
// that matches no variant falls through to the weighted draw.
int Weather::GetRandomWeatherIndex() {
  int count = static_cast<int>(weatherVariants.size());
  if (const TimedWeather* timed = object().Find<TimedWeather>()) {
    int index = timed->GetVariantIndex();
    // The clock's index comes from separate data, so it is checked here: 5 in a list of 4 variants
    // becomes 0.
    return index >= 0 && index < count ? index : 0;
  }
  for (int i = 0; i < count; ++i)
    if (!only.empty() && weatherVariants[static_cast<size_t>(i)].settings.name == only) return i;
  std::vector<int> candidates;
  int sum = 0;
  for (int i = 0; i < count; ++i) {
    const WeatherConfig& variant = weatherVariants[static_cast<size_t>(i)];
    // Compared by name, not by index, and lastWeather_ is static: the next scene's Weather avoids
    // the same name, too, wherever it stands in its list.
    bool repeats = !lastWeather_.empty() && variant.settings.name == lastWeather_;
    if (repeats || variant.probability <= 0) continue;
    candidates.push_back(i);
    sum += variant.probability;
  }
  if (candidates.empty()) {
    // With a single variant the second start finds it barred as a repeat, ends up here and gets 0
    // all the same. Clearing the name lets it take part in the draw after that.
    lastWeather_.clear();
    return 0;
  }
  int chosen = candidates.front();
  if (candidates.size() > 1) {
    // Each candidate takes its share off the draw, and the one that brings it below zero is
    // chosen. With probabilities 1 and 3 the sum is 4: a draw of 0 becomes -1 at the first and
    // stops there; a draw of 2 becomes 1, then -2 at the second.
    int draw = Random::Range(0, sum);
    for (int i : candidates) {
      chosen = i;
      draw -= weatherVariants[static_cast<size_t>(i)].probability;
      if (draw < 0) break;
    }
  }
  lastWeather_ = weatherVariants[static_cast<size_t>(chosen)].settings.name;
  return chosen;
}

void Weather::ActivateVariant(int index) {
  if (index < 0 || index >= static_cast<int>(weatherVariants.size())) return;
  const WeatherConfig& variant = weatherVariants[static_cast<size_t>(index)];
  // The sky has to come before the sun, because ApplySunSettings refreshes the lens flare from
  // activeSkyTexture_ and turns the sky dome.
  LoadSkyAsset(variant.settings.skyAssetPath);
  ApplySunSettings(variant.sunAltitude, variant.sunAzimuth, variant.settings);
  // Without a sky the sun is placed all the same, but the shaders keep the fog, light and grading
  // they had.
  if (!activeSkyTexture_) return;
  ApplyShaderProperties(variant.settings);
  if (initialized_) BakeReflectionProbe();  // the first time it waits until the whole scene stands
}

void Weather::LoadSkyAsset(std::string_view path) {
  constexpr std::string_view kFolder = "Resources/";
  // Removing the old sky first keeps two of them from standing in the scene together.
  if (activeSkyTexture_) activeSkyTexture_->object().DestroyNow();
  // "Resources/Skies/Noon" becomes "Skies/Noon"; a path without the folder in front stays as it
  // is.
  if (path.starts_with(kFolder)) path.remove_prefix(kFolder.size());
  if (path.empty()) return;
  if (Resources::Find(std::string(path) + ".xml"))
    activeSkyTexture_ = Object::Instantiate(path, &object()).Find<SkyTexture>();
  if (!activeSkyTexture_)
    Log::Warning("Weather", "There is no sky \"" + std::string(path) + "\"; the last scene's air stays.");
}

// Adds two parts: one falls smoothly from 3 at the horizon to 2 at 50 degrees and above, the other
// falls from 0.25 at 2500 K to -0.25 at 5000 K and stays level outside that range. For 25 degrees
// and 3750 K rise is 0.5 and base 3 - 0.25 * 2 = 2.5; kelvin is 0.5 and adds 0.25 - 0.25 = 0. The
// result of 2.5 divided by kFullSun gives the lamp an intensity of 1.
float Weather::NaturalSunIntensity(float sunAltitude, float tempKelvin) {
  float rise = Clamp01(sunAltitude / 50);
  float base = 3 - rise * rise * (3 - 2 * rise);
  float kelvin = (tempKelvin - 2500) / 2500;
  return base + (kelvin < 0 ? 0.25f : 0.5f * (1 - std::min(kelvin, 1.0f)) - 0.25f);
}

void Weather::ApplySunSettings(float sunAltitude, float sunAzimuth, const WeatherSettings& settings) {
  // Our surfaces are fully lit by a sun of strength 1, not 2.5.
  constexpr float kFullSun = 2.5f;
  if (sun) {
    sun->color = settings.sun.color;
    sun->intensity = settings.sun.overrideIntensity
                         ? settings.sun.intensity
                         : NaturalSunIntensity(sunAltitude, settings.sun.tempKelvin) / kFullSun;
  }
  // Remembered so that task_Initialize can place the sun again after taking off a studio's lights.
  currentSunAltitude_ = sunAltitude;
  currentSunAzimuth_ = sunAzimuth;
  SetSunPosition(sunAltitude, sunAzimuth);
  SetupShadows();
  if (Stars* stars = object().FindInChildren<Stars>(true)) {
    stars->RemoveStars();  // of the weather before, when a tool tries out several
    if (settings.showStars) stars->CreateStars();
  }
  // Must follow SetSunPosition, since the direction is read from the lamp which that call turns.
  if (sun) sunLightDirection_ = sun->object().Forward();
  nightTime_ = settings.nightTime;
}

void Weather::SetSunPosition(float sunAltitude, float sunAzimuth) {
  // The height is held between horizon and zenith, so -10 degrees becomes 0; the azimuth may have
  // any value.
  const Quat rotation = Quat::Euler(std::clamp(sunAltitude, 0.0f, 90.0f), sunAzimuth, 0);
  // While a studio is on, the rotation goes into the saved settings, and RestoreWeatherSettings
  // gives it to the sun later.
  if (stored_)
    stored_->sunOrientation = rotation;  // the studio's lamp stays
  else if (sun)
    sun->object().SetRotation(rotation);
  RefreshSceneLensFlare(sunAzimuth);
  // The dome turns with the sun at a fixed offset of 90 degrees, so an azimuth of 40 gives -50 and
  // picture and lamp keep together.
  if (Object* sky = SkyDome()) sky->SetRotation(Quat::Euler(-90, sunAzimuth - 90, 0));
}

void Weather::SetupShadows() {
  useShadows_ = RenderQuality::shadows;
  if (sun) sun->shadows = useShadows_ ? ShadowKind::Soft : ShadowKind::None;
  if (useShadows_) ApplyShadowDistance();
}

// Needs a sky: activeSkyTexture_ is dereferenced here, and ActivateVariant makes sure of it before
// the call.
void Weather::ApplyShaderProperties(const WeatherSettings& settings) {
  const WeatherSettings::EnvironmentLightSettings& around = settings.environmentLight;
  const WeatherSettings::FogSettings& fog = settings.fog;
  const SkyTexture& sky = *activeSkyTexture_;
  // Drops the reflection of the weather before. BakeReflectionProbe brings the new one, either
  // right after this method or, the first time, from task_Initialize.
  SetReflectionProbe(nullptr);
  ShaderGlobals::Set("_AmbientColor", sky.approximateColor);
  ShaderGlobals::Set("_GroundColor", around.groundColor);
  ShaderGlobals::Set("_AmbientLightAmount", around.ambientLightIntensity);
  ShaderGlobals::Set("_EnvironmentLightAmount", around.environmentLightIntensity);
  ShaderGlobals::Set("_NightLight", settings.nightTime ? 1.0f : 0.0f);

  // Where things change their detail: a start, and the distance over which it happens, in metres.
  struct Fade {
    const char *start, *distance;
    float from, over;
  };
  // Foliage, for one, begins to fade at 75 m and is done at 75 + 20 = 95 m, the same as
  // MaxSmallFoliageDistance.
  for (const Fade& fade :
       {Fade{"_FoliageFadeStart", "_FoliageFadeDistance", 75, 20},
        {"_VegetationIndirectLightFadeStart", "_VegetationIndirectLightFadeDistance", 60, 35},
        {"_UltraLowTreesLODFadeStart", "_UltraLowTreesLODFadeDistance", 150, 100},
        {"_TerrainFullDetailFadeStart", "_TerrainFullDetailFadeDistance", 20, 20},
        {"_TerrainMediumDetailFadeStart", "_TerrainMediumDetailFadeDistance", 150, 100}}) {
    ShaderGlobals::Set(fade.start, fade.from);
    ShaderGlobals::Set(fade.distance, fade.over);
  }

  primaryFogColor_ = fog.primaryColor;
  // Alpha 0 stands for "not set" and takes the primary colour; with an alpha above 0 the horizon
  // colour is used as it is.
  auto orPrimary = [&](Color color) { return color.a > 0 ? color : fog.primaryColor; };
  ShaderGlobals::Set("_FogColor", fog.primaryColor);
  ShaderGlobals::Set("_HorizonColorLeft", orPrimary(fog.horizonColorLeft));
  ShaderGlobals::Set("_HorizonColorRight", orPrimary(fog.horizonColorRight));
  ShaderGlobals::Set("_HorizonColorBack", orPrimary(fog.horizonColorBack));
  ShaderGlobals::Set("_SunDiscColor", fog.sunDiscColor);
  ShaderGlobals::Set("_FogStartDistance", fog.startDistance);
  ShaderGlobals::Set("_FogExponent", fog.exponent);
  ShaderGlobals::Set("_SunDiscSpread", fog.sunDiscSpread);
  ShaderGlobals::Set("_SkyTexture", sky.skyTexture.Share());
  ShaderGlobals::Set("_SkyHigh", sky.high);
  ShaderGlobals::Set("_SkyMiddle", sky.middle);
  ShaderGlobals::Set("_SkyLow", sky.low);

  // Kept in members, too, because StoreWeatherSettings doesn't save the grading:
  // RestoreWeatherSettings sends these two again.
  activeColorLut_ = settings.colorCorrectionLut.Share();
  activeColorLutStrength_ = Clamp01(settings.colorCorrectionStrength);
  ShaderGlobals::Set("_ColorLut", activeColorLut_);
  ShaderGlobals::Set("_ColorLutOpacity", activeColorLutStrength_);
}

void Weather::BakeReflectionProbe() {
  Object* place = FindTaggedObject(TAG_REFLECTION_PROBE);
  ReflectionHelper* helper = place ? place->Find<ReflectionHelper>() : nullptr;
  // A scene without a tagged helper keeps the reflection it has, which is none right after
  // ApplyShaderProperties.
  if (!helper) return;
  // Taken away during the bake, so that shiny things around the probe don't carry the former
  // picture into the new one.
  SetReflectionProbe(nullptr);
  helper->BakeReflection(probeCamera.Get(), primaryFogColor_);
  SetReflectionProbe(helper->Cubemap());
}

void Weather::RefreshSceneLensFlare(float sunAzimuth) {
  // Cleared before anything is tested, so that a sky without flare settings doesn't keep the flare
  // of the one before.
  LensFlareHelper::ClearExistingFlareObject();
  Object* place = FindTaggedObject(TAG_SCENE_LENS_FLARE);
  LensFlareHelper* helper = place ? place->Find<LensFlareHelper>() : nullptr;
  const SkyTexture* sky = activeSkyTexture_.Get();
  if (helper && sky && sky->lensFlareSettings)
    helper->UpdateSceneLensFlare(*sky->lensFlareSettings, sky->lensFlareAltitude, sunAzimuth);
}

void Weather::OnGraphicsDetailChanged(DetailLevel level) {
  if (!initialized_) return;
  SetupShadows();
  if (Object* place = FindTaggedObject(TAG_SCENE_LENS_FLARE))
    if (auto* helper = place->Find<LensFlareHelper>()) helper->ShowFlare(level != DetailLevel::Low);
}

// --- in a studio

namespace {

// The air of a studio: the menu's late sun, even where a race is ridden by night.
struct Air {
  const char* name;
  uint32_t rgb;
};
// Saved and restored by position: StoreWeatherSettings pushes one colour for each entry, and
// RestoreWeatherSettings pairs them by index. An entry added here is therefore covered by both
// without further code.
constexpr Air kStudioAir[] = {
    {"_AmbientColor", 0x93aecb},      {"_GroundColor", 0x94674c},      {"_SkyHigh", 0x3f7fb0},
    {"_SkyMiddle", 0x9dbfc4},         {"_SkyLow", 0xffdca0},           {"_HorizonColorLeft", 0xf4c596},
    {"_HorizonColorRight", 0xf4c596}, {"_HorizonColorBack", 0xdcc0aa},
};

}  // namespace

void Weather::ActivateStudioLights(const StudioLights* studioLights) {
  activeStudioLights_ = studioLights;
  if (!studioLights) {
    if (stored_) RestoreWeatherSettings();
    return;
  }
  // Going straight from one studio to another skips this, so stored_ keeps the weather's values
  // and not those of the first studio.
  if (!stored_) StoreWeatherSettings();
  // Must come after the storing, or the weather's night would be lost.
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
  // Without a sun its saved values keep their defaults, and RestoreWeatherSettings passes over
  // them by the same test.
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
  SetReflectionProbe(nullptr);
  for (const Air& air : kStudioAir) ShaderGlobals::Set(air.name, Rgb(air.rgb));
  ShaderGlobals::Set("_NightLight", 0.0f);
  ShaderGlobals::Set("_AmbientLightAmount", lights.ambientLightIntensity);
  ShaderGlobals::Set("_EnvironmentLightAmount", lights.environmentLightIntensity);
  ShaderGlobals::Set("_FogColor", Color{0, 0, 0, 0});
  if (lights.colorCorrectionLut) ShaderGlobals::Set("_ColorLut", lights.colorCorrectionLut.Share());
  // A studio without a colour table leaves the weather's one bound and only takes its opacity to
  // 0.
  ShaderGlobals::Set("_ColorLutOpacity", lights.colorCorrectionLut ? lights.colorCorrectionStrength : 0.0f);
  LensFlare::shown = false;
  // A picture that is already there is preferred to baking one. Without any probe the null set
  // above remains.
  if (auto* probe = lights.reflectionProbe.Get())
    SetReflectionProbe(probe->customBakedTexture ? probe->customBakedTexture : probe->Bake());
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
  // Comes last, because the lines above read from it and because SetSunPosition turns the lamp
  // again as soon as it is empty.
  stored_.reset();
}

int TimedWeather::GetVariantIndex() const {
  return VariantIndexAt(static_cast<int>(platform::Device::LocalHour()));
}

// Walks on as long as the next entry has already begun. With entries at 6, 12 and 20, hour 13
// stops at the one from 12, and hour 3 stays at the first. The walk ends at the first entry still
// to come, so an unsorted list would hide those behind it.
int TimedWeather::VariantIndexAt(int hour) const {
  if (settings.empty()) return 0;
  size_t at = 0;
  while (at + 1 < settings.size() && hour >= settings[at + 1].startTime) ++at;
  return settings[at].GetVariantIndex();
}

// The number is an index into Weather::weatherVariants; GetRandomWeatherIndex checks its range.
int TimedWeather::Setting::GetVariantIndex() const {
  return variants.empty() ? 0 : Algorithms::RandomEntry(variants);
}

}  // namespace game
