/*
 * Checks how the swipe drawer opens, closes, scrolls and hides, and how an inner list shares drags
 * with the list around it. The drawer tests fill it with numbered items, pull its handle with
 * simulated touches and compare heights and places on the screen. A small view attached as the
 * drawer's context records what it is told about opening and closing. The last test needs no
 * drawer and uses the plain fixture.
 */
#include "game/widgets/lists/filter_drag_events.h"
#include "game/widgets/lists/swipe_drawer_view_base.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

// Serves the drawer as its context and scrolls chosen items into view. Its margins of 14 come back
// in the places expected of Item16 and Item4 below.
struct Shelf : SwipeDrawerViewBase, ISwipeDrawerContext {
  FIELDS(Shelf)
  bool opened = false;
  // Counts the calls, so a test can tell that no call came, which the flag alone wouldn't show.
  int told = 0;
  float TopMarginFudge() const override { return -14; }
  float BottomMarginFudge() const override { return 14; }
  void OnDrawerStateChanged(bool isOpened) override {
    opened = isOpened;
    ++told;
  }
};

class Drawers : public Widgets {
 protected:
  using Position = SwipeDrawer::Position;
  // The members are built before this body runs, the drawer ahead of the view, so both are there
  // to be joined.
  Drawers() {
    drawer.Context = view;
    view.scrollRect = drawer.scrollRect;
  }
  // Adds to the items already there and numbers from 0 again: Fill(1) after Fill(3) makes four
  // items, two of them named Item0. Realign then has the drawer take account of the new ones.
  void Fill(int items) {
    for (int i = 0; i < items; ++i) Object::Make("Item" + std::to_string(i), &drawer.gridLayout->object());
    drawer.Realign();
    player.Step();
  }
  float Height() const { return drawer.shelfTransform->Size().y; }
  // A positive way pulls upwards. The half second afterwards lets the movement end before anything
  // is measured.
  void PullHandle(float way) {
    Swipe(PlaceOf("Handle").Center(), {0, way}, 5);
    Wait(0.5f);
  }

  SwipeDrawer& drawer = Make<SwipeDrawer>("ui/drawer");
  Shelf& view = screen.Add<Shelf>();
};

TEST_F(Drawers, OpenFromTwentyUnitsOn) {
  Fill(12);
  // Scrolls the row away from its start, to show that a pull which is too short doesn't reset it.
  drawer.scrollRect->content->position.x = -300;
  int told = view.told;
  PullHandle(19);
  EXPECT_EQ(Height(), drawer.heightClosed);
  EXPECT_EQ(view.told, told);
  EXPECT_EQ(drawer.scrollRect->content->position.x, -300) << "the row stays where the player left it";

  PullHandle(20);
  EXPECT_EQ(Height(), drawer.heightOpen);
  EXPECT_TRUE(view.opened && drawer.DrawerPosition() == Position::Up && !drawer.Transitioning());
  EXPECT_EQ(PlaceOf("Item3").x, PlaceOf("Item0").x) << "three columns";
  EXPECT_TRUE(drawer.scrollRect->vertical && !drawer.scrollRect->horizontal);
  PullHandle(-20);
  EXPECT_EQ(Height(), drawer.heightClosed);
  EXPECT_FALSE(view.opened);
  EXPECT_EQ(PlaceOf("Item11").y, PlaceOf("Item0").y) << "one row";
}

TEST_F(Drawers, FollowTheFingerAndFadeTheirItemsOnTheWay) {
  Fill(12);
  Vec2 grip = PlaceOf("Handle").Center();
  Pull(grip, {0, 100}, 5);
  EXPECT_NEAR(Height(), drawer.heightClosed + 100, 0.1f);
  EXPECT_EQ(drawer.highlightedImages[0]->color, drawer.highlightColor);
  // Three frames after the release the drawer is still moving and its items are partly faded; half
  // a second later they are fully visible.
  Finger(TouchPhase::Ended, grip + Vec2{0, 100}, 3);
  EXPECT_TRUE(drawer.Transitioning());
  EXPECT_LT(CanvasGroup::AlphaOf(TestDriver::Get("Item0")), 0.7f);
  Wait(0.5f);
  EXPECT_EQ(CanvasGroup::AlphaOf(TestDriver::Get("Item0")), 1);
  PullHandle(-500);
  EXPECT_EQ(drawer.DrawerPosition(), Position::Down) << "pulled all the way, it arrives all the same";
}

