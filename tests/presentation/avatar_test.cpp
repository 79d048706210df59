#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/core/resources.h"
#include "engine/render/meshes/model.h"
#include "engine/render/pictures/texture.h"
#include "engine/render/renderer.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/presentation/avatar/avatar_set.h"
#include "game/presentation/avatar/part_components.h"

namespace game {
namespace {

AvatarAssembly Assembly(std::vector<AssemblyPoint> points) { return {"test", std::move(points)}; }

class AvatarTest : public testing::Test {
 protected:
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  Object& avatar = Object::Instantiate("avatars/avatar-set");
  AvatarSet& set = *avatar.Find<AvatarSet>();
  AvatarAssembly bike = Assembly(
      {{"BIKE_FRAME", {"common/frame"}}, {"BIKE_FRONT_WHEEL", {"common/front_wheel.hx450_glacier"}}});
  AvatarAssembly rider = Assembly({{"RIDER_HEAD", {"female/head"}},
                                   {"RIDER_JERSEY", {"female/jersey-skarn"}},
                                   {"RIDER_HELMET", {"Helmet/corvo.prefab"}}});

  void Build(const AvatarAssembly* worn) {
    set.gender = AvatarSet::Gender::Female;
    set.AssignAvatarAssembly(AvatarSubsetType::Bike, &bike, -1);
    set.AssignRiderAvatarAssembly(AvatarSubsetType::RiderFemale, worn, 3);
    set.StreamAll();
  }
  void Wait() {
    for (int i = 0; i < 1000 && set.IsStreaming(); ++i) engine.Frame(0.016f);
    ASSERT_FALSE(set.IsStreaming());
    engine.Frame(0.016f);
  }
  CombineInfo& Skeleton(AvatarSubsetType type) { return *set.FindSubset(type)->avatarInfo; }
  std::vector<std::string> Parts(AvatarSubsetType type) {
    std::vector<std::string> names;
    for (const CombineInfo::BoundTarget& bound : Skeleton(type).boundTargets())
      names.push_back(bound.part->name);
    return names;
  }
};

TEST_F(AvatarTest, PartsThatNobodyWearsAfterALoadingScreenLeaveTheMemory) {
  struct Screen : UiCalls {
    bool covers = false;
    bool LoadingScreenBlocksInput() override { return covers; }
  };
  Connected<UiCalls, Screen> screen;
  auto dressBehindTheScreen = [&](const AvatarAssembly& worn) {
    screen.covers = true;
    Build(&worn);
    Wait();
    screen.covers = false;
    engine.Frame(0.016f);
  };
  dressBehindTheScreen(rider);
  std::weak_ptr<const Model> head = Model::Load("models/Streamable/Rider/female/head"),
                             jersey = Model::Load("models/Streamable/Rider/female/jersey-skarn");
  ASSERT_FALSE(jersey.expired());
  Build(&rider);  // once more, as on the podium
  Wait();
  AvatarAssembly bare = Assembly({{"RIDER_HEAD", {"female/head"}}});
  dressBehindTheScreen(bare);
  EXPECT_TRUE(jersey.expired());
  EXPECT_FALSE(head.expired());
}

TEST_F(AvatarTest, PartsFindTheirPlaces) {
  Build(&rider);
  EXPECT_TRUE(set.IsStreaming());
  EXPECT_FALSE(Skeleton(AvatarSubsetType::RiderMale).object().activeSelf());
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale),
            (std::vector<std::string>{"head", "jersey-skarn", "corvo"}));
  Object& woman = Skeleton(AvatarSubsetType::RiderFemale).object();
  // Rigid parts hang on their bone, cloth bends with all.
  EXPECT_EQ(woman.Descendant("corvo")->Parent()->name, "Head");
  auto* jersey = woman.Child("jersey-skarn")->Find<SkinnedMeshRenderer>();
  ASSERT_EQ(jersey->bones.size(), jersey->SharedMesh()->bones.size());
  for (const Ref<Object>& bone : jersey->bones) EXPECT_TRUE(bone && bone->IsBelow(*woman.Child("Rider")));
  EXPECT_EQ(Skeleton(AvatarSubsetType::Bike).object().Descendant("front_wheel")->Parent()->name,
            "BIKE_FRONT_WHEEL");
  EXPECT_EQ(set.Renderers().size(),
            set.RiderRenderers().size() + set.GatherRenderers(AvatarSubsetType::Bike).size());
}

