/*
 * Checks how a long dialog text becomes several steps, and that a video step for an unknown file
 * throws as soon as it is created.
 */
#include "game/foundation/exceptions.h"
#include "tests/dialogue/talk.h"

namespace game {
namespace {

// The loop starts at 1 to leave room for the full stop: 512 gives 511 letters and a dot.
std::string Sentence(int letters, std::string_view letter = "x") {
  std::string sentence;
  for (int i = 1; i < letters; ++i) sentence += letter;
  return sentence + ".";
}

TEST(TutorialStep, LongTextsAreCutBetweenSentences) {
  // Two halves with a space still fit in one step, and one more letter forces a cut. The Russian
  // text has about twice the bytes and the accented one has tags, yet both stay whole, so neither
  // extra bytes nor tags count. A single sentence of 1500 is not cut at all.
  const std::string half = Sentence(512), russian = Sentence(512, "я"), accented = "<a>" + half + "</a>";
  for (const auto& [text, expected] : std::vector<std::pair<std::string, std::vector<std::string>>>{
           {"", {}},
           {"Take plan.B", {"Take plan. B"}},
           {"<a>Go!</a> Now.  Quick", {"<a>Go!</a> Now. Quick"}},
           {"Well... 2.5 seconds?! Wow.", {"Well... 2.5 seconds?! Wow."}},
           {half + " " + half, {half + " " + half}},
           {russian + " " + russian, {russian + " " + russian}},
           {accented + " " + half, {accented + " " + half}},
           {half + " x" + half + " End", {half, "x" + half + " End"}},
           {Sentence(1500), {Sentence(1500)}},
       }) {
    std::vector<std::string> said;
    for (const TutorialStep& step : TutorialStep::CreateSplitCharacterDialog(
             TutorialStep::CreateCharacterDialog(Side::Right, {}, text, "Title"))) {
      // Every piece keeps the title and side of the whole.
      EXPECT_TRUE(step.title == "Title" && step.side == Side::Right);
      said.push_back(step.textContent);
    }
    EXPECT_EQ(said, expected);
  }
}

TEST_F(Talk, AMissingFilmIsNoticedWhenItsStepIsMade) {
  EXPECT_THAT([] { TutorialStep::CreateVideoPlay("none"); },
              testing::ThrowsMessage<NotFoundException>("Cannot find video file: none"));
}

}  // namespace
}  // namespace game
