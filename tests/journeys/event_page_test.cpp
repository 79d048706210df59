#include "game/backend/network_client.h"
#include "game/events/timed/event_controller.h"
#include "game/foundation/flags.h"
#include "game/foundation/time_utils.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

// Joins the menu's event and looks at its page.
EventData Enter(Player& player) {
  Flags::SetFlag(Flags::Event, 1);
  const EventData event = *EventService::GetEvent(EventService::EventContext::Primary);
  EventController::task_RegisterToPhase(*NetworkClient::Instance(), event);
  player.WaitFor("Event/Content/Safe");
  player.Settle();
  return event;
}

PlayerEventData PartOnServer(Player& player, const EventData& event) {
  return player.RecordOnServer().GetPlayerEventData(&event);
}

TEST_F(Journey, ARaceOfAnEventTakesATicketAndBringsPoints) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const EventData event = Enter(player);
    const int tickets = PartOnServer(player, event).ticketCount;
    ASSERT_GT(tickets, 0);
    EXPECT_EQ(player.TextOf("TopBar/Tickets/Amount"), std::to_string(tickets));
    EXPECT_EQ(player.TextOf("Times/Best/Time"), "-:--.---");

    player.Press("Start/Race");
    player.WaitFor("Event/Start", 40);
    player.GoToTheStart();
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    player.Settle();
    player.Wait(2);

    const PlayerEventData part = PartOnServer(player, event);
    const std::string time = TimeUtils::MillisToFormattedEventTime(part.phases.back().bestTimeMillis);
    EXPECT_EQ(part.ticketCount, tickets - 1);
    EXPECT_GT(part.rewardPoints, 0);
    EXPECT_EQ(player.TextOf("EventInfo/Tickets/Amount"), std::to_string(tickets - 1));
    EXPECT_EQ(player.TextOf("EventInfo/Best/Time"), time);
    EXPECT_TRUE(player.Exists("EventInfo/Best/Record"));

    player.GoHome();
    Enter(player);
    EXPECT_EQ(player.TextOf("Times/Best/Time"), time);
    EXPECT_EQ(player.TextOf("TopBar/Points/Amount"), std::to_string(part.rewardPoints));
  });
}

}  // namespace
}  // namespace journeys
