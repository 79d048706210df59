/*
 * Checks what surrounds the race: traffic and trains, lamps, level of detail, wheel marks, boost
 * and pressure trails, rotating objects, graphics detail and the orbiting camera. The cases come
 * in three kinds. Some call a static function with plain numbers, some build one component on an
 * otherwise empty engine, and the train and lamp cases load a shipped track. Time passes through
 * Run() or through single engine frames, and the session state is set to racing where the
 * component under test depends on it.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "game/presentation/bike/boost_feedback_driver.h"
#include "game/presentation/bike/wheel_marks.h"
#include "game/presentation/scenery/camera_effects.h"
#include "game/presentation/scenery/drag_mouse_orbit.h"
#include "game/presentation/scenery/scene_scripts.h"
#include "game/presentation/scenery/scenery_lod.h"
#include "game/presentation/scenery/vehicle_system.h"
#include "game/presentation/weather/night_lights.h"
#include "game/race/game_session.h"

namespace game {
namespace {

struct SceneryTest : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};

  // A straight road of that length.
  static QBSpline& MakeRoute(float length) {
    // One cubic curve whose control points lie at even thirds, so a parameter t lies exactly at z
    // = t * length. That makes distances on it easy to predict.
    QBSpline& route = Object::Make("Route").Add<QBSpline>();
    route.points = {{0, 0, 0}, {0, 0, length / 3}, {0, 0, length * 2 / 3}, {0, 0, length}};
    route.modes = {BezierControlPointMode::Free, BezierControlPointMode::Free};
    return route;
  }
  void Run(float seconds) {
    // The small deduction keeps rounding in t from adding a frame: Run(0.04f) gives exactly two.
    for (float t = 0; t < seconds - 0.001f; t += 0.02f) engine.Frame(0.02f);
  }
};

TEST_F(SceneryTest, VehiclesDriveTheirRouteAtAnEvenSpeed) {
  QBSpline& route = MakeRoute(100);
  // The holder is inactive, so Traffic doesn't start to run by itself while the test uses its
  // parts one by one.
  Object& holder = Object::Make("Road", nullptr, false);
  Traffic& traffic = holder.Add<Traffic>();
  traffic.route = route;
  ASSERT_TRUE(traffic.SubdivideSpline());
  route.RecalculateSplineDistance();
  std::vector<float> places = route.GetEvenlySpacedPoints(25, 0, 1, 100);
  // Pairs a curve parameter with the distance driven up to there. Each entry adds the length of
  // one segment to the entry before, so the distances must be built in order, starting from 0.
  std::vector<VehicleSystemBase::SubdivisionPoint> points{{0, 0}};
  for (size_t i = 1; i < places.size(); ++i)
    points.push_back(
        {places[i], points.back().distance + route.CalculateSegmentDistance(places[i - 1], places[i], 10)});
  Object& car = Object::Make("Car", nullptr, false);
  VehicleSystemBase::VehicleAgent agent(car);
  agent.Spawn();
  EXPECT_TRUE(car.activeSelf());
  EXPECT_FALSE(agent.Tick(30, route, points));
  EXPECT_NEAR(car.Position().z, 30, 2.5f);
  EXPECT_NEAR(car.Forward().z, 1, 0.01f);
  // Ticks add up: 30 + 80 = 110 lies past the 100 of the route, and the return value reports the
  // arrival.
  EXPECT_TRUE(agent.Tick(80, route, points)) << "beyond the end";

  traffic.route = MakeRoute(9);
  EXPECT_FALSE(traffic.SubdivideSpline()) << "too short to drive on";
}

TEST_F(SceneryTest, ATrainPassesTheFreightYard) {
  Scenes::Load("TRACK_CITY_MED_3");
  engine.Frame(0.02f);
  GameSession::SetSessionState(GameSession::State::Race);
  Train* train = Scenes::FindComponent<Train>();
  ASSERT_TRUE(train);
  Run(20);
  EXPECT_EQ(train->ActiveParts(), 8);
  float previous = 0;
  // Wagons are compared with the one before them, from the head of the train backwards, so each
  // must be about 13 nearer to the start of the route.
  for (Object* part : Scenes::Find("TRACK_CITY_MED_3")->Roots()) {
    if (part->name != "Vehicle") continue;
    float distance = Distance(part->Position(), train->route->GetPoint(0));
    if (previous > 0) {
      EXPECT_NEAR(previous - distance, 13, 3) << "the wagons are coupled";
    }
    previous = distance;
  }
  // The last wagon is this far along already, so the whole train has come out. With no vehicle
  // found the value would still be 0 and the check would fail.
  EXPECT_GT(previous, 50);
}

TEST_F(SceneryTest, LampsAlongATrackBurnByNightOnly) {
  Scenes::Load("TRACK_CITY_LOW_2");
  Run(0.1f);
  Weather* weather = Scenes::FindComponent<Weather>();
  std::vector<ProjectorSpotlight*> lamps = Scenes::FindComponents<ProjectorSpotlight>(true);
  ASSERT_TRUE(weather);
  ASSERT_GT(lamps.size(), 5u);
  EXPECT_EQ(lamps[0]->object().activeSelf(), Weather::NightTime());
  // Variant 2 is night and 0 is day. Going through both shows that the lamps go on and off again,
  // whichever weather the track began with.
  for (int variant : {2, 0}) {
    weather->ActivateVariant(variant);
    // The lamps are checked after this message without a frame in between, so they must react to
    // it directly.
    Weather::PostWeatherChangedMessage();
    EXPECT_EQ(lamps[0]->object().activeSelf(), variant == 2);
    const auto& markers = *Scenes::FindObject("MarkerLights")->Find<Renderer>();
    EXPECT_EQ(markers.MaterialOf(0)->GetFloat("_OpacityMultiplier"), variant == 2 ? 1 : 0);
  }
}

TEST_F(SceneryTest, SceneryChangesAndHidesWithTheDistance) {
  Camera& camera = Object::Make("Camera").Add<Camera>();
  Object::Make("Manager").Add<LODManager>();
  // Inactive until the renderer and levels are filled in, so that LODInfo doesn't start without
  // them.
  Object& rock = Object::Make("Rock", nullptr, false);
  MeshRenderer& renderer = rock.Add<MeshRenderer>();
  renderer.mesh = Mesh::Load("cube");
  LODInfo& info = rock.Add<LODInfo>();
  info.renderers = {renderer};
  info.levels = {{40, Material::Load("Surface")}, {250, Material::Load("Plain")}};
  rock.SetActive(true);
  GameSession::SetSessionState(GameSession::State::Race);
  struct Case {
    float distance;
    int level;
    bool visible;
  };
  // The order is part of the test, as the same rock goes through all distances. At 45 it still has
  // level 0 although 40 is that level's number, and at 300 it is still visible. At 511 it is
  // hidden but stays at level 1. The step back to 20 proves that a hidden rock is still watched
  // and can return.
  for (const Case& at : {Case{45, 0, true}, {255, 1, true}, {300, 1, true}, {511, 1, false}, {20, 0, true}}) {
    camera.object().SetPosition({at.distance, 0, 0});
    Run(0.04f);
    EXPECT_EQ(info.CurrentLodLevel(), at.level) << at.distance;
    EXPECT_EQ(rock.activeSelf(), at.visible) << at.distance;
  }
}

TEST_F(SceneryTest, LampsDazzleOnlyThoseWhoLookIntoThem) {
  EXPECT_EQ(ProjectorSpotlight::Glare(0.4f), 0);
  EXPECT_EQ(ProjectorSpotlight::Glare(-1), 1);
  // Halfway gives a quarter and not a half, so the glare grows slowly at first and steeply towards
  // the full look into the lamp.
  EXPECT_EQ(ProjectorSpotlight::Glare(-0.5f), 0.25f);
}

TEST_F(SceneryTest, WheelsMarkOnlyLooseGroundThatTheyTouch) {
  using Ground = SurfaceMaterialType;
  struct Case {
    Ground ground;
    float altitude, drift, scrub, strength;
  };
  // Dirt on the ground is the full mark, and the rows after it take something away: firm or wet
  // ground, a wheel 0.07 up, a drift or a scrub. The drift counts by its sign: -25 halves the mark
  // on mud, while 30 removes it.
  for (const Case& c : {Case{Ground::Dirt, 0, 0, 0, 1},
                        {Ground::Tarmac, 0, 0, 0, 0},
                        {Ground::Water, 0, 0, 0, 0},
                        {Ground::Sand, 0.07f, 0, 0, 0},
                        {Ground::Mud, 0, -25, 0, 0.5f},
                        {Ground::Mud, 0, 30, 0, 0},
                        {Ground::Gravel, 0, 0, 0.1f, 0}})
    EXPECT_FLOAT_EQ(TireTrail::Strength(c.ground, c.altitude, c.drift, c.scrub), c.strength)
        << static_cast<int>(c.ground) << " " << c.altitude << " " << c.drift;

  TireTrail& trail = Object::Make("Trail").Add<TireTrail>();
  // The first 150 calls are fast enough to leave slices. The last 50 are too slow, so the trail
  // still ends at z = 149 although the wheel's position goes on to 199.
  for (int i = 0; i < 200; ++i)
    trail.Extend(i < 150 ? 10.0f : 0.4f, Color{}, {0, 0, static_cast<float>(i)}, Vec3::Up(), Vec3::Right());
  EXPECT_EQ(trail.SliceCount(), TireTrail::kSlices) << "the oldest fall off, and standing still adds none";
  EXPECT_NEAR(trail.WorldBounds().max.z, 149, 0.01f);
  // A jump from 149 back to 20 drops the old slices, and the trail starts over with this one.
  trail.Extend(10, Color{}, {0, 0, 20}, Vec3::Up(), Vec3::Right());
  EXPECT_EQ(trail.SliceCount(), 1) << "no track leads back to where a lesson begins again";

  WheelBlobShadow& shadow = Object::Make("Shadow").Add<WheelBlobShadow>();
  EXPECT_EQ(shadow.Opacity(0, 0, 0), 1);
  EXPECT_EQ(shadow.Opacity(0, 0.3f, 0), 0) << "the front wheel is up";
  EXPECT_EQ(shadow.Opacity(0, 0, 45), 0);
}

TEST_F(SceneryTest, ABoostThatReturnsInTimeKeepsItsTrail) {
  BoostTrail& trail = Object::Make("Trail").Add<BoostTrail>();
  trail.referenceTransforms.position = trail.referenceTransforms.rotation = Object::Make("Wheel");
  // Long enough that no slice ages out during the test, so the slice counts change through
  // SetEmit() alone.
  trail.lifeTime = 10;
  trail.SetEmit(true);
  Run(0.2f);
  int before = trail.SliceCount();
  EXPECT_GE(before, 9);
  trail.SetEmit(false);
  // About 0.4 of the opacity goes in 0.1 s. The trail is therefore still visible when the boost
  // returns, while the 0.3 s further down are enough to fade it out completely.
  Run(0.1f);
  EXPECT_NEAR(trail.Opacity(), 0.6f, 0.15f);
  trail.SetEmit(true);
  Run(0.2f);
  EXPECT_EQ(trail.Opacity(), 1);
  EXPECT_GT(trail.SliceCount(), before) << "the same trail goes on";
  trail.SetEmit(false);
  Run(0.3f);
  EXPECT_TRUE(trail.CompletelyFaded());
  trail.SetEmit(true);
  // The old slices go in the call itself, before another frame is run.
  EXPECT_EQ(trail.SliceCount(), 0) << "a new boost begins a new one";
}

TEST_F(SceneryTest, PressureFadesItsTrailsInAndOut) {
  DownforceFeedbackDriver& driver = Object::Make("Driver").Add<DownforceFeedbackDriver>();
  driver.rendererRearWheel = Object::Make("Trail").Add<TrailRenderer>();
  Run(0.1f);
  EXPECT_FALSE(driver.rendererRearWheel->enabled());
  driver.Emit(true);
  Run(2);
  EXPECT_TRUE(driver.rendererRearWheel->enabled());
  EXPECT_GT(driver.Alpha(), 0.95f);
  // The renderer has to outlast the end of the emission; switched off at once, it would cut the
  // trail instead of fading it.
  driver.Emit(false);
  Run(0.1f);
  EXPECT_TRUE(driver.rendererRearWheel->enabled()) << "still fading";
  Run(3);
  EXPECT_FALSE(driver.rendererRearWheel->enabled());
}

TEST_F(SceneryTest, ARotatorSwingsWithTheTime) {
  ObjectRotator& crane = Object::Make("Crane").Add<ObjectRotator>();
  crane.axis = Vec3::Up();
  crane.sine = true;
  // A quarter of the sine wave per second: 30 * sin(pi / 2 * t) gives 30, 0 and -30 after one, two
  // and three seconds.
  crane.speed = kPi / 2;
  crane.amplitude = 30;
  for (float angle : {30.0f, 0.0f, -30.0f}) {
    Run(1);
    EXPECT_NEAR(SignedAngle(Vec3::Forward(), crane.object().Forward(), Vec3::Up()), angle, 1.5f);
  }
}

TEST_F(SceneryTest, ARotatorTurnsAsFastAtAnyFrameRate) {
  ObjectRotator& wheel = Object::Make("Wheel").Add<ObjectRotator>();
  wheel.axis = Vec3::Up();
  wheel.speed = 1;
  // Gets the component's first frame out of the way; the rotation is then reset before each
  // measured second.
  engine.Frame(0.01f);
  for (int frames : {60, 30}) {
    wheel.object().SetRotation({});
    // Both rounds last one second, as 60 frames or as 30 longer ones, and must end at 60 degrees.
    // A fixed step per frame would turn half as far in the second round.
    for (int i = 0; i < frames; ++i) engine.Frame(1 / static_cast<float>(frames));
    EXPECT_NEAR(SignedAngle(Vec3::Forward(), wheel.object().Forward(), Vec3::Up()), 60, 0.1f) << frames;
  }
}

TEST_F(SceneryTest, TheDetailDecidesOnEffectAndResolution) {
  Object::Make("Detail").Add<GraphicsDetailManager>().details = {
      {DetailLevel::Low}, {DetailLevel::MediumLow}, {DetailLevel::Medium}, {DetailLevel::MediumHigh}};
  GraphicsDetailManager::SetDetailLevel(DetailLevel::Low);
  // Stays inactive until the camera and its render target are connected, so that switching it on
  // already applies the low detail set above.
  Object& eye = Object::Make("Camera", nullptr, false);
  Camera& camera = eye.Add<Camera>();
  auto& grade = eye.Add<ColorCorrection>();
  grade.lowResRenderTarget = eye.Add<LowResRenderTarget>();
  grade.lowResRenderTarget->viewCamera = camera;
  eye.SetActive(true);
  EXPECT_EQ(camera.resolution, 0.5f) << "from the first picture on";
  struct Case {
    DetailLevel level;
    bool runs, blooms;
    float resolution;
  };
  // The levels don't come in rising order, so effect, bloom and resolution have to switch in both
  // directions. No frame runs in between: SetDetailLevel() must take effect at once.
  for (const Case& c : {Case{DetailLevel::MediumHigh, true, true, 1},
                        {DetailLevel::Low, false, false, 0.5f},
                        {DetailLevel::Medium, true, false, 1},
                        {DetailLevel::MediumLow, true, false, 0.5f}}) {
    GraphicsDetailManager::SetDetailLevel(c.level);
    EXPECT_EQ(grade.enabled(), c.runs);
    EXPECT_EQ(grade.HasEffect(), c.blooms) << "without a table there is nothing else for it to do";
    EXPECT_EQ(camera.resolution, c.resolution);
  }
}

TEST_F(SceneryTest, AnOrbitingCameraKeepsItsLimits) {
  EXPECT_EQ(DragMouseOrbit::ClampAngle(0, 160, 300), 160);
  // Whole turns come off before the limits apply: -380 + 360 = -20, which lies within -90 to 90.
  // Clamping first would give -90.
  EXPECT_EQ(DragMouseOrbit::ClampAngle(-380, -90, 90), -20);
  Object& target = Object::Make("Bike");
  DragMouseOrbit& orbit = Object::Make("Eye").Add<DragMouseOrbit>();
  orbit.target = target;
  // Gives the camera time to settle at its distance of 3.5 before that is measured.
  Run(3);
  EXPECT_NEAR(Distance(orbit.object().Position(), target.Position()), 3.5f, 0.05f);
  EXPECT_NEAR(Dot(orbit.object().Forward(), (target.Position() - orbit.object().Position()).Normalized()), 1,
              0.001f);

  Object& wall = Object::Make("Wall");
  wall.Add<BoxCollider>().size = {10, 10, 10};
  Object& eye = orbit.object();
  // The wall's centre lies 4 behind the eye, 7.5 from the target. Its half depth of 5 brings the
  // near face to 2.5, inside the orbit, so the camera must move in to there.
  wall.SetPose(eye.Position() - eye.Forward() * 4, eye.Rotation());
  Run(0.5f);
  EXPECT_NEAR(Distance(eye.Position(), target.Position()), 2.5f, 0.05f) << "stays before the wall";
}

}  // namespace
}  // namespace game
