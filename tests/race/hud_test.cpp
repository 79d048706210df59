/*
 * Plays messages on the race's screen and checks what can be seen after given stretches of time.
 * The fixture instantiates the hud without a race; tests call FeedbackRoot or
 * ControlFeedbackSystem, let frames pass with Run, and read the screen back as short strings
 * through Splashes and Stars. Since hand-overs and fades take time, the lengths given to Run are
 * part of what is tested.
 */
#include <gtest/gtest.h>

#include "engine/core/engine.h"
#include "engine/text/unicode.h"
#include "engine/ui/canvas.h"
#include "engine/ui/test_driver.h"
#include "game/race/feedback/control_feedback.h"
#include "game/race/feedback/feedback_effect.h"
#include "game/race/feedback/feedback_root.h"
#include "game/race/lesson_calls.h"

namespace game {
namespace {

// The race's own screen, without a race.
struct Hud : testing::Test {
  // Members are built in the order they are declared, so the engine must stand before the hud that
  // is instantiated in it.
  Engine engine{{.headless = true, .content = CONTENT_DIR}};
  FeedbackRoot& root = *Object::Instantiate("race/hud").Find<FeedbackRoot>();

  Hud() {
    ControlFeedbackSystem::Initialize();
    Run(0.1f);
  }
  void Run(float seconds) {
    // Starting half a step in keeps float rounding from adding or dropping a frame: 0.1 gives ten
    // frames, and 0 gives none.
    for (float t = 0.005f; t < seconds; t += 0.01f) engine.Frame(0.01f);
  }
  // What is seen of the large messages: "A** B".
  std::string Splashes() {
    std::string seen;
    for (auto* message : root.largeMessage->object().FindAllInChildren<LargeMessageObject>()) {
      if (!message->feedbackRoot->IsActive()) continue;
      seen += (seen.empty() ? "" : " ") + ToTitleCase(message->textLine2->Text());
      for (const Ref<Object>& stars : message->starRoots)
        seen.append(stars->FindAllInChildren<Image>().size(), '*');
    }
    return seen;
  }
  // "**o": two earned, the next one outlined.
  static std::string Stars(const SmallMessage& row) {
    std::string seen;
    // Inactive stars are left out altogether; an active one without its shape is just an outline.
    for (const Ref<SmallStar>& star : row.performanceStars)
      if (star->object().IsActive()) seen += star->object().Child("Shape")->IsActive() ? '*' : 'o';
    return seen;
  }
};

TEST_F(Hud, ALargeMessageStaysASecondUnlessTheNextPushesItOff) {
  FeedbackRoot::ShowLargeMessage(true, "", "A", 2);
  Run(0.3f);
  EXPECT_EQ(Splashes(), "A**");
  FeedbackRoot::ShowLargeMessage(false, "", "B", 0);
  // A has now been up for 0.65 s and still holds the screen, though B has waited since 0.3 s. By
  // 0.95 s B has taken over; it is still there at 1.65 s and gone at 1.95 s.
  Run(0.35f);
  EXPECT_EQ(Splashes(), "A**");
  Run(0.3f);
  EXPECT_EQ(Splashes(), "B");
  Run(0.7f);
  EXPECT_EQ(Splashes(), "B");
  Run(0.3f);
  EXPECT_EQ(Splashes(), "");
  EXPECT_FALSE(root.largeMessage->Visible());
}

TEST_F(Hud, NoMessageSticksOrShowsOldStarsHoweverFastTheyCome) {
  // At 0 all messages arrive within one frame; the longer gaps let the next one come while another
  // is entering, showing or leaving.
  for (float interval : {0.0f, 0.05f, 0.25f, 0.5f}) {
    for (int i = 0; i < 7; ++i) {
      FeedbackRoot::ShowLargeMessage(true, "", "Old", 3);
      Run(interval);
    }
    FeedbackRoot::ShowLargeMessage(true, "", "Last", 1);
    // Seven old messages shown in turn would take far longer than this, so the waiting ones must
    // give way to the newest, which also brings its own single star.
    Run(0.9f);
    EXPECT_EQ(Splashes(), "Last*") << interval;
    Run(1);
    EXPECT_EQ(Splashes(), "") << interval;
  }
}

TEST_F(Hud, APauseBetweenTwoMessagesLosesNeither) {
  FeedbackRoot::ShowLargeMessage(true, "", "A", 0);
  FeedbackRoot::ShowLargeMessage(true, "", "B", 0);
  FeedbackRoot::CreateSmallMessage(1, "Row");
  Run(0.1f);
  FeedbackRoot::Hide();
  // Two seconds would use up both messages if their time ran on while hidden. Small rows are
  // different: the row is gone as soon as the hud is shown again.
  Run(2);
  FeedbackRoot::Show();
  EXPECT_EQ(FeedbackRoot::FindSmallMessage(1), nullptr);
  Run(0.6f);
  EXPECT_EQ(Splashes(), "B");
  Run(1);
  EXPECT_EQ(Splashes(), "");
}

TEST_F(Hud, ASmallMessageSendsTheLargeOneBackAndGivesItTime) {
  FeedbackRoot::ShowLargeMessage(true, "", "A", 0);
  Run(0.8f);
  FeedbackRoot::CreateSmallMessage(1, "Row");
  // A is now 1.25 s old, past the second it would get alone, and is still seen, only smaller.
  Run(0.45f);
  EXPECT_EQ(Splashes(), "A");
  EXPECT_LT(TestDriver::Get("Splash").Parent()->LocalScale().x, 0.8f);
  Run(0.3f);
  EXPECT_EQ(Splashes(), "");
}

TEST_F(Hud, AnAreaHoldsTwoRowsAndClosesUp) {
  SmallMessage* first = FeedbackRoot::CreateSmallMessage(1, "A");
  // A key that is already showing gives null, and so does a third row, whatever its key.
  EXPECT_EQ(FeedbackRoot::CreateSmallMessage(1, "Again"), nullptr);
  SmallMessage* second = FeedbackRoot::CreateSmallMessage(2, "B");
  EXPECT_EQ(FeedbackRoot::CreateSmallMessage(3, "C"), nullptr);
  ASSERT_TRUE(first && second);
  // This is a reference, so later reads follow the row as it moves up.
  const Vec2& place = UiRect::Of(second->object()).position;
  float below = place.y;
  EXPECT_LT(below, -30);

  first->Hide(0.3f);
  Run(0.2f);
  // Only 0.2 s of the 0.3 s delay have passed, so new stars can still call off the hiding.
  first->SetStars(2, true);  // the move goes on after all
  Run(0.5f);
  EXPECT_EQ(Stars(*first), "**o");
  EXPECT_EQ(first->content->object().Find<CanvasGroup>()->alpha, 1);

  first->Hide(0);
  // Setting no stars does not call off the hiding this time. The row can no longer be found after
  // 0.16 s, and the second has by then covered about a quarter of its way up.
  first->SetStars(0, false);
  Run(0.16f);
  EXPECT_EQ(FeedbackRoot::FindSmallMessage(1), nullptr);
  EXPECT_NEAR(place.y, below * 0.75f, 2) << "slowly at first";
  Run(0.2f);
  EXPECT_EQ(place.y, 0);
}

TEST_F(Hud, LostStarsGoAtOnce) {
  for (int frame = 0; frame < 20; ++frame) {
    ControlFeedbackSystem::TickDrift(1, false);
    Run(0.01f);
  }
  SmallMessage* row = FeedbackRoot::FindStarMessage(static_cast<int>(FeedbackEffect::Type::Drift));
  ASSERT_NE(row, nullptr);
  EXPECT_EQ(Stars(*row), "***");
  ControlFeedbackSystem::OnCornerOvershoot();
  // No frame has run since the overshoot: the stars vanish within the call itself, while the row
  // takes a moment to fade.
  EXPECT_EQ(Stars(*row), "");
  Run(0.15f);
  EXPECT_EQ(row->content->object().Find<CanvasGroup>()->alpha, 0);
}

TEST_F(Hud, LessonsGetRoomAtTheTop) {
  struct Lesson : LessonCalls {
    bool IsTutorial() override { return true; }
  };
  Connected<LessonCalls, Lesson> lesson;
  // This hud is made while the lesson is connected and leaves 100 at its top. The fixture's hud
  // was made before, and keeps its full height even though it runs through the same frames.
  FeedbackRoot& inLesson = *Object::Instantiate("race/hud").Find<FeedbackRoot>();
  Run(0.1f);
  EXPECT_EQ(UiRect::Of(*inLesson.content).OffsetMax().y, -100);
  EXPECT_EQ(UiRect::Of(*root.content).OffsetMax().y, 0);
}

}  // namespace
}  // namespace game
