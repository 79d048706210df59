/*
 * Drives tutorial sequences through a test runner and reads what they did from the diary, the
 * string to which the Call and Note steps append their words. A test hands over one or more
 * sequences, answers dialogs by button or back key, lets time pass with Wait and then compares the
 * diary. The order of words shows the order of steps, and a missing word shows a step that was
 * dropped or is still held up. Most tests close with ExpectNothingLeft.
 */
#include "game/dialogue/tutorial_screen_calls.h"
#include "tests/dialogue/talk.h"

namespace game {
namespace {

using Runner = Talk;
const auto Pause = TutorialStep::CreateWaitTime;
const auto Block = TutorialStep::CreateToggleInputBlocker;

TEST_F(Runner, SequencesNeverInterleave) {
  runner.ExecuteSequence({});
  // The delay runs out while the long sequence below is still busy, so this one has to line up
  // behind "c", which was handed over without a delay. That gives "a b c late " in the end.
  runner.ExecuteSequence({Call("late")}, 0.2f);
  TutorialStep titled = Line("One");
  titled.title = "Great riding";
  runner.ExecuteSequence({Call("a"), titled, Line("Two"), Pause(1), Call("b")});
  runner.ExecuteSequence({Call("c")});
  EXPECT_EQ(runner.titleText->text, "Great riding");
  EXPECT_TRUE(player.Exists("TitleBar"));
  Answer();
  EXPECT_TRUE(MentorDialog::Visible());
  // The second line has no title, so the bar of the first one has to go.
  EXPECT_FALSE(player.Exists("TitleBar"));
  Answer();
  EXPECT_FALSE(MentorDialog::Visible());
  Wait(0.8f);
  EXPECT_EQ(diary, "a ");
  // The waits add up to 0.8 + 0.3 = 1.1 seconds, just past the pause of one second.
  Wait(0.3f);
  EXPECT_EQ(diary, "a b c late ");
  ExpectNothingLeft();
}

TEST_F(Runner, ALinesCallbackFollowsNoAndTheLastContinue) {
  auto play = [&](TutorialSequence steps, std::string_view button) {
    diary.clear();
    runner.ExecuteSequence(std::move(steps));
    Answer(button);
    ExpectNothingLeft();
    return diary;
  };
  EXPECT_EQ(play({Line("Hi", Layout::Continue, Note("line"))}, "Continue"), "line ");
  // With a step behind the line, Continue goes on to that step and the line's own callback is
  // passed over.
  EXPECT_EQ(play({Line("Hi", Layout::Continue, Note("line")), Call("next")}, "Continue"), "next ");
  EXPECT_EQ(play({Line("Hi", Layout::Race, Note("line"))}, "RaceRow"), "");
  EXPECT_EQ(play({Line("Hi", Layout::YesNo, Note("line")), Call("next")}, "Yes"), "next ");
  // No is the opposite of Yes: it runs the callback and gives up the remaining steps, so "next"
  // stays out of the diary.
  EXPECT_EQ(play({Block(true), Line("Hi", Layout::YesNo, Note("line")), Call("next")}, "No"), "line ");
}

TEST_F(Runner, TheBackKeyWorksOnlyWhileSomebodyTalks) {
  runner.ExecuteSequence(
      {Line("Hi"), Pause(1), TutorialStep::CreateMethodCall(Note("blocking"), true), Line("Bye")});
  Wait(0.5f);
  EXPECT_TRUE(TutorialRoot::CanUseBackButton());
  player.Back();
  EXPECT_FALSE(TutorialRoot::CanUseBackButton() || MentorDialog::Visible());
  // Far longer than the pause, because the call was made with true and holds the sequence until
  // AdvanceTutorial.
  Wait(5);
  EXPECT_EQ(diary, "blocking ");
  EXPECT_FALSE(TutorialRoot::CanUseBackButton() || MentorDialog::Visible());
  runner.AdvanceTutorial();
  Wait(0.5f);
  EXPECT_TRUE(MentorDialog::Visible());
  player.Back();
  // With no sequence left the key is free again, unlike in the pause and the blocking call above.
  EXPECT_TRUE(TutorialRoot::CanUseBackButton());
  ExpectNothingLeft();
}

TEST_F(Runner, ADroppedPauseDoesNotHurryTheNextSequence) {
  runner.ExecuteSequence({Pause(1), Call("dropped")});
  runner.ForceHide();
  runner.ExecuteSequence({Line("Hi"), Call("too early")});
  // Longer than the dropped pause. If its timer were still alive, it would push the new sequence
  // past "Hi" and write "too early".
  Wait(2);
  EXPECT_EQ(diary, "");
}

TEST_F(Runner, ACallMayEndTheScene) {
  runner.ExecuteSequence(
      {TutorialStep::CreateMethodCall([&] { runner.object().DestroyNow(); }), Call("after")});
  EXPECT_EQ(diary, "");
  EXPECT_EQ(TutorialRoot::Instance(), nullptr);
}

class FailingRunner : public Talk {
  // The exception of the failing call is expected to be logged once, so exactly one new error is
  // right here.
  void TearDown() override { EXPECT_EQ(Log::ErrorCount(), errorsBefore + 1); }
};

TEST_F(FailingRunner, LeavesNoBlockerBehind) {
  auto fail = [] { throw std::runtime_error("no such page"); };
  // The call is a blocking one, yet nobody advances it: the exception itself has to let the
  // sequence go on to "after".
  runner.ExecuteSequence({Block(true), TutorialStep::CreateMethodCall(fail, true), Call("after")});
  EXPECT_EQ(diary, "after ");
  ExpectNothingLeft();
}

struct Screens : TutorialScreenCalls {
  void PlayVideo(const std::string&, std::function<void()> ended) override { Open("film", ended); }
  // Passes no callback, so finish is empty after this screen and the sequence must move on by
  // itself.
  bool ShowFirstBikeSelection() override { return Open("bike", {}); }
  bool ShowCharacterSelection(std::function<void()> done) override { return Open("rider", done); }
  bool Open(std::string name, std::function<void()> done) {
    opened += name + " ";
    finish = std::move(done);
    return true;
  }
  std::string opened;
  std::function<void()> finish;
};

TEST_F(Runner, ScreensHoldTheSequenceUntilTheyAreDone) {
  TutorialStep film;
  film.type = TutorialStep::Type::PlayVideo;
  TutorialSequence steps{film, TutorialStep::CreateShowFirstBikeSelect(), TutorialStep::CreateNameQuery(),
                         Call("end")};
  runner.ExecuteSequence(steps);
  // The exchange also empties the diary for the second run.
  EXPECT_EQ(std::exchange(diary, ""), "end ") << "without the screens nothing waits";

  Connected<TutorialScreenCalls, Screens> screens;
  runner.ExecuteSequence(steps);
  EXPECT_EQ(screens.opened, "film ");
  // The callback is taken out before it is called, because the call opens the next screens, which
  // store a new one in finish.
  std::exchange(screens.finish, {})();
  EXPECT_EQ(screens.opened + diary, "film bike rider ");
  std::exchange(screens.finish, {})();
  EXPECT_EQ(diary, "end ");
  ExpectNothingLeft();
}

TEST_F(Runner, TheLoginIsSkippedByButtonOrBackKey) {
  runner.ExecuteSequence(
      {TutorialStep::CreateZARLogin(), Call("a"), TutorialStep::CreateZARLogin(), Call("b")});
  player.Press("SkipLogin");
  EXPECT_EQ(diary, "a ");
  player.Back();
  EXPECT_EQ(diary, "a b ");
  ExpectNothingLeft();
}

}  // namespace
}  // namespace game
