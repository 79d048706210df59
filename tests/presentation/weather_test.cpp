/*
 * Checks how a weather is chosen and shown, and who may change it for a while. Activating a
 * variant sets the sun, the sky, the fog and the reflections, and studios, dioramas and water then
 * override or follow them. Much of this state is static, such as the reflection probe, the shader
 * globals and the list of listeners, so the order of switching on and off is a large part of what
 * is tested. Some tests build a small weather in code and others load the game's own lights. The
 * last one reads a star catalogue from text.
 */
#include "game/presentation/weather/weather.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/core/engine.h"
#include "engine/core/scene.h"
#include "engine/math/numbers.h"
#include "engine/render/effects/lens_flare.h"
#include "engine/render/shader_globals.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/stars_database.h"
#include "game/presentation/weather/sky.h"
#include "game/presentation/weather/stars.h"
#include "game/presentation/weather/studio_lights.h"
#include "game/presentation/weather/water.h"

namespace game {
namespace {

struct WeatherTest : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};

  // Each pair is a variant's name and its weight in the draw. The object is switched on last, so
  // that the weather finds its sun and its variants when it becomes active.
  static Weather& MakeWeather(std::vector<std::pair<std::string, int>> variants) {
    Object& object = Object::Make("Weather", nullptr, false);
    Weather& weather = object.Add<Weather>();
    weather.sun = Object::Make("Sun", &object).Add<SunLight>();
    for (auto& [name, probability] : variants) {
      Weather::WeatherConfig variant;
      variant.settings.name = name;
      variant.settings.skyAssetPath = "Resources/skies/studio";
      variant.probability = probability;
      weather.weatherVariants.push_back(variant);
    }
    object.SetActive(true);
    return weather;
  }
};

TEST_F(WeatherTest, TheSameWeatherNeverComesTwiceInARow) {
  // The weight of 0 keeps index 3 from ever being drawn, which is why the expected set ends at 2.
  // A hundred draws make it practically certain that the other three turn up.
  Weather& weather = MakeWeather({{"Sunny", 3}, {"Night", 1}, {"Dusk", 2}, {"Never", 0}});
  int last = weather.GetRandomWeatherIndex();
  std::set<int> seen{last};
  for (int i = 0; i < 100; ++i) {
    int next = weather.GetRandomWeatherIndex();
    EXPECT_NE(next, last);
    seen.insert(last = next);
  }
  EXPECT_EQ(seen, (std::set{0, 1, 2}));
  // With nothing else to choose from it starts over.
  Weather& only = MakeWeather({{"Alone", 1}});
  EXPECT_EQ(only.GetRandomWeatherIndex(), 0);
  EXPECT_EQ(only.GetRandomWeatherIndex(), 0);
}

TEST_F(WeatherTest, TheClockMayChoose) {
  TimedWeather& timed = Object::Make("Clock").Add<TimedWeather>();
  // Without any settings it falls back to the first variant.
  EXPECT_EQ(timed.VariantIndexAt(12), 0);
  // Each entry is an hour and the variants from then on. Hour 3 lies before the first entry and
  // still gets that entry's variant, not the one of the evening before.
  timed.settings = {{6, {1}}, {20, {2}}};
  EXPECT_EQ(timed.VariantIndexAt(3), 1);
  EXPECT_EQ(timed.VariantIndexAt(19), 1);
  EXPECT_EQ(timed.VariantIndexAt(20), 2);

  // The C library reads the zone again only on tzset, and UTC has no summer time that could shift
  // the hour during the test.
  setenv("TZ", "UTC", 1);
  tzset();
  timed.settings.clear();
  // One entry for each hour, so the index is the hour itself. The frame of 3600 seconds then moves
  // it on by one, and the remainder covers the step from 23 to 0.
  for (int hour = 0; hour < 24; ++hour) timed.settings.push_back({hour, {hour}});
  int now = timed.GetVariantIndex();
  engine.Frame(3600);
  EXPECT_EQ(timed.GetVariantIndex(), (now + 1) % 24);
}

