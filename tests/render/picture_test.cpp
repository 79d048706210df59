// What comes out on the screen: real pictures, drawn on the processor.
#include <gtest/gtest.h>

#include <memory>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "engine/render/camera.h"
#include "engine/render/effects/particle_system.h"
#include "engine/render/meshes/mesh_thinning.h"
#include "engine/render/meshes/model.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/render/rehearsal.h"
#include "engine/render/renderer.h"
#include "engine/render/shaders_ahead.h"
#include "engine/render/sun_light.h"
#include "tests/render/virtual_display.h"

using namespace engine;

namespace {

// Members are built in the order written and destroyed in reverse, so the error count is taken
// before the engine starts and the engine goes before the display it draws on. What the engine
// logs while it is destroyed comes after TearDown and isn't counted.
struct PictureTest : testing::Test {
  int errorsBefore = Log::ErrorCount();
  VirtualDisplay display;
  // Built in SetUp rather than here, because its window needs a display that is known to be open.
  std::unique_ptr<Engine> engine;

  void SetUp() override {
    ASSERT_TRUE(display.IsOpen()) << "Xvfb is missing";
    engine = std::make_unique<Engine>(EngineOptions{.width = 320, .height = 320, .content = CONTENT_DIR});
  }
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errorsBefore); }

  // A camera that hasn't been turned looks along +z, so from z = -5 it has the origin straight
  // ahead. The black background is what lets ColorAt answer '-' where nothing was drawn.
  static Camera& MakeCamera(Vec3 position = {0, 0, -5}) {
    Camera& camera = Object::Make("Camera").Add<Camera>();
    camera.background = {0, 0, 0, 1};
    camera.object().SetPosition(position);
    return camera;
  }
  // The colour goes into the renderer's own material, so cubes that load the same look can still
  // differ in colour.
  static MeshRenderer& Paint(const char* mesh, Vec3 position, Color color, const char* look = "Plain") {
    MeshRenderer& renderer = Object::Make(mesh).Add<MeshRenderer>();
    renderer.mesh = Mesh::Load(mesh);
    renderer.materials = {Material::Load(look)};
    renderer.OwnMaterial().Set("_SurfaceColor", color);
    renderer.object().SetPosition(position);
    return renderer;
  }
  // From the bottom left, as the game counts: which of the three lights dominates, or '-' for darkness.
  static char ColorAt(const Picture& picture, int x, int y) {
    // Rows are stored from the top, so y is turned round: in a picture 320 high, y = 0 reads row
    // 319. Ties go to red, then green, so white or grey also counts as 'r'.
    const uint8_t* pixel = picture.At(x, picture.height - 1 - y);
    int most = std::max({pixel[0], pixel[1], pixel[2]});
    return most < 60 ? '-' : most == pixel[0] ? 'r' : most == pixel[1] ? 'g' : 'b';
  }
  static int Brightness(const Picture& picture, int x, int y) {
    const uint8_t* pixel = picture.At(x, picture.height - 1 - y);
    return pixel[0] + pixel[1] + pixel[2];
  }
};

constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

TEST_F(PictureTest, AFastEmitterLeavesAnUnbrokenLineThatChangesItsColour) {
  MakeCamera();
  auto& system = Object::Make("Emitter").Add<ParticleSystem>();
  system.materials = {Material::Load("Sprite")};
  // 400 a second make 20 in a frame of 0.05 s. The emitter moves one unit in that time, so they
  // must be spread along its way, about 0.05 apart, and not heaped where it stops.
  system.rate = 400;
  system.speed = {0, 0};
  // With no speed the particles stay where they were born, so the line from left to right runs
  // from old to young. Red lasts for 0.4 of 0.3 s, that is 0.12 s, so the left end has turned
  // green while the right end is still red.
  system.life = {0.3f, 0.3f};
  ASSERT_TRUE(ParseText("0 #ff0000, 0.4 #ff0000, 0.41 #00ff00, 1 #00ff00", system.colorOverLife));
  for (float x = -3; x <= 2; ++x) {  // five times its particles' size in each frame
    system.object().SetPosition({x, 0, 0});
    engine->Frame(0.05f);
  }
  Picture picture = Screenshot::Take();
  for (int x = 40; x < 240; x += 4) EXPECT_NE(ColorAt(picture, x, 160), '-') << x;
  EXPECT_EQ(ColorAt(picture, 60, 160), 'g');
  EXPECT_EQ(ColorAt(picture, 220, 160), 'r');
  EXPECT_EQ(ColorAt(picture, 300, 160), '-') << "nothing runs ahead of it";
}

