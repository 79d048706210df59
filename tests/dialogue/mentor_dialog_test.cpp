/*
 * Checks the mentor's dialogue box: which callbacks an answer runs, how the text is completed,
 * where the speaker stands and what happens to the sound. Say fills the box, sets its four
 * callbacks and shows it; tests then press something and read the diary in which the callbacks
 * leave their words. The box is reused from one Say to the next, so nothing of an earlier line may
 * shine through.
 */
#include <set>

#include "engine/core/resources.h"
#include "game/audio/audio_system.h"
#include "game/data/data_constants.h"
#include "game/data/player/league.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/shipped/npc_databases.h"
#include "game/ui/ui_bank.h"
#include "tests/dialogue/talk.h"

namespace game {
namespace {

class Dialogue : public Talk {
 protected:
  void Say(Layout layout, Side side = Side::Left, const std::string& text = "Hi",
           const std::string& question = "") {
    // Cleared first, so that the diary holds only what the new dialogue calls.
    diary.clear();
    MentorDialog::SetContent(layout, side, NPCCharacter::FindCharacter("OPPONENT_DOG"), text, 0, question);
    MentorDialog::SetCallbacks(Note("dismiss"), Note("yes"), Note("no"), Note("extra"));
    MentorDialog::Show(true, true);
    // Lets the box come up before anything is pressed. A line as short as "Hi" is typed out by
    // then, a long one is not.
    Wait(0.5f);
  }
};

TEST_F(Dialogue, EachAnswerRunsItsCallbacks) {
  // What is touched is the name of an object, except for "back", which stands for the back key. An
  // empty list of calls means that the box must stay open.
  struct Case {
    Layout layout;
    std::string touched, called;
  };
  // The extra callback goes with Continue and with No, but not with Race or Yes. Going back counts
  // as No, while a touch beside the box answers no question.
  for (const auto& [layout, touched, called] : std::vector<Case>{
           {Layout::Continue, "Continue", "dismiss extra "},
           {Layout::Continue, "Bubble", "dismiss extra "},
           {Layout::Continue, "Beside", "dismiss extra "},
           {Layout::Race, "RaceRow", "dismiss "},
           {Layout::Race, "back", "dismiss "},
           {Layout::YesNo, "Yes", "yes "},
           {Layout::YesNo, "No", "no extra "},
           {Layout::YesNo, "back", "no extra "},
           {Layout::YesNo, "Beside", ""},
           {Layout::Undefined, "back", ""},
       }) {
    SCOPED_TRACE(touched + " of layout " + std::to_string(int(layout)));
    Say(layout);
    touched == "back" ? player.Back() : player.Press(touched);
    EXPECT_EQ(diary, called);
    // The box closes exactly when an answer was accepted, and gives up the back key at the same
    // time.
    EXPECT_EQ(MentorDialog::Visible(), called.empty());
    EXPECT_EQ(AndroidBackListener::IsRegistered(&dialog), called.empty());
  }
}

TEST_F(Dialogue, TheFirstTapCompletesTheText) {
  // Long enough that it is still being typed at the first press.
  const std::string rest(150, '.');
  Say(Layout::Continue, Side::Left, "<a>Woof</a>" + rest);
  player.Press("Continue");
  player.Step(2);
  EXPECT_EQ(diary, "");
  // The short tag in the text has become a colour that the label understands.
  EXPECT_EQ(dialog.textPrompter->TextComponent().text, "<color=#FF8A2BFF>Woof</color>" + rest);
  player.Press("Continue");
  EXPECT_EQ(diary, "dismiss extra ");
}

TEST_F(Dialogue, TheSpeakerStandsOnHisSide) {
  auto shown = [&] {
    std::string seen;
    if (dialog.characterImageLeft->IsActive()) seen += "left:" + dialog.characterImageLeft->picture;
    if (dialog.characterImageRight->IsActive()) seen += "right:" + dialog.characterImageRight->picture;
    if (dialog.characterImageSmall->IsActive()) seen += "small:" + dialog.characterImageSmall->sprite;
    return seen;
  };
  // The right side uses the left-facing file too, and only the undefined side takes large_right.
  const std::string dog = "pictures/Streamable/CharacterPortraits/dog/";
  for (const auto& [side, expected] : {std::pair(Side::Left, "left:" + dog + "large_left"),
                                       {Side::BottomRight, "small:" + dog + "small"},
                                       {Side::Right, "right:" + dog + "large_left"},
                                       {Side::Undefined, "right:" + dog + "large_right"}}) {
    // The first five letters of the expectation serve as the text, so each side has a line of its
    // own and a stale one would be noticed.
    Say(Layout::Continue, side, expected.substr(0, 5));
    EXPECT_EQ(shown(), expected);
    EXPECT_EQ(player.TextOf(IsBottom(side) ? "SmallLine" : "Line"), expected.substr(0, 5));
  }
  EXPECT_EQ(dialog.characterName->text, "The Dog");
  // With neither speaker nor text both portrait and bubble go away, without another call of Show.
  MentorDialog::SetContent(Layout::Continue, Side::Undefined, std::nullopt, "");
  EXPECT_EQ(shown(), "");
  EXPECT_FALSE(player.Exists("Bubble"));
}

TEST_F(Dialogue, ALongLineShrinksAndLeavesRoomForItsSpeaker) {
  const float head = 300;  // of the portrait
  // The sizes count bytes. 2400 bytes of Japanese are 800 characters of three bytes each, without
  // a single space at which to break the line.
  std::string latin, japanese;
  while (latin.size() < 1000) latin += "Dust and more dust. ";
  while (japanese.size() < 2400) japanese += "砂ぼこりの中を走れ。";
  for (const std::string& text : {latin, japanese}) {
    Say(Layout::Continue, Side::Left, text);
    // The bubble may push the portrait up, but its head has to stay below 854.
    EXPECT_LE(PlaceOf("PortraitLeft").y + head, 854);
    EXPECT_TRUE(dialog.textPrompter->TextComponent().Fits());
    Say(Layout::Continue, Side::BottomLeft, text);
    EXPECT_TRUE(dialog.textPrompterSmall->TextComponent().Fits());
  }
}

TEST_F(Dialogue, AQuestionGoesWithItsLine) {
  Say(Layout::YesNo, Side::Left, "Hi", "Again?");
  EXPECT_EQ(player.TextOf("Question"), "Again?");
  Say(Layout::Race);
  EXPECT_FALSE(player.Exists("Question"));
}

TEST_F(Dialogue, TheSoundComesBackAsItWas) {
  Object::Instantiate("audio/root");
  player.Step(2);
  AudioSystem::TransitionToMixerSnapshot("FullscreenPage", 0);
  Say(Layout::Continue);
  // The second line comes while the first is open. It must not take the dialogue's own snapshot
  // for the one to return to.
  Say(Layout::Continue);
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "IngameDialogue");
  player.Press("Continue");
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FullscreenPage");

