/*
 * Checks how a drawn spline becomes a level: first the bare geometry helpers on small strips of
 * vertices, then the whole generator on one small track. The HandMade fixture lays that track anew
 * for each test, with its start and goal. A test then changes the spline, the properties or the
 * triggers, calls CreateGeometry or RegenerateTriggers, and looks at the objects, meshes and
 * colliders that came out, or at generator.problems. Several tests generate twice, since replacing
 * or keeping an earlier level is part of what they check.
 */
#include <gmock/gmock.h>

#include "engine/core/engine.h"
#include "engine/core/layers.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/render/renderer.h"
#include "game/devtools/trackbuilder/control_feedback_generator.h"
#include "game/devtools/trackbuilder/land/terrain_patch.h"
#include "game/devtools/trackbuilder/occlusion_gatherer.h"
#include "game/devtools/trackbuilder/track_editor.h"
#include "game/devtools/trackbuilder/track_mesh_generator.h"
#include "game/race/track/level_geometry.h"
#include "game/race/track/riding_triggers.h"

namespace game {
namespace {

using Internals = MeshGeneratorInternals;
using testing::ElementsAre;

// Vertices outwards along z, at those distances.
Internals::Strip StripAt(float x, std::vector<float> distances, float y = 0) {
  Internals::Strip strip;
  for (float z : distances) strip.push_back({{x, y, z}});
  return strip;
}

TEST(Zipper, JoinsStripsOfAnyLength) {
  struct Case {
    std::vector<float> a, b;
    std::vector<uint32_t> triangles;
  };
  for (const Case& strips : {
           // The first strip's vertices are numbered before the second's, so with 3 and 3 the
           // second starts at 3. Strips of n and m vertices take n + m - 2 triangles: 3 and 3 give
           // 4, 4 and 3 give 5, 1 and 2 give 1. A lone vertex beside three is the exception and
           // gets none.
           Case{{0, 1, 2}, {0, 1, 2}, {0, 3, 4, 0, 4, 1, 1, 4, 5, 1, 5, 2}},
           Case{{0, 1, 2, 9}, {0, 3, 9}, {0, 4, 5, 0, 5, 1, 1, 5, 2, 2, 5, 6, 2, 6, 3}},
           Case{{0}, {0, 1}, {0, 1, 2}},
           Case{{0, 1}, {0}, {0, 2, 1}},
           Case{{0}, {0, 1, 2}, {}},
       }) {
    std::vector<Internals::Strip> both{StripAt(0, strips.a), StripAt(1, strips.b)};
    EXPECT_EQ(Internals::CreateBezierPatch(both, false).parts[0].indices, strips.triangles);
  }
}

TEST(Profiles, FindTheirPartnersOrSayWhyNot) {
  using Method = Internals::VertexConnectionResolveMethod;
  Internals::Strip from = StripAt(0, {0, 2, 4}), to = StripAt(1, {3, 4, 5, 6, 7.2f});
  // from[2] is the end of its strip and finds the end of the other, index 4. By Distance its z of
  // 4 meets the equal z at index 1.
  EXPECT_EQ(Internals::FindBestConnectedVertex(from, 2, to, Method::Traversal), 4);
  EXPECT_EQ(Internals::FindBestConnectedVertex(from, 2, to, Method::Distance), 1);
  // Index 4 lies beyond a strip of three, so the partner is its last vertex, 2.
  EXPECT_EQ(Internals::FindBestConnectedVertex(to, 4, from, Method::ByIndex), 2);
  EXPECT_EQ(Internals::FindBestConnectedVertex(from, 0, to, Method::Undefined), -1);
  EXPECT_EQ(Internals::FindBestConnectedVertex(from, 0, StripAt(1, {0}), Method::Traversal), -1);
  using Cause = Internals::RejectionCause;
  // The list is static and outlives a call. ElementsAre wants these two causes in this order and
  // nothing else, so the three successful searches mustn't add one, nor may anything that ran
  // earlier in the process have left one behind.
  EXPECT_THAT(Internals::rejections, ElementsAre(Cause::Undefined, Cause::TooFewVertices));
}

TEST(Profiles, BlendSoftlyInBothDirections) {
  Internals::Strip low = StripAt(0, {0, 0.05f, 5}), high = StripAt(0, {0, 5}, 8);
  std::vector<Internals::Strip> up = Internals::TweenLandGeometry(low, high, 4, false);
  ASSERT_EQ(up.size(), 4u);
  ASSERT_EQ(up[1].size(), 2u) << "points that nearly touch are one";
  // Strip 1 of the 4 has risen by a quarter of the 8 m between low and high, to 2. With the last
  // argument true it stands at three quarters, 6.
  EXPECT_NEAR(up[1][1].position.y, 2, 1e-4f);
  EXPECT_NEAR(Internals::TweenLandGeometry(low, high, 4, true)[1][1].position.y, 6, 1e-4f);
}

// A track made by hand: 100 m with a hill, 50 m of land on both sides, a start and a goal.
class HandMade : public testing::Test {
 protected:
  // Must stay the first member: initialisers run in order of declaration, and the ones below
  // already make objects and add components.
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Object& editor = Object::Make("New");
  TrackProperties& properties = editor.Add<TrackProperties>();
  TrackMeshGenerator& generator = editor.Add<TrackMeshGenerator>();