TEST_F(WeatherTest, ALowAndWarmSunIsStrong) {
  // At 3750 the intensity falls from 3 to 2 as the sun climbs from 0 to 70 degrees. With the sun
  // at 0 it changes by a quarter on either side of 3750, although 2500 is 1250 away and 6000 is
  // 2250 away, so it isn't one straight line.
  EXPECT_FLOAT_EQ(Weather::NaturalSunIntensity(0, 3750), 3);
  EXPECT_FLOAT_EQ(Weather::NaturalSunIntensity(70, 3750), 2);
  EXPECT_FLOAT_EQ(Weather::NaturalSunIntensity(0, 2500), 3.25f);
  EXPECT_FLOAT_EQ(Weather::NaturalSunIntensity(0, 6000), 2.75f);
}

// Counts a call before it throws, so a failing call is seen as well.
struct Listener : IWeatherChangeListener {
  int calls = 0;
  bool fails = false;
  std::string ListenerName() const override { return "test"; }
  void OnWeatherSettingsChanged() override {
    ++calls;
    if (fails) throw std::runtime_error("broken");
  }
};

TEST_F(WeatherTest, AFailingListenerDisturbsNobody) {
  Listener broken, sound;
  broken.fails = true;
  // The broken listener comes first, so the other is reached only if the exception is caught on
  // the way. Adding sound twice must still give it a single call, and removing it once must be
  // enough.
  for (Listener* listener : {&broken, &sound, &sound}) Weather::AddChangeListener(listener);
  Weather::PostWeatherChangedMessage();
  Weather::RemoveChangeListener(&broken);
  Weather::RemoveChangeListener(&sound);
  Weather::PostWeatherChangedMessage();
  EXPECT_EQ(broken.calls, 1);
  EXPECT_EQ(sound.calls, 1);
}

TEST_F(WeatherTest, StudioLightsGiveTheWeatherBack) {
  Weather& weather = MakeWeather({{"Sunny", 1}});
  weather.weatherVariants[0].settings.sun.intensity = 1.3f;
  weather.weatherVariants[0].settings.fog.primaryColor = {0.5f, 0.6f, 0.7f, 1};
  weather.ActivateVariant(0);
  // Any texture will do here, as the test only asks whether the same one comes back.
  std::shared_ptr<Texture> outside = CubeMap::Make(4);
  Weather::SetReflectionProbe(outside);
  StudioLights& first = Object::Make("First").Add<StudioLights>();
  StudioLights& second = Object::Make("Second").Add<StudioLights>();
  // Different intensities show whose lamp is lit: 4 for the first studio, 5 for the second and 1.3
  // for the weather.
  first.lightSourceIntensity = 4;
  second.lightSourceIntensity = 5;
  auto& around = first.object().Add<ReflectionProbe>();
  first.reflectionProbe = around;
  first.SwitchOn();
  ASSERT_TRUE(around.customBakedTexture);
  EXPECT_EQ(Weather::ReflectionProbe(), around.customBakedTexture);
  second.SwitchOn();
  EXPECT_FALSE(Weather::ReflectionProbe()) << "it mirrors neither the first studio nor the weather";
  second.SwitchOff();  // a rider's card over the garage
  // The first studio is still on and gets its lamp back, not the weather.
  EXPECT_EQ(weather.SunIntensity(), 4);
  second.SwitchOn();
  first.SwitchOff();  // as a page that leaves while the next is lit already
  // Leaving out of order must not bring the weather back while the other studio is lit.
  EXPECT_TRUE(StudioLights::AlreadyEnabled());
  EXPECT_EQ(weather.SunIntensity(), 5);
  EXPECT_EQ(ShaderGlobals::GetColor("_FogColor").a, 0);
  second.SwitchOff();
  EXPECT_FALSE(StudioLights::AlreadyEnabled());
  // Only when the last studio is off do the sun, the reflections and the fog return.
  EXPECT_EQ(weather.SunIntensity(), 1.3f);
  EXPECT_EQ(Weather::ReflectionProbe(), outside);
  EXPECT_EQ(ShaderGlobals::GetColor("_FogColor"), (Color{0.5f, 0.6f, 0.7f, 1}));

  // A page may go without switching them off, and a podium leaves them on until its scene ends.
  first.Enable();
  // If the destroyed studio still counted as lit, the weather's 1.3 could not return when the
  // second one goes.
  first.object().DestroyNow();
  second.Enable();
  second.Disable();
  EXPECT_EQ(weather.SunIntensity(), 1.3f);
  second.Enable();
  EXPECT_FALSE(LensFlare::shown);
  // LensFlare::shown is static and would outlive the scene, so the end of the weather has to
  // restore it while the studio is still on.
  weather.object().DestroyNow();
  EXPECT_TRUE(LensFlare::shown) << "the next race has its sun again";
}