TEST_F(Drawers, ScrollOnlyWhatDoesNotFitAndNothingWhenHidden) {
  Fill(3);
  EXPECT_FALSE(drawer.scrollRect->enabled());
  // Three items fit and need no scrolling; this one makes four, which don't fit.
  Fill(1);
  EXPECT_TRUE(drawer.scrollRect->enabled());
  drawer.SetHidden();
  // A hidden drawer has to refuse the drag, and realigning it must not bring its scrolling back.
  drawer.SetDragging(true);
  drawer.Realign();
  EXPECT_FALSE(drawer.Dragging() || drawer.scrollRect->enabled() || TestDriver::Exists("Handle"));
  float hidden = PlaceOf("Shelf").x;
  drawer.SetDownPosition();
  EXPECT_EQ(PlaceOf("Shelf").x, hidden + 200) << "at its usual place again";
}

TEST_F(Drawers, BringTheChosenItemIntoView) {
  Fill(24);
  // Returns the item's place once the view has settled. A gradual scroll gets 0.3 seconds, an
  // immediate one is measured at once.
  auto choose = [this](const char* item, bool immediate) {
    view.EnforceSelectedItemToView(immediate, &UiRect::Of(TestDriver::Get(item)));
    if (!immediate) Wait(0.3f);
    return PlaceOf(item);
  };
  // This puts Item6 at 268. Items are 150 apart, so Item5 is in view at 118 and the row stays
  // still, while Item2 would be at -332 and the row has to scroll until it is at 15.
  EXPECT_NEAR(choose("Item6", true).x, 480 - 160 - 52, 0.1f);
  EXPECT_NEAR(choose("Item5", false).x, 480 - 160 - 52 - 150, 0.1f) << "it is seen already";
  EXPECT_NEAR(choose("Item2", false).x, 15, 0.1f);
  EXPECT_TRUE(drawer.scrollRect->enabled());
  drawer.SetUpPosition();
  Wait(0.5f);
  EXPECT_NEAR(choose("Item16", false).y, 14, 0.1f);
  EXPECT_NEAR(choose("Item4", true).Top(), PlaceOf("Shelf").Top() - 14, 0.1f);
}

TEST_F(Widgets, DragsAcrossAnInnerListGoToTheOuterOne) {
  ScrollRect& page = Make<ScrollRect>("ui/scroll");
  // Without inertia the page stops with the finger, so no drag runs on into the next case.
  page.inertia = false;
  Object& inner = Object::Make("Inner", &page.content->object());
  // High enough for the whole loop: the drags meant for the page add up to at most 350 pixels.
  inner.Add<LayoutElement>().preferredHeight = 5000;
  inner.Add<Image>();
  FilterDragEvents& filter = inner.Add<FilterDragEvents>();
  struct Case {
    bool horizontal, vertical;
    Vec2 way;
    bool routed;
  };
  // A filter keeps the drags along its own axis and passes on the rest. With the horizontal one
  // {20, 100} is passed on and the diagonal is kept; with the vertical one {150, 50} is passed on.
  // Each way has an upward part, so the page moves whenever it gets the drag.
  for (Case one : {Case{true, false, {20, 100}, true},
                   {true, false, {100, 100}, false},
                   {true, false, {0, 100}, true},
                   {false, true, {20, 100}, false},
                   {false, true, {150, 50}, true},
                   {false, false, {100, 100}, true}}) {
    filter.filterHorizontal = one.horizontal;
    filter.filterVertical = one.vertical;
    player.Step();
    float before = page.content->position.y;
    Swipe({240, 300}, one.way, 10);
    EXPECT_EQ(page.content->position.y > before, one.routed) << one.way.x << " " << one.way.y;
    EXPECT_FALSE(page.IsDragging());
  }
}

}  // namespace
}  // namespace game
