/*
 * Checks models from file to scene: meshes and their materials, instances as object trees, bones
 * and animation clips, bounds, and the distances of detail levels. Meshes are shared between those
 * who load them, whereas a renderer can have a material of its own. Most tests work on the game's
 * content; the one about bones switches the resources to a small model kept with the tests.
 */
#include "engine/render/meshes/model.h"

#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/render/meshes/lod_group.h"
#include "engine/render/pictures/texture.h"
#include "engine/render/renderer.h"
#include "engine/render/shader_globals.h"

using namespace engine;

namespace {

struct ModelTest : testing::Test {
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
};

TEST_F(ModelTest, AModelFileComesWithItsMeshAndPaint) {
  std::shared_ptr<Mesh> barrel = Mesh::Load("models/Scenery/barrel#barrel");
  ASSERT_TRUE(barrel);
  EXPECT_GT(barrel->TriangleCount(), 100);
  EXPECT_EQ(barrel->colors.size(), barrel->positions.size());
  EXPECT_NEAR(barrel->bounds.Size().y, 0.9f, 0.01f) << "stands upright, in metres";
  ASSERT_TRUE(barrel->parts[0].material);
  EXPECT_GT(barrel->parts[0].material->GetTexture("_Diffuse")->Width(), 1);
  // The name after # picks a mesh in the file. Without it the same pointer comes back, so a change
  // to this mesh would show wherever it is used.
  EXPECT_EQ(Mesh::Load("models/Scenery/barrel"), barrel) << "shared by all who ask";
}

// Whoever builds meshes relies on fronts: light and visibility both follow from them.
TEST_F(ModelTest, NormalsPointOutOfClosedMeshes) {
  for (const char* path : {"cube", "sphere", "cylinder", "models/Scenery/barrel"}) {
    std::shared_ptr<Mesh> mesh = Mesh::Load(path);
    float volume = 0;
    int agreeing = 0, all = 0;
    for (const Mesh::Part& part : mesh->parts) {
      for (size_t i = 0; i < part.indices.size(); i += 3, ++all) {
        uint32_t a = part.indices[i], b = part.indices[i + 1], c = part.indices[i + 2];
        Vec3 front = Cross(mesh->positions[b] - mesh->positions[a], mesh->positions[c] - mesh->positions[a]);
        // Adds the signed volume of the pyramid from the origin to this triangle; triangles facing
        // outward make the sum positive. A unit cube's triangle gives 0.5 * 1 / 6, and twelve of
        // them make 1.
        volume += Dot(mesh->positions[a], front) / 6;
        // Compares the front with the normal of the first corner only. The small slack lets
        // triangles without any area pass.
        agreeing += Dot(front, mesh->normals[a]) >= -1e-6f ? 1 : 0;
      }
    }
    EXPECT_GT(volume, 0) << path;
    // A few may disagree, as smooth normals can lean away from small faces. Whole numbers round
    // the bound down: of a cube's 12 triangles, 11 must agree.
    EXPECT_GE(agreeing, all * 95 / 100) << path;
  }
}

TEST_F(ModelTest, AnInstanceIsATreeOfObjectsThatCopiesKeep) {
  // The holder starts inactive so that the model's name is set before activation builds the
  // children.
  Object& holder = Object::Make("Holder", nullptr, false);
  holder.Add<ModelInstance>().model = "models/Scenery/barrel";
  holder.SetActive(true);
  ASSERT_TRUE(holder.Child("barrel"));
  ASSERT_TRUE(holder.Child("barrel")->Find<MeshRenderer>());
  Object& copy = Object::Copy(holder);
  // The copy brings its children along and must not build the model a second time, which would
  // give two renderers.
  EXPECT_EQ(copy.FindAllInChildren<MeshRenderer>().size(), 1u);
  EXPECT_EQ(copy.FindInChildren<MeshRenderer>()->mesh, holder.FindInChildren<MeshRenderer>()->mesh);
}

// A strip of two quads, bent by "Hips" and "Hips/Spine"; "Bow" lowers its upper half forward and widens it.
TEST_F(ModelTest, BonesBlendsAndClipsOfAModelWorkTogether) {
  // The path is relative, so the test has to run from the folder that holds "tests".
  Resources::SetRoot("tests/render/models");
  std::shared_ptr<const Model> ribbon = Model::Load("ribbon");
  ASSERT_TRUE(ribbon);
  Object& holder = Object::Make("Holder");
  ribbon->Instantiate(holder);
  auto* renderer = holder.FindInChildren<SkinnedMeshRenderer>();
  ASSERT_TRUE(renderer);
  ASSERT_EQ(renderer->bones.size(), 2u);
  // Bones must be the objects of this instance, as turning those is what bends the strip.
  EXPECT_EQ(renderer->bones[1], holder.Child("Hips/Spine"));
  ASSERT_EQ(renderer->blendWeights.size(), 1u);

  std::shared_ptr<const AnimationClip> bow = AnimationClips::Find(AnimationClips::Load("ribbon"), "Bow");
  ASSERT_TRUE(bow);
  EXPECT_NEAR(bow->length, 1, 0.001f);
  // The checks below sit inside conditions, so a clip without these tracks would pass unnoticed.
  // The flags prove that both were found.
  bool turned = false, widened = false;
  for (const AnimationTrack& track : bow->tracks) {
    if (track.kind == AnimationTrack::Kind::Rotation && track.path == "Hips/Spine") {
      // The file's viewer stands in front, at its +z, which is the game's -z: a bow goes there.
      Vec4 last = track.values.back();
      // The last key turns up into -z, a quarter turn forward.
      Vec3 top = Quat{last.x, last.y, last.z, last.w} * Vec3::Up();
      EXPECT_NEAR(top.z, -1, 0.001f);
      turned = true;
    }
    if (track.kind == AnimationTrack::Kind::Number) {
      // The property's 0 is an index into blendWeights, which has just one entry here.
      EXPECT_EQ(track.property, "SkinnedMeshRenderer.blendWeights.0");
      EXPECT_NEAR(track.curve.Evaluate(0.5f), 0.5f, 0.001f);
      widened = true;
    }
  }
  EXPECT_TRUE(turned);
  EXPECT_TRUE(widened);
}

TEST_F(ModelTest, ARenderersOwnMaterialIsItsAlone) {
  MeshRenderer& first = Object::Make("First").Add<MeshRenderer>();
  MeshRenderer& second = Object::Make("Second").Add<MeshRenderer>();
  first.mesh = second.mesh = Mesh::Load("cube");
  // The first call gives this renderer its own material and later calls return that same one.
  // Writing to a shared material instead would turn the second cube red as well.
  first.OwnMaterial().Set("_SurfaceColor", Color{1, 0, 0, 1});
  EXPECT_EQ(&first.OwnMaterial(), &first.OwnMaterial());
  EXPECT_EQ(first.MaterialOf(0)->GetColor("_SurfaceColor"), (Color{1, 0, 0, 1}));
  EXPECT_EQ(second.MaterialOf(0)->GetColor("_SurfaceColor"), (Color{1, 1, 1, 1}));
}

TEST_F(ModelTest, BoundsFollowTheObject) {
  MeshRenderer& renderer = Object::Make("Cube").Add<MeshRenderer>();
  renderer.mesh = Mesh::Load("cube");
  renderer.object().SetPose({10, 0, 0}, Quat::Euler(0, 45, 0));
  // A cube of side 1 turned by 45 degrees is as wide as its diagonal, about 1.414.
  EXPECT_NEAR(renderer.WorldBounds().Size().x, std::sqrt(2.0f), 0.001f);
  renderer.object().SetPosition({20, 0, 0});
  EXPECT_NEAR(renderer.WorldBounds().Center().x, 20, 0.001f);
}

TEST_F(ModelTest, DistancesOfALodGroupJoinWithoutGaps) {
  Object& root = Object::Make("Tree");
  Object &close = Object::Make("Near", &root), &distant = Object::Make("Far", &root);
  MeshRenderer &detailed = close.Add<MeshRenderer>(), &rough = distant.Add<MeshRenderer>();
  LodGroup& group = root.Add<LodGroup>();
  group.levels = {{close, 40}, {distant, 250}};
  // The group hands its distances to the renderers as the frame runs, so they are read after it.
  engine.Frame(0.02f);
  EXPECT_EQ(detailed.minDistance, 0);
  EXPECT_EQ(detailed.maxDistance, rough.minDistance);
  EXPECT_EQ(rough.maxDistance, 250);
  // Measured from their own middles, the near one could be 40.5 away and hide while the far one,
  // at 39.5, does not show yet.
  EXPECT_EQ(rough.measuredBy.Get(), &detailed) << "or both may hide when their middles differ";
}

TEST_F(ModelTest, ShaderGlobalsCanBeReadBack) {
  ShaderGlobals::Set("_FogColor", Color{0.1f, 0.2f, 0.3f, 1});
  EXPECT_EQ(ShaderGlobals::GetColor("_FogColor"), (Color{0.1f, 0.2f, 0.3f, 1}));
  // A name without a value reads as zero and is no error.
  EXPECT_EQ(ShaderGlobals::GetFloat("_NobodySetThis"), 0);
}

}  // namespace