TEST_F(AvatarTest, APaintJobIsThePartInOtherColours) {
  Build(&rider);
  Wait();
  Object& skeleton = Skeleton(AvatarSubsetType::Bike).object();
  auto colors = [&](const char* part) {
    return skeleton.Descendant(part)->Find<MeshRenderer>()->MaterialOf(0)->GetTexture("_Diffuse");
  };
  std::string paints = "models/Streamable/Bikeparts/paints/";
  EXPECT_EQ(colors("frame"), Texture::LoadForModels(paints + "hx450_ember.png")) << "the part's own";
  EXPECT_EQ(colors("front_wheel"), Texture::LoadForModels(paints + "hx450_glacier.png"));
}

TEST_F(AvatarTest, APartInOtherColoursDoesNotKeepItsOwnInMemory) {
  std::weak_ptr<Texture> own;
  PartTemplate painted;
  {
    auto picture = Texture::LoadForModels("models/Streamable/Bikeparts/paints/hx450_ember.png");
    own = picture;
    Model::Forget("models/Streamable/Bikeparts/common/frame");
    painted = PartTemplate::Load("Streamable/Bikeparts/common/frame.hx125_ember");
  }
  ASSERT_TRUE(painted.paint);
  EXPECT_TRUE(own.expired());
}

class BikeCatalogueTest : public AvatarTest {
 protected:
  void SetUp() override {
    for (std::string type : {"bike_skins", "clothing_1_1_0"})
      ASSERT_TRUE(tables.Parse(type, Resources::ReadText("tables/" + type + ".json").value()));
    ASSERT_FALSE(tables.bikeSkins->empty());
  }
  Tables& tables = *DataContext::Current().tables;
};

TEST_F(BikeCatalogueTest, EveryPaintJobHasAllItsParts) {
  for (const BikeSkinData& skin : *tables.bikeSkins) {
    EXPECT_EQ(skin.avatarAssembly.assemblyPoints.size(), 9u) << skin.id;
    for (const AssemblyPoint& point : skin.avatarAssembly.assemblyPoints)
      EXPECT_TRUE(AvatarSet::Test_AssemblyPoint(AvatarSubsetType::Bike, point))
          << skin.id << " " << point.attachPoint;
  }
}

TEST_F(BikeCatalogueTest, EveryPieceOfClothingHasItsPartsAndPicture) {
  ASSERT_FALSE(tables.clothing->clothing.empty());
  for (const ClothingData& item : tables.clothing->clothing)
    for (const std::optional<GenderAssembly>* look : {&item.male, &item.female}) {
      if (!*look) continue;
      EXPECT_TRUE(Resources::Find("models/Streamable/Rider/Icons/" + (*look)->icon + ".png")) << item.id;
      for (const AssemblyPoint& point : (*look)->assembly.assemblyPoints) {
        EXPECT_NE(CombineInfo::DeserializeTargetType(point.attachPoint), CombineTargetType::Undefined)
            << item.id;
        EXPECT_TRUE(AvatarSet::Test_AssemblyPoint(AvatarSubsetType::RiderMale, point)) << item.id;
      }
    }
}

// What a bike and its rider may cost, near and from afar. Slow machines race with the coarse shapes.
TEST_F(BikeCatalogueTest, ABikeWithItsRiderKeepsToItsBudget) {
  rider = CharacterCustomizationData::CreateAvatarAssemblyFromClothing(
      {"CLOTHING_OUTFIT_TORVEK", "CLOTHING_HELMET_CORVO", "CLOTHING_GOGGLES_AMBER"},
      ClothingData::Gender::Female);
  for (const BikeSkinData& skin : *tables.bikeSkins) {
    if (!skin.defaultSkin) continue;
    bike = skin.avatarAssembly;
    Build(&rider);
    Wait();
    int calls[2] = {}, triangles[2] = {};
    for (const Renderer* renderer : set.Renderers()) {
      int coarse = renderer->minDistance > 0;
      calls[coarse] += renderer->PartCount();
      triangles[coarse] += renderer->SharedMesh()->TriangleCount();
    }
    EXPECT_LT(triangles[0], 40000) << skin.id;
    EXPECT_LT(triangles[1], 5000) << skin.id;
    EXPECT_LT(calls[0], 25) << skin.id;
    EXPECT_EQ(calls[1], calls[0]) << skin.id << " has parts without a coarse shape";
  }
}

TEST_F(AvatarTest, SkinToneColoursTheSkinOnly) {
  Build(&rider);
  Wait();
  Object& woman = Skeleton(AvatarSubsetType::RiderFemale).object();
  auto color = [&](const char* part) {
    return woman.Child(part)->Find<SkinnedMeshRenderer>()->MaterialOf(0)->GetColor("_SurfaceColor");
  };
  Color before = color("head");
  EXPECT_EQ(color("jersey-skarn"), Color{});
  set.ChangeSkinTone(7);
  EXPECT_LT(color("head").r, before.r);
  EXPECT_EQ(color("jersey-skarn"), Color{});
}

