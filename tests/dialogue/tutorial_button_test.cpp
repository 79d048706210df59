/*
 * Checks how the tutorial points at a button: it lifts the button above a dimmed screen, shows a
 * tip, waits for the press and puts everything back. Each test hands the runner a sequence of
 * steps, presses or taps, then compares the purchases counted by the kiosk and the words in the
 * diary. A button that can't be pressed must never block the tutorial for good, so several tests
 * let one vanish or be disabled. Most end by making sure that nothing of the overlay is left.
 */
#include "game/dialogue/tutorial_button.h"

#include "engine/core/layers.h"
#include "engine/physics/collider.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_rect.h"
#include "engine/ui/toggle.h"
#include "game/ui/ui_button.h"
#include "tests/dialogue/talk.h"

namespace game {
namespace {

// Buttons find OnClick_Buy by its name, and the count shows how many presses really got through.
class Kiosk : public Component, public ActionTarget {
 public:
  FIELDS(Kiosk)
  ACTIONS(OnClick_Buy)
  void OnClick_Buy() { ++bought; }
  int bought = 0;
};

// A row of three buttons in the middle of the screen; the tutorial knows the second.
class Highlights : public Talk {
 protected:
  // The row stretches its buttons, so taking one out would move its neighbours if nothing kept its
  // place.
  Highlights() {
    UiRect::Of(kiosk.object()).Fill({20, 390, 20, 390});
    kiosk.object().Add<HorizontalLayout>().spacing = 10;
    for (const char* name : {"First", "Buy", "Last"}) {
      Object& button = Object::Instantiate("ui/button", &kiosk.object());
      button.name = name;
      button.Find<Button>()->click = "OnClick_Buy";
      UiRect::Of(button).size.x = 60;
      button.Add<LayoutElement>().flexibleWidth = 1;
    }
    marked = &player.Get("Buy").Add<TutorialButton>();
    marked->LateInit("BUY", true);
    marked->useGlow = true;
    // Lets the layout place the buttons before a test measures them.
    player.Step();
  }
  // The callback writes "hidden" when the highlight ends, whether the button was pressed or passed
  // over.
  TutorialStep Point(std::string id = "BUY", bool wait = true, Side side = Side::Left) {
    return TutorialStep::CreateButtonHighlight(id, TutorialStep::ButtonTip::Create("Tap <a>here</a>"), side,
                                               wait, Note("hidden"));
  }
  // Touches the screen where the button is, so whatever lies above it gets the touch instead.
  void Tap(std::string_view name) {
    player.Tap(PlaceOf(name).Center());
    player.Step();
  }
  static void ExpectAt(std::string_view name, Rect place) {
    Rect now = PlaceOf(name);
    EXPECT_NEAR(now.x, place.x, 0.5f) << name;
    EXPECT_NEAR(now.y, place.y, 0.5f) << name;
    EXPECT_NEAR(now.width, place.width, 0.5f) << name;
    EXPECT_NEAR(now.height, place.height, 0.5f) << name;
  }

