/*
 * Plays what happens when a phase or a whole event ends while the player is in the menu, on the
 * main page, on the event's page or in a race. Each test first moves on to the beginning of a
 * fresh event, so that all of its phases lie ahead. From there time is moved in two ways: for the
 * player along with the server, or on the server alone, so that the phone learns of the end late.
 * The tests keep copies of the event and its phases, because the menu moves on to another event
 * while they still need the old times.
 */
#include "game/foundation/flags.h"
#include "game/services/event_service.h"
#include "game/ui/text3d/text_object_3d.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/slow_clock.h"
#include "tests/journeys/kit/timed_events.h"

namespace journeys {
namespace {

constexpr int kHour = 3600;

// Takes a time on the server's clock, in seconds, which has to lie ahead.
void Until(Player& player, int64_t time) { player.LetPass(time - NetworkClient::ServerTimeStamp()); }

// An hour after this one has ended, the next is in its first phase.
void AwaitTheNextEvent(Phone& phone) {
  phone.Play([](Player& player) { Until(player, MenusEvent().LastEventPhase()->endTime + kHour); });
}

// Skips the middle phase: the server then lists two phases for the player, which are numbers 0 and
// 2 of the event. From there on, index 1 in his part means the event's last phase.
TEST_F(Journey, WhoRidesTheFirstAndTheLastPhaseIsPaidForBothOnce) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitTheNextEvent(phone);
  phone.Play([](Player& player) {
    const EventData event = MenusEvent();
    RaceInTheEvent(player);
    Until(player, event.LastEventPhase()->startTime + kHour);
    RaceInTheEvent(player);
    const std::vector<PlayerEventData::Phase> ridden = PartOnServer(player, event).phases;
    ASSERT_EQ(ridden.size(), 2u);
    EXPECT_EQ(ridden[0].id, event.phases[0].id);
    EXPECT_EQ(ridden[1].id, event.phases[2].id);

    // The results are final. The last phase waits behind the sign, the first until the event has ended.
    Until(player, event.LastEventPhase()->endTime + event.LastEventPhase()->cooldownTime * 60 + 60);
    player.GoHome();
    player.Press("Signs/Event");
    player.Press("EventPhaseComplete/Content/Collect");
    player.Settle();
    player.PutAwayRewards();
    EXPECT_EQ(player.Disagreement(), "");
    // Only the last phase has been paid behind the sign. The first stays open until the event is
    // over, and is collected in the next session.
    EXPECT_FALSE(PartOnServer(player, event).phases[0].claimed);
    EXPECT_TRUE(PartOnServer(player, event).phases[1].claimed);
    player.GoHome();
    Until(player, event.endTime + kHour);
  });
  // A new session, begun an hour after the end of the event, so what is still owed has to come up
  // by itself after the start.
  phone.Play([](Player& player) {
    player.PutAwayRewards();  // what he has left on the prize track
    player.WaitFor("MessageBox/Ok", 20);
    player.Press("MessageBox/Ok");
    player.Settle();
    player.PutAwayRewards();
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
    // Goes through all events in the server's record, not just this one, so nothing may be left
    // unclaimed.
    for (const PlayerEventData& part : player.RecordOnServer().eventStates)
      for (const PlayerEventData::Phase& phase : part.phases) EXPECT_TRUE(phase.claimed) << phase.id;
  });
}

TEST_F(Journey, AClaimThatFailsIsMadeAgainBehindTheSign) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitTheNextEvent(phone);
  phone.Play([](Player& player) {
    const EventData event = MenusEvent();
    const EventPhase last = *event.LastEventPhase();
    RaceInTheEvent(player);
    // The end is in seconds but the cooldown in minutes: with a cooldown of 30 the results are
    // final 1800 seconds after the end, and one more minute keeps clear of the border.
    Until(player, last.endTime + last.cooldownTime * 60 + 60);
    player.GoHome();
    player.Press("Signs/Event");
    player.WaitFor("EventPhaseComplete/Content/Collect");
    player.Settle();
    // The claim can't reach the server, so the phase has to stay unclaimed there and be offered
    // again behind the same sign.
    player.PressWithoutServer("EventPhaseComplete/Content/Collect");
    player.GoHome();
    EXPECT_FALSE(PartOnServer(player, event).phases[0].claimed);

    player.Press("Signs/Event");
    player.Press("EventPhaseComplete/Content/Collect");
    player.Settle();
    player.PutAwayRewards();
    EXPECT_TRUE(PartOnServer(player, event).phases[0].claimed);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheSignOfAnEventGoesWithItAlsoForWhoHasntJoined) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitTheNextEvent(phone);
  phone.Play([](Player& player) {
    player.GoHome();
    const EventData event = MenusEvent();
    const std::string caption = player.Get<TextObject3D>("Signs/Event").text;
    // The phone is four seconds before the end when the server jumps ten ahead, which puts the
    // server six seconds past it. After eight more seconds the phone has passed the end too, and
    // the sign has to show another event.
    Until(player, event.LastEventPhase()->endTime - 4);
    player.LetPassOnServer(10);  // whose clock is the slower one here
    player.Wait(8);
    EXPECT_NE(MenusEvent().id, event.id);
    EXPECT_NE(player.Get<TextObject3D>("Signs/Event").text, caption);
  });
}

TEST_F(Journey, WhoWaitsOnTheMainPageSeesThatThePrizeIsThere) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitTheNextEvent(phone);
  phone.Play([](Player& player) {
    const EventData event = MenusEvent();
    const EventPhase last = *event.LastEventPhase();
    Until(player, last.startTime + kHour);
    RaceInTheEvent(player);
    // Four seconds before the results are final. The wait of eight seconds below crosses that
    // moment with the main page open and nothing pressed, so state and flag have to change by
    // themselves.
    Until(player, last.endTime + last.cooldownTime * 60 - 4);
    player.GoHome();
    EXPECT_EQ(EventService::GetEventState(&event), EventService::State::EventCooldown);
    EXPECT_FALSE(Flags::IsFlagEnabled(Flags::EventPhaseEnded));
    player.Wait(8);
    EXPECT_EQ(EventService::GetEventState(&event), EventService::State::PhaseClaimable);
    EXPECT_TRUE(Flags::IsFlagEnabled(Flags::EventPhaseEnded));
  });
}