TEST_F(WeatherTest, ADioramaTurnsTheSunButNoStudiosLamp) {
  Weather& weather = MakeWeather({{"Sunny", 1}});
  weather.weatherVariants[0].sunAltitude = 30;
  weather.weatherVariants[0].sunAzimuth = 60;
  weather.ActivateVariant(0);
  // Compares directions rather than angles, so 190 and -170 degrees are the same. The limit allows
  // a little less than one degree.
  auto shinesLike = [&](float altitude, float azimuth) {
    return Dot(weather.sun->object().Forward(), Quat::Euler(altitude, azimuth, 0) * Vec3::Forward()) >
           0.9999f;
  };
  Object& diorama = Object::Make("Diorama");
  auto& sun = diorama.Add<CustomSunAngle>();
  sun.sunAzimuth = 100;
  // The diorama's turn about the vertical axis is added to the azimuth: 190 unturned, and 190 +
  // 180 = 370, which is 10, after half a turn. A roll about z changes nothing, and the altitude
  // remains the weather's 30.
  for (auto [rotation, azimuth] : {std::pair(Vec3{}, 190.0f), {{0, 180, 0}, 10}, {{0, 0, 90}, 190}}) {
    diorama.SetRotation(Quat::Euler(rotation));
    sun.Enable();
    EXPECT_TRUE(shinesLike(30, azimuth)) << azimuth;
    sun.Disable();
    EXPECT_TRUE(shinesLike(30, 60));
  }
  StudioLights& hall = diorama.Add<StudioLights>();
  hall.SwitchOn();
  // With a studio lit the custom angle must have no effect, and switching both off must lead back
  // to the weather's own angle.
  sun.Enable();
  EXPECT_TRUE(shinesLike(hall.lightSourceAltitude, hall.lightSourceAzimuth));
  sun.Disable();
  hall.SwitchOff();
  EXPECT_TRUE(shinesLike(30, 60));
}

TEST_F(WeatherTest, WithoutItsSkyAWeatherPlacesTheSunAndLeavesTheAir) {
  Weather& weather = MakeWeather({{"Lost", 1}});
  Weather::WeatherConfig& variant = weather.weatherVariants[0];
  // MakeWeather has given the variant a sky, and only now does its path lead nowhere, so the
  // activation has to cope with the loss.
  variant.settings.skyAssetPath = "skies/none";
  variant.settings.fog.startDistance = 77;
  variant.sunAltitude = -10;
  weather.ActivateVariant(0);
  EXPECT_EQ(weather.SunAltitude(), -10);
  // The altitude is kept as -10, but the direction handed out never points from below the horizon:
  // its height ends at 0.
  EXPECT_NEAR(Weather::SunlightDirection().y, 0, 1e-5f);
  EXPECT_NE(ShaderGlobals::GetFloat("_FogStartDistance"), 77);
  EXPECT_FALSE(Scenes::FindComponent<SkyTexture>()) << "the one before is unloaded";
}