TEST_F(AvatarTest, AMissingPartLeavesTheRestWhole) {
  rider.assemblyPoints.insert(rider.assemblyPoints.begin(), {"RIDER_BOOTS", {"female/no-such-boots"}});
  rider.assemblyPoints.push_back({"rider_gloves", {"female/gloves-skarn"}});  // no slot: left out
  Build(&rider);
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale),
            (std::vector<std::string>{"head", "jersey-skarn", "corvo"}));
}

TEST_F(AvatarTest, NoIdLeadsOutOfThePartsFolder) {
  rider = Assembly({{"RIDER_HELMET", {"../../../ui/button", "../Bikeparts/common/frame", "Helmet/corvo"}}});
  Build(&rider);
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale), std::vector<std::string>{"corvo"});
}

TEST_F(AvatarTest, ASecondBuildReplacesTheFirst) {
  Build(&rider);
  AvatarAssembly other = Assembly({{"RIDER_HELMET", {"Helmet/talon"}}});
  Build(&other);
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale), std::vector<std::string>{"talon"});
  Build(nullptr);
  Wait();
  EXPECT_TRUE(Parts(AvatarSubsetType::RiderFemale).empty());
  EXPECT_FALSE(Skeleton(AvatarSubsetType::RiderFemale).object().activeSelf());
}

TEST_F(AvatarTest, OnlyWhatLooksDifferentIsPutTogetherAnew) {
  Build(&rider);
  Wait();
  const AvatarAssembly first = bike;
  const AvatarAssembly other = Assembly({{"BIKE_FRAME", {"common/frame.hx450_glacier"}}});
  auto part = [&](AvatarSubsetType type) { return Skeleton(type).boundTargets().front().part; };
  const Ref<Object> head = part(AvatarSubsetType::RiderFemale);

  // Three taps within a moment: the last one counts.
  for (const AvatarAssembly& tapped : {other, first, other}) {
    bike = tapped;
    Build(&rider);
    engine.Frame(0.016f);
  }
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::Bike), std::vector<std::string>{"frame"});
  EXPECT_TRUE(head) << "another bike needs no new rider";

  const Ref<Object> frame = part(AvatarSubsetType::Bike);
  Build(&rider);
  EXPECT_FALSE(set.IsStreaming());
  set.AssignRiderAvatarAssembly(AvatarSubsetType::RiderFemale, &rider, 7);
  set.StreamAll();
  Wait();
  EXPECT_FALSE(head) << "skin is tinted on new parts";
  EXPECT_TRUE(frame);
}

TEST_F(AvatarTest, AHelmetPressesTheHairDownUntilItIsTakenOff) {
  rider.assemblyPoints.push_back({"RIDER_HAIR", {"female/hair"}});
  AvatarAssembly bare = Assembly({{"RIDER_HAIR", {"female/hair"}}});
  auto shapes = [this] {  // the fine one and the coarse one, and what they are painted with
    std::vector<std::string> names;
    Object* hair = Skeleton(AvatarSubsetType::RiderFemale).object().Descendant("hair");
    for (Renderer* renderer : hair->FindAllInChildren<Renderer>())
      names.push_back(renderer->SharedMesh()->name + " in " + renderer->MaterialOf(0)->name());
    return names;
  };
  Build(&bare);
  Wait();
  const std::vector<std::string> loose = shapes();
  ASSERT_EQ(loose.size(), 2);
  Build(&rider);
  Wait();
  EXPECT_EQ(shapes(), std::vector<std::string>(2, "hair-pressed in DampHair"));
  ChangeUnder({}, *Skeleton(AvatarSubsetType::RiderFemale).object().Descendant("hair"));
  EXPECT_EQ(shapes(), loose);
}

