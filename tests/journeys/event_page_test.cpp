/*
 * Plays journeys on the page of a timed event: racing for points, buying and collecting prizes,
 * the raffle, the leaderboard and the change of phase. Each test first lets the server's time run
 * until an event of the kind it needs comes up, then enters it in a new session. What the page
 * shows is compared with the player's part in the event as the server has it. The claims are also
 * tried without a server and a second time, to see that a prize is neither lost nor paid twice.
 */
#include "engine/core/json.h"
#include "game/backend/requests/network_client.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/foundation/text/time_utils.h"
#include "game/ui/menu_header.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/timed_events.h"

namespace journeys {
namespace {

bool StarsCount(const EventData& event) { return event.parameters->starBasedLeaderboard; }
// The exact opposite of StarsCount, so an event is always one of the two kinds.
bool PointsCount(const EventData& event) { return !StarsCount(event); }
// An event without reward tiers has no raffle, so they are checked before they are used.
bool HasRaffle(const EventData& event) { return event.rewardTiers && event.rewardTiers->CanGetVouchers(); }

// Lets days pass until the menu has such an event, with its first phases still to come.
void AwaitEvent(Phone& phone, bool (*isSuch)(const EventData&)) {
  phone.Play([isSuch](Player& player) {
    // Tries sixty times in steps of twelve hours, thirty days in all, before it gives up.
    for (int day = 0; day < 60; ++day) {
      const auto events = player.Fetch<std::vector<EventData>>("/api/events/");
      const EventData& event = events.at(0);
      // There may be no current phase at this moment. The last one is turned down as well, because
      // some tests need another phase to follow.
      const EventPhase* phase = event.CurrentPhase(NetworkClient::ServerTimeStamp());
      if (isSuch(event) && phase && phase != event.LastEventPhase()) return;
      player.LetPassOnServer(12 * 3600);
    }
    FAIL() << "there is no such event";
  });
}

// Starts on the event's page and ends on the results. A failed ASSERT leaves only this helper, and
// the calling test goes on.
void RaceFromThePage(Player& player) {
  player.Press("Start/Race");
  player.WaitFor("Event/Start", 40);
  player.GoToTheStart();
  ASSERT_TRUE(player.Ride());
  player.WaitFor("Results", 40);
  player.Settle();
  player.Wait(2);
}

TEST_F(Journey, ARaceOfAnEventTakesATicketAndBringsPoints) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, PointsCount);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    const EventData event = MenusEvent();
    // Remembered from before the race: with 5 tickets the server and the results both have to show
    // 4 afterwards.
    const int tickets = PartOnServer(player, event).ticketCount;
    ASSERT_GT(tickets, 0);
    EXPECT_EQ(player.TextOf("TopBar/Tickets/Amount"), std::to_string(tickets));
    EXPECT_EQ(player.TextOf("Times/Best/Time"), "-:--.---");
    RaceFromThePage(player);

    // Fetched after the race. The best time and the points in it are the measure for the results
    // and, further down, for the event's page when it is opened again.
    const PlayerEventData part = PartOnServer(player, event);
    const std::string time = TimeUtils::MillisToFormattedEventTime(part.phases.back().bestTimeMillis);
    EXPECT_EQ(part.ticketCount, tickets - 1);
    EXPECT_GT(part.rewardPoints, 0);
    EXPECT_EQ(player.TextOf("EventInfo/Tickets/Amount"), std::to_string(tickets - 1));
    EXPECT_EQ(player.TextOf("EventInfo/Best/Time"), time);
    EXPECT_TRUE(player.Exists("EventInfo/Best/Record"));
    player.Press("ToRewards");
    player.Wait(3);
    EXPECT_TRUE(player.Exists("RewardsPage/Panel/Tiers"));
    EXPECT_FALSE(player.Exists("RewardsPage/TeamHint"));

