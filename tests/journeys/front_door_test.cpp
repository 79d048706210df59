#include <algorithm>

#include "game/backend/requests/network_client.h"
#include "game/menus/main/main_menu_manager.h"
#include "tests/journeys/journey.h"
#include "tests/journeys/kit/timed_events.h"

namespace journeys {
namespace {

constexpr int64_t kDay = 24 * 3600;

// From the start of the game to the wheel on dirt, by whoever takes what calls him. The cards of a crate
// don't count: they are the present.
int TapsToTheRace(Player& player) {
  constexpr const char* kOnwards[] = {"Promo/Sheet/Dismiss", "MessageBox/Ok", "Summary/Collect",
                                      "Panel/Collect", "Ways/Start"};
  constexpr int kMost = 30;
  constexpr float kLook = 4;  // seconds
  for (int taps = 0; taps < kMost;) {
    player.Settle();
    player.Wait(kLook);
    player.Settle();
    if (Player::AtTheStart()) return taps;
    const auto* onwards =
        std::ranges::find_if(kOnwards, [](const char* name) { return Player::Exists(name); });
    const bool card = onwards == std::end(kOnwards) && Player::Place() == "OVERLAY_LOOT_BOX";
    if (Player::AtHome()) {
      player.Press("Race");
    } else if (onwards != std::end(kOnwards)) {
      player.Press(*onwards);
    } else {
      card ? player.Press("Tap") : player.Back();
    }
    taps += !card;
  }
  return kMost;
}

TEST_F(Journey, OnAMondayOfTheFifthWeekTheRaceIsNear) {
  Phone phone(server, Phone::Owner::Seasoned, {.promotions = true});
  phone.Play([](Player& player) {
    player.Race();
    player.GoHome();
    const int64_t today = NetworkClient::ServerTimeStamp() / kDay;
    const int64_t sinceMonday = (today + 3) % 7;  // the first of January 1970 was a Thursday
    const int64_t saturdayEvening = (today - sinceMonday + 26) * kDay + 18 * 3600;
    player.LetPass(saturdayEvening - NetworkClient::ServerTimeStamp());
  });
  phone.Play([](Player& player) {
    TapsToTheRace(player);
    RaceInTheEvent(player);
    player.GoHome();
    player.LetPass(kDay);
  });
  for (const int most : {2, 3}) {  // on Sunday, and when the event has ended and the next one begins
    phone.Play([most](Player& player) {
      MainMenuManager::mainMenuOfferShown = false;
      EXPECT_LE(TapsToTheRace(player), most);
      player.GoHome();
      player.LetPass(kDay);
    });
  }
}

}  // namespace
}  // namespace journeys
