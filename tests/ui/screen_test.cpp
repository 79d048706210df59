/*
 * Tests the user interface on a headless screen of 480 by 854 units whose origin is at the bottom
 * left. The tests build small trees of rectangles, pictures, layouts and controls, let the driver
 * run frames, and then look at rectangles, draw statistics, hit objects or control values. Changes
 * mostly show after a step, because layout, drawing and touch handling happen within a frame.
 * Touches come from the driver's presses and drags or are injected finger by finger where their
 * exact timing matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/scene_file.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/ui/atlas.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
#include "engine/ui/test_driver.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui.h"
#include "tests/ui/screens.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST_F(Screens, RectanglesFollowTheirAnchors) {
  UiRect& box = Add("Box", screen, {100, 50});
  // Centred by default: (480 - 100) / 2 = 190 and (854 - 50) / 2 = 402.
  EXPECT_EQ(box.OnScreen(), (Rect{190, 402, 100, 50}));
  box.anchorMin = box.anchorMax = box.pivot = {1, 1};
  box.position = {-10, -20};
  // Anchors and pivot now sit in the upper right corner, so the right edge is at 480 - 10 = 470
  // and the upper edge at 854 - 20 = 834.
  EXPECT_EQ(box.OnScreen(), (Rect{370, 784, 100, 50}));
  box.Fill({10, 20, 30, 40});
  // Fill takes its margins as left, top, right, bottom: the width is 480 - 10 - 30 = 440, the
  // height 854 - 20 - 40 = 794, and the lower edge lies at 40.
  EXPECT_EQ(box.OnScreen(), (Rect{10, 40, 440, 794}));
}

TEST_F(Screens, WhoMovesTheObjectMovesTheRectangle) {
  UiRect& box = Add("Box", screen, {100, 50});
  player.Step();
  box.object().SetPosition({100, 200, 0});
  player.Step();
  EXPECT_EQ(box.OnScreen().Center(), (Vec2{100, 200}));
  // Moving the object is turned back into an offset from the anchor in the middle: 100 - 240 and
  // 200 - 427.
  EXPECT_EQ(box.position, (Vec2{-140, -227}));
}

TEST_F(Screens, OnlyPicturesInSightAreDrawn) {
  Ui::drawWhenHeadless = true;
  UiRect& window = Add("Window", screen, {200, 400});
  window.object().Add<RectMask>();
  UiRect& list = Add("List", window.object(), {200, 10000});
  list.object().Add<VerticalLayout>();
  for (int i = 0; i < 100; ++i) Add("Card", list.object(), {200, 100}).object().Add<Image>();
  player.Step();
  // The window is 400 high and a card 100, so four or five cards can be seen at once; the other
  // cards of the hundred must cost nothing.
  EXPECT_LE(Ui::LastFrame().drawnAnew, 6);
  list.position.y = 1000;
  player.Step();
  EXPECT_LE(Ui::LastFrame().drawnAnew, 6);
  // Scrolling by 1000 brings ten cards past, so the ones in sight are new and have to be drawn.
  EXPECT_GE(Ui::LastFrame().drawnAnew, 4);
}

TEST(SharpScreens, HaveRoomForAPageOfPictures) {
  Engine engine({.headless = true, .width = 1440, .height = 3120, .content = CONTENT_DIR});
  Ui::drawWhenHeadless = true;
  Object& screen = Object::Make("Screen");
  screen.Add<Canvas>();
  GridLayout& grid = screen.Add<GridLayout>();
  grid.cellSize = {80, 80};
  std::vector<std::string> pictures = Resources::List("pictures/leagues", ".png");
  ASSERT_GT(pictures.size(), 50u);
  // Sprites are named without their file ending, so the four characters of .png are cut off.
  for (const std::string& picture : pictures)
    Object::Make("Badge", &screen).Add<Image>().sprite = picture.substr(0, picture.size() - 4);
  engine.Frame(0.02f);
  // The first frame may fill the atlas. From then on its version has to stand still, as the same
  // pictures are shown in the frames that follow.
  uint32_t atlas = Atlas::Version();
  for (int frame = 0; frame < 3; ++frame) engine.Frame(0.02f);
  EXPECT_EQ(Atlas::Version(), atlas) << "it starts anew in each frame, and shows what it has thrown out";
}

TEST_F(Screens, MorePicturesThanTheAtlasHoldsAreDrawnOnceAllTheSame) {
  Ui::drawWhenHeadless = true;
  for (const char* league : {"BRONZE", "SILVER", "GOLD", "VETERAN", "CHAMPION", "MASTER"})
    for (int step = 1; step <= 5; ++step)
      Add("Badge", screen, {400, 400}).object().Add<Image>().sprite =
          std::string("pictures/leagues/") + league + "_" + std::to_string(step);
  for (const char* name : {"dalen", "dog", "dorven", "kelune", "mirsol", "odrim", "rovik", "zaviro"})
    Add("Portrait", screen, {450, 450}).object().Add<Image>().sprite =
        std::string("pictures/Streamable/CharacterPortraits/") + name + "/large_left";
  player.Step(5);
  // Even with pictures that don't fit together, the screen must come to rest instead of being
  // drawn anew in each frame.
  EXPECT_FALSE(Ui::LastFrame().submitted);
}

TEST_F(Screens, ColumnsKeepSizesAndShareTheRest) {
  UiRect& column = Add("Column", screen, {200, 300});
  auto& layout = column.object().Add<VerticalLayout>();
  layout.spacing = 10;
  layout.padding = {5, 5, 5, 5};
  UiRect& fixed = Add("Fixed", column.object(), {50, 40});
  UiRect& filling = Add("Filling", column.object());
  filling.object().Add<LayoutElement>().flexibleHeight = 1;
  player.Step();
  // The column fills from the top: 300 - 5 - 40 = 255. The flexible one gets what padding, spacing
  // and the fixed one leave, 300 - 10 - 10 - 40 = 240.
  EXPECT_EQ(fixed.InParent(), (Rect{5, 255, 50, 40}));
  EXPECT_EQ(filling.InParent(), (Rect{5, 5, 190, 240}));

  fixed.object().SetActive(false);
  player.Step();
  // A hidden child gives up its spacing along with its height: 240 + 40 + 10 = 290.
  EXPECT_EQ(filling.InParent(), (Rect{5, 5, 190, 290}));
}

TEST_F(Screens, APanelIsAsHighAsItsTexts) {
  UiRect& panel = Add("Panel", screen, {200, 1});
  panel.object().Add<VerticalLayout>();
  panel.object().Add<SizeFitter>().height = true;
  Text& text = Add("Text", panel.object()).object().Add<Text>();
  text.text = "one";
  player.Step();
  float one = panel.Size().y;
  EXPECT_GT(one, 10);
  text.text = "one\ntwo\nthree";
  player.Step();
  // The fitter replaces the height of 1 given at first, and without padding or spacing three lines
  // are three times as high as one.
  EXPECT_NEAR(panel.Size().y, 3 * one, 0.1f);
}

TEST_F(Screens, NothingIsLaidOutOrDrawnAgainWhileNothingChanges) {
  Ui::drawWhenHeadless = true;
  Object& column = *Object::Instantiate("ui/scroll", &screen).Child("Content");
  Object::Instantiate("ui/button", &column);
  for (int i = 0; i < 30; ++i) Object::Instantiate("ui/row", &column);
  // The first frames lay out and draw what was just made; the counts below hold once that has
  // settled.
  player.Step(3);
  EXPECT_GT(Ui::LastFrame().elements, 80);
  EXPECT_EQ(Ui::LastFrame().layouts, 0);
  EXPECT_FALSE(Ui::LastFrame().submitted);
  TestDriver::Get<Text>("Button/Label").text = "Go";
  player.Step();
  // A new label may cost one layout and one drawn element, however many rows stand beside it, and
  // a frame later nothing at all.
  EXPECT_EQ(Ui::LastFrame().layouts, 1);
  EXPECT_EQ(Ui::LastFrame().drawnAnew, 1);
  EXPECT_LE(Ui::LastFrame().drawCalls, 2);
  player.Step();
  EXPECT_FALSE(Ui::LastFrame().submitted);
}

TEST_F(Screens, TouchesReachTheTopmostAndGroupsLockThem) {
  int low = 0, high = 0;
  UiRect& below = Add("Below", screen, {200, 200});
  below.object().Add<Image>();
  below.object().Add<Button>().clicked.Add([&] { ++low; });
  UiRect& above = Add("Above", screen, {100, 100});
  above.object().Add<Image>();
  above.object().Add<Button>().clicked.Add([&] { ++high; });
  auto& group = above.object().Add<CanvasGroup>();
  player.Press("Above");
  EXPECT_THAT((std::vector{low, high}), ElementsAre(0, 1));
  // Above covers the middle of Below, which is where a press lands, so the driver finds no way to
  // press it.
  EXPECT_THROW(player.Press("Below", 0.1f), std::runtime_error);

  // A group that isn't interactable still takes the touch: neither counter moves. Once it no
  // longer blocks touches, they pass through to the button underneath.
  group.interactable = false;
  player.Press("Above");
  EXPECT_THAT((std::vector{low, high}), ElementsAre(0, 1));
  group.blocksTouches = false;
  player.Press("Below");
  EXPECT_THAT((std::vector{low, high}), ElementsAre(1, 1));
}

TEST_F(Screens, TheAtlasGrowsOnlyForAScreenThatDoesNotFit) {
  std::vector<uint8_t> pixels(500 * 500 * 4);
  // The share tells how wide the atlas is: 500 / 1024 is about 0.49, and after doubling 500 / 2048
  // is about 0.24. Four lots of five with a frame after each must not widen it, whereas forty
  // within one frame do.
  auto shareAfter = [&](int pictures) {  // of the atlas's width that the last one takes
    AtlasPicture last;
    for (int i = 0; i < pictures; ++i) last = Atlas::AddImage(500, 500, pixels.data());
    return last.uvMax.x - last.uvMin.x;
  };
  for (int screens = 0; screens < 4; ++screens) {
    EXPECT_FLOAT_EQ(shareAfter(5), 500.0f / 1024);
    engine.Frame(10);
  }
  EXPECT_FLOAT_EQ(shareAfter(40), 500.0f / 2048);
}

TEST_F(Screens, ACanvasComesAndGoesWithItsCamera) {
  Add("Box", screen, {100, 100}).object().Add<Image>();
  Camera& camera = Object::Make("Camera").Add<Camera>();
  screen.Find<Canvas>()->camera = camera;
  for (bool on : {true, false, true}) {
    camera.SetEnabled(on);
    player.Step();
    EXPECT_EQ(Ui::IsOverUi({240, 427}), on);
  }
}

TEST_F(Screens, ARowTakesItsPressedColourWhileItIsHeld) {
  Object& row = Add("Row", screen, {100, 100}).object();
  Image& face = row.Add<Image>();
  row.Add<Button>().SetColors({.normal = {0, 0, 0, 0.25f}, .pressed = {0, 0, 0, 0.5f}});
  player.Step();
  EXPECT_EQ(face.Tint().a, 0.25f);
  for (auto [phase, alpha] : {std::pair{TouchPhase::Began, 0.5f}, {TouchPhase::Ended, 0.25f}}) {
    Input::InjectTouch(1, phase, {240, 427});
    // The colour fades, so some frames have to pass before the tint is exactly the new one.
    for (int i = 0; i < 12; ++i) player.Step();
    EXPECT_EQ(face.Tint().a, alpha);
  }
}

TEST_F(Screens, ACanvasWithItsOwnOrderLiesAbove) {
  UiRect& first = Add("First", screen, {100, 100});
  first.object().Add<Image>();
  UiRect& second = Add("Second", screen, {100, 100});
  second.object().Add<Image>();
  player.Step();
  // Of two siblings the later one lies on top, and hits are listed from the top down.
  EXPECT_EQ(Ui::Raycast({240, 427})[0]->name, "Second");
  auto& canvas = first.object().Add<Canvas>();
  canvas.overrideSorting = true;
  canvas.sortingOrder = 5;
  player.Step();
  EXPECT_EQ(Ui::Raycast({240, 427})[0]->name, "First");
  // A canvas that takes no touches drops out of the hits, though its order still puts it in front.
  canvas.receivesTouches = false;
  player.Step();
  EXPECT_EQ(Ui::Raycast({240, 427})[0]->name, "Second");
}

TEST_F(Screens, AHigherScreenTakesTheTouchesHoweverLongNothingChanges) {
  screen.Find<Canvas>()->sortingOrder = 5;
  Add("Dialog", screen, {100, 100}).object().Add<Image>();
  Object& later = Object::Make("Later");
  later.Add<Canvas>();
  Add("Menu", later, {100, 100}).object().Add<Image>();
  // The canvas made later would lie on top if the sorting order were ignored. Several frames are
  // checked because the order must also hold when nothing has changed since the last one.
  for (int frame = 0; frame < 3; ++frame) {
    player.Step();
    EXPECT_EQ(Ui::Raycast({240, 427})[0]->name, "Dialog") << "frame " << frame;
  }
}

TEST_F(Screens, WhatIsHiddenUnderAFingerIsLetGo) {
  Object& scroll = Object::Instantiate("ui/scroll", &screen);
  Object& button = Object::Instantiate("ui/button", &screen);
  player.Step(2);
  Vec2 onButton = UiRect::Of(button).OnScreen().Center(), onList = onButton + Vec2{0, 200};
  Input::InjectTouch(1, TouchPhase::Began, onButton);
  Input::InjectTouch(2, TouchPhase::Began, onList);
  player.Step(2);
  // The second finger has to move before the list counts as dragged, while the first one just
  // rests on the button.
  Input::InjectTouch(2, TouchPhase::Moved, onList + Vec2{0, 50});
  player.Step(2);
  ASSERT_TRUE(button.Find<Button>()->IsPressed());
  ASSERT_TRUE(scroll.Find<ScrollRect>()->IsDragging());
  screen.SetActive(false);
  player.Step(2);
  // Both fingers leave while the screen is hidden, so the button and the list can't learn of it
  // from the release. They must have let go by the time they are shown again.
  for (int finger : {1, 2}) Input::InjectTouch(finger, TouchPhase::Ended, onButton);
  player.Step(2);
  screen.SetActive(true);
  player.Step();
  EXPECT_FALSE(button.Find<Button>()->IsPressed());
  EXPECT_FALSE(scroll.Find<ScrollRect>()->IsDragging());
}

TEST_F(Screens, AButtonThatShrinksStaysUnderAFingerAtItsEdge) {
  int clicks = 0;
  UiRect& wide = Add("Wide", screen, {400, 40});
  wide.object().Add<Image>();
  wide.object().Add<Button>().clicked.Add([&] { ++clicks; });
  player.Step();
  // The finger is 197 from the middle of a button 200 wide to each side. Shrunk below 0.97 the
  // button reaches less than 194, so the finger is then outside the visible shape and the click
  // must count all the same.
  Vec2 edge{240 + 197, 427};
  Input::InjectTouch(1, TouchPhase::Began, edge);
  player.Step(20);
  EXPECT_LT(wide.object().LocalScale().x, 0.97f);
  Input::InjectTouch(1, TouchPhase::Ended, edge);
  player.Step();
  EXPECT_EQ(clicks, 1);
}

// Stands for a page whose action is listed by name, so that a button can call it through the text
// in its click field.
class Page : public Component, public ActionTarget {
 public:
  FIELDS(Page)
  ACTIONS(OnClick_Close)
  int closed = 0;
  void OnClick_Close() { ++closed; }
};

TEST_F(Screens, ButtonsCallTheActionsOfTheirPage) {
  Page& page = screen.Add<Page>();
  Object& button = Object::Instantiate("ui/button", &screen);
  button.Find<Button>()->click = "OnClick_Close";
  player.Press("Button");
  EXPECT_EQ(page.closed, 1);
  // No action has this name, and the press must report that with one logged error.
  button.Find<Button>()->click = "OnClick_Oepn";
  int errors = Log::ErrorCount();
  player.Press("Button");
  EXPECT_EQ(Log::ErrorCount(), errors + 1);
}

TEST_F(Screens, ADragScrollsInsteadOfClicking) {
  int clicks = 0;
  Object& scroll = Object::Instantiate("ui/scroll", &screen);
  for (int i = 0; i < 20; ++i) {
    Object& button = Object::Instantiate("ui/button", scroll.Child("Content"));
    button.Find<Button>()->clicked.Add([&] { ++clicks; });
  }
  player.Step();
  auto& scrolling = *scroll.Find<ScrollRect>();
  // The vertical position runs from 1 at the top of the list to 0 at its end.
  EXPECT_NEAR(scrolling.NormalizedPosition().y, 1, 0.001f);
  player.Drag("Scroll", {0, 300});
  EXPECT_EQ(clicks, 0);
  EXPECT_LT(scrolling.NormalizedPosition().y, 0.8f);

  scrolling.SetVerticalPosition(0);
  player.Step();
  EXPECT_NEAR(scrolling.content->OnScreen().y, 0, 0.01f);
  player.Drag("Scroll", {0, 200});  // pulled over its end, it springs back
  player.Step(90);
  EXPECT_NEAR(scrolling.content->OnScreen().y, 0, 0.5f);
}

TEST_F(Screens, OneToggleOfAGroupIsOn) {
  auto& group = screen.Add<ToggleGroup>();
  Toggle* toggles[3];
  for (int i = 0; i < 3; ++i) {
    Object& one = Add("Switch" + std::to_string(i), screen, {60, 40}).object();
    one.Add<Image>();
    UiRect::Of(one).position = {0, float(i) * 50};
    toggles[i] = &one.Add<Toggle>();
    toggles[i]->group = &group;
    // The group is assigned after the toggle has been added, so OnEnabled is called by hand once
    // it is known.
    toggles[i]->OnEnabled();
  }
  player.Press("Switch0");
  player.Press("Switch2");
  EXPECT_FALSE(toggles[0]->on);
  EXPECT_EQ(group.Chosen(), toggles[2]);
  player.Press("Switch2");
  EXPECT_TRUE(toggles[2]->on) << "the last one stays on";
}

TEST_F(Screens, SlidersFollowTheFinger) {
  Object& object = Object::Instantiate("ui/slider", &screen);
  Slider& slider = *object.Find<Slider>();
  slider.Set(0);
  player.Press("Slider");
  EXPECT_NEAR(slider.value, 0.5f, 0.01f);
  player.Drag("Slider", {500, 0});
  // The drag is longer than the screen is wide, so the value must stop at exactly 1.
  EXPECT_EQ(slider.value, 1);
}

TEST_F(Screens, InputFieldsTakeWhatIsTyped) {
  Object& object = Object::Instantiate("ui/field", &screen);
  InputField& field = *object.Find<InputField>();
  field.characterLimit = 5;
  std::string submitted;
  field.submitted.Add([&](const std::string& text) { submitted = text; });
  player.Type("Field", "Zoë<b>");
  // The limit counts characters, not bytes: ë takes two bytes in UTF-8 but uses up one of the five
  // places. The label shows the angle bracket as typed instead of reading it as markup.
  EXPECT_EQ(field.text, "Zoë<b");
  EXPECT_EQ(field.label->PlainText(), "Zoë<b");
  // Backspace takes the b, Left steps in front of the bracket, and the second Backspace takes the
  // whole ë, which leaves Zo< to be submitted.
  for (Key key : {Key::Backspace, Key::Left, Key::Backspace, Key::Enter}) {
    Input::InjectKey(key);
    player.Step(2);
  }
  EXPECT_EQ(submitted, "Zo<");
  EXPECT_FALSE(field.IsFocused());

  player.Type("Field", "x");
  player.Back();
  // Back drops the typed x and restores the text submitted before.
  EXPECT_EQ(field.text, "Zo<");
  EXPECT_TRUE(field.wasCanceled);
}

TEST_F(Screens, TheWholeReferenceFitsEveryWindow) {
  for (Vec2 size : {Vec2{360, 640}, Vec2{1080, 2340}, Vec2{1200, 900}}) {
    Screen::Resize(int(size.x), int(size.y));
    player.Step(2);
    Vec2 units = UiRect::Of(screen).Size();
    // The smaller of the two scales wins, so both sides of 480 by 854 fit. At 1200 by 900 that is
    // 900 / 854, about 1.05, which leaves some 1139 units across.
    EXPECT_GE(units.x, 479.9f);
    EXPECT_GE(units.y, 853.9f);
    EXPECT_NEAR(UiRect::Of(screen).OnScreen().width, size.x, 0.1f);
  }
}

// The first click may close the page that the second button stands on, or cover it.
TEST_F(Screens, OfSeveralFingersAtOnceOnlyOneClicks) {
  std::string clicked;
  Vec2 places[2];
  for (int i : {0, 1}) {
    UiRect& rect = Add(i ? "Right" : "Left", screen, {100, 60});
    rect.position = {i ? 100.0f : -100.0f, 0};
    rect.object().Add<Image>();
    rect.object().Add<Button>().clicked.Add([&clicked, i] { clicked += i ? "right " : "left "; });
    places[i] = {240 + rect.position.x, 427};
  }
  player.Step();
  // Both fingers go down in one frame and up in one frame. The one injected first gets its click;
  // the later tap shows that the other button still works.
  for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
    for (int finger : {0, 1}) Input::InjectTouch(finger, phase, places[finger]);
    player.Step();
  }
  EXPECT_EQ(clicked, "left ");
  player.Tap(places[1]);
  EXPECT_EQ(clicked, "left right ");
}

}  // namespace
}  // namespace engine
