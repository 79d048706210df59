// Where the interface and the 3D world meet.
#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "engine/render/pictures/screenshot.h"
#include "engine/render/renderer.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text_picture.h"
#include "engine/ui/ui.h"
#include "tests/render/virtual_display.h"
#include "tests/ui/screens.h"

namespace engine {
namespace {

Camera& MakeCamera() {
  Camera& camera = Object::Make("Camera").Add<Camera>();
  // The camera looks along positive z, so what stands at z = 0 is ten metres ahead.
  camera.object().SetPosition({0, 0, -10});
  return camera;
}

// A button of 100 x 40 units at a place in the world, below a turned and scaled parent.
Canvas& MakePlate(const std::string& name, Vec3 place) {
  Object& point = Object::Make("Point");
  // Neither this turn nor the scale below may show on the plate, which has to face the camera at
  // its own size.
  point.SetPose(place, Quat::Euler(30, 70, 0));
  point.SetLocalScale({3, 3, 3});
  // Made inactive, so that the canvas doesn't wake up as an ordinary one before inWorld is set,
  // nor before its image and button are there.
  Object& plate = Object::Make(name, &point, false);
  plate.Add<UiRect>().size = {100, 40};
  Canvas& canvas = plate.Add<Canvas>();
  canvas.inWorld = true;
  plate.Add<Image>();
  plate.Add<Button>();
  plate.SetActive(true);
  return canvas;
}

TEST_F(Screens, APlateStandsInTheWorldAndIsTouchedThere) {
  Camera& camera = MakeCamera();
  Canvas& plate = MakePlate("Plate", {1, 2, 0});
  UiRect& rect = UiRect::Of(plate.object());
  int clicks = 0;
  plate.object().Find<Button>()->clicked.Add([&clicks] { ++clicks; });
  player.Step();
  Vec3 seen = camera.WorldToScreen({1, 2, 0});
  EXPECT_LT(Distance(rect.OnScreen().Center(), {seen.x, seen.y}), 0.1f);
  EXPECT_LT(Distance(rect.OnScreen().Size(), {100, 40}), 0.1f) << "upright, and as large as on a screen";
  // The plate reaches 50 units to each side of its middle: 45 is a hit and 55 a miss, which leaves
  // one click.
  player.Tap({seen.x + 45, seen.y});
  player.Tap({seen.x + 55, seen.y});
  EXPECT_EQ(clicks, 1);

  player.Step(60);
  // From here on the size follows the distance: 100 units of 0.02 metres are two metres, as far as
  // from x = 1 to x = 3.
  plate.metresPerUnit = 0.02f;
  float near = rect.OnScreen().width;
  EXPECT_NEAR(near, camera.WorldToScreen({3, 2, 0}).x - seen.x, 0.1f) << "two metres";
  camera.object().SetPose({0, 0, -10}, Quat::Euler(0, 0, 90));
  EXPECT_NEAR(rect.OnScreen().width, near, 0.1f) << "also when the camera leans";
  camera.object().SetPose({0, 0, -10}, {});
  // Twice as far away, 20 metres instead of 10, and so half as large.
  camera.object().SetPosition({0, 0, -20});
  EXPECT_NEAR(rect.OnScreen().width, near / 2, 0.1f);

  // The camera still looks along positive z and has now passed the plate. The count belongs to a
  // frame, so one has to run first.
  camera.object().SetPosition({0, 0, 20});
  player.Step();
  EXPECT_EQ(Ui::LastFrame().elements, 0) << "it is behind the camera";
}

TEST_F(Screens, NearPlatesCoverFarOnesAndScreensCoverBoth) {
  MakeCamera();
  MakePlate("Near", {0, 0, 0});
  MakePlate("Far", {0, 0, 5});
  player.Step();
  // Both plates stand on the camera's axis and so meet in the middle of the window, 240 x 427.
  // Although "Far" was made later, the distance decides.
  EXPECT_EQ(Ui::Topmost({240, 427}).object->name, "Near");
  screen.Add<Image>();
  player.Step();
  EXPECT_EQ(Ui::Topmost({240, 427}).object->name, "Screen");
}

TEST_F(Screens, APartThatIsRaisedStaysOnItsPlate) {
  MakeCamera();
  MakePlate("Near", {0, 0, 0});
  Canvas& far = MakePlate("Far", {0, 0, 5});
  far.metresPerUnit = 0.02f;
  Object& raised = Object::Make("Raised", &far.object());
  // Sorting of its own must not lift this part above "Near": it only counts within its plate.
  raised.Add<Canvas>().overrideSorting = true;
  raised.Add<Image>();
  player.Step();
  EXPECT_EQ(Ui::Topmost({240, 427}).object->name, "Near");
  EXPECT_EQ(raised.Find<Canvas>()->Scale(), far.Scale());
  // The part is as wide as its plate, 100 units, and takes over the plate's scale.
  EXPECT_NEAR(UiRect::Of(raised).OnScreen().width, 100 * far.Scale(), 0.1f);
}

TEST_F(Screens, APlateStaysWhereItWasWhenItsCameraIsSwitchedOff) {
  Camera& camera = MakeCamera();
  UiRect& plate = UiRect::Of(MakePlate("Plate", {1, 2, 0}).object());
  player.Step();
  Rect place = plate.OnScreen();
  // A camera that is merely switched off leaves the plate drawn where it was. Only when the camera
  // is destroyed does the plate vanish.
  camera.SetEnabled(false);
  player.Step();
  EXPECT_EQ(Ui::LastFrame().elements, 1);
  EXPECT_EQ(plate.OnScreen().Center(), place.Center());
  camera.object().DestroyNow();
  player.Step();
  EXPECT_EQ(Ui::LastFrame().elements, 0);
}

// Counts clicks that reach it in either of two ways: directly from the pointer, or as the action
// "Count" that a button calls by name.
struct Clicks : Component, PointerClickHandler, ActionTarget {
  FIELDS(Clicks)
  ACTIONS(Count)
  int count = 0;
  void Count() { ++count; }
  void OnPointerClick(PointerEvent&) override { Count(); }
};

TEST_F(Screens, WhatIsDrawnAboveAScreenIsTouchedBeforeIt) {
  Camera& camera = MakeCamera();
  Object& sign = Object::Make("Sign");
  sign.Add<BoxCollider>();
  Clicks& clicks = sign.Add<Clicks>();
  screen.Add<Image>();
  screen.Find<Canvas>()->sortingOrder = 50;
  // The canvas has order 50. Its image takes the tap while the camera has no order or a lower one;
  // at an equal order the camera counts as above, and the sign behind the image is touched.
  for (auto [above, touched] : {std::pair<std::optional<int>, int>{{}, 0}, {49, 0}, {50, 1}}) {
    camera.aboveCanvases = above;
    player.Step();
    player.Tap({240, 427});
    // The exchange also sets the count back to zero for the next round.
    EXPECT_EQ(std::exchange(clicks.count, 0), touched) << above.value_or(-1);
  }
}

TEST_F(Screens, AButtonThatIsLiftedAwayKeepsItsAction) {
  Object& page = Add("Page", screen).object();
  Clicks& clicks = page.Add<Clicks>();
  Button& button = *Object::Instantiate("ui/button", &screen).Find<Button>();
  button.click = "Count";
  // The button hangs below the screen and not below the page, so its parents don't lead to the
  // Clicks component. home tells it where its action is found.
  button.home = page;
  player.Press("Button");
  EXPECT_EQ(clicks.count, 1);
}

TEST_F(Screens, WordsOfAnyAlphabetBecomeAPicture) {
  const TextStyle& style = Theme::Text("splash");
  int one = TextPicture::Draw("走", style, 64).picture.width;
  // Each further character adds its full width of 64, while the margin around the word is there
  // only once.
  EXPECT_NEAR(TextPicture::Draw("走走走", style, 64).picture.width, one + 2 * 64, 3);
  // Letters that the font lacks could all turn into the same placeholder, so two different ones
  // are compared.
  EXPECT_NE(TextPicture::Draw("Ж", style, 64).picture.pixels,
            TextPicture::Draw("Щ", style, 64).picture.pixels);
  EXPECT_EQ(TextPicture::Draw(" ", style, 64).picture.width, 0);

  Picture bar = TextPicture::Draw("—", style, 64).picture;
  // The dash is a plain bar. Its middle shows the filling, four pixels from the edge is the
  // outline, and the corner has to stay transparent.
  const uint8_t *middle = bar.At(bar.width / 2, bar.height / 2), *rim = bar.At(bar.width / 2, 4);
  EXPECT_EQ(middle[0] + middle[3], 2 * 255) << "white";
  EXPECT_TRUE(rim[0] < 60 && rim[3] > 128) << "with a dark outline";
  EXPECT_EQ(bar.At(0, 0)[3], 0);
}

// Draws real pictures on a virtual display, and fails a test during which an error was logged.
struct DrawnScreens : testing::Test {
  // Read before the engine starts, so that errors of its start count too.
  int errorsBefore = Log::ErrorCount();
  VirtualDisplay display;
  // Half of 480 x 854 in each direction, so one pixel is two canvas units.
  Engine engine{{.width = 240, .height = 427, .content = CONTENT_DIR}};
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errorsBefore); }

