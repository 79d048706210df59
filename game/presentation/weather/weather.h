#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "engine/render/sun_light.h"
#include "game/foundation/device/graphics_detail.h"
#include "game/presentation/weather/weather_settings.h"

namespace game {

class ReflectionHelper;
class SkyTexture;
class StudioLights;

// Hears when a scene has got its weather: grass, water, lamps.
class IWeatherChangeListener {
 public:
  virtual ~IWeatherChangeListener() = default;
  virtual std::string ListenerName() const = 0;
  virtual void OnWeatherSettingsChanged() = 0;
};

// Chooses a scene's weather when it starts: places and colours the sun, and tells all shaders about fog, sky
// and ambient light.
class Weather : public Component, public IDetailChangeListener {
 public:
  struct WeatherConfig {
    FIELDS(WeatherConfig, settings, sunAltitude, sunAzimuth, probability)
    WeatherSettings settings;
    float sunAltitude = 28, sunAzimuth = 40;  // degrees above the horizon and about the vertical
    int probability = 1;                      // against the others; 0 = only by the clock
  };
  enum class ShadowDistanceMode { Diorama, Ingame };

  FIELDS(Weather, weatherVariants, only, sun, probeCamera)
  std::vector<WeatherConfig> weatherVariants;
  std::string only;  // the name of the one that always comes; empty: chance decides
  Ref<SunLight> sun;
  Ref<Camera> probeCamera;  // looks around for the reflections; none: nothing is mirrored but the sky

  static constexpr std::string_view TAG_SKY = "Sky", TAG_REFLECTION_PROBE = "ReflectionProbe",
                                    TAG_SCENE_LENS_FLARE = "SceneLensFlare";
  static constexpr float MaxShadowDistance = 95, MaxSmallFoliageDistance = 95;  // metres
  // Nothing reads these: levels say themselves how far each of their details is seen.
  static constexpr float MaxDistance_LodLevel_1 = 40, MaxDistance_LodLevel_2 = 250;

  static void AddChangeListener(IWeatherChangeListener* listener) { listeners_.Add(listener); }
  static void RemoveChangeListener(IWeatherChangeListener* listener) { listeners_.Remove(listener); }
  static bool IsListenerRegistered(const IWeatherChangeListener* listener) {
    return listeners_.Has(listener);
  }
  static void PostWeatherChangedMessage();
  static bool UseShadows() { return useShadows_; }
  static bool NightTime() { return nightTime_; }
  static Vec3 SunlightDirection() { return sunLightDirection_; }  // the way the light goes
  static uint32_t RaycastMask();                                  // what throws shade
  static std::vector<float> LayerCullDistances();                 // for cameras; 0 = the far plane
  static std::shared_ptr<Texture> ReflectionProbe();
  static void SetReflectionProbe(std::shared_ptr<Texture> cubeMap);  // null: shaders mirror a plain sky
  // Near and fine for things on show, far for races.
  static void SetShadowDistance(bool useDioramaShadows);
  static void ApplyShadowDistance();
  static Object* FindTaggedObject(std::string_view tag);
  static Object* SkyDome() { return FindTaggedObject(TAG_SKY); }

  bool Initialized() const { return initialized_; }
  float SunIntensity() const { return sun ? sun->intensity : 0; }
  float SunAltitude() const { return currentSunAltitude_; }
  float SunAzimuth() const { return currentSunAzimuth_; }
  void SetSunPosition(float sunAltitude, float sunAzimuth);
  int GetRandomWeatherIndex();
  void ActivateVariant(int index);
  // How strong a sun of that height (degrees) and colour temperature is by nature: 1.75 to 3.25.
  static float NaturalSunIntensity(float sunAltitude, float tempKelvin);

  // Lights of a photo studio instead of the weather, until none are given.
  void ActivateStudioLights(const StudioLights* studioLights);
  const StudioLights* ActiveStudioLights() const { return activeStudioLights_.Get(); }

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnGraphicsDetailChanged(DetailLevel level) override;

 private:
  struct StoredWeatherSettings {
    std::shared_ptr<Texture> reflectionProbe;
    Quat sunOrientation;
    float sunIntensity = 0, ambientLightIntensity = 0, environmentLightIntensity = 0;
    Color sunColor, fogColor;
    std::vector<Color> air;  // of sky, ground and horizon
    bool lensFlaresEnabled = false;
    ShadowKind shadows = ShadowKind::None;
    bool nightTime = false;
  };
  Routine task_Initialize();
  void LoadSkyAsset(std::string_view path);
  void ApplySunSettings(float sunAltitude, float sunAzimuth, const WeatherSettings& settings);
  void ApplyShaderProperties(const WeatherSettings& settings);
  void SetupShadows();
  void BakeReflectionProbe();
  void RefreshSceneLensFlare(float sunAzimuth);
  void StoreWeatherSettings();
  void SetStudioLights(const StudioLights& studioLights);
  void RestoreWeatherSettings();

  static inline std::string lastWeather_;
  static inline Listeners<IWeatherChangeListener> listeners_;
  static inline bool useShadows_ = false, nightTime_ = false;
  static inline Vec3 sunLightDirection_{0, -1, 0};
  static inline ShadowDistanceMode shadowDistanceMode_ = ShadowDistanceMode::Diorama;

  bool initialized_ = false;
  float currentSunAltitude_ = 0, currentSunAzimuth_ = 0;
  Color primaryFogColor_{0, 0, 0, 0};
  Ref<SkyTexture> activeSkyTexture_;
  std::shared_ptr<Texture> activeColorLut_;
  float activeColorLutStrength_ = 0;
  Ref<const StudioLights> activeStudioLights_;
  std::optional<StoredWeatherSettings> stored_;  // while a studio's lights are on
};

// Beside a Weather: the device's clock chooses among its variants.
class TimedWeather : public Component {
 public:
  struct Setting {
    FIELDS(Setting, startTime, variants)
    int startTime = 0;  // hour of the day
    std::vector<int> variants;
    int GetVariantIndex() const;
  };
  FIELDS(TimedWeather, settings)
  std::vector<Setting> settings;  // by rising hour; the first covers the hours before it, too
  int GetVariantIndex() const;
  int VariantIndexAt(int hour) const;
};

}  // namespace game