// Moves only the server's clock, by the distance from what the phone takes for the server's time.
// The phone goes on believing in its old time until it hears otherwise.
void UntilOnServer(Player& player, int64_t time) {
  player.LetPassOnServer(time - NetworkClient::ServerTimeStamp());
}

TEST_F(Journey, APhaseThatEndsBeforeTheStartSaysSo) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitTheNextEvent(phone);
  phone.Play([](Player& player) {
    const EventData event = MenusEvent();
    EnterTheEvent(player);
    player.Press("Start/Race");
    player.WaitFor("Event/Start", 40);
    player.Settle();
    {
      SlowClock clock;
      // Five seconds past the end, with the player already standing before the start button.
      UntilOnServer(player, event.phases[0].endTime + 5);
    }
    player.Press("Event/Start");
    player.Press("TimeUp/Panel/Continue", 40);
    player.WaitFor("Start/Race", 40);
    player.Settle();
    // One entry for the phase that ran out before the start and one for the phase he was led to.
    EXPECT_EQ(Player::Record().GetPlayerEventData(&event).phases.size(), 2u) << "he is led to the next one";

    // The next one ends while the track is loading.
    player.Press("Start/Race");
    UntilOnServer(player, event.phases[1].endTime + 5);
    player.Press("TimeUp/Panel/Continue", 40);
    EnterTheEvent(player);
  });
}

TEST_F(Journey, ARaceThatEndsWhenTheResultsAreFinalSaysSo) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitTheNextEvent(phone);
  phone.Play([](Player& player) {
    const EventPhase phase = MenusEvent().phases[0];
    EnterTheEvent(player);
    player.Press("Start/Race");
    player.GoToTheStart();
    // Both the phase and its cooldown run out while he stands at the start. The ride itself still
    // has to work to the end, and only then is he told that time is up.
    UntilOnServer(player, phase.endTime + phase.cooldownTime * 60 + 60);
    ASSERT_TRUE(player.Ride());
    player.WaitFor("TimeUp/Panel/Continue", 40);
    player.Press("TimeUp/Panel/Continue");
    EnterTheEvent(player);
  });
}

}  // namespace
}  // namespace journeys