TEST_F(PictureTest, ARehearsalDrawsEachThingOnceAndThenEnds) {
  Paint("cube", {-2, 0, 0}, kRed);
  Paint("cube", {0, 0, 0}, kGreen);
  Paint("cube", {2, 0, 0}, kBlue);
  Camera& camera = MakeCamera({0, 0, -7});
  // Switched off, so that the target holds what the rehearsal draws and no ordinary frame.
  camera.SetEnabled(false);
  camera.target = RenderTexture::Make(64, 64);
  Rehearsal rehearsal;
  std::string drawn;
  for (bool isLeft = true; isLeft;) {
    isLeft = rehearsal.Draw(camera);
    Picture picture = camera.target->Read();
    for (int x : {16, 32, 48}) drawn += ColorAt(picture, x, 32);
    // Three columns are read from each picture. Three cubes with at least one in each picture need
    // at most three pictures, hence nine letters. The limit also ends the loop if the rehearsal
    // never does.
    ASSERT_LE(drawn.size(), 9u) << "at least one thing in each picture";
  }
  // Which cube comes when, and how many share a picture, is left open. Without the dashes and
  // sorted, a cube drawn twice would show as a doubled letter and a forgotten one as a gap.
  std::erase(drawn, '-');
  std::ranges::sort(drawn);
  EXPECT_EQ(drawn, "bgr");
}

TEST_F(PictureTest, WhenARacesShadersAreReadyANewOneStillWorks) {
  MakeCamera();
  // Made inactive, so that the list is already set when the component wakes with SetActive.
  Object& race = Object::Make("Race", nullptr, false);
  race.Add<ShadersAhead>().list = "shaders/races.txt";
  race.SetActive(true);
  for (int frame = 0; frame < 100; ++frame) engine->Frame(0.02f);
  // The first cube is drawn while the race still exists, the second, with another look, after the
  // race and its ShadersAhead are destroyed.
  for (bool raced : {true, false}) {
    Paint("cube", {}, kGreen, raced ? "Plain" : "Surface");
    engine->Frame(0.02f);
    EXPECT_EQ(ColorAt(Screenshot::Take(), 160, 160), 'g');
    if (raced) race.DestroyNow();
  }
}

TEST_F(PictureTest, AThinnedMeshKeepsItsOutline) {
  MakeCamera({0, 0, -1.5f});
  MeshRenderer& ball = Paint("sphere", {}, kRed);
  // Draws a frame with whatever mesh the ball has at the moment and counts the red pixels, so the
  // same call measures both the whole and the thinned ball.
  auto area = [&] {
    engine->Frame(0.02f);
    Picture picture = Screenshot::Take();
    int pixels = 0;
    for (int i = 0; i < 320 * 320; ++i) pixels += ColorAt(picture, i % 320, i / 320) == 'r';
    return pixels;
  };
  int whole = area(), triangles = ball.mesh->TriangleCount();
  ball.mesh = Thinned(Mesh::Load("sphere"), 0.02f);
  EXPECT_LT(ball.mesh->TriangleCount(), triangles * 3 / 4);
  EXPECT_LT(ball.mesh->positions.size(), Mesh::Load("sphere")->positions.size());
  // A twelfth is about 8 percent: an outline of 48000 pixels may change by 4000.
  EXPECT_NEAR(area(), whole, whole / 12);
  // The thinned mesh must be a separate one. Others who load the sphere by name still get all its
  // triangles.
  EXPECT_EQ(Mesh::Load("sphere")->TriangleCount(), triangles);
}