TEST_F(AvatarTest, ReplacingKeepsTheOldPartUntilTheNewOneIsThere) {
  PlayerData player;
  player.characterCustomization.selectedGender = "Female";
  CharacterCustomizationData::cachedAssembly = std::make_unique<AvatarAssembly>(rider);
  DataContext::Current().player = &player;
  set.ReplaceItem(AvatarSubsetType::RiderFemale, {{"RIDER_HELMET", {"Helmet/dusk"}}});
  EXPECT_FALSE(set.IsStreaming()) << "nothing to replace before the first build";
  Build(&rider);
  Wait();
  set.ReplaceItem(AvatarSubsetType::RiderFemale, {{"RIDER_HELMET", {"Helmet/dusk"}}});
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale).back(), "corvo");
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale), (std::vector<std::string>{"head", "jersey-skarn", "dusk"}));
  Build(&rider);
  Wait();
  EXPECT_EQ(Parts(AvatarSubsetType::RiderFemale).back(), "corvo")
      << "as it was before he tried another one on";
  DataContext::Current().player = nullptr;
  CharacterCustomizationData::ClearCachedAssembly();
}

TEST_F(AvatarTest, HiddenPartsTellTheirFinalizers) {
  Build(&rider);
  Wait();
  set.SetVisible(false);
  for (Renderer* renderer : set.Renderers()) EXPECT_FALSE(renderer->enabled());
  set.SetVisible(true);
  for (Renderer* renderer : set.Renderers()) EXPECT_TRUE(renderer->enabled());
}

// A close camera that sees only the boots must still draw them.
TEST_F(AvatarTest, BoundsFollowTheLimbs) {
  rider.assemblyPoints.push_back({"RIDER_BOOTS", {"female/boots-skarn"}});
  Build(&rider);
  Wait();
  Object& woman = Skeleton(AvatarSubsetType::RiderFemale).object();
  auto* boots = woman.Child("boots-skarn")->Find<SkinnedMeshRenderer>();
  woman.Descendant("ThighR")->SetRotation(Quat::Euler(-120, 0, 0));
  for (const char* foot : {"FootR", "FootL"}) {
    Vec3 place = woman.Descendant(foot)->Position();
    Bounds bounds = boots->WorldBounds();
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
      EXPECT_LT(bounds.min.*axis, place.*axis);
      EXPECT_GT(bounds.max.*axis, place.*axis);
    }
  }
  EXPECT_LT(boots->WorldBounds().Size().Length(), 3);
}

TEST(SwapMeshTest, SwapsDeletesAndRestores) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object& part = Object::Make("Hair");
  auto& renderer = part.Add<SkinnedMeshRenderer>();
  auto original = std::make_shared<Mesh>(), tail = std::make_shared<Mesh>();
  renderer.mesh = original;
  auto& swap = part.Add<SwapMesh>();
  swap.skinnedRenderer = renderer;
  swap.swapMeshDatas = {{tail, CombineTargetType::RiderHair, false},
                        {nullptr, CombineTargetType::RiderHead, true}};
  swap.CheckExclusions({CombineTargetType::RiderHair});
  EXPECT_EQ(renderer.mesh.Get(), tail.get());
  swap.CheckExclusions({CombineTargetType::RiderHead});
  EXPECT_EQ(renderer.mesh.Get(), original.get());
  EXPECT_FALSE(renderer.enabled());
  swap.Reset();
  EXPECT_TRUE(renderer.enabled());
}

TEST(MaterialSwapperTest, PutsBackWhatWasThereBefore) {
  Engine engine({.headless = true, .content = CONTENT_DIR});
  Object& part = Object::Make("Jersey");
  auto& renderer = part.Add<SkinnedMeshRenderer>();
  auto mesh = std::make_shared<Mesh>();
  mesh->parts.resize(2);
  renderer.mesh = mesh;
  Asset<Material> cloth(Material::Make("Surface")), print(Material::Make("Surface")),
      plain(Material::Make("Surface"));
  renderer.materials = {cloth, print};
  auto& swapper = part.Add<MaterialSwapper>();
  swapper.skinnedRenderer = renderer;
  swapper.swapMaterialDataList = {{{plain}, CombineTargetType::RiderArmorChest, false}};
  swapper.CheckExclusionsTargets({CombineTargetType::RiderHair});
  EXPECT_EQ(renderer.materials, (std::vector<Asset<Material>>{cloth, print}));
  swapper.CheckExclusionsTargets({CombineTargetType::RiderArmorChest});
  EXPECT_EQ(renderer.materials, std::vector<Asset<Material>>{plain});
  swapper.Reset();
  EXPECT_EQ(renderer.materials, (std::vector<Asset<Material>>{cloth, print}));
  // The revert flag turns the order round once, and the next change back again.
  swapper.swapMaterialDataList[0].isRevertOriginalMaterialOrderEnabled = true;
  swapper.CheckExclusionsTargets({CombineTargetType::RiderArmorChest});
  swapper.Reset();
  EXPECT_EQ(renderer.materials, (std::vector<Asset<Material>>{print, cloth}));
}

}  // namespace
}  // namespace game
