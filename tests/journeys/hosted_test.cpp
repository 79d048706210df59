/*
 * Hosts events for gold, races in them and claims their prizes, with one phone or with two that
 * play at the same time. The helpers hand the player on from page to page: HostAnEvent ends on the
 * event's page, RaceForIt starts and ends there, and OpenHisEvent leads back to it from the map.
 * Once the event's hour is over, ClaimThePrize goes on from there until no event is left. Games
 * that run side by side pass codes and results through Shared values and wait for each other with
 * Steps.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <thread>

#include "engine/ui/reach.h"
#include "game/boot/deep_linking.h"
#include "game/data/races/ghosts.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/ghosts/ghost_player.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/services/custom_events_service.h"
#include "platform/deep_links.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/slow_clock.h"

namespace journeys {
namespace {

using game::CustomEventsService;
using game::SceneLoader;

// Goes by way of the map, so it can be called from wherever GoToTheMap finds its way.
void OpenHostedEvents(Player& player) {
  player.GoToTheMap();
  player.Press("Hosted/Plate");
}

// He puts up 100 gold, for a race on a bike that he lends.
void HostAnEvent(Player& player) {
  OpenHostedEvents(player);
  player.Press("Tabs/Host");
  // Takes the first option of both choices. Without them the button below only tells what is
  // missing and creates nothing.
  player.Press("Bikes/Options/Option");
  player.Press("LentBikes/Options/Option");
  player.Press("Foot/Create");
  // Leads to the event's page, where RaceForIt can begin.
  player.Press("CustomEventCreated/Race");
}

// The page of the one event that he is in.
void OpenHisEvent(Player& player) {
  // The card is named without a number, so he should be in just one event.
  OpenHostedEvents(player);
  player.Press("Mine/EventCard");
  player.Press("Enter/Go");
}

// Returns without waiting, because the outcome differs: a good code leads to the event's page and
// a wrong one to a message.
void FollowTheLink(Player& player, const std::string& code) {
  player.GoHome();
  DeepLinking::LinkActivated(platform::DeepLinks::Parse("vantoravale://open?route=DEZEVIV&param=" + code));
}

// From the event's page and back to it.
void RaceForIt(Player& player, const Player::Habits& habits) {
  player.Press("CustomEventLanding/EventRace");
  player.WaitFor("Event/Start", 40);
  player.Settle();
  EXPECT_TRUE(player.Exists("LentBike/Card/Rank"));
  EXPECT_FALSE(player.Exists("LentBike/Card/Upgrade")) << "its upgrades are the event's";
  player.GoToTheStart();
  // A failed ASSERT leaves only this function, so the caller goes on with its next line.
  ASSERT_TRUE(player.Ride(habits));
  player.WaitFor("ResultsPage/Panel/Buttons/EventRace", 40);
  // The dashes stand there until he has a time, so his result must have replaced them.
  EXPECT_NE(player.TextOf("EventInfo/Best/Time"), "-:--.---");
  player.Press("ResultsPage/Panel/Buttons/BackToMenu", 40);
  player.WaitFor("CustomEventLanding/Content", 40);
  player.Settle();
}

// Both times of the event, the best first.
using Standings = std::array<int, 2>;

// From the event's page, until no event is left.
Standings ClaimThePrize(Player& player) {
  // A copy, because the event is gone from the list once the prize has been claimed.
  const std::string phase = CustomEventsService::CustomEvents.at(0).phase.id;
  player.Press("Ended/Claim");
  player.WaitFor("CustomEventClaim/Close");
  Standings standings{};
  // Both times stay 0 unless the board has exactly two rows, as when the host has raced alone.
  if (const auto* rows = CustomEventsService::GetLeaderboardData(phase); rows && rows->size() == 2)
    standings = {rows->at(0).raceTime, rows->at(1).raceTime};
  // The prize is paid when this page is closed, not when it is opened.
  player.Press("CustomEventClaim/Close");
  player.Settle();
  // While the prize is shown, the map's menu button must not be within reach.
  auto leadsAway = [](const Player::Target& target) { return target.path.ends_with("Interface/Safe/Menu"); };
  EXPECT_TRUE(std::ranges::none_of(Player::Targets(), leadsAway)) << "the map is under the box";
  // Taps the last of the targets until the list of his events is empty. The limit of 30 ends the
  // loop if a box won't go away.
  for (int taps = 0; taps < 30 && !Player::Exists("Mine/Empty"); ++taps) {
    player.Tap(Player::Targets().back().pixel);
    player.Wait(1);
  }
  EXPECT_TRUE(CustomEventsService::CustomEvents.empty());
  EXPECT_EQ(player.Disagreement(), "");
  return standings;
}

// How far two games that run side by side have come.
class Steps {
 public:
  // Both games may call it, and the atomic counter loses none of their steps.
  void Done() { ++*done_; }
  // Waits for a total, not for further steps: nothing is used up, so a later call with the same
  // count returns at once.
  void Await(int count) {
    for (int waited = 0; *done_ < count; ++waited) {
      // 12000 rounds of 50 milliseconds are ten minutes. After that the test fails instead of
      // hanging when the other game has broken off.
      if (waited > 12000) throw std::runtime_error("the other game doesn't get there");
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
  }

 private:
  // Shared, as the two games and the test itself count on the same number.
  Shared<std::atomic<int>> done_;
};

// Anna hosts and rides well, Ben follows her link and rides plainly, so it is known who gets which
// prize. Ben also moves the clock past the end, which both claims need.
TEST_F(Journey, TwoGamesAtATimeRaceForOneHostsGold) {
  Phone anna(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  Shared<std::array<char, 8>> code;
  Shared<int> annasPrize, bensPrize;
  Shared<Standings> annasStandings, bensStandings;
  // The host reports the first once, both report the second after their races, and Ben reports the
  // third when the event's time is up.
  Steps hosted, raced, over;
  Phone::Running annas = anna.PlayBeside([&](Player& player) {
    const int before = Gold();
    OpenHostedEvents(player);
    EXPECT_EQ(player.TextOf("Gold/Amount"), std::to_string(before));
    player.Press("Tabs/Host");
    player.Press("Foot/Create");  // only tells what is missing
    EXPECT_EQ(Gold(), before);
    HostAnEvent(player);
    EXPECT_EQ(Gold(), before - 100);
    // Copying adds no end mark. At most 7 of the 8 bytes are filled, and the last has to stay zero
    // so that Ben can read the code as a string.
    CustomEventsService::CustomEvents.at(0).code.copy(code->data(), code->size() - 1);
    hosted.Done();
    RaceForIt(player, SimulatedRider::kGood);
    EXPECT_EQ(player.TextOf("CustomEventLanding/Host"), "Host: You");
    EXPECT_EQ(player.Disagreement(), "");
    raced.Done();
  });
  Phone::Running bens = ben.PlayBeside([&](Player& player) {
    // Before this step the code is still empty and there is nothing to follow.
    hosted.Await(1);
    FollowTheLink(player, code->data());
    player.WaitFor("CustomEventLanding/Content", 40);
    player.Settle();
    RaceForIt(player, SimulatedRider::kPlain);
    EXPECT_EQ(player.TextOf("CustomEventLanding/Host"),
              "Host: " + CustomEventsService::CustomEvents.at(0).hostName);
    raced.Done();
    // His own step is reported first, or the count could never reach two. Now Anna's result is in
    // as well, and her ride can appear beside him.
    raced.Await(2);
    player.Press("Row/Plate");
    player.WaitFor("PlayerCard/Content");
    player.Settle();
    player.Wait(3);  // the back key only hurries an entrance
    player.Back();
    player.Press("CustomEventLanding/EventRace");
    player.GoToTheStart();
    // Opponents that come with the game have a prefix in their id. The one without it must be
    // Anna's ride.
    auto isAnna = [](const GhostPlayer* ride) { return !ride->Opponent()->ghostId.starts_with("shipped."); };
    EXPECT_EQ(std::ranges::count_if(GhostsManager::GhostPlayers(), isAnna), 1);
    player.GoHome();
    player.LetPass(3600);
    // Reported only after the hour has passed, so that Anna doesn't come back to an event that is
    // still on.
    over.Done();
    const int before = Gold();
    OpenHisEvent(player);
    *bensStandings = ClaimThePrize(player);
    *bensPrize = Gold() - before;
  });
  // Her first game must have ended before the same phone plays again.
  annas.Wait();
  over.Await(1);
  anna.Play([&](Player& player) {
    const int before = Gold();
    OpenHisEvent(player);
    *annasStandings = ClaimThePrize(player);
    *annasPrize = Gold() - before;
  });
  // Ben's values are complete only when his game is over, so they are compared after this.
  bens.Wait();
  // Of the 100 gold put up, the faster rider gets 50 and the second 30.
  EXPECT_EQ(*annasPrize, 50);
  EXPECT_EQ(*bensPrize, 30);
  EXPECT_GT(annasStandings->at(0), 0);
  // Both must have seen the same two times in the same order, and the check above rules out that
  // both boards were just missing.
  EXPECT_EQ(*annasStandings, *bensStandings);
}

// A beginner follows two links: one race asks for any bike of the second tier, the other for this one.
TEST_F(Journey, TheBikeThatAnEventAsksFor) {
  const std::string next = "BIKE_TIER_2_HALBREK_150";
  Phone host(server, Phone::Owner::Seasoned), guest(server, Phone::Owner::Beginner);
  Shared<std::array<char, 8>> anyOfItsTier, thisVeryOne;
  host.Play([&](Player& player) {
    // Asks the server directly, which allows rules that differ from HostAnEvent's. The events last
    // 24 hours, so they are still on in the guest's later games.
    auto put = [&](const std::string& bike, std::array<char, 8>& code) {
      CustomEventResponse made;
      ASSERT_TRUE(FromJson(
          player.Post("/api/custom-events/v2/create?biome=Random&prizeValue=100&hourDuration=24&" + bike),
          made));
      made.customEvent->code.copy(code.data(), code.size() - 1);
    };
    put("bikeTier=2", *anyOfItsTier);
    // The tier is 0 here, as the bike itself is named, and the rider has to own it.
    put("ownershipRequired=true&bikeTier=0&bikeId=" + next, *thisVeryOne);
  });
  // Doesn't wait for a race, because a guest without the right bike gets a page that tells how to
  // come by one.
  auto askForARace = [](Player& player, const std::array<char, 8>& code) {
    FollowTheLink(player, code.data());
    player.WaitFor("CustomEventLanding/Content", 40);
    player.Settle();
    player.Press("CustomEventLanding/EventRace");
    player.Settle();
  };
  guest.Play([&](Player& player) {
    askForARace(player, *anyOfItsTier);
    EXPECT_EQ(Player::Place(), "GET_BIKE_TIER");
    player.Press("GetBikeTierPage/Close");
    player.Press("CustomEventLanding/Info");
    EXPECT_EQ(Player::Place(), "CUSTOM_EVENT_INFO");
    player.Press("CustomEventInfo/Close");
    // Asked a second time after closing the page, which must come up again and not let him
    // through.
    player.Press("CustomEventLanding/EventRace");
    player.Press("GetBikeTierPage/GetBike");
    player.WaitFor("Tree/" + next, 40);
    player.GoHome();
    // Cash for the next game but no tech points, so that only these are missing there.
    player.Bot("add cash 5000");
  });
  guest.Play([&](Player& player) {
    askForARace(player, *thisVeryOne);
    EXPECT_EQ(Player::Place(), "GET_BIKE");
    player.Press("GetBikePage/Close");
    player.Press("CustomEventLanding/EventRace");
    player.Press("GetBikePage/GetBike");
    player.Press("MessageBox/Ok");  // the tech points are missing
    EXPECT_FALSE(Player::Record().bikes.Contains(next));
    player.GoHome();
    // Now both are there, and the same button leads straight to the new bike.
    player.Bot("add tech points KTM_1 300");
  });
  guest.Play([&](Player& player) {
    askForARace(player, *thisVeryOne);
    player.Press("GetBikePage/GetBike");
    player.Press("BikeReveal/Content/Front/Safe/Collect", 20);
    player.Settle();
    EXPECT_EQ(player.Disagreement(), "");
    player.Press("CustomEventLanding/EventRace");
    player.GoToTheStart();
    EXPECT_TRUE(player.Ride());
  });
}

// The two choices are made first, so the event is ready to be created and a stray second tap could
// really pay.
TEST_F(Journey, ADoubleTapOnHostItPaysNothing) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    const int before = Gold();
    OpenHostedEvents(player);
    player.Press("Tabs/Host");
    player.Press("Bikes/Options/Option");
    player.Press("LentBikes/Options/Option");
    player.Press("Tabs/Mine");
    player.Wait(1);
    // Found once for both taps. The first opens the page for hosting, and the second hits whatever
    // lies under the finger there.
    const Vec2 finger = *Reach::PlaceOf(Player::Get("Mine/Empty/Host"));
    for (int i = 0; i < 2; ++i) player.Tap(finger);
    player.Settle();
    EXPECT_EQ(Gold(), before);
    player.Press("Foot/Create");  // now he has seen the price
    player.WaitFor("CustomEventCreated/Race");
    // The deliberate press pays, and it pays once.
    EXPECT_EQ(Gold(), before - 100);
  });
}

TEST_F(Journey, TheRulesForBikesAreExplained) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    OpenHostedEvents(player);
    player.Press("Tabs/Host");
    player.Press("Bikes/Options/Option/Info");
    player.WaitFor("Tooltip/Body");
    EXPECT_EQ(player.TextOf("Tooltip/Body/Text"),
              game::LocalizationHelper::Find("CUSTOM_EVENTS_CREATE_TOOLTIP_BIKE_SELECTIONS_FIXED"));
  });
}

// The same wrong code is tried in both ways, typed and by link, and each has its own answer.
TEST_F(Journey, AWrongCodeEndsWithAMessageAndAWayOn) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenHostedEvents(player);
    player.Press("Tabs/Join");
    player.Type("Search/Field", "WRONG1");
    player.Press("Search/Find");
    player.WaitFor("Join/NotFound");
    FollowTheLink(player, "WRONG1");
    player.WaitFor("MessageBox/Content", 40);
    player.Press("MessageBox/Ok");
    player.GoHome();
  });
}

TEST_F(Journey, AClaimThatFailsIsMadeAgain) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    HostAnEvent(player);
    RaceForIt(player, SimulatedRider::kPlain);
    player.LetPass(3600);
    const int before = Gold();
    OpenHisEvent(player);
    player.Press("Ended/Claim");
    player.WaitFor("CustomEventClaim/Close");
    // The claim is sent by this press, so it is the one that has to fail.
    player.PressWithoutServer("CustomEventClaim/Close");
    player.GoHome();
    EXPECT_EQ(Gold(), before);
    // The event must still be there with its prize unclaimed, or the helper below finds no button
    // to press.
    OpenHisEvent(player);
    ClaimThePrize(player);
    // Paid once although it was asked for twice. Alone in his event, he gets the first prize.
    EXPECT_EQ(Gold(), before + 50);
  });
}

// The hour runs out twice: first while he stands at the start of a race, then while he is still on
// the page before it.
TEST_F(Journey, AnEventThatEndsBeforeOrDuringARaceSaysSo) {
  constexpr int kHour = 3600;  // seconds
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    HostAnEvent(player);
    player.Press("CustomEventLanding/EventRace");
    player.GoToTheStart();
    {
      SlowClock clock;
      player.LetPassOnServer(kHour);
      // The outcome isn't checked, as the message that time is up is what has to end this race.
      player.Ride();
      player.WaitFor("EventMessage/TimeUp/Panel/Continue", 40);
    }
    player.LetPassOnServer(1);  // the answer tells the game what time it is
    player.Press("EventMessage/TimeUp/Panel/Continue");
    player.WaitFor("Ended/Claim", 40);
    player.GoHome();

    // The first event is over, so the second case needs one of its own.
    HostAnEvent(player);
    player.Press("CustomEventLanding/EventRace");
    player.WaitFor("Event/Start", 40);
    player.Settle();
    {
      SlowClock clock;
      // Passes only on the server, so the game still offers the start and learns of the end from
      // the press.
      player.LetPassOnServer(kHour);
      player.Press("Event/Start");
      player.WaitFor("EventMessage/TimeUp/Panel/Continue", 40);
    }
    player.Press("EventMessage/TimeUp/Panel/Continue");
    player.GoHome();
    EXPECT_EQ(player.Disagreement(), "");
  });
}

}  // namespace
}  // namespace journeys