  Say(Layout::Continue);
  // Destroying the box while it is open has to restore the sound as well, and the back key pressed
  // afterwards must not reach it any more.
  runner.object().DestroyNow();
  EXPECT_EQ(AudioSystem::CurrentMixerSnapshot(), "FullscreenPage");
  EXPECT_FALSE(MentorDialog::Visible());
  player.Back();
}

TEST_F(Dialogue, EverybodyAndEveryLeagueHasPicturesOfTheirOwn) {
  std::vector<std::string> sprites{UIBank::FindSprite("REP_UNRANKED")};
  for (const DataEntry* entry : DataManager::NPCCharacterDatabase().Data())
    for (int framing = 0; framing < 5; ++framing)
      sprites.push_back(NPCCharacter::FindCharacter(entry->id).Sprite(PortraitType(framing)));
  for (std::string_view league : LEAGUE_KEYS)
    for (int step = 1; step <= 5; ++step)
      sprites.push_back(League::Sprite(std::string(league) + "_" + std::to_string(step)));
  // Guards against empty tables, with which the loop below would pass without checking anything.
  ASSERT_GE(sprites.size(), 96u);
  std::set<std::string> seen;
  for (const std::string& sprite : sprites) {
    std::optional<std::string> bytes = Resources::ReadText(sprite + ".png");
    // The contents are compared, not the names, so a picture copied under a second name fails just
    // like a missing one.
    EXPECT_TRUE(bytes && seen.insert(*bytes).second) << sprite;
  }
}

}  // namespace
}  // namespace game
