#include "game/devtools/trackbuilder/road/track_shaping.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "game/devtools/trackbuilder/level_builder.h"
#include "game/race/track/level_file.h"

namespace game {
namespace {

using Piece = TrackRootPrefabs::Prefab;

class TrackShapingTest : public testing::Test {
 protected:
  // Four key points, 20 m apart; the second and third lie beside the straight line.
  static Piece Bend() {
    auto& spline = Object::Make("Road").Add<TrackRootSpline>();
    spline.CreateInitial(Vec3::Right(), 20);
    for (int i = 0; i < 2; ++i) spline.AddCurve();
    const float sideways[] = {0, 4, -3, 0};
    for (int key = 0; key < 4; ++key) {
      const Vec3 place{20.0f * static_cast<float>(key), 0, sideways[key]};
      if (key > 0) spline.points[static_cast<size_t>(3 * key - 1)] = place - Vec3{6, 0, 1};
      spline.points[static_cast<size_t>(3 * key)] = place;
      if (key < 3) spline.points[static_cast<size_t>(3 * key + 1)] = place + Vec3{6, 0, 1};
    }
    return *TrackRootPrefabs::ConvertSelectionToPrefab({0, 3, 6, 9}, spline, "Bend", "somebody");
  }

  static float Sideways(const Piece& piece) {
    float most = 0;
    for (const Piece::Node& node : piece.nodes) most = std::max(most, std::abs(node.key.x));
    return most;
  }

  Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(TrackShapingTest, EachChangeReachesTheRoad) {
  const Piece bend = Bend();
  const Piece same = TrackShaping::Reshape(bend, {});
  ASSERT_EQ(same.nodes.size(), 4u);
  for (size_t i = 0; i < 4; ++i) EXPECT_LT(Distance(same.nodes[i].key, bend.nodes[i].key), 0.01f) << i;

  struct Case {
    std::string change;
    size_t keys;
  };
  for (const auto& [change, keys] : std::initializer_list<Case>{
           {"split 10", 5}, {"cut 31", 5}, {"delete 20", 3}, {"straighten 0 62", 4}}) {
    EXPECT_EQ(TrackShaping::Reshape(bend, {change}).nodes.size(), keys) << change;
  }
  EXPECT_LT(Sideways(TrackShaping::Reshape(bend, {"straighten 0 70"})), 0.01f);
  for (const char* change : {"align 20 next", "align 20 previous", "reset 20"}) {
    const Piece::Node turned = TrackShaping::Reshape(bend, {change}).nodes[1];
    EXPECT_LT(Distance(turned.key, bend.nodes[1].key), 0.01f) << change;
    EXPECT_GT(Distance(turned.rightTangent, bend.nodes[1].rightTangent), 0.1f) << change;
  }
  TrackRootPrefabs::LoadPrefabsFile();
  const Piece& known = TrackRootPrefabs::Prefabs().front();
  EXPECT_EQ(TrackShaping::Reshape(bend, {"insert 20 " + known.name}).nodes.size(), 3 + known.nodes.size());
}

TEST_F(TrackShapingTest, SaysWhichChangeCantBeMade) {
  const Piece bend = Bend();
  for (const char* change :
       {"bend 20", "split", "align 20", "cut 20", "straighten 20 21", "insert 20 Nothing"}) {
    try {
      TrackShaping::Reshape(bend, {change});
      ADD_FAILURE() << change;
    } catch (const std::invalid_argument& error) {
      EXPECT_TRUE(std::string(error.what()).starts_with("\"" + std::string(change))) << error.what();
    }
  }
}

TEST_F(TrackShapingTest, OnlyTheTriggersOfALevelChange) {
  const std::string level = "TRACK_DESERT_LOW_1";
  std::vector<LevelProblem> problems;
  LevelRecipe recipe = ReadRecipe(Resources::Root() / "levels" / (level + ".xml"), problems);
  const std::string scene = *Resources::ReadText("generated/scenes/" + level + ".xml");
  const RiddenShapes ridden =
      *RiddenShapes::Read(*Resources::ReadText("generated/levels/" + level + RiddenShapes::kSuffix));
  auto count = [](const std::string& text, std::string_view word) {
    int found = 0;
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; ++at) ++found;
    return found;
  };

  EXPECT_EQ(RebuildTriggers(recipe, ridden, scene, problems).size(), scene.size())
      << "the recipe says the same";
  auto jump = std::ranges::find(recipe.pieces, "table", &LevelPiece::kind);
  jump->zone = MoveZone::None;
  const std::string changed = RebuildTriggers(recipe, ridden, scene, problems);
  EXPECT_TRUE(problems.empty());
  EXPECT_EQ(count(changed, "<ScrubTrigger"), count(scene, "<ScrubTrigger") - 1);
  EXPECT_EQ(count(changed, "<GrassPatch"), count(scene, "<GrassPatch"));

  recipe.pieces.front().length += 10;
  recipe.pieces.front().spacing += 3;
  RebuildTriggers(recipe, ridden, scene, problems);
  EXPECT_FALSE(problems.empty()) << "another road needs the whole build";
}

}  // namespace
}  // namespace game