  HandMade() {
    // Has to come first: the spline taken below and the object tagged Triggers, which AddTrigger
    // looks up, must exist by then.
    editor.Add<TrackEditor>().Reset();
    TrackRootSpline& spline = *generator.MainTrackSpline();
    // Five keys take four curves, with 3 * 4 + 1 = 13 control points. Three are added to the one
    // that the spline has to begin with.
    for (int i = 0; i < 3; ++i) spline.AddCurve();
    const Vec3 keys[] = {{0, 0, 0}, {30, 0, 0}, {45, 4, 0}, {70, -3, 0}, {100, -3, 0}};
    for (int i = 4; i >= 0; --i) {
      spline.SetControlPoint(3 * i, keys[i]);
      // Key i is control point 3 * i, the handle before it 3 * i - 1. Placed 5 m back at the key's
      // own height, the handle makes the road arrive level. The first key has no handle before it.
      if (i > 0) spline.SetControlPoint(3 * i - 1, keys[i] - Vec3{5, 0, 0});
    }
    properties.visualSubdivisionLevel = 1;
    AddTrigger<StartTrigger>(5, 2);
    AddTrigger<GoalTrigger>(90, 2);
  }
  template <class Trigger>
  Object& AddTrigger(float x, float length) {
    Object& holder = Object::Make(Trigger::TypeName(), Scenes::FindTagged("Triggers").front());
    // A rough height is enough, as the box is 100 m high. Along the track it reaches half its
    // length to either side: the start at 5 with length 2 covers 4 to 6.
    holder.SetPosition({x, x < 35 ? 0 : x < 60 ? 2.0f : -3, 0});
    holder.Add<BoxCollider>().size = {length, 100, 4};
    holder.Find<BoxCollider>()->isTrigger = true;
    holder.Add<Trigger>();
    return holder;
  }
  // Generates anew, so each call tells of the track as it stands at that moment.
  std::vector<std::string> Problems() {
    generator.CreateGeometry();
    std::vector<std::string> texts;
    for (const LevelProblem& problem : generator.problems) texts.push_back(problem.text + problem.Place());
    return texts;
  }
  // Of vertices at the same place in both meshes, how far their normals differ at most; -1 without any.
  static float Crease(const Object& a, const Object& b) {
    const Mesh &first = *a.Find<MeshRenderer>()->mesh, &second = *b.Find<MeshRenderer>()->mesh;
    // Takes a point from a's space to b's, which holds as long as neither object is rotated or
    // scaled. Points less than 1 cm apart count as the same, since 0.01 squared is 1e-4.
    Vec3 shift = a.Position() - b.Position();
    float most = -1;
    for (size_t i = 0; i < first.positions.size(); ++i)
      for (size_t j = 0; j < second.positions.size(); ++j)
        if ((first.positions[i] + shift - second.positions[j]).LengthSquared() < 1e-4f)
          most = std::max(most, Distance(first.normals[i], second.normals[j]));
    return most;
  }
};

TEST_F(HandMade, BecomesALevelThatCanBeRidden) {
  generator.CreateGeometry();
  Object& level = *generator.CreateGeometry();
  EXPECT_TRUE(generator.problems.empty());
  EXPECT_EQ(Scenes::FindComponents<TrackRoot>(true).size(), 1u) << "the first one is gone";
  std::vector<Object*> blocks = OcclusionGatherer::FindBlocks(level);
  ASSERT_EQ(blocks.size(), 5u);
  std::vector<TerrainPatch*> patches = blocks[2]->FindAllInChildren<TerrainPatch>(true);
  ASSERT_EQ(patches.size(), 6u);
  // Block index 2 is called slice 3, so slices are counted from one.
  EXPECT_EQ(patches[4]->ToString(), "Type (Background), Slice (3), SubMesh (1)");

  level.SetActive(true);
  engine.Frame(0.02f);
  // The plane lies about 5 m below zero, which is 2 m under the track's lowest key at -3.
  EXPECT_TRUE(TrackRoot::IsBelowKillPlane(-5.1f));
  EXPECT_FALSE(TrackRoot::IsBelowKillPlane(-4.9f));
  struct Case {
    Vec3 above;
    const char* layer;
    float height;
  };
  // Rays pass the backs of triangles, so these also tell that everything faces upwards.
  for (Case ray : {Case{{45, 20, 0.2f}, "Road", 4}, Case{{45, 20, 0.2f}, "RoadWorldSpace", 4},
                   Case{{10, 20, -9}, "RoadWorldSpace", 0}, Case{{10, 20, 9}, "RoadWorldSpace", 0},
                   Case{{90, 20, 45}, "Default", -3}}) {
    RaycastHit hit;
    ASSERT_TRUE(Physics::Raycast(ray.above, {0, -1, 0}, 30, Layers::Mask(ray.layer), &hit)) << ray.layer;
    // Rays start at 20 and reach down to -10, well below the lowest height expected. The road must
    // fit within 5 cm, while the land beside it may be rough and gets 0.7 m.
    EXPECT_NEAR(hit.point.y, ray.height, std::abs(ray.above.z) < 1 ? 0.05f : 0.7f) << ray.layer;
  }
  const OcclusionArea& area = *level.Find<OcclusionArea>();
  // The area is a little smaller than the level: 95 of 100 m in length, 88 of 100 m in width.
  EXPECT_NEAR(area.center.x, 50, 0.5f);
  EXPECT_NEAR(area.size.x, 95, 0.5f);
  EXPECT_NEAR(area.size.z, 88, 1);
}

TEST_F(HandMade, SeamsDontShowOnceWelded) {
  for (bool weld : {false, true}) {
    generator.weldNormalSeams = weld;
    std::vector<Object*> blocks = OcclusionGatherer::FindBlocks(*generator.CreateGeometry());
    auto patch = [&](int block, int submesh) -> Object& {
      return *blocks[block]->Child("Foreground Terrain")->Children()[submesh];
    };
    // The three seams are road to land, land to the next block's land, and two strips of land
    // within a block. Welded normals must be exactly equal. Unwelded ones must differ, or the
    // welded pass would prove nothing. Crease's -1 for meshes that share no vertex fails both
    // ways.
    for (float crease : {Crease(*blocks[0], patch(0, 0)), Crease(patch(0, 0), patch(1, 0)),
                         Crease(patch(0, 0), patch(0, 1))})
      EXPECT_TRUE(weld ? crease == 0 : crease > 0.01f) << weld << " " << crease;
  }
}

TEST_F(HandMade, TheRoadTellsItsRampsAndLandings) {
  Object& level = *generator.CreateGeometry();
  // The colour of a mesh's middle line at that distance.
  auto colorAt = [&](std::string_view name, float x) {
    // Cross sections have three vertices with the middle one second, hence the start at 1 and the
    // steps of 3. The first vertex beyond x wins, so this relies on blocks and their vertices
    // coming in order of x.
    for (const auto* renderer : level.FindAllInChildren<MeshRenderer>(true))
      for (size_t i = 1; renderer->mesh->name == name && i < renderer->mesh->positions.size(); i += 3)
        if (renderer->object().ToWorld(renderer->mesh->positions[i]).x > x)
          return Color(renderer->mesh->colors[i]);
    return Color{-1};
  };
  EXPECT_EQ(colorAt("Slope Helper", 10).a, 0);
  EXPECT_GT(colorAt("Slope Helper", 37).r, 0.9f);
  EXPECT_GT(colorAt("Slope Helper", 57).g, 0.9f);
  // The two meshes use opposite channels: uphill is red in Slope Helper but green in Road Mesh,
  // and downhill the other way round. At 37 m the road climbs towards 4, at 57 m it falls towards
  // -3.
  EXPECT_EQ(colorAt("Road Mesh", 37), (Color{0, 1, 0, 0}));
  EXPECT_EQ(colorAt("Road Mesh", 57), (Color{1, 0, 0, 0}));
}

TEST_F(HandMade, ErosionRoughensTheLandButNotTheRoadsEdge) {
  for (bool erode : {false, true}) {
    properties.erosion.useErosion = erode;
    const Object& block = *OcclusionGatherer::FindBlocks(*generator.CreateGeometry()).front();  // a level one
    float atEdge = 0, outside = 0;
    for (Vec3 point : block.FindInChildren<TerrainPatch>(true)->Mesh().positions) {
      // This patch lies on the negative side of z, with the road's edge at about -0.5. Points
      // there must stay at height 0 even with erosion, or the land would part from the road.
      float& most = point.z > -0.51f ? atEdge : outside;
      most = std::max(most, std::abs(point.y));
    }
    EXPECT_LT(atEdge, 1e-4f);
    EXPECT_EQ(outside > 0.1f, erode);
    EXPECT_LE(outside, 0.6f);
  }
}

TEST_F(HandMade, TheRoadsPictureRunsOnFromBlockToBlock) {
  std::vector<Object*> blocks = OcclusionGatherer::FindBlocks(*generator.CreateGeometry());
  const Mesh& road = *blocks[1]->Find<MeshRenderer>()->mesh;
  // The picture repeats every 7.5 m, counted from the start of the track and not of the block.
  // Vertex 1 is the middle of the block's first cross section.
  EXPECT_NEAR(road.uv[1].y, blocks[1]->Position().x / 7.5f, 1e-3f);
  EXPECT_NEAR(road.uv[2].x - road.uv[0].x, 0.5f / 3.75f, 1e-4f) << "a narrow road shows the middle of it";
}

TEST_F(HandMade, MistakesAreFoundWithTheirPlace) {
  Scenes::FindObject("GoalTrigger")->DestroyNow();
  AddTrigger<KillTrigger>(20, 1);
  generator.TerrainContour()->DeleteSlice(3, *generator.MainTrackSpline());
  EXPECT_THAT(Problems(),
              ElementsAre("there is no goal", testing::HasSubstr("GameplayTriggers/KillTrigger is too short"),
                          "a key point has no land (at 30 m)"));
  // Lifts the hilltop from 4 to 14 m, so the road climbs 14 m within 15, about 43 degrees on
  // average. The earlier mistakes are still there, hence Contains instead of ElementsAre.
  generator.MainTrackSpline()->SetControlPoint(6, {45, 14, 0});
  EXPECT_THAT(Problems(),
              testing::Contains(testing::StartsWith("the road is steeper than wheels can ride (at 3")));
  properties.colliderSubdivisionLevel = 0;
  EXPECT_THAT(Problems(), testing::Contains("there is nothing to ride on"));
}

TEST_F(HandMade, AGapUnderTheRoadIsFound) {
  auto& strip = *generator.CreateGeometry()->Child("MainCollision")->Find<MeshCollider>();
  std::vector<Vec3> vertices = strip.Vertices();
  // Cuts 4 m out of a finished level's collision strip. RegenerateTriggers then checks that same
  // strip, whereas CreateGeometry would build a new one without the gap.
  std::erase_if(vertices, [](Vec3 vertex) { return vertex.x > 10 && vertex.x < 14; });
  strip.SetMesh(vertices, {});
  generator.RegenerateTriggers();
  ASSERT_EQ(generator.problems.size(), 1u);
  EXPECT_EQ(generator.problems[0].text, "there is a gap under the road");
  // The place reported is where the ground begins again, not where it ends.
  EXPECT_NEAR(generator.problems[0].trackX, 14, 0.6f);
}

TEST_F(HandMade, WithoutCrossSectionsTheOldLevelStays) {
  // The Ref has to notice when its object is destroyed; that is how the last check sees whether a
  // failed run took the old level with it.
  Ref<Object> level = generator.CreateGeometry();
  properties.visualSubdivisionLevel = 0;
  EXPECT_EQ(generator.CreateGeometry(), nullptr);
  EXPECT_TRUE(level);
}

TEST_F(HandMade, TriggersAndMarksAreMadeAnewOnTheSameLand) {
  using Mark = ControlFeedbackGenerator::MarkType;
  editor.Add<ControlFeedbackGenerator>().materials = {{Mark::Landing, "landing"}, {Mark::Scrub, "scrub"}};
  generator.RegenerateTriggers();  // there is no level yet
  Ref<Object> level = TrackEditor::FindTrackRootObject();
  ASSERT_TRUE(level);
  Vec2 whole = level->FindInChildren<FeedbackArea>(true)->range;

  // Covers 62 to 82 m. The landing's mark must then end 5 m before that, at 57, while its
  // beginning stays where it was.
  AddTrigger<ScrubTrigger>(72, 20);
  generator.RegenerateTriggers();
  // Still set, so the triggers were replaced within the same level. Start, goal and scrub make the
  // 3 below.
  ASSERT_TRUE(level);
  EXPECT_EQ(level->FindAllInChildren<TriggerBase>(true).size(), 3u);
  std::vector<FeedbackArea*> marks = level->FindAllInChildren<FeedbackArea>(true);
  ASSERT_EQ(marks.size(), 2u);
  EXPECT_EQ(marks[1]->mark, "scrub");
  EXPECT_EQ(marks[0]->range.x, whole.x);
  EXPECT_NEAR(marks[0]->range.y, 62 - 5, 0.6f) << "the landing's mark keeps its distance";

  // Covers 44 to 72 m and with it the whole descent from 45 to 70, so the uphill is the one
  // feature left.
  AddTrigger<BlockLandingArea>(58, 28);
  const TrackRoot& root = *generator.CreateGeometry()->Find<TrackRoot>();
  ASSERT_EQ(root.features.size(), 1u);
  EXPECT_EQ(root.features[0].type, TrackFeature::Type::Uphill);
}

TEST_F(HandMade, TheRoadTakesTheTintOfTheGround) {
  properties.terrainMaterial = Material::Make("Surface");
  properties.roadMaterial = Material::Make("Surface");
  Material &ground = *properties.terrainMaterial, &road = *properties.roadMaterial;
  ground.Set("_SurfaceColor", Color{1, 1, 1, 0.5f});
  EXPECT_FALSE(TrackProperties::SyncMaterialProperty_Color(ground, road, "_SurfaceColor"))
      << "alpha doesn't count";
  ground.Set("_SurfaceColor", Color{1, 0.5f, 0});
  ground.Set("_UVOffset_x", 3);
  ground.Set("_UVSize_Ground", 7);
  road.Set("_UVSize_Ground", 1);
  // Generating brings the ground's values to the road: 7 replaces the road's own 1, but
  // _UVOffset_x, which the road lacks, isn't added to it.
  generator.CreateGeometry();
  EXPECT_EQ(road.GetColor("_SurfaceColor"), (Color{1, 0.5f, 0}));
  EXPECT_EQ(road.GetFloat("_UVSize_Ground"), 7);
  EXPECT_FALSE(road.Has("_UVOffset_x"));
}

}  // namespace
}  // namespace game
