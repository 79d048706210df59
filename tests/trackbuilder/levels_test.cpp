/*
 * Compares the drawn meshes of the levels with what bikes ride on, and probes the space around the
 * track with rays. The meshes come from generated files; MakeSolid turns them into a collider on a
 * layer of its own, so a ray can ask for them separately from the road. SplineFollower links the
 * two sides: the road for physics runs straight along x, while the drawn level follows the spline.
 * Most tests run once for each level name and rely on the fixture to have loaded and started it.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/data/shipped/shipped_tables.h"
#include "game/race/bike/bike.h"
#include "game/race/track/level_file.h"
#include "game/race/track/riding_triggers.h"
#include "tests/ride/skill_trial.h"
#include "tests/trackbuilder/all_levels.h"

namespace game {
namespace {

SeenShapes ReadSeen(const std::string& level) {
  // There is no fallback: a level without its generated file can't be tested.
  return SeenShapes::Read(Resources::ReadText("generated/levels/" + level + SeenShapes::kSuffix).value())
      .value();
}

class Level : public testing::TestWithParam<std::string> {
 protected:
  Level() {
    // The engine member is built before this body runs, so the scene can already be requested; the
    // work is done in the frames that follow.
    Scenes::Load(GetParam());
    engine.Frame(0.02f);  // loads
    engine.Frame(0.02f);  // starts
  }
  // The game:: is needed because this member hides the free function of the same name.
  static SeenShapes ReadSeen() { return game::ReadSeen(GetParam()); }
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

// Height below a point, or nothing within a few metres.
std::optional<float> HeightBelow(Vec3 above, uint32_t layers) {
  RaycastHit hit;
  if (!Physics::Raycast(above, {0, -1, 0}, 8, layers, &hit)) return std::nullopt;
  return hit.point.y;
}

// What the meshes would do to wheels, with the land and all that stands on it: every degree of detail as a
// solid of its own.
int MakeSolid(const std::vector<SeenShapes::Block>& blocks, size_t detail) {
  std::vector<Vec3> vertices;
  std::vector<int> triangles;
  for (const SeenShapes::Block& block : blocks) {
    if (block.name != "Block" && block.name != "Land") continue;
    // The call to at() throws if a block has fewer degrees of detail than asked for, rather than
    // reading past the end.
    for (const SeenShapes::Surface& surface : block.details.at(detail).surfaces) {
      // Each surface counts its indices from 0. In the common list they move up by the vertices
      // already there: after 500 of them, index 2 becomes 502. So the size has to be taken before
      // the insert.
      int first = static_cast<int>(vertices.size());
      vertices.insert(vertices.end(), surface.positions.begin(), surface.positions.end());
      for (uint32_t index : surface.indices) triangles.push_back(first + static_cast<int>(index));
    }
  }
  // Kept inactive until layer and mesh are set, so no half-built collider takes part in physics.
  Object& holder = Object::Make("Seen", nullptr, false);
  int layer = Layers::Add("Detail " + std::to_string(detail));
  holder.SetLayer(layer);
  holder.Add<MeshCollider>().SetMesh(std::move(vertices), std::move(triangles));
  holder.SetActive(true);
  // This is the layer's number, not a mask; callers shift a 1 by it before they cast rays.
  return layer;
}

TEST_P(Level, WheelsNeitherFloatNorSink) {
  SeenShapes seen = ReadSeen();
  const SplineFollower& track = *SplineFollower::Instance();
  const TrackRootSpline& spline = *TrackRoot::TrackSpline();
  const float end = TrackRoot::GoalTrigger()->object().Position().x + 60;
  const float tolerances[] = {0.035f, 0.07f, 0.12f, 0.14f};  // metres, from the finest to the coarsest mesh
  for (size_t detail = 0; detail < std::size(tolerances); ++detail) {
    int layer = MakeSolid(seen.blocks, detail), compared = 0;
    for (float x = 1; x < end; x += 0.25f) {
      SplineFollower::SplineReadout at;
      track.Read({x, 0, 0}, at);
      if (spline.GetOpacity(at.t) < 0.99f) continue;  // nothing to ride on there
      // The same spot is measured in two places: the ridden road at x with z = 0, the drawn one at
      // the point the spline gives for x. Both rays start 4 m above the spline's height, so the
      // hits can be compared directly.
      std::optional<float> ridden = HeightBelow({x, at.point.y + 4, 0}, Layers::Mask("Road|Obstacles"));
      ASSERT_TRUE(ridden) << "no road at " << x << " m";
      std::optional<float> shown = HeightBelow({at.point.x, at.point.y + 4, at.point.z}, 1u << layer);
      ASSERT_TRUE(shown) << "nothing to be seen at " << x << " m";
      ASSERT_NEAR(*ridden, *shown, tolerances[detail]) << "at " << x << " m, detail " << detail;
      ++compared;
    }
    // There are four samples to a metre, so at least half of them must have been compared.
    // Otherwise a level whose road is mostly faded out would pass unmeasured.
    EXPECT_GT(compared, 2 * end);
  }
}

// Trees, arches and buildings are strewn by chance, and water stands at one height for the whole level.
TEST_P(Level, NothingStandsInTheRidersWay) {
  SeenShapes seen = ReadSeen();
  uint32_t everything = 1u << MakeSolid(seen.blocks, 1);
  auto water = std::ranges::find(seen.shapes, "pools", &SeenShapes::Shape::name);
  // Without pools the level lies so deep that each road is above it.
  float waterLevel = water == seen.shapes.end() ? -1e6f : water->surface.positions[0].y;
  const SplineFollower& track = *SplineFollower::Instance();
  SplineFollower::SplineReadout here, next;
  for (float x = 1; x < TrackRoot::GoalTrigger()->object().Position().x + 60; x += 1) {
    track.Read({x, 0, 0}, here);
    track.Read({x + 1, 0, 0}, next);
    // Both ends of the metre need a road; gaps that are jumped over are left out.
    if (std::min(TrackRoot::TrackSpline()->GetOpacity(here.t), TrackRoot::TrackSpline()->GetOpacity(next.t)) <
        0.99f)
      continue;
    ASSERT_GT(here.point.y, waterLevel) << "under water at " << x << " m";
    Vec3 right = Cross(Vec3::Up(), here.direction).Normalized();
    // Three rays for each metre, 1.5 m to either side at a height of 1.3 m and one 3.8 m above the
    // middle, keep a passage free around the rider.
    for (Vec3 offset : {right * 1.5f + Vec3{0, 1.3f, 0}, right * -1.5f + Vec3{0, 1.3f, 0}, Vec3{0, 3.8f, 0}})
      ASSERT_FALSE(
          Physics::Raycast(here.point + offset, (next.point - here.point).Normalized(), 1, everything))
          << "at " << x << " m";
  }
}

// Rays against a rough copy of what stands by the road tell whether riders are in the shade.
TEST(Shade, IsFeltWhereItIsSeen) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  for (const char* level : {"TRACK_CITY_LOW_2", "TRACK_DESERT_MED_2", "TRACK_FOREST_HIGH_2"}) {
    Scenes::Load(level);
    engine.Frame(0.02f);
    engine.Frame(0.02f);
    SeenShapes seen = ReadSeen(level);
    int drawn = MakeSolid(seen.blocks, 1), dark = 0, felt = 0;
    Object& rough = Object::Make("Shade", nullptr, false);
    rough.SetLayer(Layers::Add("Rough"));
    rough.Add<MeshCollider>().SetMesh(std::move(seen.shade.vertices), std::move(seen.shade.indices));
    rough.SetActive(true);
    const Vec3 sun = Quat::Euler(-30, 60, 0) * Vec3::Forward();
    for (float x = 20; x < TrackRoot::GoalTrigger()->object().Position().x; x += 1) {
      SplineFollower::SplineReadout at;
      SplineFollower::Instance()->Read({x, 0, 0}, at);
      Vec3 rider = at.point + Vec3::Up();
      // Only places that the drawn meshes put in the shade are counted. Shade that the rough copy
      // gives where the drawn level has none goes unnoticed.
      if (!Physics::Raycast(rider, sun, 95, 1u << drawn)) continue;
      ++dark;
      felt += Physics::Raycast(rider, sun, 95, Layers::Mask("Rough|RoadWorldSpace"));
    }
    // With only a few dark places the share below would say little.
    EXPECT_GT(dark, 20) << level;
    // The halving is in whole numbers: of 41 dark places at least 21 must be felt.
    EXPECT_GT(felt, dark / 2) << level;
  }
}

TEST_P(Level, TheFastestBikesFlyThroughNothing) {
  ASSERT_TRUE(ReadShippedTables());
  std::vector<Vec3> way;
  // Both rides go into the same list, one behind the other.
  for (const SimulatedRider::Habits* habits : {&SimulatedRider::kPlain, &SimulatedRider::kGood})
    SimulatedRace::Run(GetParam(), SkillTrial::FirstBike(5), *habits,
                       [&](const Bike& bike) { way.push_back(bike.BodyPosition()); });
  ASSERT_GT(way.size(), 100u);
  // The rides run the level themselves, so it is loaded afresh before the meshes are added to it.
  Scenes::Load(GetParam());
  engine.Frame(0.02f);
  uint32_t everything = 1u << MakeSolid(ReadSeen().blocks, 1);
  for (size_t i = 1; i < way.size(); ++i) {
    // Where the second ride follows the first, x falls back to the start, and a ray between those
    // two points would cross the whole level. Points with equal x are left out as well.
    if (way[i].x <= way[i - 1].x) continue;
    SplineFollower::SplineReadout from, to;
    SplineFollower::Instance()->Read(way[i - 1], from);
    SplineFollower::Instance()->Read(way[i], to);
    for (float above : {0.6f, 1.2f, 1.8f, 2.4f}) {  // the rider, and the camera behind him
      // The spline gives only the place on the map; the height comes from the recorded body, which
      // may be high above the road in a jump.
      from.point.y = way[i - 1].y + above;
      to.point.y = way[i].y + above;
      ASSERT_FALSE(Physics::Raycast(from.point, (to.point - from.point).Normalized(),
                                    Distance(from.point, to.point), everything))
          << "at " << way[i].x << " m";
    }
  }
}

TEST_P(Level, HasStartGoalAndRoomToBrake) {
  ASSERT_TRUE(TrackRoot::HasTrackRoot());
  Object* triggers = TrackRoot::TriggersRoot();
  ASSERT_NE(triggers, nullptr);
  EXPECT_NE(triggers->FindInChildren<StartTrigger>(), nullptr);
  auto* goal = triggers->FindInChildren<GoalTrigger>();
  ASSERT_NE(goal, nullptr);
  EXPECT_EQ(TrackRoot::GoalTrigger(), goal);
  // Other tests here walk on to 60 m behind the goal and need the track to reach that far.
  EXPECT_GT(SplineFollower::Instance()->Length(), goal->object().Position().x + 60);
}

// The level's name becomes part of the test's name, where GoogleTest accepts only letters, digits
// and underscores, so recipe files have to be named accordingly.
INSTANTIATE_TEST_SUITE_P(Every, Level, testing::ValuesIn(AllLevels()),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