  Kiosk& kiosk = Object::Make("Kiosk", &screen).Add<Kiosk>();
  TutorialButton* marked;
};

TEST_F(Highlights, DialogueHighlightAndWaitInARow) {
  // Taken before the highlight, to prove that neither the raised button nor its neighbour moves.
  const Rect buy = PlaceOf("Buy"), last = PlaceOf("Last");
  player.Get<Button>("Buy").clicked.Add(Note("listener"));
  runner.ExecuteSequence({Line("Hi"), Point(), TutorialStep::CreateWaitTime(1), Call("end")});
  Answer();
  Wait(0.5f);
  EXPECT_EQ(player.Get("Buy").Parent(), runner.buttonsContainer.Get());
  EXPECT_TRUE(player.Exists("Overlay/Dimmer") && player.Exists("Buy/Glow"));
  EXPECT_EQ(player.TextOf("TipText"), "Tap here");
  ExpectAt("Buy", buy);
  ExpectAt("Last", last);
  // The neighbour is in its place but under the blocker.
  Tap("Last");
  EXPECT_EQ(kiosk.bought, 0);

  player.Press("Buy");
  EXPECT_EQ(kiosk.bought, 1);
  EXPECT_EQ(diary, "listener hidden ");
  // The highlight is already over, so this must not write a second "hidden".
  TutorialButton::UnHighlight("BUY");
  Wait(1.1f);
  ExpectNothingLeft();
  // Back between its neighbours, not at the end of the row.
  EXPECT_EQ(player.Get("Buy").SiblingIndex(), 1);
  ExpectAt("Buy", buy);
  player.Press("Buy");
  player.Press("Last");
  EXPECT_EQ(kiosk.bought, 3);
  // "end" comes after the wait of one second. The last "listener" is from Buy alone, as the third
  // button has none.
  EXPECT_EQ(diary, "listener hidden end listener ");
}

TEST_F(Highlights, AMissingButtonIsPassedOver) {
  runner.ExecuteSequence({Line("Hi"), Point("NOWHERE"), TutorialStep::CreateWaitTime(1), Call("end")});
  Answer();
  Wait(1.1f);
  // The callback runs even though there was never a button to highlight.
  EXPECT_EQ(diary, "hidden end ");
  ExpectNothingLeft();
  player.Press("Last");
}

TEST_F(Highlights, SoIsOneThatIsDestroyedMeanwhile) {
  runner.ExecuteSequence({Point(), Call("end")});
  marked->object().Destroy();
  player.Step(3);
  // Here "hidden" is missing: the callback isn't run for a button destroyed during its highlight.
  EXPECT_EQ(diary, "end ");
  ExpectNothingLeft();
}

TEST_F(Highlights, AHiddenButtonIsWaitedForButNotForEver) {
  // The button has to stay inside the kiosk, or hiding the kiosk would not hide it.
  marked->doNotMove = true;
  kiosk.object().SetActive(false);
  runner.ExecuteSequence({Point(), Call("pressed")});
  Wait(3);
  kiosk.object().SetActive(true);
  // Three seconds of hiding are forgiven, and once the button can be seen there is no limit to the
  // wait.
  Wait(10);
  EXPECT_EQ(diary, "");
  player.Press("Buy");
  EXPECT_EQ(std::exchange(diary, ""), "hidden pressed ");

  kiosk.object().SetActive(false);
  runner.ExecuteSequence({Point(), Call("passed over")});
  // Six seconds are too long, and the tutorial goes on by itself.
  Wait(6);
  EXPECT_EQ(diary, "hidden passed over ");
  ExpectNothingLeft();
}

TEST_F(Highlights, NorIsADisabledOneWaitedForForEver) {
  Button& button = player.Get<Button>("Buy");
  Object& locked = kiosk.object();
  // Three ways to make a button deaf: its own flag, the component switched off, and a group above
  // it. The last needs the button to stay in the kiosk.
  std::function<void(bool)> ways[] = {[&](bool on) { button.interactable = on; },
                                      [&](bool on) { button.SetEnabled(on); },
                                      [&](bool on) {
                                        marked->doNotMove = true;
                                        if (!locked.Find<CanvasGroup>()) locked.Add<CanvasGroup>();
                                        locked.Find<CanvasGroup>()->interactable = on;
                                      }};
  for (const auto& allow : ways) {
    diary.clear();
    allow(false);
    runner.ExecuteSequence({Point(), Call("passed over")});
    // Four seconds locked and four usable exceed the six that follow, yet nothing is passed over,
    // so the time in which it can be pressed doesn't count.
    Wait(4);
    allow(true);
    Wait(4);
    EXPECT_EQ(diary, "");
    allow(false);
    Wait(6);
    EXPECT_EQ(diary, "hidden passed over ");
    ExpectNothingLeft();
    // Undone for the next way, which has to start from a working button.
    allow(true);
  }
}

TEST_F(Highlights, TheSameButtonTwiceFindsItsWayHome) {
  // The first highlight doesn't wait, so the second finds the button already raised. It must still
  // remember the kiosk as its home and not the overlay.
  runner.ExecuteSequence({Point("BUY", false), Point(), Point(), Call("end")});
  player.Press("Buy");
  // One "hidden" for each highlight that waited; the first one was replaced without a word.
  EXPECT_EQ(diary, "hidden ");
  player.Press("Buy");
  EXPECT_EQ(diary, "hidden hidden end ");
  EXPECT_EQ(kiosk.bought, 2);
  EXPECT_EQ(player.Get("Buy").Parent(), &kiosk.object());
  ExpectNothingLeft();
}

TEST_F(Highlights, OneThatDoesNotWaitStaysThroughAnEmptyLine) {
  auto end = TutorialStep::CreateMethodCall([] { TutorialButton::UnHighlight("BUY"); });
  runner.ExecuteSequence({Point("BUY", false), TutorialStep::CreateCharacterDialog(Side::Undefined, {}, ""),
                          end, TutorialStep::CreateWaitTime(0.5f), Call("a"),
                          TutorialStep::CreateWaitTime(1.5f), Call("b")});
  Wait(0.5f);
  // The empty line shows nothing, but the highlight before it is still up half a second later.
  EXPECT_TRUE(marked->IsHighlighted() && player.Exists("ButtonTip"));
  Tap("Buy");
  EXPECT_EQ(kiosk.bought, 0);
  EXPECT_EQ(diary, "hidden a ");
  Wait(0.6f);
  EXPECT_EQ(diary, "hidden a b ");

  // With no step after it, a highlight that doesn't wait is gone when the sequence ends.
  runner.ExecuteSequence({Point("BUY", false)});
  ExpectNothingLeft();
}

TEST_F(Highlights, ButtonAndTipFollowTheirPage) {
  const Rect buy = PlaceOf("Buy");
  for (Side side : {Side::Left, Side::Right, Side::BottomLeft, Side::BottomRight}) {
    // The page is off its place when the highlight starts and returns at once, as one that slides
    // in would. Both button and tip have to come along.
    UiRect::Of(kiosk.object()).shift = {300, 80};
    runner.ExecuteSequence({Point("BUY", true, side)});
    UiRect::Of(kiosk.object()).shift = {};
    Wait(0.5f);
    ExpectAt("Buy", buy);
    Rect tip = PlaceOf("TipBody");
    EXPECT_TRUE(tip.x >= 0 && tip.Right() <= 480);
    // The gap is 27 either way: for the bottom sides the tip hangs below the button, otherwise it
    // stands above.
    EXPECT_NEAR(IsBottom(side) ? buy.y - tip.Top() : tip.y - buy.Top(), 27, 1);
    EXPECT_EQ(player.Exists("MentorLeft"), side == Side::Right || side == Side::BottomRight);
    // Nobody presses the button here, so the waiting step is ended by hand before the next round.
    runner.ForceHide();
  }
}

TEST_F(Highlights, OneThatHangsFromAnEdgeStaysUnderTheFinger) {
  Object& row = Object::Make("Row", &kiosk.object());
  UiRect::Of(row).size = {300, 60};
  Object& collect = Object::Make("Collect", &row);
  UiRect& rect = UiRect::Of(collect);
  // The pivot lies on the right edge, so any scaling about it would shift the button's centre.
  rect.anchorMin = rect.anchorMax = rect.pivot = {1, 0.5f};
  rect.size = {112, 54};
  collect.Add<Image>();
  collect.Add<Button>().click = "OnClick_Buy";
  collect.Add<TutorialButton>().id = "COLLECT";
  player.Step();
  const Rect home = PlaceOf("Collect");

  runner.ExecuteSequence({Point("COLLECT"), Call("end")});
  Wait(0.5f);
  ExpectAt("Collect", home);
  // Twelve units inside the left edge, the side farthest from the pivot, where a shift would be
  // felt first.
  const Vec2 left{home.x + 12, home.Center().y};
  Finger(TouchPhase::Began, left, 30);
  EXPECT_NEAR(PlaceOf("Collect").Center().x, home.Center().x, 0.5f);
  Finger(TouchPhase::Ended, left);
  EXPECT_EQ(kiosk.bought, 1);
  Wait(0.5f);
  ExpectAt("Collect", home);
  ExpectNothingLeft();
}

TEST_F(Highlights, WhatStaysInPlaceCanBePressedThroughTheBlocker) {
  marked->doNotMove = true;
  Object& tab = Object::Instantiate("ui/tab", &kiosk.object());
  tab.Find<Toggle>()->change = "OnClick_Buy";
  tab.Add<TutorialButton>().id = "TAB";
  runner.ExecuteSequence({Point(), Point("TAB"), Call("end")});
  EXPECT_EQ(player.Get("Buy").Parent(), &kiosk.object());
  // A placeholder is only needed for a button that has left its row.
  EXPECT_FALSE(player.Exists("Placeholder"));
  player.Press("Buy");
  // The tab's turn has come, so the same button is now covered and the tap doesn't buy.
  Tap("Buy");
  player.Press("Kiosk/Tab");
  EXPECT_EQ(kiosk.bought, 2);
  EXPECT_EQ(diary, "hidden hidden end ");
  ExpectNothingLeft();
}

TEST_F(Highlights, OneFarDownAListComesIntoView) {
  Object& list = Object::Make("List", &kiosk.object());
  Object& shelves = Object::Make("Shelves", &list);
  UiRect::Of(list).size = {200, 100};
  UiRect::Of(shelves).size = {200, 900};
  list.Add<ScrollRect>().content = &UiRect::Of(shelves);
  Object& box = Object::Instantiate("ui/button", &shelves);
  box.name = "Box";
  box.Find<Button>()->click = "OnClick_Buy";
  // Fixed to the bottom of shelves 900 high in a window of 100, so the box starts out of sight.
  UiRect::Of(box).anchorMin = UiRect::Of(box).anchorMax = UiRect::Of(box).pivot = {0.5f, 0};
  TutorialButton& button = box.Add<TutorialButton>();
  button.LateInit("BOX", false);
  button.doNotMove = true;
  player.Step();
  ASSERT_LT(PlaceOf("Box").Top(), PlaceOf("List").y);

  runner.ExecuteSequence({Point("BOX")});
  Wait(0.5f);
  EXPECT_TRUE(PlaceOf("List").Contains(PlaceOf("Box").Center()));
  // The list has to follow the button during the highlight too, not only when it begins.
  UiRect::Of(shelves).position = UiRect::Of(shelves).position - Vec2{0, 500};  // more offers come in above it
  Wait(0.5f);
  Tap("Box");
  EXPECT_EQ(kiosk.bought, 1);
  ExpectNothingLeft();
}

TEST_F(Highlights, AFakeButtonWorksOnlyWhileItIsHighlighted) {
  Object& last = player.Get("Last");
  // Switched off while the fields are set, so that they are in place when the button wakes up.
  last.SetActive(false);
  TutorialButton& fake = last.Add<TutorialButton>();
  fake.id = "FAKE";
  fake.fakeButton = true;
  last.SetActive(true);
  // Of three touches only the one during the highlight buys: this comes too early and the last too
  // late.
  Tap("Last");
  runner.ExecuteSequence({Point("FAKE")});
  player.Press("Last");
  Tap("Last");
  EXPECT_EQ(kiosk.bought, 1);
}

TEST_F(Highlights, AButtonInTheWorldIsRaisedAndPressed) {
  kiosk.object().SetActive(false);
  Object::Make("Eye").Add<Camera>();
  Object& crate = Object::Make("Crate");
  crate.SetPosition({0.5f, 0, 6});
  crate.Add<BoxCollider>();
  crate.Add<MeshButton>().onClickCallback = Note("opened");
  TutorialButton& button = crate.Add<TutorialButton>();
  button.id = "CRATE";
  button.isWorldSpaceButton = true;
  // Tells where on the screen the crate appears, since it has no place in the interface.
  const Vec3 pixel = Camera::Main()->WorldToScreen(crate.Position());
  for (bool glow : {true, false}) {
    SCOPED_TRACE(glow);
    diary.clear();
    button.useGlow = glow;
    runner.ExecuteSequence({Point("CRATE")});
    Wait(0.5f);
    EXPECT_EQ(crate.layer(), Layers::Find("Highlight"));
    // Well beside the crate, to show that the press depends on where one touches.
    player.Tap({pixel.x - 150, pixel.y});
    EXPECT_EQ(diary, "");
    player.Tap({pixel.x, pixel.y});
    EXPECT_EQ(diary, "opened hidden ");
    // Raising it was a change of layer, which is undone after the press.
    EXPECT_EQ(crate.layer(), 0);
    ExpectNothingLeft();
  }

  runner.ExecuteSequence({Point("CRATE")});
  Wait(0.5f);
  // Without a camera the crate can't be touched, so it is passed over like a hidden button.
  Camera::Main()->SetEnabled(false);  // as a page that covers the scene does
  Wait(6);
  ExpectNothingLeft();
}

}  // namespace
}  // namespace game