TEST_F(PictureTest, ATextureIsHardlyFinerThanTheWindowShowsIt) {
  Picture picture{1024, 512, std::vector<uint8_t>(size_t{4} * 1024 * 512, 200)};
  // The window is 320 wide. A texture seen across its whole width needs 320 pixels, and the
  // smallest halving of 1024 that still has them is 512. Across half of it 160 are needed, which
  // gives 256. Zero leaves the size alone.
  for (auto [widthSeen, width] : {std::pair(0.0f, 1024), {1.0f, 512}, {0.5f, 256}}) {
    auto texture = Texture::Make(picture, {.mipmaps = true, .widthSeen = widthSeen});
    EXPECT_EQ(texture->Width(), width);
    EXPECT_EQ(texture->Height(), width / 2);
  }
}

TEST_F(PictureTest, RightIsRightUpIsUpAndNearHidesFar) {
  Camera& camera = MakeCamera();
  Paint("cube", {1.5f, 0, 0}, kRed);
  Paint("cube", {0, 1.5f, 0}, kGreen);
  Paint("cube", {-1.5f, 0, 0}, kBlue);
  // It is twice as far from the camera and twice as far to the side, so both lie on one line of
  // sight. If depth were ignored, this cube, painted later, could cover the blue one.
  Paint("cube", {-3, 0, 5}, kRed);  // straight behind the blue one
  engine->Frame(0.02f);
  Picture picture = Screenshot::Take();
  // WorldToScreen counts from the bottom left as ColorAt does, so its result can be used without
  // turning it round.
  auto seen = [&](Vec3 place) {
    Vec3 pixel = camera.WorldToScreen(place);
    return ColorAt(picture, static_cast<int>(pixel.x), static_cast<int>(pixel.y));
  };
  EXPECT_EQ(seen({1.5f, 0, 0}), 'r');
  EXPECT_EQ(seen({0, 1.5f, 0}), 'g');
  EXPECT_EQ(seen({-1.5f, 0, 0}), 'b');
  // The empty place opposite the green cube shows that up and down aren't confused.
  EXPECT_EQ(seen({0, -1.5f, 0}), '-');
}

TEST_F(PictureTest, CopiesOfAMeshStandInTheirPlacesAndColours) {
  Camera& camera = MakeCamera();
  MeshRenderer& cubes = Paint("cube", {0, 20, 0}, {1, 1, 1, 1});  // its own place is far out of sight
  // The instances go into a copy, so that the cube others load by name stays a single cube.
  cubes.mesh = cubes.mesh->Copy();
  // Poses of instances are relative to the renderer: its height of 20 and their -20 add up to 0,
  // in the middle of the picture. The surface is white so that their own colours show unmixed.
  cubes.mesh->instances = {{Mat4::Pose({1.5f, -20, 0}, {}), kRed}, {Mat4::Pose({-1.5f, -20, 0}, {}), kGreen}};
  auto seenAt = [&](std::vector<float> places) {
    // The list of instances is edited in place, so the mesh has to be told before the next frame
    // is drawn.
    cubes.mesh->Changed();
    engine->Frame(0.02f);
    Picture picture = Screenshot::Take();
    std::string colors;
    for (float x : places)
      colors += ColorAt(picture, static_cast<int>(camera.WorldToScreen({x, 0, 0}).x), 160);
    return colors;
  };
  EXPECT_EQ(seenAt({-1.5f, 0, 1.5f}), "g-r");
  cubes.mesh->instances.push_back({Mat4::Pose({0, -20, 0}, {}), kBlue});
  EXPECT_EQ(seenAt({-1.5f, 0, 1.5f}), "gbr");
}

