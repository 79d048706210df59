/*
 * Checks a list that shows any number of entries with a few rows, which it moves and fills again
 * as it scrolls. The fixture names each row after its entry, so the tests can tell from names and
 * screen positions what is shown and how far it is scrolled. Swipes and single finger moves drive
 * it, and ExpectWhole looks for gaps or rows out of order. The numbers rest on rows 68 high in a
 * window of 854, which shows parts of 13 rows.
 */
#include "game/widgets/lists/long_list.h"
#include "engine/input/screen.h"
#include "engine/ui/layout.h"
#include "tests/widgets/widgets.h"

namespace game {
namespace {

constexpr float kRow = 68;

class LongLists : public Widgets {
 protected:
  LongLists() {
    Object::Instantiate("ui/leaderboard-row", list.object().Child("Prototype")).Add<LongListItem>();
  }

  void Show(int count, int first = 0) {
    count_ = count;
    list.Show(
        count, [](Object& row, int index) { row.name = std::to_string(index); }, first);
    player.Step();
  }
  const std::vector<Object*>& Rows() const { return list.content->object().Children(); }
  // How far the whole list is scrolled, by what is seen.
  float Scrolled() const {
    // If the topmost row is named 3 and its top is 10 above the window, the list is scrolled by 10
    // + 3 * 68 = 214.
    return UiRect::Of(*Rows()[0]).OnScreen().Top() - Screen::Size().y + std::stof(Rows()[0]->name) * kRow;
  }
  // The rows follow each other, and leave no gap in the window but at the list's two ends.
  void ExpectWhole() const {
    // Needs at least one row, and a count_ set by the fixture's Show, not by list.Show. A failed
    // ASSERT leaves just this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE to stop as
    // well.
    int first = std::stoi(Rows().front()->name), last = std::stoi(Rows().back()->name);
    for (size_t i = 0; i < Rows().size(); ++i) {
      ASSERT_EQ(Rows()[i]->name, std::to_string(first + int(i)));
      ASSERT_NEAR(UiRect::Of(*Rows()[i]).OnScreen().Top(),
                  UiRect::Of(*Rows()[0]).OnScreen().Top() - float(i) * kRow, 0.1f);
    }
    ASSERT_TRUE(first >= 0 && last < count_);
    ASSERT_TRUE(first == 0 || UiRect::Of(*Rows().front()).OnScreen().Top() > Screen::Size().y - 0.1f);
    ASSERT_TRUE(last == count_ - 1 || UiRect::Of(*Rows().back()).OnScreen().y < 0.1f);
  }

  LongList& list = Make<LongList>("ui/long-list");

