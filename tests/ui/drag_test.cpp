/*
 * Tests how drags reach the handlers of nested objects, and how scrolling lists and pagers answer
 * them. A recording component notes the events it hears, so the tests can compare their order and
 * the movement at release. The pager tests swipe with a chosen speed and rest, then read the
 * page's left edge and the list of page changes.
 */
#include <gmock/gmock.h>

#include "engine/ui/image.h"
#include "engine/ui/pager.h"
#include "engine/ui/toggle.h"
#include "engine/ui/ui.h"
#include "tests/ui/screens.h"

namespace engine {
namespace {

struct Listener : Component, PointerDownHandler, PointerUpHandler, DragHandler {
  FIELDS(Listener)
  std::string heard;
  Vec2 release;
  bool passesUp = false;

  void OnPointerDown(PointerEvent&) override { heard += "down "; }
  void OnPointerUp(PointerEvent&) override { heard += "up "; }
  void OnBeginDrag(PointerEvent& event) override {
    heard += "begin ";
    if (passesUp) Pointers::PassUp(object(), &DragHandler::OnBeginDrag, event);
  }
  void OnDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent& event) override {
    heard += "end ";
    release = event.movement;
  }
};

TEST_F(Screens, WhoIsPressedAndDraggedHearsTheRelease) {
  screen.Add<Image>();
  Listener& listener = screen.Add<Listener>();
  player.Step();
  player.Drag("Screen", {0, 100});
  EXPECT_EQ(listener.heard, "down begin up end ");
  // The drag of 100 ends while still moving 10 per frame, and that last movement is what the
  // release reports.
  EXPECT_NEAR(listener.release.y, 10, 0.01f) << "the finger left in full swing";

  Finger(TouchPhase::Began, {240, 100});
  Finger(TouchPhase::Moved, {240, 160}, 60);
  Finger(TouchPhase::Ended, {240, 160});
  EXPECT_EQ(listener.release, Vec2{}) << "it had come to rest";
}

TEST_F(Screens, ADragIsHandedOnToEveryoneAbove) {
  Listener& outer = screen.Add<Listener>();
  Object& middle = Add("Middle", Add("Plain", screen).object()).object();
  Listener& between = middle.Add<Listener>();
  Object& inner = Add("Inner", middle).object();
  inner.Add<Image>();
  Listener& first = inner.Add<Listener>();
  player.Step();
  player.Drag("Inner", {50, 0});
  EXPECT_EQ(outer.heard + between.heard, "");
  first.passesUp = true;
  player.Drag("Inner", {50, 0});
  // Passing up begins at the innermost listener and reaches both above it, although the middle one
  // passes nothing on and a plain object lies between them. They hear just the begin, because no
  // other event is handed on.
  EXPECT_EQ(between.heard, "begin ");
  EXPECT_EQ(outer.heard, "begin ");
}

TEST_F(Screens, ScrollingNeedsNoLayout) {
  Object& list = Object::Instantiate("ui/scroll", &screen);
  for (int i = 0; i < 30; ++i) Object::Instantiate("ui/row", list.Child("Content"));
  player.Step(3);
  UiRect::Of(*list.Child("Content")).position.y = 100;
  player.Step();
  EXPECT_EQ(Ui::LastFrame().layouts, 0);
  UiRect& row = UiRect::Of(*list.Child("Content/Row"));
  Vec2 place = row.position;
  // A row moved by hand is put back by its column, so the missing layouts above don't mean that
  // layouts have stopped working.
  row.position.x += 50;
  player.Step();
  EXPECT_EQ(row.position, place) << "a column still keeps its rows in line";
}

class Paging : public Screens {
 protected:
  void SetUp() override {
    Screens::SetUp();
    Object& made = Object::Instantiate("ui/pager", &screen);
    pager = made.FindInChildren<Pager>();
    for (const char* name : {"A", "B", "C"}) Add(name, pager->content->object());
    pager->pageChanged.Add([this](int page) { turns.push_back(page); });
    player.Step(2);
  }
  // The finger covers way in equal steps: -100 in 5 frames is 20 per frame. A rest before the
  // release takes the speed out, so that distance alone decides; afterwards 50 frames let the page
  // settle.
  void Swipe(float way, int frames, int rest = 0) {
    Finger(TouchPhase::Began, {240, 400});
    for (int i = 1; i <= frames; ++i) Finger(TouchPhase::Moved, {240 + way * float(i) / float(frames), 400});
    player.Step(rest);
    Finger(TouchPhase::Ended, {240 + way, 400}, 50);
  }
  static float LeftOf(const char* page) { return UiRect::Of(TestDriver::Get(page)).OnScreen().x; }

  Pager* pager = nullptr;
  std::vector<int> turns;
};

TEST_F(Paging, AFlickOrHalfAPageTurnsIt) {
  Swipe(-100, 10, 40);
  EXPECT_EQ(LeftOf("A"), 0) << "a short, slow drag springs back";
  Swipe(-100, 5);
  EXPECT_EQ(LeftOf("B"), 0);
  // After a rest, 290 of the 480 units are more than half a page and turn it, while the 100 of the
  // first swipe were not.
  Swipe(-290, 20, 40);
  EXPECT_EQ(LeftOf("C"), 0);
  Swipe(-200, 5);
  EXPECT_EQ(LeftOf("C"), 0) << "there is no page behind the last";
  Swipe(100, 5);
  EXPECT_THAT(turns, testing::ElementsAre(1, 2, 1));
}

TEST_F(Paging, DotsAndArrowsFollowThePages) {
  auto dots = [this] {
    std::string seen;
    for (Toggle* dot : pager->dots->FindAllInChildren<Toggle>()) seen += dot->on ? 'X' : 'o';
    return seen;
  };
  EXPECT_EQ(dots(), "Xoo");
  EXPECT_FALSE(pager->previousButton->interactable);
  player.Press("Next");
  player.Press("Next");
  EXPECT_EQ(dots(), "ooX");
  EXPECT_FALSE(pager->nextButton->interactable);
  TestDriver::Get("C").DestroyNow();
  player.Step(50);
  EXPECT_EQ(dots(), "oX");
  // The page being shown was destroyed, so the pager has to fall back to the one before it.
  EXPECT_EQ(LeftOf("B"), 0);

  pager->SetEnabled(false);
  pager->SetEnabled(true);
  EXPECT_EQ(LeftOf("A"), 0) << "it begins on its start page, without a glide";
}

}  // namespace
}  // namespace engine