// Bikes are chosen there before a race.
TEST_F(WeatherTest, ALevelThatBeginsInAStudioMirrorsItselfAfterwards) {
  Object::Make("Camera").Add<Camera>();
  Object::Instantiate("race/light-Desert");
  Object& pool = Object::Make("Pool");
  auto& surface = pool.Add<MeshRenderer>();
  surface.mesh = Mesh::Load("plane");
  surface.materials = {Material::Load("PoolWater")};
  pool.Add<Water>();
  auto& studio = Object::Make("Studio").Add<StudioLights>();
  // The studio is lit before the first frame, so the level has never shown its own weather when it
  // is switched off.
  studio.Enable();
  engine.Frame(0.02f);
  EXPECT_FALSE(Weather::ReflectionProbe());
  studio.Disable();
  // No frame runs after Disable, so the reflection and the water's texture must both be in place
  // when it returns.
  ASSERT_TRUE(Weather::ReflectionProbe());
  EXPECT_EQ(surface.MaterialOf(0)->GetTexture("_LocalWaterReflection"), Weather::ReflectionProbe());
}

TEST_F(WeatherTest, EveryLightHasItsSkyAndOneSunByDayAndNoneByNight) {
  Object::Make("Camera").Add<Camera>();
  Object::Make("Detail").Add<GraphicsDetailManager>().details = {{DetailLevel::Low}, {DetailLevel::High}};
  // Counts the flares that are active now, since others may exist but be switched off.
  auto suns = [] { return std::ranges::count_if(Scenes::FindComponents<LensFlare>(), &LensFlare::IsActive); };
  for (std::string landscape : {"Desert", "Forest", "CityOutskirts", "Swamp"}) {
    Object& light = Object::Instantiate("race/light-" + landscape);
    Weather& weather = *light.Find<Weather>();
    engine.Frame(0.02f);
    for (int i = 0; i < std::ssize(weather.weatherVariants); ++i) {
      SCOPED_TRACE(landscape + " " + std::to_string(i));
      weather.ActivateVariant(i);
      const SkyTexture* sky = light.FindInChildren<SkyTexture>();
      ASSERT_TRUE(sky && sky->skyTexture);
      EXPECT_EQ(ShaderGlobals::GetTexture("_SkyTexture"), sky->skyTexture.Share());
      EXPECT_EQ(sky->lensFlareAltitude, weather.SunAltitude())
          << "the painted sun is the one that throws shadows";
      EXPECT_TRUE(Weather::ReflectionProbe() && ShaderGlobals::GetTexture("_ColorLut"));
      // Low detail hides the flare even by day, so the level is changed both ways for each
      // variant.
      GraphicsDetailManager::SetDetailLevel(DetailLevel::Low);
      EXPECT_EQ(suns(), 0);
      GraphicsDetailManager::SetDetailLevel(DetailLevel::High);
      EXPECT_EQ(suns(), Weather::NightTime() ? 0 : 1);
    }
    // Destroyed before the next landscape, or its sun would be counted there too.
    light.DestroyNow();
  }
}

TEST_F(WeatherTest, AScenesFirstSkyHasItsSunOrItsStars) {
  Object::Make("Camera").Add<Camera>();
  std::set<bool> seen;
  // The weather is drawn at random, so scenes are loaded until both a day and a night have come,
  // 60 at most. No variant is activated by hand, so it is the scene's own first sky that is
  // checked.
  for (int scene = 0; scene < 60 && seen.size() < 2; ++scene) {
    Object& light = Object::Instantiate("race/light-Swamp");
    engine.Frame(0.02f);
    seen.insert(Weather::NightTime());
    EXPECT_EQ(Scenes::FindObject(LensFlareHelper::TEMP_OBJECT_NAME) == nullptr, Weather::NightTime());
    EXPECT_EQ(Scenes::FindObject("StarsContainer") != nullptr, Weather::NightTime());
    light.DestroyNow();
  }
  EXPECT_EQ(seen.size(), 2u);
}

