#include "game/dialogue/tutorial_root.h"
#include "game/foundation/flags.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/newcomer.h"

// The tutorial as a whole: a stranger starts the game for the first time and does what he is asked.
namespace journeys {
namespace {

// With or without the lessons in scrubs and tricks, which the server may switch off.
void TakeTheTutorial(Server& server, bool lessons) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([lessons](Player& player) {
    Flags::SetLocalFlag(Flags::EnableScrubsAndTricksInFtue, lessons);
    Newcomer newcomer(player);
    newcomer.PlayUntil(FTUEProgress::Done);
    newcomer.PlayUntil(Player::AtHome, "the paddock");
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_FALSE(TutorialRoot::Instance()->Visible()) << "nothing is explained twice";
  });
}

TEST_F(Journey, AStrangerIsLedToTheEndOfTheTutorial) { TakeTheTutorial(server, true); }
TEST_F(Journey, AStrangerIsLedToTheEndWithoutLessonsInMoves) { TakeTheTutorial(server, false); }

}  // namespace
}  // namespace journeys