  // A square in the middle of a canvas of its own.
  static Image& Square(int order, float size, Color color) {
    Object& screen = Object::Make("Screen");
    screen.Add<Canvas>().sortingOrder = order;
    Object& square = Object::Make("Square", &screen);
    square.Add<UiRect>().size = {size, size};
    Image& image = square.Add<Image>();
    image.color = color;
    return image;
  }
  // So many canvas units right of the middle.
  Vec3 ColorAt(int x) {
    engine.Frame(0.02f);
    Picture picture = Screenshot::Take();
    // The middle is at pixel 120, 213, and x is halved to turn units into pixels: 190 units lead
    // to column 215.
    const uint8_t* pixel = picture.At(120 + x / 2, 213);
    // Rounds to tenths, so that colours can be compared exactly: a value of 102 divided by 25.5 is
    // 4, which gives 0.4.
    auto part = [](uint8_t value) { return std::round(float(value) / 25.5f) / 10; };
    return {part(pixel[0]), part(pixel[1]), part(pixel[2])};
  }
};

TEST_F(DrawnScreens, AModelStandsBetweenTwoCanvases) {
  Image& below = Square(10, 400, {1, 0, 0, 1});
  Square(30, 40, {0, 0, 1, 1});
  Camera& camera = MakeCamera();
  // Between the orders of the two squares, 10 and 30, so the model covers the red one and is
  // covered by the blue one.
  camera.aboveCanvases = 20;
  camera.object().Add<CanvasCamera>();
  MeshRenderer& model = Object::Make("Model", &below.object()).Add<MeshRenderer>();
  model.mesh = Mesh::Load("quad");
  model.materials = {Material::Load("Letters")};
  model.OwnMaterial().Set("_Color", Color{0, 1, 0, 1});
  // The quad becomes 200 units wide and reaches 100 to each side: 94 is just inside it, and 106
  // shows the red square again.
  model.object().SetLocalScale({200, 200, 200});
  EXPECT_EQ(ColorAt(0), (Vec3{0, 0, 1}));
  EXPECT_NEAR(ColorAt(94).y, 0.85f, 0.06f) << "it is measured in canvas units";
  EXPECT_EQ(ColorAt(106), (Vec3{1, 0, 0}));
}