    player.GoHome();
    EnterTheEvent(player);
    EXPECT_EQ(player.TextOf("Times/Best/Time"), time);
    EXPECT_EQ(player.TextOf("TopBar/Points/Amount"), std::to_string(part.rewardPoints));
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, EachPrizeOfAnEventIsPaidOnce) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, PointsCount);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    const EventData event = MenusEvent();
    player.Press("Heads/Prizes");
    // Each round buys the points for one prize and collects it at once, so the prizes have to be
    // within reach in the order of the track.
    for (const EventRewardTrackItemData& prize : event.rewardTrack) {
      player.Press("Points/Buy");
      player.Press("Buttons/Buy");
      player.Press("MessageBox/Ok");
      player.Settle();
      player.Press("Reward" + std::to_string(prize.score) + "/Collect");
      player.Settle();
      player.Wait(1);
      player.PutAwayRewards();
      EXPECT_EQ(Player::Place(), "EVENT") << prize.type;
      EXPECT_EQ(player.Disagreement(), "") << prize.type;
    }
    EXPECT_EQ(PartOnServer(player, event).claimed.size(), event.rewardTrack.size());
    EXPECT_FALSE(player.Exists("Points/Buy")) << "nothing is left to buy";
    player.GoHome();
    EXPECT_EQ(player.TextOf("EventNews/Points"), std::to_string(PartOnServer(player, event).rewardPoints));

    // Claims each prize again straight from the server, past the buttons of the page. Neither
    // currency may change through it.
    const PlayerData before = player.RecordOnServer();
    for (const EventRewardTrackItemData& prize : event.rewardTrack)
      player.Post("/api/event/rewardTrack/claim?eventId=" + event.id +
                  "&rewardPoints=" + std::to_string(prize.score));
    EXPECT_EQ(player.RecordOnServer().GetCurrency("SOFT_CURRENCY"), before.GetCurrency("SOFT_CURRENCY"));
    EXPECT_EQ(player.RecordOnServer().GetCurrency("HARD_CURRENCY"), before.GetCurrency("HARD_CURRENCY"));
  });
}

TEST_F(Journey, TheHeadThatTakesInAPrizeLetsThePlayerGoAndStaysWithHim) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, PointsCount);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    player.Press("Heads/Prizes");
    for (const EventRewardTrackItemData& prize : MenusEvent().rewardTrack) {
      for (const char* button : {"Points/Buy", "Buttons/Buy", "MessageBox/Ok"}) player.Press(button);
      player.Settle();
      const std::string collect = "Reward" + std::to_string(prize.score) + "/Collect";
      // Such a prize is left lying on the track. Its points have been bought above all the same,
      // since the next prize builds on them.
      if (!prize.IsCurrency() && prize.type != "LOOTBOX_CASH") continue;
      player.Press(collect);
      player.Settle();
      player.Wait(1);
      player.PutAwayRewards();
      EXPECT_TRUE(MenuHeader::Visible()) << prize.type;
      // Stops at the first currency, while the header is still out, because leaving at that very
      // moment is what the rest of the test is about.
      if (prize.IsCurrency()) break;
      player.Wait(3);
      // After the loot box, in contrast, the header has to withdraw by itself while the player
      // stays on the page.
      EXPECT_FALSE(MenuHeader::Visible());
    }
    player.Press("TopBar/Back", 0.5f);
    player.Settle();
    EXPECT_TRUE(Player::AtHome()) << Player::Place();
    player.Wait(3);
    // The main page needs the header, so it must not withdraw here as it does on the event's page.
    EXPECT_TRUE(MenuHeader::Visible());
    player.Press("Bar/Profile", 0.5f);
    player.Settle();
    EXPECT_EQ(Player::Place(), "PROFILE");
  });
}

TEST_F(Journey, TheRafflesPlateLeadsToWhatCanBeWon) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, HasRaffle);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    // The tab isn't chosen yet, so the same check after the press shows that the plate has led
    // there.
    EXPECT_FALSE(player.Exists("Heads/Prizes/On"));
    player.Press("Raffle/Plate");
    player.Settle();
    EXPECT_TRUE(player.Exists("Heads/Prizes/On"));
    EXPECT_TRUE(player.Exists("Prizes/Draw/Card/Picture"));
    EXPECT_EQ(player.TextOf("Prizes/Draw/Card/Label"), "In the raffle");
  });
}

