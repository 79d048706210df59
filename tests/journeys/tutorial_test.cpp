#include "tests/journeys/journey.h"
#include "tests/journeys/kit/newcomer.h"

// The tutorial as a whole: a stranger starts the game for the first time and does what he is asked.
namespace journeys {
namespace {

TEST_F(Journey, AStrangerIsLedToTheEndOfTheTutorial) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    Newcomer newcomer(player);
    newcomer.PlayUntil(FTUEProgress::Done);
    newcomer.PlayUntil(Player::AtHome, "the paddock");
    EXPECT_EQ(player.Disagreement(), "");
  });
  phone.Play([](Player& player) {
    player.Wait(3);
    EXPECT_TRUE(Player::AtHome()) << "nothing is explained twice";
  });
}

}  // namespace
}  // namespace journeys
