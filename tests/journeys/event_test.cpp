/*
 * Plays the weekly event from the invitation to the results and the shop, and compares what the
 * game shows with the part that the server keeps. What one Play block leaves on a phone, above all
 * the moved clock, is where the next block begins. That is why the clock is moved at the end of a
 * block or in a block of its own, and the event is met in the next one. Server stops and clock
 * jumps are placed between two presses, so that the game is caught in the middle of a step.
 */
#include "game/boot/deep_linking.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/race/game_session.h"
#include "game/services/event_service.h"
#include "game/ui/covers/fullscreen_busy_indicator.h"
#include "platform/deep_links.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/timed_events.h"

namespace journeys {
namespace {

// Which event is on depends on the week, so the player takes whatever comes.
// An hour into the next week, when a new event has begun.
void LetTheNextEventBegin(Player& player) {
  // Day 0 of the time stamp was a Thursday, so the first Monday began four days later.
  constexpr int64_t kWeek = 7 * 86400, kMonday = 4 * 86400;
  const int64_t now = NetworkClient::ServerTimeStamp();
  // The remainder is the time since Monday 00:00. On a Wednesday noon it is 216000, so 604800 -
  // 216000 + 3600 = 392400 seconds pass, up to Monday 01:00. On a Monday at 00:00 it is 0, and a
  // whole week and an hour pass.
  player.LetPass(kWeek - (now - kMonday) % kWeek + 3600);
}

// Gives up a race that has begun. The ticket stays spent, and the caller has to wait for the
// event's page himself.
void QuitTheRace(Player& player) {
  player.Press("PauseButton");
  player.Press("PauseMenu/Panel/Quit");
  player.Press("MessageBox/Ok");
  player.Settle();
}

// Follows the tickets down to none, then buys one and checks that its price is taken once.
TEST_F(Journey, AnEventIsAnnouncedJoinedAndRiddenOnBoughtTickets) {
  Phone phone(server, Phone::Owner::Seasoned, {.promotions = true});
  phone.Play([](Player& player) {
    player.Race();
    LetTheNextEventBegin(player);
  });
  phone.Play([](Player& player) {
    // The last event may have a prize for him.
    for (int pages = 0; pages < 50 && !Player::AtHome(); ++pages) {
      // The limit of 50 pages makes a page that can't be left fail below with its name, instead of
      // looping forever.
      player.Back();
      player.Settle();
    }
    ASSERT_TRUE(Player::AtHome()) << Player::Place();
    EXPECT_EQ(player.RecordOnServer().eventPromo, "");

    ReadTheInvitation(player);
    EXPECT_TRUE(PartOnServer(player).Empty());
    JoinTheEvent(player);
    int tickets = PartOnServer(player).ticketCount;
    // One ticket must go to a race that he quits and the last to one that he finishes, so fewer
    // than two would leave the first case out.
    ASSERT_GT(tickets, 1);

    // Each start takes a ticket, whether he gets to the finish or not.
    for (; tickets > 0; --tickets) {
      player.Press("Start/Race");
      player.GoToTheStart();
      EXPECT_EQ(PartOnServer(player).ticketCount, tickets - 1);
      // The last start isn't quit: the ride below goes on from it. With three tickets the server
      // counts 2, 1 and 0, and only the first two races are given up.
      if (tickets == 1) break;
      QuitTheRace(player);
      player.WaitFor("Start/Race");
    }
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    player.Press("ResultsPage/Panel/Buttons/BackToMenu");
    player.WaitFor("Start/Race");
    player.Settle();
    player.Back();
    player.Settle();
    EXPECT_TRUE(Player::AtHome()) << "the back key leaves the event that a ride has led back to";
    // Kept to compare with the better ride on the bought ticket. A best time may only fall or
    // stay.
    const int slow = PartOnServer(player).phases.back().bestTimeMillis;
    EXPECT_GT(slow, 0);

    // A copy, so the price checked after the purchase is the one that held before it.
    const Parameters rules = *MenusEvent().parameters;
    // Events differ in what they take for a ticket, so the currency is asked for and not assumed.
    const std::string currency = rules.CanBuyTicketWith("SOFT_CURRENCY") ? "SOFT_CURRENCY" : "HARD_CURRENCY";
    const int money = Player::Record().GetCurrency(currency);
    player.Press("Signs/Event");
    player.WaitFor("Start/Race");
    player.Press("Start/Race");
    player.Press("MessageBox/Ok");
    player.GoToTheStart();
    EXPECT_EQ(player.RecordOnServer().GetCurrency(currency), money - rules.GetTicketPrice(currency));
    // The bought ticket is spent by the same start: 0 + 1 - 1 = 0.
    EXPECT_EQ(PartOnServer(player).ticketCount, 0);
    ASSERT_TRUE(player.Ride(SimulatedRider::kGood));
    player.WaitFor("Results", 40);
    EXPECT_LE(PartOnServer(player).phases.back().bestTimeMillis, slow);
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

TEST_F(Journey, ALostAnswerAndAPhaseThatEndsLeaveAWayIntoTheEvent) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play(LetTheNextEventBegin);
  phone.Play([](Player& player) {
    ReadTheInvitation(player);
    // Stopped before the press, so the answer to joining can't arrive while he waits.
    player.server().Stop();
    player.Press("Registration/Join");
    player.Wait(2);
    player.server().Start();
    player.Settle();
    // The game may still offer to join, may ask for the region, or may have led him in. He joins
    // again only in the first two cases, and the single phase below shows that trying twice
    // counted once.
    if (player.Exists("Registration/Join") || player.Exists("EVENT_REGION_FOREST")) JoinTheEvent(player);
    player.WaitFor("Start/Race");
    player.Settle();
    EXPECT_EQ(PartOnServer(player).phases.size(), 1u);

    // The stage ends before his eyes.
    const int64_t left = MenusEvent().CurrentPhase()->endTime - NetworkClient::ServerTimeStamp() + 1;
    // One second more than is left, so the clock stands behind the end of the phase and not on it.
    player.LetPassOnServer(left);
    // The line above moves the server's time. The game's own idea of it is moved by the same span
    // here, so that it notices the end at the next press.
    NetworkClient::Instance()->UpdateTimeStamp(NetworkClient::ServerTimeStamp() + left);
    // This press meets the message that time is up. Only the second one, after the next phase has
    // been added, leads to a race.
    player.Press("Start/Race");
    player.Press("EventMessage/TimeUp/Panel/Continue");
    player.Settle();
    player.WaitFor("Start/Race");
    EXPECT_EQ(PartOnServer(player).phases.size(), 2u);
    player.Press("Start/Race");
    player.GoToTheStart();
  });
}

TEST_F(Journey, AWheelTurnsWhileTheResultOfAnEventsRaceIsOnItsWay) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play(LetTheNextEventBegin);
  phone.Play([](Player& player) {
    EnterTheEvent(player);
    player.Press("Start/Race");
    player.GoToTheStart();
    // Stopped only now, so the race begins as usual and just its result finds no server.
    player.server().Stop();
    ASSERT_TRUE(player.Ride());
    player.WaitUntil([] { return FullscreenBusyIndicator::Enabled(); }, "the wheel", 10);
    player.server().Start();
    player.Settle();
    EXPECT_TRUE(player.Exists("Results"));
  });
}

TEST_F(Journey, TheLadderIsRiddenOnTheOldBikeAfterAnEventForLowOnes) {
  const std::string own = "BIKE_TIER_2_HALBREK_150";
  Phone phone(server, Phone::Owner::Seasoned);
  Shared<int> tier;
  // Looks for a week whose phase asks for a bike tier, eight weeks at most. A negative tier is
  // raised to 0, which means to look on.
  for (int week = 0; week < 8 && *tier == 0; ++week) {
    phone.Play(LetTheNextEventBegin);
    phone.Play([&](Player&) { *tier = std::max(MenusEvent().CurrentPhase()->bikeTier, 0); });
  }
  ASSERT_GT(*tier, 0) << "no event is for low bikes";
  phone.Play([&](Player& player) {
    player.GoHome();
    player.Press("GARAGE");
    player.Press("Tabs/Bikes");
    // Chosen by hand, so it is known which bike has to come back after the event.
    player.Press("Shelf/Bikes/" + own);
    EnterTheEvent(player);
    player.Press("Start/Race");
    player.GoToTheStart();
    EXPECT_EQ(Player::Record().RecentBike()->tier, *tier);
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    player.GoHome();
    player.Press("Race");
    player.GoToTheStart();
    // The event's bike must not stay behind as the recent one when he rides on the ladder again.
    EXPECT_EQ(player.RecordOnServer().recentBike, own);
  });
}

TEST_F(Journey, ALinkInvitesToTheEventAndWhoDecidesTooLateIsTold) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play(LetTheNextEventBegin);
  phone.Play([](Player& player) {
    player.GoHome();
    DeepLinking::LinkActivated(platform::DeepLinks::Parse("vantoravale://open?route=EVENT&focus=primary"));
    player.WaitFor("EventInfo/Content", 40);
    player.Settle();
    TurnToTheLastPage(player);
    const std::string event = MenusEvent().id;
    // A minute past the end of the last phase. Only the server's time moves, so the page still
    // offers to join.
    const int64_t left = MenusEvent().LastEventPhase()->endTime - NetworkClient::ServerTimeStamp() + 60;
    player.LetPassOnServer(left);
    player.Press("Registration/Join");
    player.Settle();
    // The region is asked for only in some cases. With or without it, the message about the end
    // has to follow.
    if (player.Exists("EVENT_REGION_FOREST")) {
      player.Press("EVENT_REGION_FOREST");
      player.Press("Regions/Ok");
    }
    player.Press("EventMessage/Ended/Panel/Continue");
    player.Settle();
    EXPECT_TRUE(Player::AtHome());
    // Another event may have begun or none may be on. If it is still the same one, he must have no
    // part in it. HasEvent comes first, as MenusEvent needs an event.
    EXPECT_TRUE(!EventService::HasEvent() || MenusEvent().id != event || PartOnServer(player).Empty());
  });
}

TEST_F(Journey, TheLentBikeStaysBehindWhenNoTicketLeadsToTheShop) {
  Phone phone(server, Phone::Owner::Seasoned);
  // Once the wanted event is on, the remaining turns leave the clock alone.
  for (int week = 0; week < 8; ++week)
    phone.Play([](Player& player) {
      player.GoHome();
      if (!MenusEvent().id.starts_with("STAR_JAM")) LetTheNextEventBegin(player);
    });
  phone.Play([](Player& player) {
    const std::string own = Player::Record().recentBike;
    EnterTheEvent(player);
    ASSERT_TRUE(MenusEvent().id.starts_with("STAR_JAM"));
    player.Press("Start/Race");
    player.GoToTheStart();
    // Without a lent bike under him the check at the end would prove nothing.
    ASSERT_NE(Player::Record().RecentBike()->id, own);
    ASSERT_TRUE(player.Ride());
    player.WaitFor("Results", 40);
    player.Settle();

    // Neither a ticket nor gold for one is left, so the way to another race can only end in the
    // shop.
    for (PlayerEventData& part : Player::Record().eventStates) part.ticketCount = 0;
    Player::Record().AdjustCurrency("HARD_CURRENCY", -Gold(), ItemSource::Undefined, "");
    player.Press("ToRewards");
    player.Press("Ways/EventRace", 20);
    player.Press("MessageBox/Ok");
    player.WaitUntil(SceneLoader::IsMainMenuLoaded, "the shop");
    player.Settle();
    EXPECT_EQ(Player::Place(), "SHOP");
    // Leaving for the shop has to undo what the event's race set up: the lent bike and the game
    // mode.
    EXPECT_EQ(Player::Record().RecentBike()->id, own);
    EXPECT_EQ(GameSession::CurrentMode(), GameMode::Undefined);
  });
}

}  // namespace
}  // namespace journeys
