/*
 * Runs short tutorial sequences and checks how the mentor's dialogue shares the screen and the
 * player's taps with the menu and the race below it. One test follows him from the menu into a
 * race, the other taps impatiently at a single spot while his dialogue closes.
 */
#include "engine/ui/reach.h"
#include "game/dialogue/tutorial_root.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/race/game_session.h"
#include "game/race/race_menu_calls.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

TEST_F(Journey, TheMentorLeadsIntoARace) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    auto line = TutorialStep::CreateCharacterDialog(TooltipSide::Left,
                                                    NPCCharacter::FindCharacter("MENTOR_KELUNE"), "Ready?");
    TutorialRoot::Instance()->ExecuteSequence(
        {line, TutorialStep::CreateButtonHighlight("MENU_RACE_EVENT", {}, TooltipSide::Left)});
    player.Wait(0.5f);
    player.Press("MentorDialog/Continue");
    // With the highlight up, the glowing button is the only way on.
    EXPECT_FALSE(Upstairs<TutorialCalls>().CanUseBackButton());
    player.Press("Highlight Canvas/Glow");
    player.GoToTheStart();

    // The same step is run again in the race, with nothing but its buttons changed.
    line.buttonLayout = MentorDialog::ButtonLayout::Race;
    TutorialRoot::Instance()->ExecuteSequence({line});
    player.Wait(0.5f);
    EXPECT_TRUE(Upstairs<RaceMenuCalls>().DialogueVisible());
    player.Press("MentorDialog/RaceRow");
    player.Wait(3);
    EXPECT_TRUE(Player::AtTheStart());
    EXPECT_TRUE(player.Ride());
  });
}

// His "Continue" lies over the button that starts the race.
TEST_F(Journey, ImpatientTapsAtTheMentorDontStartTheRace) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Press("Race");
    player.WaitFor("Ways/Start", 40);
    player.Settle();
    TutorialRoot::Instance()->ExecuteSequence({TutorialStep::CreateCharacterDialog(
        TooltipSide::Left, NPCCharacter::FindCharacter("MENTOR_KELUNE"), "Take the outer line.")});
    player.Wait(0.5f);
    // Asked while the button is still there. The same point serves for all later taps, as a finger
    // that doesn't move.
    const Vec2 finger = *Reach::PlaceOf(player.Get("MentorDialog/Continue"));
    // The start button has to be in reach as well, or the taps could never have hit it and the
    // test would prove nothing.
    ASSERT_TRUE(Reach::PlaceOf(player.Get("Ways/Start")));
    while (MentorDialog::Visible()) player.Tap(finger);
    // The first tap after the dialogue has closed. It must not reach the start button, while the
    // one a second later has to.
    player.Tap(finger);
    player.Wait(1);
    EXPECT_EQ(GameSession::SessionState(), GameSession::State::BikeSelection);
    player.Tap(finger);
    player.Wait(1);
    EXPECT_NE(GameSession::SessionState(), GameSession::State::BikeSelection) << "only for a moment";
  });
}

}  // namespace
}  // namespace journeys