// The upper half of a picture stays up: on a surface, and on its way through a camera's texture and an
// effect.
class PassOn : public Component, public CameraEffect {
 public:
  FIELDS(PassOn)
  void OnPicture(const std::shared_ptr<Texture>& source, RenderTexture* destination) override {
    // The material is meant to copy the picture as it is, so a flip in the result comes from the
    // way through the effect.
    CameraEffect::Draw(source, destination, *Material::Load("Copy"));
  }
};
COMPONENT(PassOn);

// A cloth far away is filmed into a texture, and that texture hangs on a screen before the second
// camera. Both cameras carry the effect, so the flag passes through it twice before it reaches the
// window.
TEST_F(PictureTest, PicturesStayUprightThroughTexturesAndEffects) {
  Picture flag{1, 2, {255, 0, 0, 255, 0, 0, 255, 255}};  // red above blue
  Object& stage = Object::Make("Stage");
  stage.SetPosition({0, 0, 100});
  MeshRenderer& cloth = Paint("quad", {0, 0, 100}, {1, 1, 1, 1});
  cloth.object().SetLocalScale({4, 4, 4});
  // Without smoothing the two pixels stay pure red and pure blue instead of blending across the
  // cloth.
  cloth.OwnMaterial().Set("_Diffuse", Texture::Make(flag, {.smooth = false}));
  Camera& filming = MakeCamera({0, 0, 97});
  filming.target = RenderTexture::Make(64, 64);
  filming.object().Add<PassOn>();

  MeshRenderer& screen = Paint("quad", {0, 0, 0}, {1, 1, 1, 1});
  screen.object().SetLocalScale({4, 4, 4});
  screen.OwnMaterial().Set("_Diffuse", std::shared_ptr<Texture>(filming.target));
  MakeCamera({0, 0, -3}).object().Add<PassOn>();
  // Two frames, so that the window shows a finished film whichever of the two cameras draws first.
  for (int i = 0; i < 2; ++i) engine->Frame(0.02f);

  // The film is checked by itself, since two flips on the way to the window would cancel out and
  // go unnoticed.
  Picture film = filming.target->Read();
  EXPECT_EQ(ColorAt(film, 32, 48), 'r');
  EXPECT_EQ(ColorAt(film, 32, 16), 'b');
  Picture picture = Screenshot::Take();
  EXPECT_EQ(ColorAt(picture, 160, 240), 'r');
  EXPECT_EQ(ColorAt(picture, 160, 80), 'b');
}

TEST_F(PictureTest, ThingsThrowShadowsWhereTheSunCannotReach) {
  Camera& camera = MakeCamera({0, 4, -6});
  camera.object().SetRotation(Quat::Look(Vec3{0, 0, 0} - camera.object().Position()));
  SunLight& sun = Object::Make("Sun").Add<SunLight>();
  // The light falls one unit to the right for each unit down, so a cube at height 1 throws its
  // shadow one unit to its right, around x = 1.
  sun.object().SetRotation(Quat::Look({1, -1, 0}));  // from the upper left
  MeshRenderer& ground = Paint("plane", {0, 0, 0}, {0.5f, 0.5f, 0.5f, 1}, "Surface");
  ground.object().SetLocalScale({20, 1, 20});
  MeshRenderer& cube = Paint("cube", {0, 1, 0}, kRed, "Surface");
  // From a height of 10 its shadow lands 10 further right, around (-2, 0, 1.5). A caster outside
  // the picture must still darken what is in it.
  Paint("cube", {-12, 10, 1.5f}, kRed, "Surface");  // high above the picture
  engine->Frame(0.02f);
  Picture picture = Screenshot::Take();
  auto brightness = [&](Vec3 place) {
    Vec3 pixel = camera.WorldToScreen(place);
    return Brightness(picture, static_cast<int>(pixel.x), static_cast<int>(pixel.y));
  };
  EXPECT_LT(brightness({1.2f, 0, -0.3f}), brightness({-1.2f, 0, -0.3f}) * 3 / 4);
  EXPECT_LT(brightness({-2, 0, 1.5f}), brightness({-1.2f, 0, -0.3f}) * 3 / 4);
  // Beyond the close ones they are kept until something moves.
  sun.closeDistance = 0.5f;
  // The second frame at 0 moves nothing and must show the kept shadow. Then the cube goes to -2.2,
  // its shadow to -1.2, and the dark and the bright place change roles.
  for (float x : {0.0f, 0.0f, -2.2f}) {
    cube.object().SetPosition({x, 1, 0});
    engine->Frame(0.02f);
    picture = Screenshot::Take();
    int behind = brightness({1.2f, 0, -0.3f}), before = brightness({-1.2f, 0, -0.3f});
    EXPECT_LT(x == 0 ? behind : before, (x == 0 ? before : behind) * 3 / 4) << x;
  }
  sun.shadows = ShadowKind::None;
  engine->Frame(0.02f);
  picture = Screenshot::Take();
  EXPECT_NEAR(brightness({1.2f, 0, -0.3f}), brightness({-1.2f, 0, -0.3f}), 12);
}