TEST_F(DrawnScreens, AGlowAddsItsLight) {
  Square(0, 400, {0.4f, 0, 0, 1});
  Image& glow = Square(1, 100, {0, 0.8f, 0, 0.5f});
  // Ordinary blending at half strength: red falls from 0.4 to 0.2, and green is half of 0.8.
  EXPECT_EQ(ColorAt(0), (Vec3{0.2f, 0.4f, 0}));
  glow.additive = true;
  // The same green is now added, and the red below keeps its full 0.4.
  EXPECT_EQ(ColorAt(0), (Vec3{0.4f, 0.4f, 0}));
  // Pictures that glow and pictures that don't still have to go out in one draw call, even from
  // two canvases.
  EXPECT_EQ(Ui::LastFrame().drawCalls, 1);
}

TEST_F(DrawnScreens, APictureOfAnotherShapeIsShownWholeOrCut) {
  Object& frame = Square(0, 400, {0, 0, 0, 1}).object();
  RawImage& image = Object::Make("Picture", &frame).Add<RawImage>();
  auto stripes = [](int width, int height) {  // red at both ends, green between
    Picture picture{width, height, {}};
    // i % 3 is 0 for the first and the last pixel, which become red. The same four pixels serve as
    // a row or as a column.
    for (int i = 0; i < 4; ++i)
      picture.pixels.insert(picture.pixels.end(),
                            {uint8_t(i % 3 ? 0 : 255), uint8_t(i % 3 ? 255 : 0), 0, 255});
    return Texture::Make(picture, {.smooth = false});
  };
  image.Show(stripes(4, 1));
  // Four stripes over 400 units are 100 each, so 190 falls on the last one.
  EXPECT_EQ(ColorAt(190), (Vec3{1, 0, 0}));
  image.fit = PictureFit::Cover;
  // To cover the square, the picture grows to 1600 x 400. Its stripes are now 400 wide, and only
  // the two green ones are left around the middle.
  EXPECT_EQ(ColorAt(190), (Vec3{0, 1, 0}));
  image.Show(stripes(1, 4));
  image.fit = PictureFit::Contain;
  // Shown whole, the upright picture is 400 high and 100 wide. It ends 50 units from the middle,
  // and beyond that the black frame appears.
  EXPECT_EQ(ColorAt(44), (Vec3{0, 1, 0}));
  EXPECT_EQ(ColorAt(56), (Vec3{0, 0, 0}));
}

}  // namespace
}  // namespace engine
