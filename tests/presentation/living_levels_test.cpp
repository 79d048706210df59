/*
 * Loads real levels and checks that the track, the weather and the bike's visual fit together.
 * Some tests let an autopilot ride without a window, watching the visual frame by frame through
 * RideUntil; others only load a level and look at its components. The tests that need pictures or
 * compiled shaders open a virtual display first and stop if there is none.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/core/log.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/render/shader_globals.h"
#include "game/devtools/trackbuilder/command/rider_view.h"
#include "game/presentation/bike/bike_visualization.h"
#include "game/presentation/weather/grass.h"
#include "game/race/track/level_geometry.h"
#include "game/race/track/track_root.h"
#include "tests/render/virtual_display.h"
#include "tests/ride/quick_start.h"

// What the track builder, the scenes and the bike make of each other.
namespace game {
namespace {

using Ground = SurfaceMaterialType;

template <class Condition>
bool RideUntil(Engine& engine, Condition condition) {
  // Gives up after 6000 frames of 0.02 s, which is 120 s of game time, and returns false. The
  // condition is called once for each frame with an initialized visual, so it may also count or
  // steer, as the callers do.
  for (int frame = 0; frame < 50 * 120; ++frame) {
    engine.Frame(0.02f);
    auto* visual = dynamic_cast<BikeVisualization*>(PlayerSession::Visual());
    if (visual && visual->Initialized() && condition(*visual)) return true;
  }
  return false;
}

struct Ride {
  const char* level;
  // The first entry is the ground the race mostly runs on and ends on; the others must turn up,
  // but only now and then.
  std::vector<Ground> grounds;
};
// GoogleTest finds this by its name and uses it to print the parameter, so a failure shows the
// level instead of raw bytes.
void PrintTo(const Ride& ride, std::ostream* out) { *out << ride.level; }
class GroundsOfARace : public testing::TestWithParam<Ride> {};

TEST_P(GroundsOfARace, ComeAndGo) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  ASSERT_TRUE(StartRace(GetParam().level, 1));
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kPlain;
  std::map<Ground, int> frames;
  Ground last = Ground::Undefined;
  ASSERT_TRUE(RideUntil(engine, [&](const BikeVisualization& visual) {
    // Counts the frame and remembers its ground in one step, so that after the ride last holds the
    // ground at the finish.
    ++frames[last = visual.CurrentSurfaceMaterial()];
    return visual.LastUpdateData().finishLineCrossed;
  }));
  frames.erase(Ground::Undefined);
  Ground usual = GetParam().grounds.front();
  EXPECT_EQ(last, usual);
  for (Ground ground : GetParam().grounds) {
    // A ground that never came up is inserted with 0 by the map and fails here.
    EXPECT_GT(frames[ground], 0) << static_cast<int>(ground);
    // With 1000 frames on the usual ground, another one may have at most 249. More would mean that
    // the bike kept a ground it had already left.
    EXPECT_TRUE(ground == usual || 4 * frames[ground] < frames[usual])
        << static_cast<int>(ground) << " stuck to the bike";
  }
}

INSTANTIATE_TEST_SUITE_P(
    Some, GroundsOfARace,
    testing::Values(
        Ride{"TRACK_CITY_MED_3",
             {Ground::Gravel, Ground::Concrete, Ground::PlywoodRamp, Ground::SheetMetal, Ground::Tarmac}},
        Ride{"TRACK_DESERT_HIGH_3", {Ground::Gravel, Ground::Sand, Ground::Rock}},
        Ride{"TRACK_SWAMP_MED_1", {Ground::Dirt, Ground::Water, Ground::Mud, Ground::WoodConstruct}}),
    [](const auto& ride) { return ride.param.level; });

TEST(LivingLevels, WhoFallsShortInTheSwampMakesASplash) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  ASSERT_TRUE(StartRace("TRACK_SWAMP_HIGH_3", 1));
  Scenes::Persistent("Autopilot").Add<Autopilot>().habits = &SimulatedRider::kPlain;
  ASSERT_TRUE(RideUntil(engine, [](const BikeVisualization& visual) {
    // Over the first gap he loses all his speed.
    Bike& bike = *PlayerSession::Bike();
    float ahead = SplineFollower::Instance()->SplineParameter(bike.BodyPosition().x - 5);
    // Where the track spline is all but transparent there is a gap. The bike gets no forward speed
    // and 8 downwards, again in each frame over the gap, so it falls in instead of clearing it.
    if (TrackRoot::TrackSpline()->GetOpacity(ahead) < 0.01f) bike.SetSystemVelocity({0, -8, 0});
    return visual.LastUpdateData().isCrashed;
  }));
  const Object* splash = Scenes::FindObject("WaterSplash");
  ASSERT_TRUE(splash);
  // The splash has to appear where the bike went in, not merely somewhere in the level.
  EXPECT_LT(Distance(splash->Position(), PlayerSession::Visual()->Node().Position()), 1.5f);
}

TEST(LivingLevels, AllThatMovesOrShinesStandsInSomeLevel) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  // Names are struck off as their components turn up in any of the three levels. Comparing what is
  // left with an empty set makes a failure list the missing ones.
  std::set<std::string_view> missing = {"GrassPatch",
                                        "WindWaving",
                                        "Water",
                                        "TimedWeather",
                                        "SkyTexture",
                                        "ReflectionHelper",
                                        "LODManager",
                                        "LODInfo",
                                        "MaterialLOD",
                                        "Rotate",
                                        "NightTimeDecals",
                                        "ProjectorSpotlight",
                                        "ObjectRotator",
                                        "SineMovement",
                                        "SineScale",
                                        "Traffic",
                                        "Kelvora_UVScroller",
                                        "Train",
                                        "GrassUnit",
                                        "SineRotate",
                                        "CameraFollow",
                                        "CopyTransform",
                                        "TrailRendererFollow",
                                        "TurnRendererOn",
                                        "RandomSplatHelper"};
  for (const char* level : {"TRACK_CITY_LOW_2", "TRACK_DESERT_LOW_1", "TRACK_SWAMP_LOW_2"}) {
    Scenes::Load(level);
    engine.Frame(0.02f);
    for (const Component* component : Scenes::FindComponents<Component>(true))
      missing.erase(component->type().name);
  }
  EXPECT_EQ(missing, std::set<std::string_view>{});
}

// How bright the picture is around a point of the world, 0..255.
float BrightnessAt(const Picture& picture, const Camera& camera, Vec3 point) {
  // Screen y counts upwards and picture rows count downwards, hence the flip: in a picture 320
  // high, y = 100 reads rows 218 to 222. The point must lie at least a few pixels inside the
  // picture, since nothing here clips the 5 by 5 block.
  Vec3 pixel = camera.WorldToScreen(point);
  float sum = 0;
  for (int i = 0; i < 25; ++i) {
    const uint8_t* color = picture.At(static_cast<int>(pixel.x) + i % 5 - 2,
                                      picture.height - static_cast<int>(pixel.y) + i / 5 - 2);
    // The weights of red, green and blue add up to 1, so the mean stays within 0..255.
    sum += 0.3f * color[0] + 0.59f * color[1] + 0.11f * color[2];
  }
  return sum / 25;
}

TEST(LivingLevels, TheSwampsRoadStandsOutByNightAsItDoesByDay) {
  VirtualDisplay display;
  ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
  Engine engine({.width = 320, .height = 320, .content = CONTENT_DIR});
  RenderQuality::UsePreset(0);  // no shadows, and no lamps to help
  Scenes::Load("TRACK_SWAMP_LOW_2");
  engine.Frame(0.02f);
  Camera& camera = Object::Make("Camera").Add<Camera>();
  LookAlongTrack(camera, 165, 4);
  SplineFollower::SplineReadout road;
  SplineFollower::Instance()->Read({177, 0, 0}, road);
  // A level vector across the road, 3.2 long, so that one point on each side can be measured and
  // averaged.
  Vec3 aside = Cross(Vec3::Up(), road.direction) * 3.2f;
  auto look = [&](int variant) {
    Scenes::FindComponent<Weather>()->ActivateVariant(variant);
    // The new weather needs frames to reach the picture before it is taken.
    for (int frame = 0; frame < 2; ++frame) engine.Frame(0.02f);
    Picture picture = Screenshot::Take();
    float verges =
        BrightnessAt(picture, camera, road.point + aside) + BrightnessAt(picture, camera, road.point - aside);
    return std::pair(BrightnessAt(picture, camera, road.point), verges / 2);
  };
  auto [dayRoad, dayVerge] = look(0);
  // The night comes second because the check of NightTime below asks about the weather that is
  // active now.
  auto [nightRoad, nightVerge] = look(2);
  ASSERT_TRUE(Weather::NightTime());
  EXPECT_GT(dayRoad - dayVerge, 30);
  // The road must stand out from its verges even more by night than by day, while the verges
  // themselves lose at least a fifth of their brightness.
  EXPECT_GT(nightRoad - nightVerge, dayRoad - dayVerge);
  EXPECT_LT(nightVerge, 0.8f * dayVerge) << "and still it is night";
}

class DrawnLevel : public testing::TestWithParam<std::string> {};

// Shaders are compiled, and shapes looked up, only where there is a window.
TEST_P(DrawnLevel, FindsItsShapesAndShadersByDayAndByNight) {
  VirtualDisplay display;
  ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
  Engine engine({.width = 45, .height = 80, .content = CONTENT_DIR});
  // Counted before the level loads, so errors from loading it and from compiling its shaders show
  // up as a difference at the end.
  int errors = Log::ErrorCount();
  ASSERT_TRUE(StartRace(GetParam(), 1));
  Scenes::Persistent("Autopilot").Add<Autopilot>();
  while (!PlayerSession::Bike() || PlayerSession::Bike()->RaceTime() < 2) engine.Frame(0.1f);
  Weather& weather = *Scenes::FindComponent<Weather>();
  // Detail 200 runs without shadows, 300 with shadows in the last weather variant, and 500 with
  // shadows in the first. The order matters: the shade counted below is what the final round left.
  for (int detail : {200, 300, 500}) {
    RenderQuality::shaderDetail = detail;
    RenderQuality::shadows = detail > 200;
    weather.ActivateVariant(detail == 300 ? static_cast<int>(weather.weatherVariants.size()) - 1 : 0);
    Weather::PostWeatherChangedMessage();
    for (int frame = 0; frame < 5; ++frame) engine.Frame(0.1f);
  }
  EXPECT_EQ(Log::ErrorCount(), errors);
  EXPECT_GT(ShaderGlobals::GetColor("_LodColorGround").a, 0);
  for (const LevelShape* shape : Scenes::FindComponents<LevelShape>(true))
    EXPECT_TRUE(shape->mesh || shape->shape == "pools") << shape->shape;
  size_t plants = 0, shaded = 0;
  for (const GrassPatch* patch : Scenes::FindComponents<GrassPatch>())
    for (const GrassPatch::RenderableGrass& plant : patch->grass) {
      ++plants;
      // Counts plants in full shade. There must be some, but fewer than two thirds; if the rays
      // hit the ground the grass grows on, nearly all of it would be dark.
      shaded += plant.settings.shadowCoverage == 1;
    }
  EXPECT_GT(plants, 1000u);
  EXPECT_GT(shaded, 0u);
  EXPECT_LT(shaded, plants * 2 / 3) << "grass stands in the shade of its own ground";
}

INSTANTIATE_TEST_SUITE_P(OfEachLandscape, DrawnLevel,
                         testing::Values("TRACK_DESERT_LOW_1", "TRACK_FOREST_LOW_3", "TRACK_CITY_LOW_2",
                                         "TRACK_SWAMP_LOW_2"),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