TEST_F(PictureTest, ACubeMapKnowsWhatStandsWhere) {
  Camera& camera = MakeCamera({0, 0, 0});
  // Nothing but RenderCubeMap is to draw with this camera.
  camera.SetEnabled(false);
  // Three wide slabs stand on the positive sides, each broad enough to fill the view in its
  // direction. The faces are ordered +x, -x, +y, -y, +z, -z, so the even ones are bright and the
  // odd ones stay dark.
  Paint("cube", {3, 0, 0}, kRed).object().SetLocalScale({1, 6, 6});
  Paint("cube", {0, 3, 0}, kGreen).object().SetLocalScale({6, 1, 6});
  Paint("cube", {0, 0, 3}, kBlue).object().SetLocalScale({6, 6, 1});
  engine->Frame(0.02f);
  std::shared_ptr<CubeMap> cube = CubeMap::Make(16);
  camera.RenderCubeMap(*cube);
  EXPECT_GT(cube->FaceColor(0).r, 0.8f);
  EXPECT_LT(cube->FaceColor(1).r, 0.2f);
  EXPECT_GT(cube->FaceColor(2).g, 0.8f);
  EXPECT_LT(cube->FaceColor(3).g, 0.2f);
  EXPECT_GT(cube->FaceColor(4).b, 0.8f);
  EXPECT_LT(cube->FaceColor(5).b, 0.2f);
}

TEST_F(PictureTest, SkinFollowsItsBones) {
  Camera& camera = MakeCamera({0, 1, -4});
  // Takes a new screenshot at each call, so it answers for the latest frame.
  auto isThere = [&](Vec3 place) {
    Vec3 pixel = camera.WorldToScreen(place);
    return ColorAt(Screenshot::Take(), static_cast<int>(pixel.x), static_cast<int>(pixel.y)) != '-';
  };
  Resources::SetRoot("tests/render/models");
  std::shared_ptr<const Model> ribbon = Model::Load("ribbon");
  // Set back at once, because the materials loaded below come from the real content.
  Resources::SetRoot(CONTENT_DIR);
  Object& holder = Object::Make("Holder");
  ribbon->Instantiate(holder);
  auto* renderer = holder.FindInChildren<SkinnedMeshRenderer>();
  renderer->materials = {Material::Load("Plain")};
  engine->Frame(0.02f);
  EXPECT_TRUE(isThere({0.2f, 1.8f, 0})) << "the upper half stands";
  holder.Child("Hips/Spine")->SetLocalRotation(Quat::Euler(0, 0, -90));  // falls over to the right
  engine->Frame(0.02f);
  EXPECT_FALSE(isThere({0.2f, 1.8f, 0}));
  EXPECT_TRUE(isThere({0.8f, 0.9f, 0}));
}

}  // namespace
