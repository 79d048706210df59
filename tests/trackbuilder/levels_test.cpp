#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "game/race/track/level_file.h"
#include "game/race/track/triggers.h"
#include "tests/trackbuilder/all_levels.h"

namespace game {
namespace {

class Level : public testing::TestWithParam<std::string> {
 protected:
  Level() {
    Scenes::Load(GetParam());
    engine.Frame(0.02f);  // loads
    engine.Frame(0.02f);  // starts
  }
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
    for (const SeenShapes::Surface& surface : block.details.at(detail).surfaces) {
      int first = static_cast<int>(vertices.size());
      vertices.insert(vertices.end(), surface.positions.begin(), surface.positions.end());
      for (uint32_t index : surface.indices) triangles.push_back(first + static_cast<int>(index));
    }
  }
  Object& holder = Object::Make("Seen", nullptr, false);
  int layer = Layers::Add("Detail " + std::to_string(detail));
  holder.SetLayer(layer);
  holder.Add<MeshCollider>().SetMesh(std::move(vertices), std::move(triangles));
  holder.SetActive(true);
  return layer;
}

TEST_P(Level, WheelsNeitherFloatNorSink) {
  std::vector<uint8_t> bytes = *Resources::ReadBytes("generated/levels/" + GetParam() + SeenShapes::kSuffix);
  std::optional<SeenShapes> seen =
      SeenShapes::Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
  ASSERT_TRUE(seen);
  const SplineFollower& track = *SplineFollower::Instance();
  const TrackRootSpline& spline = *TrackRoot::TrackSpline();
  const float end = TrackRoot::GoalTrigger()->object().Position().x + 60;
  const float tolerances[] = {0.035f, 0.07f, 0.12f, 0.14f};  // metres, from the finest to the coarsest mesh
  for (size_t detail = 0; detail < std::size(tolerances); ++detail) {
    int layer = MakeSolid(seen->blocks, detail), compared = 0;
    for (float x = 1; x < end; x += 0.25f) {
      SplineFollower::SplineReadout at;
      track.Read({x, 0, 0}, at);
      if (spline.GetOpacity(at.t) < 0.99f) continue;  // nothing to ride on there
      std::optional<float> ridden = HeightBelow({x, at.point.y + 4, 0}, Layers::Mask("Road|Obstacles"));
      ASSERT_TRUE(ridden) << "no road at " << x << " m";
      std::optional<float> shown = HeightBelow({at.point.x, at.point.y + 4, at.point.z}, 1u << layer);
      ASSERT_TRUE(shown) << "nothing to be seen at " << x << " m";
      ASSERT_NEAR(*ridden, *shown, tolerances[detail]) << "at " << x << " m, detail " << detail;
      ++compared;
    }
    EXPECT_GT(compared, 2 * end);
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
  EXPECT_GT(SplineFollower::Instance()->Length(), goal->object().Position().x + 60);
}

INSTANTIATE_TEST_SUITE_P(Every, Level, testing::ValuesIn(AllLevels()),
                         [](const auto& level) { return level.param; });

}  // namespace
}  // namespace game
