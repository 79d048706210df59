#include <array>

#include "game/boot/deep_linking.h"
#include "game/foundation/scene_loader.h"
#include "game/services/custom_events_service.h"
#include "platform/deep_links.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using game::CustomEventsService;
using game::SceneLoader;

int Gold() { return Player::Record().GetCurrency("HARD_CURRENCY"); }

void OpenHostedEvents(Player& player) {
  player.GoHome();
  player.Press("Challenges");
  player.WaitUntil(SceneLoader::IsMapSceneLoaded, "the map");
  player.Settle();
  player.Press("Hosted/Plate");
}

// From the event's page and back to it.
void RaceForIt(Player& player, const Player::Habits& habits) {
  player.Press("CustomEventLanding/EventRace");
  player.GoToTheStart();
  ASSERT_TRUE(player.Ride(habits));
  player.WaitFor("ResultsPage/Panel/Buttons/EventRace", 40);
  EXPECT_NE(player.TextOf("EventInfo/Best/Time"), "-:--.---");
  player.Press("ResultsPage/Panel/Buttons/BackToMenu", 40);
  player.WaitFor("CustomEventLanding/Content", 40);
  player.Settle();
}

void ClaimThePrize(Player& player) {
  OpenHostedEvents(player);
  player.Press("Mine/EventCard");
  player.Press("Enter/Go");
  player.Press("Ended/Claim");
  player.Press("CustomEventClaim/Close");
  player.Settle();
  for (int taps = 0; taps < 30 && !Player::Exists("Mine/Empty"); ++taps) {
    player.Tap(Player::Targets().back().pixel);
    player.Wait(1);
  }
  EXPECT_TRUE(CustomEventsService::CustomEvents.empty());
  EXPECT_EQ(player.Disagreement(), "");
}

TEST_F(Journey, OnePlayerHostsAndAFriendJoinsByHisLink) {
  Phone anna(server, Phone::Owner::Seasoned), ben(server, Phone::Owner::Seasoned);
  Shared<std::array<char, 8>> code;
  Shared<int> annasPrize, bensPrize;
  anna.Play([&](Player& player) {
    const int before = Gold();
    OpenHostedEvents(player);
    player.Press("Tabs/Host");
    player.Press("Foot/Create");  // only tells what is missing
    EXPECT_EQ(Gold(), before);
    player.Press("Bikes/Options/Option");
    player.Press("LentBikes/Options/Option");
    player.Press("Foot/Create");
    player.Press("CustomEventCreated/Race");
    EXPECT_EQ(Gold(), before - 100);
    CustomEventsService::CustomEvents.at(0).code.copy(code->data(), code->size() - 1);
    RaceForIt(player, SimulatedRider::kGood);
    EXPECT_EQ(player.Disagreement(), "");
  });
  ben.Play([&](Player& player) {
    player.GoHome();
    const std::string link = std::string("vantoravale://open?route=DEZEVIV&param=") + code->data();
    DeepLinking::LinkActivated(platform::DeepLinks::Parse(link));
    player.WaitFor("CustomEventLanding/Content", 40);
    player.Settle();
    RaceForIt(player, SimulatedRider::kPlain);
    player.LetPass(3600);
    const int before = Gold();
    player.GoHome();
    ClaimThePrize(player);
    *bensPrize = Gold() - before;
  });
  anna.Play([&](Player& player) {
    const int before = Gold();
    ClaimThePrize(player);
    *annasPrize = Gold() - before;
  });
  EXPECT_EQ(*annasPrize, 50);
  EXPECT_EQ(*bensPrize, 30);
}

TEST_F(Journey, AWrongCodeEndsWithAMessageAndAWayOn) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    OpenHostedEvents(player);
    player.Press("Tabs/Join");
    player.Type("Search/Field", "WRONG1");
    player.Press("Search/Find");
    player.WaitFor("Join/NotFound");
    DeepLinking::LinkActivated(platform::DeepLinks::Parse("vantoravale://open?route=DEZEVIV&param=WRONG1"));
    player.WaitFor("MessageBox/Content", 40);
    player.Press("MessageBox/Ok");
    player.GoHome();
  });
}

}  // namespace
}  // namespace journeys