TEST_F(WeatherTest, WaterMirrorsANamedProbeOrItsOwnOrTheScenes) {
  Object& lake = Object::Make("Lake");
  auto& surface = lake.Add<MeshRenderer>();
  surface.mesh = Mesh::Load("plane");
  surface.materials = {Material::Load("PoolWater")};
  Water& water = lake.Add<Water>();
  water.useRiverFlow = true;
  // Announces a change of weather and lets a frame pass, so that the water chooses its reflection
  // anew before its texture is read.
  auto mirrored = [&] {
    Weather::PostWeatherChangedMessage();
    engine.Frame(0.02f);
    return surface.MaterialOf(0)->GetTexture("_LocalWaterReflection");
  };
  Object& aid = Object::Make("Aid", nullptr, false);
  auto& named = aid.Add<ReflectionProbe>();
  // Added while the object is inactive, so the probe is known before the component starts.
  aid.Add<DebugFeedWeather>().probe = named;
  aid.SetActive(true);
  engine.Frame(0.02f);
  ASSERT_TRUE(named.customBakedTexture);
  EXPECT_EQ(mirrored(), Weather::ReflectionProbe());
  EXPECT_TRUE(surface.MaterialOf(0)->HasKeyword("RIVER_VARIANT"));
  // A probe below the lake takes precedence over the scene's, and the override set further down
  // takes precedence over both.
  auto& own = Object::Make("Probe", &lake).Add<ReflectionProbe>();
  std::shared_ptr<Texture> picture = mirrored();
  EXPECT_EQ(picture, own.customBakedTexture);
  EXPECT_FALSE(lake.FindInChildren<Camera>(true)) << "its camera has gone again";
  water.probeOverride = named;
  EXPECT_EQ(mirrored(), named.customBakedTexture);
}

TEST_F(WeatherTest, TheStarCatalogueIsReadAsAstronomersWriteIt) {
  StarsDatabase stars;
  stars.Load("id,ra,dec,mag,class,name\n");
  EXPECT_TRUE(stars.Stars().empty()) << "without its line of defaults";
  // The first star has a decimal comma inside quotes and a letter after its magnitude. An empty
  // line follows, and the second star has no magnitude and a class in lower case.
  stars.Load(
      "id,ra,dec,mag,class,name\nDEFAULTS,0,0,5,F,None\nA,06 45.1,-16 43,\"2,5v\",K3III,Lyra\n\nB,1 0,+05 "
      "13,,a0\n");
  ASSERT_EQ(stars.Stars().size(), 2u);
  const StarEntry &first = stars.Stars()[0], &second = stars.Stars()[1];
  // Minutes are stored as hundredths: 06 45.1 becomes 6.451 and -16 43 becomes -16.43, the sign
  // covering both parts.
  EXPECT_NEAR(first.rightAscension, 6.451f, 1e-4f);
  EXPECT_NEAR(first.declination, -16.43f, 1e-4f);
  EXPECT_NEAR(first.magnitude, 2.5f, 1e-4f);
  EXPECT_EQ(first.spectralClass, 0.2f);
  EXPECT_EQ(second.declination, 5.13f);
  EXPECT_EQ(second.magnitude, 5) << "from the defaults";
  EXPECT_EQ(second.spectralClass, 0.7f);
  EXPECT_EQ(stars.GetConstellation("LYRA").size(), 1u);
  // Six and three quarters of an hour are about 101 degrees.
  Vec3 direction = first.Quaternion() * Vec3::Forward();
  // The rotation turns the hundredths back into minutes: 45.1 / 60 is 0.7517, and 6.7517 hours at
  // 15 degrees each are 101.275. The angle runs the other way round, hence the minus.
  EXPECT_NEAR(std::atan2(direction.x, direction.z) * kDegrees, -101.275f, 0.05f);
  EXPECT_GT(DataManager::StarsDatabase().Stars().size(), 500u) << "the game's own";

  // The fraction times the number of buckets is rounded: 0.3 gives 0, 1.2 gives 1 and 1.5 gives 2.
  // The last one, 2.7, would round to 3 and is held at the last bucket, 2.
  EXPECT_EQ(Stars::BucketOf(0.1f, 3), 0);
  EXPECT_EQ(Stars::BucketOf(0.4f, 3), 1);
  EXPECT_EQ(Stars::BucketOf(0.5f, 3), 2) << "a half goes to the even number";
  EXPECT_EQ(Stars::BucketOf(0.9f, 3), 2);
}

}  // namespace
}  // namespace game