 private:
  int count_ = 0;
};

TEST_F(LongLists, TenThousandEntriesNeedAWindowfulOfRows) {
  Show(10000);
  // A copy, since Rows() refers to the live children. The same objects must still be there after
  // the swipes, in whatever order.
  std::vector<Object*> made = Rows();
  EXPECT_EQ(made.size(), 13u + 2);
  for (int swipe = 0; swipe < 5; ++swipe) {
    Swipe({240, 100}, {0, 600}, 6);
    for (int frame = 0; frame < 20; ++frame) {
      player.Step();
      ASSERT_NO_FATAL_FAILURE(ExpectWhole());
    }
  }
  // The fingers alone move 5 * 600, about 44 rows. The rest has to come from gliding.
  EXPECT_GT(list.FirstItemIndex(), 80);
  EXPECT_THAT(Rows(), testing::UnorderedElementsAreArray(made));
}

TEST_F(LongLists, RowsStayUnderTheFingerWhileTheWindowMoves) {
  list.content->object().Find<LayoutGroup>()->padding = {0, 30, 0, 10};
  Show(100);
  Pull({240, 100}, {0, 20}, 1);
  float before = Scrolled(), finger = 120;
  // Some steps pass more than three rows in one frame, up and down, so several rows change ends at
  // once and the list must still not jump.
  for (float step :
       {50.0f, 20.0f, 7.0f, 3 * kRow + 5, 200.0f, -3 * kRow - 9, -30.0f, -45.0f, -20.0f, -20.0f}) {
    Finger(TouchPhase::Moved, {240, finger += step});
    EXPECT_NEAR(Scrolled() - before, finger - 120, 0.1f);
    ASSERT_NO_FATAL_FAILURE(ExpectWhole());
  }
  player.Step(30);
  float resting = Scrolled();
  Finger(TouchPhase::Ended, {240, finger}, 30);
  EXPECT_EQ(Scrolled(), resting) << "a finger that rested throws nothing";
}

TEST_F(LongLists, SpringBackAtBothEndsWhateverTheirLength) {
  // 12 rows fit into the window and 13 don't; 15 is the most that are made, and 16 the first count
  // that has to reuse them.
  for (int count : {1, 5, 13, 15, 16, 40}) {
    SCOPED_TRACE(count);
    Show(count);
    EXPECT_EQ(int(Rows().size()), std::min(count, 15));
    Swipe({240, 400}, {0, 40}, 10, 10);
    Wait(1);
    // A short list goes back to 0. With 13 rows there are just 884 - 854 = 30 to scroll, so the
    // swipe can't keep its full way.
    EXPECT_NEAR(Scrolled(), count < 13 ? 0 : std::min(36.0f, float(count) * kRow - 854), 8);
    for (float way : {700.0f, -700.0f}) {
      // Starts at 77 or 777, so that the whole way of 700 stays on the screen.
      for (int swipe = 0; swipe < 4; ++swipe) Swipe({240, 427 - way / 2}, {0, way}, 5);
      Wait(3);
      EXPECT_NEAR(Scrolled(), way > 0 ? std::max(0.0f, float(count) * kRow - 854) : 0, 0.5f);
      ASSERT_NO_FATAL_FAILURE(ExpectWhole());
    }
  }
}

TEST_F(LongLists, AnEmptyOneSaysSo) {
  Show(0);
  EXPECT_EQ(TestDriver::TextOf("Empty/Words"), LocalizationHelper::Find("LIST_EMPTY"));
  Swipe({240, 100}, {0, 600}, 6);
  EXPECT_TRUE(Rows().empty());
  Show(2);
  EXPECT_FALSE(TestDriver::Exists("Empty"));
  EXPECT_NEAR(Scrolled(), 0, 0.1f);
  list.OnDeactivated();
  Swipe({240, 100}, {0, 600}, 6);
  EXPECT_TRUE(Rows().empty());
}

TEST_F(LongLists, MayBeFilledBeforeTheirPageOpens) {
  Object& page = Object::Make("Page", &screen, false);
  auto& unseen = *Object::Instantiate("ui/long-list", &page).Find<LongList>();
  Object::Instantiate("ui/leaderboard-row", unseen.object().Child("Prototype")).Add<LongListItem>();
  // The page is still inactive here, so the start at row 40 has to be remembered until it opens.
  unseen.Show(
      100, [](Object& row, int index) { row.name = std::to_string(index); }, 40);
  page.SetActive(true);
  Wait(1);
  const std::vector<Object*>& rows = unseen.content->object().Children();
  EXPECT_GT(rows.size(), 13u);
  EXPECT_NEAR(UiRect::Of(*TestDriver::Find("Page/40")).OnScreen().Top(), 854, 0.1f);
}

TEST_F(LongLists, TakeChangedEntriesWithoutMoving) {
  std::string score = "0";
  list.Show(
      100, [&score](Object& row, int) { row.Descendant("Score")->Find<Text>()->text = score; }, 40);
  player.Step();
  float place = list.content->position.y;
  score = "1";
  // The rows are filled again through the same callback, which reads score by reference.
  list.RegenerateItems();
  player.Step();
  EXPECT_EQ(TestDriver::TextOf("Score"), "1");
  EXPECT_EQ(list.content->position.y, place);
}

TEST_F(LongLists, MayBeginAnywhere) {
  // A start beyond the end is cut to 100 * 68 - 854 = 5946. Row 86 begins at 5848, so it can still
  // stand at the top.
  Show(100, 1000);
  EXPECT_NEAR(Scrolled(), 100 * kRow - 854, 0.1f) << "the last row stands on the lower edge";
  for (int first : {1, 40, 84, 86}) {
    Show(100, first);
    Wait(1);
    ASSERT_NO_FATAL_FAILURE(ExpectWhole());
    EXPECT_NEAR(Scrolled(), float(first) * kRow, 0.1f);
  }
  EXPECT_NEAR(list.GetItemY(40), 427 - (854 - 12 * kRow), 0.1f);
  Show(100, 1000);
  // The longer window lowers the furthest scroll from 5946 to 5600, so the list has to move as
  // well as add rows.
  Screen::Resize(480, 1200);
  Wait(2);
  ASSERT_NO_FATAL_FAILURE(ExpectWhole());
  EXPECT_NEAR(Scrolled(), 100 * kRow - 1200, 0.5f) << "a longer window gets more rows";
}

TEST_F(LongLists, FastSwipesGlideFurtherAndSlowOnesStop) {
  Show(10000);
  float usual = list.decelerationRate;
  Swipe({240, 100}, {0, 120}, 40);
  EXPECT_EQ(list.velocity.y, 0);
  Swipe({240, 100}, {0, 500}, 8);
  EXPECT_GT(list.decelerationRate, 0.9f);
  EXPECT_GT(list.velocity.y, 2000);
  Wait(3);
  EXPECT_EQ(list.decelerationRate, usual);

  Pull({240, 100}, {0, 600}, 6);
  // After 100 a frame upwards the finger comes back at 30 a frame. An average over both ways could
  // still point up, so just the way back may count.
  for (int i = 1; i <= 12; ++i) Finger(TouchPhase::Moved, {240, 700 - 30.0f * float(i)});
  Finger(TouchPhase::Ended, {240, 340});
  EXPECT_LT(list.velocity.y, -500) << "the faster swing before the finger turned round is forgotten";
}

}  // namespace
}  // namespace game
