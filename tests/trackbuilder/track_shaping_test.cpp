/*
 * Tests how pieces of road are reshaped by short text commands, how they travel from one planned
 * track to another, and how a level's triggers are rebuilt without its road. A piece comes from a
 * hand-made spline or is cut out of a plan; once stored in the library, a recipe can lay it by
 * name. PlanOf turns such a recipe into a plan, whose keys, ramps and zones are then compared with
 * those of the track the piece came from.
 */
#include "game/devtools/trackbuilder/road/track_shaping.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/core/temporary_folder.h"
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
      // The handles lie 6 m before and behind a key and 1 m to opposite sides, so the road passes
      // it without a kink. The first key has no handle before it and the last none behind it,
      // which keeps the indices within the ten points.
      if (key > 0) spline.points[static_cast<size_t>(3 * key - 1)] = place - Vec3{6, 0, 1};
      spline.points[static_cast<size_t>(3 * key)] = place;
      if (key < 3) spline.points[static_cast<size_t>(3 * key + 1)] = place + Vec3{6, 0, 1};
    }
    return *TrackRootPrefabs::ConvertSelectionToPrefab({0, 3, 6, 9}, spline, "Bend", "somebody");
  }

  // The road in Bend runs along x and swerves in z, but a piece has its own frame, in which x
  // points across it.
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
  // Split and cut add a key to the four, delete takes one away, and straighten moves keys without
  // removing them.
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
  // The first node of the inserted piece falls together with the key at 20, so n nodes add n - 1:
  // a piece of four gives 4 + 3 = 7.
  EXPECT_EQ(TrackShaping::Reshape(bend, {"insert 20 " + known.name}).nodes.size(), 3 + known.nodes.size());
}

TEST_F(TrackShapingTest, SaysWhichChangeCantBeMade) {
  const Piece bend = Bend();
  // In turn: an unknown word, a missing place, a missing direction, a cut right at a key, a
  // stretch that is too short, and a piece the library doesn't have.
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

TrackPlan PlanOf(const std::string& pieces) {
  TemporaryFolder folder;
  // The stream is a temporary that closes at the end of this statement, so the recipe is complete
  // on disk before it is read.
  std::ofstream(folder / "Recipe.xml")
      << "<level landscape='Desert'><straight length='40'/>" << pieces << "</level>";
  std::vector<LevelProblem> problems;
  TrackPlan plan = PlanTrack(ReadRecipe(folder / "Recipe.xml", problems), problems);
  for (const LevelProblem& problem : problems) ADD_FAILURE() << problem.text;
  return plan;
}

TEST_F(TrackShapingTest, APieceClimbsAsItDidWhereItWasCut) {
  const TrackPlan hill = PlanOf("<straight length='70' rise='7'/>");
  TrackRootPrefabs::StorePrefab(*CutPiece(hill, 100, 140, "Climb", "somebody"));
  std::vector<float> heights;  // between its ends
  for (const PlanKey& key : hill.keys)
    if (key.x >= 100 && key.x <= 140) heights.push_back(key.position.y);
  // Apart from the piece the new track is level and starts at height 0, so its last height is the
  // climb of the piece alone.
  EXPECT_NEAR(PlanOf("<piece name='Climb'/>").keys.back().position.y, heights.back() - heights.front(),
              0.01f);
}

// Every kind of jump and a bend, cut out of one track and laid in another.
TEST_F(TrackShapingTest, APieceKeepsItsJumpsAndWhatStandsThere) {
  const TrackPlan cut = PlanOf(
      "<table lip='17' height='2' drop='3' zone='Trick'/><straight length='40'/>"
      "<kicker lip='18' height='2.2' drop='3' zone='None'/><turn angle='60' radius='45'/><straight "
      "length='50' soft='1'/>"
      "<canyon lip='20' height='2.5' drop='6' zone='Scrub'/><straight length='20'/>");
  // What follows the 40 m straight of PlanOf begins at 85. The piece therefore lies at the same
  // place in both tracks, and the plans can be compared without an offset.
  const Piece piece = *CutPiece(cut, 85, cut.goalX - 30, "Everything", "somebody");
  TrackRootPrefabs::StorePrefab(piece);
  // Places in a change count from the start of the piece, hence the minus 85. A key set right on
  // the lip must neither lose the ramp nor make two of it.
  Piece split = TrackShaping::Reshape(piece, {"split " + std::to_string(cut.ramps[0].lip - 85)});
  split.name = "Split";
  TrackRootPrefabs::StorePrefab(split);
  EXPECT_EQ(PlanOf("<piece name='Split'/>").ramps.size(), 1u);
  const TrackPlan laid = PlanOf("<piece name='Everything'/>");

  auto zones = [](const TrackPlan& of) {
    std::vector<std::tuple<PlanZone::Kind, long, long>> met;
    // The goal isn't part of the piece, which stops 30 m before it. The other zones are rounded to
    // whole metres, so small shifts don't count.
    for (const PlanZone& zone : of.zones)
      if (zone.kind != PlanZone::Kind::Goal)
        met.push_back({zone.kind, std::lround(zone.start), std::lround(zone.end)});
    std::ranges::sort(met);
    return met;
  };
  EXPECT_EQ(zones(laid), zones(cut));
  EXPECT_EQ(laid.jumps.size(), 3u);
  ASSERT_EQ(laid.ramps.size(), 1u);
  EXPECT_NEAR(laid.ramps[0].start, cut.ramps[0].start, 0.1f);
  EXPECT_EQ(laid.ramps[0].slope, cut.ramps[0].slope);
  // The last ten keys are not compared, since the tracks need not agree behind the end of the
  // piece.
  for (size_t i = 0; i < laid.keys.size() - 10; ++i) {
    EXPECT_LT(Distance(laid.keys[i].position, cut.keys[i].position), 0.1f) << i;
    EXPECT_EQ(laid.keys[i].width, cut.keys[i].width) << i;
    EXPECT_NEAR(laid.keys[i].ground, cut.keys[i].ground, 0.1f) << i;
  }
}

TEST_F(TrackShapingTest, OnlyTheTriggersOfALevelChange) {
  const std::string level = "TRACK_DESERT_LOW_1";
  std::vector<LevelProblem> problems;
  LevelRecipe recipe = ReadRecipe(Resources::Root() / "levels" / (level + ".xml"), problems);
  const std::string scene = *Resources::ReadText("generated/scenes/" + level + ".xml");
  const RiddenShapes ridden =
      *RiddenShapes::Read(*Resources::ReadText("generated/levels/" + level + RiddenShapes::kSuffix));
  // The words are passed with their opening bracket, so that closing tags aren't counted.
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
  // The list was still empty before this call, so whatever is in it now was reported here.
  RebuildTriggers(recipe, ridden, scene, problems);
  EXPECT_FALSE(problems.empty()) << "another road needs the whole build";
}

}  // namespace
}  // namespace game