TEST_F(Journey, APrizeThatTheServerCantHandOverWaitsOnTheTrack) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, PointsCount);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    const EventData event = MenusEvent();
    const std::string prize = "Reward" + std::to_string(event.rewardTrack.at(0).score) + "/Collect";
    for (const char* button : {"Heads/Prizes", "Points/Buy", "Buttons/Buy", "MessageBox/Ok"})
      player.Press(button);
    player.WaitFor(prize);
    player.Settle();
    // The claim fails here. The server must list nothing as claimed, and after a return to the
    // page the tab has to carry a marker until the prize has been collected.
    player.PressWithoutServer(prize);
    player.GoHome();
    EXPECT_TRUE(PartOnServer(player, event).claimed.empty());

    EnterTheEvent(player);
    EXPECT_TRUE(player.Exists("Heads/Prizes/Marker"));
    player.Press("Heads/Prizes");
    player.Press(prize);
    player.Settle();
    player.Wait(1);
    player.PutAwayRewards();
    EXPECT_FALSE(player.Exists("Heads/Prizes/Marker"));
    // One entry for two presses: the failed claim has left no trace on the server.
    EXPECT_EQ(PartOnServer(player, event).claimed.size(), 1u);
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, TheLeaderboardHasThePlayerInHisPlace) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, StarsCount);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    RaceFromThePage(player);
    player.GoHome();
    EnterTheEvent(player);
    const EventData event = MenusEvent();
    EXPECT_EQ(player.TextOf("Times/Total/Amount"), std::to_string(PartOnServer(player, event).rewardPoints));

    player.Press("Heads/Riders");
    player.Settle();
    // The same rows that the page is expected to show, fetched for the current phase.
    const auto rows = player.Fetch<EventLeaderboardEntryData::Rows>(
        "/api/event/highscores?final=False&phaseId=" + event.CurrentPhase()->id);
    EXPECT_FALSE(player.Exists("Tiers/Words")) << "what times are worth lies over the riders";
    // If the player isn't among the rows, the search ends behind the last one and his place is one
    // more than their number.
    const auto own = std::ranges::find(rows, true, &EventLeaderboardEntryData::player);
    const long place = own - rows.begin() + 1;
    constexpr int kLast = EventLeaderboardEntryData::MAX_LEADERBOARD_SIZE;
    // Scrolls until the player's own plate shows, at most sixty times, so that a missing row fails
    // the ASSERT below instead of swiping forever.
    for (int swipe = 0; swipe < 60 && !player.Exists("Plate/Own"); ++swipe) {
      player.Drag("Board/List", {0, 250}, 60);  // slowly, so that it doesn't glide past him
      player.Wait(1);
    }
    ASSERT_TRUE(player.Exists("Plate/Own"));
    // The plate is only a part of the row; place and name hang beside it under the same parent.
    const Object& row = *player.Get("Plate/Own").Parent();
    // A player at index 4 has to read "5.", while one beyond the limit gets only the limit with a
    // ">" in front of it.
    EXPECT_EQ(row.Descendant("Place")->Find<Text>()->text,
              place > kLast ? ">" + std::to_string(kLast) : std::to_string(place) + ".");
    EXPECT_EQ(row.Descendant("Name")->Find<Text>()->text, Player::Record().playerName);
  });
}

TEST_F(Journey, APhaseThatEndsUnderTheOpenPageLeadsToTheNextOne) {
  Phone phone(server, Phone::Owner::Seasoned);
  AwaitEvent(phone, PointsCount);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    const EventData event = MenusEvent();
    const EventPhase first = *event.CurrentPhase();
    // The seconds that this phase still has. The server is moved five further than that, so the
    // phase is over there while its page is still open.
    const int64_t left = first.endTime - NetworkClient::ServerTimeStamp();
    player.LetPassOnServer(left + 5);
    player.RecordOnServer();  // its answer tells the time
    player.Wait(3);
    player.Press("Start/Race");
    player.Press("TimeUp/Panel/Continue");
    player.WaitFor("Event/Content/Safe");
    player.Settle();
    const std::vector<PlayerEventData::Phase> entered = PartOnServer(player, event).phases;
    // Pressing start in the old phase has entered the player into the next one, so there are two
    // entries and the newer has another id.
    ASSERT_EQ(entered.size(), 2u);
    EXPECT_NE(entered.back().id, first.id);
    // The page he was led to has to be fit for use, so he rides the new phase from it.
    RaceFromThePage(player);
  });
}

}  // namespace
}  // namespace journeys
