#include "engine/input/screen.h"
#include "game/dialogue/mentor_dialog.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/pupil.h"

namespace journeys {
namespace {

// From Kelune's first words to the moment in which a touch starts the bike.
void ListenToKelune(Player& player) {
  player.WaitFor("Mentor/Box", 60);
  player.Tap(Screen::Size() * 0.5f);
  player.WaitUntil(Player::AtTheStart, "the start");
}

TEST_F(Journey, ANewPlayerFollowsTheFingerToHisFirstBike) {
  Phone(server, Phone::Owner::New).Play([](Player& player) {
    player.Press("Terms/Accept");
    player.Settle();
    if (Player::Exists("SkipLogin")) player.Press("SkipLogin");
    ListenToKelune(player);
    Pupil pupil(player);
    EXPECT_TRUE(pupil.Ride());
    EXPECT_EQ(pupil.TimesTold(), 9);
    player.WaitUntil(MentorDialog::Visible, "Kelune's praise");
    EXPECT_EQ(player.TextOf("TitleBar"), "Great riding!");
    EXPECT_EQ(player.RecordOnServer().FtueProgress(), FTUEProgress::FirstRide);
  });
}

}  // namespace
}  // namespace journeys
