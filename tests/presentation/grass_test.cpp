/*
 * Checks how grass gets its shade, its slope and its drawing groups, both for baked patches of
 * many plants and for a single plant. The fixture sets up a weather with a high and a low sun, and
 * boxes named Terrain serve as ground and as roofs that block the rays. Shade is worked out when
 * the weather change is posted, so each test places its boxes before that call.
 */
#include "game/presentation/weather/grass.h"

#include "tests/presentation/visual_fixture.h"

namespace game {
namespace {

class Grass : public VisualFixture {
 protected:
  Grass() {
    Object& holder = Object::Make("Weather", nullptr, false);
    weather = holder.Add<Weather>();
    weather->sun = Object::Make("Sun", &holder).Add<SunLight>();
    // Probability 0 keeps the low sun from being drawn by chance; a test gets it with
    // ActivateVariant(1).
    weather->weatherVariants = {{.sunAltitude = 90}, {.sunAltitude = 10, .probability = 0}};
    holder.SetActive(true);
  }
  GrassPatch& MakePatch(const std::vector<Vec3>& places) {
    auto& patch = Object::Make("Patch").Add<GrassPatch>();
    patch.isBaked = true;
    for (Vec3 place : places)
      patch.grass.push_back(
          {{.position = place}, Mat4::Pose(place, {}), Mesh::Load("quad"), Material::Load("Grass")});
    // The bounds depend on the plants, so they are worked out after the last one is added.
    patch.RecalculateBounds();
    return patch;
  }
  Ref<Weather> weather;
};

TEST_F(Grass, APlantTakesItsOwnShadeAndThatOfItsProbesWhenTheSunMoves) {
  MakeBox("Terrain", {50, 10, 0}, {2, 1, 2});
  GrassPatch& patch = MakePatch({{50, 1, 0}, {53, 1, 0}, {56, 1, 0}});
  patch.shadowProbePoints = {{50, 1, 0.5f}, {56, 1, 0.5f}};
  // The roof covers the first plant and the first probe only. Plant 0 is fully shaded by its own
  // place, plant 1 gets 0.5 * 1 + 0.5 * 0 = 0.5 from the probes, and plant 2 has no probes and
  // stays at 0.
  for (size_t i : {0u, 1u}) {
    patch.grass[i].settings.shadowPoints = {0, 1};
    patch.grass[i].settings.shadowPointWeights = {0.5f, 0.5f};
  }
  auto drawn = [&] {
    std::vector<float> shade;
    for (const Mesh::Instance& plant : patch.Groups().at(0).renderer->mesh->instances)
      shade.push_back(plant.color.a);
    return shade;
  };
  Weather::PostWeatherChangedMessage();
  EXPECT_EQ(drawn(), (std::vector{1.0f, 0.5f, 0.0f}));
  MakeBox("Terrain", {56, 10, 0}, {2, 1, 2});
  Weather::PostWeatherChangedMessage();
  EXPECT_EQ(drawn().back(), 0) << "no rays while the sun stands still";
  weather->ActivateVariant(1);
  Weather::PostWeatherChangedMessage();
  EXPECT_EQ(drawn(), (std::vector{0.0f, 0.0f, 0.0f})) << "a low sun shines under the roofs";
}

TEST_F(Grass, APatchIsDrawnInOneCallAKindWhileItIsNearAndInView) {
  GrassPatch& patch = MakePatch({{-1, 0, 0}, {1, 0, 0}, {0, 0, 0}});
  patch.grass[1].material = Material::Load("Plain");
  Object& eye = Object::Make("Camera").Add<Camera>().object();
  // The patch lies around z = 0 and the camera looks along +z. It is drawn from 96.4 away but not
  // from 96.6, and from z = 10 it is behind the camera. The groups exist even when they aren't
  // drawn.
  for (auto [z, visible] : {std::pair(-96.4f, true), {-96.6f, false}, {10, false}}) {
    eye.SetPosition({0, 0, z});
    Frames(1);
    ASSERT_EQ(patch.Groups().size(), 2u);
    EXPECT_EQ(patch.Groups()[0].renderer->mesh->instances.size(), 2u);
    EXPECT_EQ(patch.Groups()[0].renderer->enabled(), visible) << z;
  }
}

TEST_F(Grass, ASinglePlantFindsItsSlopeAndCountsFourRays) {
  MakeBox("Terrain", {50, -0.5f, 0}, {8, 1, 8}).object().SetRotation(Quat::Euler(0, 0, 10));
  // This roof begins just beside the plant, so one ray of four is blocked and the coverage is
  // 0.25.
  MakeBox("Terrain", {51.1f, 10, 0}, {2, 1, 2});  // over one of them
  Object& plant = Object::Make("Plant");
  plant.SetPosition({50, 0.1f, 0});
  auto& renderer = plant.Add<MeshRenderer>();
  renderer.materials = {Material::Load("Grass")};
  auto& unit = plant.Add<GrassUnit>();
  Frames(1);
  Weather::PostWeatherChangedMessage();
  EXPECT_TRUE(renderer.MaterialOf(0)->HasKeyword("NOT_INSTANCED"));
  EXPECT_EQ(renderer.MaterialOf(0)->GetFloat("_ShadowCoverage"), 0.25f);
  EXPECT_NEAR(renderer.MaterialOf(0)->GetVector("_TerrainNormal").y, std::cos(10 * kRadians), 0.002f);
  RenderQuality::shadows = false;
  weather->ActivateVariant(0);
  EXPECT_EQ(unit.GetShadowCoverage(), 1);
  // The plant's values were set on a material of its own, so removing the unit has to give the
  // shared one back.
  plant.Remove(unit);
  Frames(1);
  EXPECT_EQ(renderer.MaterialOf(0), Material::Load("Grass"));
}

}  // namespace
}  // namespace game
