/*
 * Builds levels from short recipes and checks both the complaints and the results. The usual path
 * is Mistakes: it writes a recipe to a temporary file, has ReadRecipe parse it, and runs
 * BuildLevel if that found no problem, leaving the result in built for the test to look at. Hills
 * and Replacer take over the running engine but skip recipes. They lay splines by hand to test how
 * slopes become features and how triggers move from the bent world into straight track space.
 * Features live in the static list generatedFeatures, which GenerateFeatures has to fill before a
 * test reads it.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <map>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/core/temporary_folder.h"
#include "game/devtools/trackbuilder/land/track_terrain.h"
#include "game/devtools/trackbuilder/level_builder.h"
#include "game/devtools/trackbuilder/road/track_features.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"
#include "tests/trackbuilder/all_levels.h"

namespace game {
namespace {

class Builder : public testing::Test {
 protected:
  // Declared before the engine and so destroyed after it, since one test makes this folder the
  // root of the engine's resources.
  TemporaryFolder folder;
  Engine engine{{.headless = true, .content = CONTENT_DIR}};

  // What the builder says about a recipe: "line: text" for each mistake.
  std::vector<std::string> Mistakes(const std::string& pieces,
                                    const std::string& attributes = "race='false'") {
    std::filesystem::path file = folder / "Recipe.xml";
    std::ofstream(file) << "<level landscape='Desert' " << attributes << ">\n" << pieces << "\n</level>";
    std::vector<LevelProblem> problems;
    LevelRecipe recipe = ReadRecipe(file, problems);
    // A recipe with mistakes isn't built, and built then keeps what an earlier call left there.
    // Problems found while building join the same list.
    if (problems.empty()) built = BuildLevel(recipe, problems);
    std::vector<std::string> texts;
    for (const LevelProblem& problem : problems)
      texts.push_back(std::to_string(problem.line) + ": " + problem.text);
    return texts;
  }
  BuiltLevel built;
};

TEST_F(Builder, TellsWhatIsWrongAndWhere) {
  struct Case {
    const char* pieces;
    const char* mistake;  // its beginning
  };
  for (const Case& recipe : {
           Case{"<straight length='30'/>\n<loop/>", "3: there is no piece called <loop>"},
           Case{"<straight lenght='30'/>", "2: <straight> has no lenght"},
           Case{"<straight length='long'/>", "2: length can't be \"long\""},
           Case{"<turn angle='60' radius='12'/>", "2: a turn's radius must be at least 25 m"},
           Case{"<turn angle='60' surface='Rock'/>", "2: only straights and bumps can have a surface"},
           Case{"<straight length='30' surface='Mud'/>", "2: no road is paved with that"},
           Case{"<table lip='30' height='0.8'/>", "2: the ramp bends too sharply"},
           Case{"<jump lip='15' height='1.8' rise='9'/>", "2: no bike clears this jump"},
           Case{"<whoops count='5' height='2' spacing='4'/>",
                "2: these bumps are steeper than wheels can climb"},
           Case{"<turn angle='200' radius='30'/>\n<turn angle='170' radius='30'/>\n<straight length='90'/>",
                "0: the track comes back to itself"},
           Case{"<slow-down at='Lip'/>\n<turn angle='60'/>", "2: no jump or turn follows"},
           Case{"<flag flag='!Trick'/>", "2: there is no flag \"Trick\""},
           Case{"<properties steepSlope='9'/>", "2: <properties> has no steepSlope"},
           Case{"<properties roadMaterial='Mud'/>", "2: roadMaterial can't be \"Mud\""},
           Case{"<properties>\n<erosion groundDetails='much'/></properties>", "3: groundDetails can't be"},
           Case{"<straight length='30'>", "3: "},  // not well-formed
       }) {
    std::vector<std::string> mistakes = Mistakes(recipe.pieces);
    // Ends the test on an empty list, because mistakes[0] is read next. Just the beginning of the
    // first mistake is compared, so others may follow it.
    ASSERT_FALSE(mistakes.empty()) << recipe.pieces;
    EXPECT_TRUE(mistakes[0].starts_with(recipe.mistake)) << mistakes[0];
  }
}

TEST_F(Builder, OnlyKnowsTheLandscapesWeather) {
  EXPECT_EQ(Mistakes("", "weather='Late son'"),
            (std::vector<std::string>{
                "1: there is no weather \"Late son\"; there is Late sun, Noon, Dusk, Night"}));
}

TEST_F(Builder, LaysEveryTrigger) {
  ASSERT_EQ(Mistakes("<throttle/><straight length='30'/><flag flag='!Tricks'/><straight length='30'/>"
                     "<toggle-objects objects='Sun, Life/Banner' input='Pressed'/><straight length='30'/>"
                     "<toggle-interface feedback='true' control='true'/><straight length='30'/>"),
            std::vector<std::string>{});
  // These are bits of the scene's text as written, so they also fix the order of neighbouring
  // attributes. The recipe's !Tricks must come out as Tricks, and its feedback and control under
  // their longer names.
  for (const char* trigger : {"<ForceThrottleTrigger ", "flag=\"Tricks\"",
                              "inputMode=\"Pressed\" ObjectsToToggle=\"Sun, Life/Banner\"",
                              "toggleFeedback=\"true\" toggleControlButton=\"true\""})
    EXPECT_NE(built.scene.find(trigger), std::string::npos) << trigger;
}

// The level's own words outweigh the landscape's.
TEST_F(Builder, SetsWhatTheRecipeSaysOfTheProperties) {
  const char* jump = "<table lip='17' height='2' drop='3'/>";
  ASSERT_EQ(Mistakes(jump), std::vector<std::string>{});
  // A copy, because the next call to Mistakes replaces built.
  const std::string usual = built.ridden.Write();
  ASSERT_EQ(Mistakes(std::string(jump) +
                     "<properties enableCameraTerrainCollision='true' colliderSubdivisionLevel='1' "
                     "terrainColor_Ground='#102030'><erosion useErosion='false'/></properties>"),
            std::vector<std::string>{});
  // A colour given without alpha is written as opaque: #102030 becomes #102030FF.
  EXPECT_NE(built.scene.find("lodColor_Ground=\"#102030FF\""), std::string::npos);
  // With colliderSubdivisionLevel at 1 and erosion off there must be less to write.
  EXPECT_LT(built.ridden.Write().size(), usual.size());
}

TEST_F(Builder, KeepsErosionWithinItsLimits) {
  auto land = [this](const char* ground) {
    EXPECT_EQ(
        Mistakes("<straight length='60'/><properties><erosion " + std::string(ground) + "/></properties>"),
        std::vector<std::string>{});
    return built.seen.Write();
  };
  // The two have to differ, which proves that erosion changes the land at all. Otherwise the
  // equalities below would mean nothing.
  const std::string smooth = land("useErosion='false'"), coarse = land("groundResolution='1'");
  // Not EXPECT_EQ, which would print whole levels.
  EXPECT_TRUE(coarse != smooth);
  // A resolution below 1 is raised to 1, and details are held between 0 and 1, so 1.5 gives the
  // same land as 1, and -1 the same as 0. Comparing whole outputs works because equal recipes give
  // equal levels.
  EXPECT_TRUE(land("groundResolution='0.2'") == coarse);
  EXPECT_TRUE(land("groundDetails='1.5'") == land("groundDetails='1'"));
  EXPECT_TRUE(land("groundDetails='-1'") == land("groundDetails='0'"));
}

TEST_F(Builder, RacesHaveTheirLengthAndTheirJumps) {
  // Without race='false' the level counts as a race. One straight of 200 m then breaks two rules,
  // first the one on its length in seconds, then the one on its jumps.
  std::vector<std::string> mistakes = Mistakes("<straight length='200'/>", "");
  ASSERT_EQ(mistakes.size(), 2u);
  EXPECT_NE(mistakes[0].find("seconds"), std::string::npos);
  EXPECT_NE(mistakes[1].find("three jumps"), std::string::npos);
}

TEST_F(Builder, NoTwoRacesHaveTheSameOrderOfPieces) {
  std::map<std::vector<std::string>, std::string> races;
  for (const std::string& name : AllLevels()) {
    std::vector<LevelProblem> problems;
    LevelRecipe recipe = ReadRecipe(Resources::Root() / "levels" / (name + ".xml"), problems);
    if (!recipe.race) continue;
    std::vector<std::string> order;
    // Straights are left out of the order, so races that differ in nothing but their straights
    // count as the same.
    for (const LevelPiece& piece : recipe.pieces)
      if (piece.kind != "straight") order.push_back(piece.kind);
    // emplace keeps the earlier entry if the order is already there, so same names the race that
    // this one repeats.
    auto [same, isNew] = races.emplace(order, name);
    EXPECT_TRUE(isNew) << name << " is laid like " << same->second;
  }
  // Keeps the test from passing on an empty or shrunken list of levels.
  EXPECT_GE(races.size(), 9u);
}

TEST_F(Builder, TellsWhatALandscapeLacks) {
  std::filesystem::create_directories(folder / "levels/landscapes");
  std::ofstream(folder / "levels/landscapes/Desert.xml")
      << "<landscape spans='rainbow'><fence model='rail-fence' far='3'/></landscape>";
  // Has to run before the root moves, as the temporary folder holds nothing but the landscape and
  // the look couldn't be found there.
  ASSERT_TRUE(Material::HasLook("DesertRoad"));  // known from here on
  Resources::SetRoot(folder.path());
  EXPECT_EQ(Mistakes("<straight length='30'/>"),
            (std::vector<std::string>{"0: <fence> has no far", "0: Desert: nothing is called \"rainbow\""}));
}

TEST_F(Builder, TheSameRecipeGivesTheSameLevel) {
  const char* pieces = "<table lip='17' height='2' drop='3'/>\n<turn angle='60' radius='40'/>";
  ASSERT_EQ(Mistakes(pieces), std::vector<std::string>{});
  // Taken away before the second call, which fills built again.
  BuiltLevel first = std::move(built);
  Mistakes(pieces);
  EXPECT_EQ(first.scene, built.scene);
  EXPECT_EQ(first.ridden.Write(), built.ridden.Write());
  EXPECT_EQ(first.seen.Write(), built.seen.Write());
}

TEST_F(Builder, DamagedLevelFilesAreRefused) {
  Mistakes("<straight length='60'/>");
  std::string bytes = built.ridden.Write();
  ASSERT_TRUE(RiddenShapes::Read(bytes));
  EXPECT_FALSE(RiddenShapes::Read(bytes.substr(0, bytes.size() / 2)));
  // Shapes of the other kind are refused even when their bytes are undamaged.
  EXPECT_FALSE(SeenShapes::Read(bytes));
  // The four bytes after the first four become 0x7f7f7f7f, more than 2 billion.
  for (size_t i = 4; i < 8; ++i) bytes[i] = '\x7f';  // a count that no file could hold
  EXPECT_FALSE(RiddenShapes::Read(bytes));
}

// A straight spline over a hill: flat, up, flat on top, down, flat.
class Hills : public Builder {
 protected:
  // length is the horizontal run of each slope, and the height follows from the angle: 12 m at 20
  // degrees climb 4.37 m. Five curves take 1 + 5 * 3 = 16 points and 6 modes, one for each key.
  TrackRootSpline& Make(float length, float slopeDegrees) {
    Object& holder = Object::Make("Track");
    auto& spline = holder.Add<TrackRootSpline>();
    holder.Add<TrackProperties>();
    float height = length * std::tan(slopeDegrees * kRadians), x = 0, y = 0;
    spline.points = {{0, 0, 0}};
    for (auto [dx, dy] :
         {std::pair{30.0f, 0.0f}, {length, height}, {20.0f, 0.0f}, {length, -height}, {30.0f, 0.0f}}) {
      // Handles at one and two thirds of the way make a Bezier curve a straight line, so the slope
      // has the same angle all along.
      for (float share : {1 / 3.0f, 2 / 3.0f, 1.0f})
        spline.points.push_back({x + dx * share, y + dy * share, 0});
      x += dx;
      y += dy;
    }
    spline.modes.resize(6);
    return spline;
  }
  std::vector<TrackFeature::Type> FeaturesOf(TrackRootSpline& spline) {
    // Needs the TrackProperties that Make puts on the spline's own object. The result is read from
    // the static list, so it holds for the latest spline given.
    TrackFeatureGenerator::GenerateFeatures(spline, *spline.object().Find<TrackProperties>());
    std::vector<TrackFeature::Type> types;
    for (const TrackFeature& feature : TrackFeatureGenerator::generatedFeatures)
      types.push_back(feature.type);
    return types;
  }
};

TEST_F(Hills, SteepLongOnesBecomeFeatures) {
  using Type = TrackFeature::Type;
  // 12 m at 20 degrees are steep and long enough, up as well as down. The same length at 12
  // degrees isn't steep enough, and 3 m at 25 degrees climb just 1.4 m.
  EXPECT_EQ(FeaturesOf(Make(12, 20)), (std::vector{Type::Uphill, Type::Downhill}));
  EXPECT_EQ(FeaturesOf(Make(12, 12)), std::vector<Type>{}) << "too gentle";
  EXPECT_EQ(FeaturesOf(Make(3, 25)), std::vector<Type>{}) << "a rhythm bump";
}

TEST_F(Hills, TriggersCutLandingZones) {
  TrackRootSpline& spline = Make(20, 20);
  FeaturesOf(spline);
  TrackFeature& landing = TrackFeatureGenerator::generatedFeatures[1];
  float start = landing.startPoint, end = landing.endPoint, middle = (start + end) / 2;

  // A trigger from the middle of the landing to beyond its end takes away the back half.
  TrackFeatureGenerator::OverlapResult behind =
      TrackFeatureGenerator::FindTriggerOverlap(landing, {{middle, end + 0.1f}});
  TrackFeature cut = landing;
  TrackFeatureGenerator::RecalculateArea(spline, cut, 5, behind);
  // The start stays, and the end moves to 5 m before the trigger. Start and end points aren't
  // metres, so the gap is measured along the spline.
  EXPECT_EQ(cut.startPoint, start);
  EXPECT_NEAR(spline.CalculateSegmentDistance(cut.endPoint, middle, 100), 5, 0.4f);

  // This area begins just before the landing and ends just after it. Nothing of the landing is
  // left to keep, so the whole feature goes and the uphill remains.
  TrackFeatureGenerator::RemoveTriggerAreaOverlaps(spline, {}, 5, {}, {}, {}, {{start - 0.1f, end + 0.1f}});
  EXPECT_EQ(TrackFeatureGenerator::generatedFeatures.size(), 1u) << "covered as a whole";
  EXPECT_FALSE(TrackFeatureGenerator::FindTriggerOverlap(landing, {{0, 0.1f}}).Overlaps());
}

TEST_F(Hills, SlopesAreClassifiedByTheirAngle) {
  TrackProperties& properties = *Make(10, 10).object().Find<TrackProperties>();
  using Slope = TrackProperties::SlopeType;
  // Straight up has no slope type. A rise of 0.2 on 1 is 11.3 degrees and counts, while a fall of
  // 0.05 on 1 is 2.9 degrees and still Flat. The direction along z shows that the heading doesn't
  // matter. Uphill here isn't yet a feature: the hill of 12 degrees above was too gentle for that.
  EXPECT_EQ(properties.GetSlopeType({0, 1, 0}), Slope::Undefined);
  EXPECT_EQ(properties.GetSlopeType({1, 0, 0}), Slope::Flat);
  EXPECT_EQ(properties.GetSlopeType(Vec3{1, 0.2f, 0}.Normalized()), Slope::Uphill);
  EXPECT_EQ(properties.GetSlopeType(Vec3{0, -0.2f, 1}.Normalized()), Slope::Downhill);
  EXPECT_EQ(properties.GetSlopeType(Vec3{1, -0.05f, 0}.Normalized()), Slope::Flat);
}

// A quarter turn, so that world and track space differ.
class Replacer : public Builder {
 protected:
  // 60 m along x, a quarter circle of radius 60 around (60, 0, 60), then 60 m along z. Handles of
  // 0.5523 times the radius, here 33.1 m, are the usual way to bring a Bezier curve close to a
  // quarter circle.
  TrackRootSpline& MakeBend() {
    auto& spline = Object::Make("Track").Add<TrackRootSpline>();
    float h = 60 * 0.5523f;
    spline.points = {{0, 0, 0},        {20, 0, 0},   {40, 0, 0},   {60, 0, 0},    {60 + h, 0, 0},
                     {120, 0, 60 - h}, {120, 0, 60}, {120, 0, 80}, {120, 0, 100}, {120, 0, 120}};
    spline.modes.resize(4);
    // The points were assigned directly, so the distances must be worked out before anything asks
    // for a place along the track.
    spline.RecalculateSplineDistance();
    return spline;
  }
  Object& triggers = Object::Make("Triggers");
  Object& root = Object::Make("Level", nullptr, false);
};

TEST_F(Replacer, TriggersMoveToTheirDistanceAlongTheTrack) {
  TrackRootSpline& spline = MakeBend();
  triggers.tag = "Triggers";
  Object& goal = Object::Make("Goal", &triggers);
  // 20 m beyond the bend, turned so that the box's x side runs along the track, which heads along
  // z here.
  goal.SetPose({120, 2, 80}, Quat::Euler(0, -90, 0));
  goal.Add<BoxCollider>().size = {3, 400, 4};
  Object& off = Object::Make("Off", &triggers);
  off.Add<BoxCollider>().SetEnabled(false);

  TriggerReplacer().Run(root, spline);
  Object* copies = root.Child("GameplayTriggers");
  ASSERT_NE(copies, nullptr);
  ASSERT_EQ(copies->Children().size(), 1u) << "switched-off triggers stay out";
  Vec3 place = copies->Children()[0]->LocalPosition();
  // 60 m of straight, 94.25 m of bend and 20 m more put the goal at 174.25. Its height of 2 and
  // the box's size carry over unchanged.
  EXPECT_NEAR(place.x, 60 + 60 * kPi / 2 + 20, 0.3f);
  EXPECT_EQ(place.y, 2);
  EXPECT_EQ(copies->Children()[0]->Find<BoxCollider>()->size.x, 3);
}

TEST_F(Replacer, RampsBecomeSolidInTrackSpace) {
  TrackRootSpline& spline = MakeBend();
  triggers.tag = "Triggers";
  Object& holder = Object::Make("Ramp", &triggers);
  holder.SetPosition({120, 0, 70});
  auto& ramp = holder.Add<ParametricBezierCollider>();
  ramp.Reset();
  // In its holder's space the ramp runs 6 m along z and climbs 2 m. The checks below count on a
  // width of 2 from this channel.
  ramp.points = {{0, 0, 0}, {0, 0, 2}, {0, 1, 4}, {0, 2, 6}};
  ramp.metadataChannels[1].dataPoints = {2, 2};

  TriggerReplacer().Run(root, spline);
  ASSERT_NE(ramp.WorldSpaceCollider(), nullptr);
  // One corner of the lip: z is 70 + 6, and x is 120 less half the width.
  EXPECT_LT(Distance(holder.ToWorld(ramp.WorldSpaceCollider()->Vertices().back()), {119, 2, 76}), 1e-3f);
  Object& again = Object::Make("Level", nullptr, false);
  // The first run left a solid for the ramp in the world, among the triggers. A second run comes
  // across it and must still copy just the ramp.
  TriggerReplacer().Run(again, spline);
  ASSERT_EQ(again.Child("GameplayTriggers")->Children().size(), 1u) << "its solid in the world is no trigger";

  const MeshCollider& solid = *root.FindInChildren<MeshCollider>(true);
  EXPECT_EQ(solid.object().name, "Triggers/Ramp");
  EXPECT_EQ(Layers::Name(solid.object().layer()), "Obstacles");
  Vec3 foot = solid.object().ToWorld(solid.Vertices().front()),
       lip = solid.object().ToWorld(solid.Vertices().back());
  // 60 + 94.25 + 10 = 164.25 m along the track. The ramp's 6 m along z in the world become 6 m
  // along x here.
  EXPECT_NEAR(foot.x, 60 + 60 * kPi / 2 + 10, 0.3f);
  EXPECT_NEAR(lip.x - foot.x, 6, 0.05f);
  EXPECT_NEAR(lip.y, 2, 1e-3f);
  // Half the width lies on either side of the middle. The lip's corner at x 119 in the world has z
  // 1 here, because the sideways axis turned with the bend.
  EXPECT_EQ(foot.z, -1);
  EXPECT_EQ(lip.z, 1);
  // Wheels touch it from above.
  const std::vector<int>& t = solid.Triangles();
  const std::vector<Vec3>& v = solid.Vertices();
  Vec3 a = v[static_cast<size_t>(t[0])], b = v[static_cast<size_t>(t[1])], c = v[static_cast<size_t>(t[2])];
  // Tells the facing from the order of the corners: a cross product that points up means that the
  // first triangle faces up.
  EXPECT_GT(Cross(b - a, c - a).y, 0);
}

}  // namespace
}  // namespace game
