/*
 * Plays whole journeys to check what the player's consent allows: which analytics clients write to
 * the event log and whether videos are offered. Further journeys cover fuel earned by a video and
 * the reminders sent while he is away. Several plays on one Phone stand for several starts of the
 * game by the same owner, and the event log, the answers and the server's record carry over from
 * one to the next. What one play leaves behind is therefore often checked in the following one.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/backend/requests/network_client.h"
#include "game/data/player/fuel.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/garage/shop/fuel_prompt_controller.h"
#include "game/services/ad_service.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/consents.h"
#include "platform/analytics/event_log.h"
#include "platform/notification_center.h"
#include "platform/videos/offers/video_offer.h"
#include "tests/journeys/journey.h"

namespace journeys {
namespace {

using platform::EventLog;
using platform::NotificationCenter;
using testing::Contains;
using testing::ElementsAre;

// A set, so a client counts once however much it has written, and ElementsAre can name exactly who
// has spoken, in alphabetical order.
std::set<std::string> ClientsInTheLog() {
  std::set<std::string> clients;
  for (const EventLog::Entry& entry : EventLog::Read()) clients.insert(entry.client);
  return clients;
}

// Other kinds of calls by the same client are left out; the names keep the order of the log,
// duplicates included.
std::vector<std::string> EventsOf(std::string_view client) {
  std::vector<std::string> names;
  for (const EventLog::Entry& entry : EventLog::Read())
    if (entry.client == client && entry.call == "event") names.push_back(entry.name);
  return names;
}

int Cans() { return Fuel::GetCurrentFuelValue().fuelLeft; }

// Each race that is announced takes a can.
void BurnFuel(Player& player, int left) {
  // The count comes from the server's record at the server's time, so cans that refill meanwhile
  // are burnt too. Each race needs its own id, "burnt0", "burnt1" and so on. The limit of 20 ends
  // the loop should the cans never run out. Going from three cans to one, for example, takes two
  // races.
  for (int race = 0; player.RecordOnServer().fuel.Compute(NetworkClient::ServerTimeStamp()).fuelLeft > left;
       ++race) {
    ASSERT_LT(race, 20);
    player.Post("/api/dev/opponents?sceneName=" + LevelData::CurrentLevel()->scene +
                "&gameMode=PVP_LADDER&raceUuid=burnt" + std::to_string(race));
  }
}

// Starts the video directly, without the prompt that offers it in the menu.
void OfferFuel() {
  FuelPromptController::WatchRewardedVideo(AnalyticsHit::AdPlacement::MainMenuRaceButton,
                                           AdService::OUT_OF_FUEL_VIDEO_PLACEMENT);
}

TEST_F(Journey, WhoDeniesEverythingIsKnownToTheEngagementClientAlone) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    player.Press("Terms/PrivacyPolicy");
    player.WaitFor("WebView/Content/Title");
    EXPECT_EQ(player.TextOf("WebView/Content/Title"), "Privacy Policy");
    player.Press("Web/Close");
    // The log must be completely empty at this point: reading the policy is no answer yet.
    EXPECT_THAT(ClientsInTheLog(), ElementsAre()) << "nobody starts before the answer";
    for (const char* button : {"Terms/Advanced", "Query/Deny", "Terms/Accept", "SkipLogin"})
      player.Press(button);
    player.Press("Skip/Safe/Button", 60);
    player.WaitUntil(Player::AtHome, "the menu");
    player.Race();
    player.GoHome();
    player.Wait(10);
    EXPECT_FALSE(AdService::IsVideoAvailable(AdService::DOUBLE_RACE_RESULT_PLACEMENT));
  });
  phone.Play([](Player& player) {
    EXPECT_TRUE(Player::AtHome()) << "he is asked once";
    player.Wait(5);
    // The race was ridden in the first play, and its events are expected here, so the log covers
    // both starts. No other client may have written in either of them.
    EXPECT_THAT(ClientsInTheLog(), ElementsAre("engagement"));
    EXPECT_THAT(
        EventsOf("engagement"),
        testing::IsSupersetOf({"ConsentManagement", "AppStart", "RaceStart__PVP_LADDER", "RaceFinishCommon",
                               "CurrencyGainedSOFT_CURRENCY", "FrameTime", "LoadingTime"}));
    // Compared with the offer's own amount instead of a fixed number, so the test holds when the
    // reward changes.
    EXPECT_EQ(AnalyticsService::GetVariable<int>("VIDEO_AD_REWARD"),
              platform::VideoOffer::Of("FuelPrompt").rewardAmount);
  });
}

TEST_F(Journey, AnsweringTheQuestionIsNoWayAroundTheTerms) {
  Phone phone(server, Phone::Owner::New);
  phone.Play([](Player& player) {
    // The question about data is answered, but the terms aren't accepted when this play ends. The
    // next start must not let him into the menu.
    for (const char* button : {"Terms/Advanced", "Query/Deny"}) player.Press(button);
  });
  phone.Play([](Player& player) {
    ASSERT_FALSE(Player::AtHome());
    player.LetPass(600);  // long enough for the game to load anew
    player.Press("Terms/Accept");
    player.WaitFor("SkipLogin");
    EXPECT_FALSE(Consents::PerformanceSdksEnabled());
  });
  phone.Play([](Player&) { EXPECT_TRUE(Player::Exists("SkipLogin")) << "he is asked once"; });
}

TEST_F(Journey, APageThatWasLeftOpenIsGoneWhenTheGameHasLoadedAnew) {
  Phone(server, Phone::Owner::Seasoned).Play([](Player& player) {
    player.Press("Bar/Settings");
    player.Wait(1);
    player.Drag("Settings/Scroll", {0, -300}, 30);
    player.Wait(1);
    player.Press("Scroll/TermsOfService");
    player.WaitFor("WebView/Content/Title");
    // The page is still open when the time passes. Afterwards the menu must react to a press
    // again, with no close button left over.
    player.LetPass(600);
    player.Press("GARAGE");
    player.WaitUntil([] { return !Player::AtHome(); }, "the garage");
    EXPECT_FALSE(player.Exists("Web/Close"));
  });
}

TEST_F(Journey, APlayerFromBeforeTheQuestionIsAskedOnceAndCanChangeHisMind) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    player.Race();
    player.GoHome();
    // Cleared at the end of the play, which leaves an account that has raced but has no answer
    // stored. The next start has to ask.
    Consents::ClearConsents();
  });
  phone.Play([](Player& player) {
    // He saves the preferences as they are, without allowing anything, so no video may be
    // available afterwards.
    for (const char* button : {"MessageBox/Ok", "Preferences/Save", "Promo/Sheet/Dismiss"})
      player.Press(button);
    player.WaitUntil(Player::AtHome, "the menu");
    EXPECT_FALSE(AdService::IsVideoAvailable(AdService::FUEL_LOW_VIDEO_PLACEMENT));
  });
  phone.Play([](Player& player) {
    for (const char* button :
         {"Bar/Settings", "Scroll/Privacy", "PrivacyPanel/Panel/Choices", "Preferences/AllowAll"})
      player.Press(button);
    player.Wait(1);
    player.WaitUntil(Player::AtHome, "the menu");
    player.Settle();
    player.Wait(15);
    EXPECT_TRUE(AdService::IsVideoAvailable(AdService::FUEL_LOW_VIDEO_PLACEMENT));
    EXPECT_THAT(ClientsInTheLog(),
                testing::IsSupersetOf({"suite", "social", "attribution-1", "attribution-2", "videos"}));

    // The log keeps growing over all plays, so its length is noted first and that many entries are
    // cut off later. Other clients may write in the same second, hence the filter for one of them.
    size_t before = EventLog::Read().size();
    for (const char* name : {"First", "Second", "Third"}) AnalyticsService::BufferAnalyticsEvent(name);
    player.Wait(1);
    std::vector<EventLog::Entry> log = EventLog::Read();
    log.erase(log.begin(), log.begin() + static_cast<long>(before));
    std::erase_if(log, [](const EventLog::Entry& entry) { return entry.client != "suite"; });
    ASSERT_EQ(log.size(), 3u);
    EXPECT_EQ(log[0].name + log[1].name + log[2].name, "FirstSecondThird");
    // Buffered events leave one after another, not at once. From the first to the third there are
    // two gaps of about 0.21 seconds, which makes 0.42; anything from 0.39 to 0.45 passes.
    EXPECT_NEAR(log[2].time - log[0].time, 0.42, 0.03);
  });
}

TEST_F(Journey, AVideoFillsTheTankOnlyWhenItIsWatchedToItsEnd) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) {
    // Videos need this consent. It is given here, along with the emptying of the tank on the
    // server, so that the next start begins with both.
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, true);
    BurnFuel(player, 0);
  });
  phone.Play([](Player& player) {
    ASSERT_EQ(Cans(), 0);
    OfferFuel();
    player.Step(120);
    // Closed early, so the tank stays at 0. The second video is left alone until it is gone, and
    // brings three cans.
    player.Press("Video/Close");
    player.Settle();
    EXPECT_EQ(Cans(), 0);
    OfferFuel();
    player.WaitUntilGone("Video");
    player.Settle();
    EXPECT_EQ(Cans(), 3);
  });
  server.Restart();
  // A new start against a restarted server still finds three cans, so the reward was stored there
  // and not just shown on the phone.
  phone.Play([](Player&) { EXPECT_EQ(Cans(), 3); });
}

TEST_F(Journey, RemindersWaitWhileThePlayerIsAwayAndOneBringsHimBack) {
  Phone phone(server, Phone::Owner::Seasoned);
  phone.Play([](Player& player) { BurnFuel(player, 1); });
  phone.Play([](Player& player) {
    Engine::Get().SetFocus(false);
    EXPECT_EQ(NotificationCenter::Scheduled().size(), 8u);
    Engine::Get().SetFocus(true);
    EXPECT_EQ(NotificationCenter::Scheduled().size(), 0u);
    // Coming back clears what was scheduled, so he has to leave once more before there is a
    // reminder to tap. The tap comes before the focus returns, as it would on a phone.
    Engine::Get().SetFocus(false);
    ASSERT_TRUE(NotificationCenter::Tap(0));
    Engine::Get().SetFocus(true);
    player.Wait(10);
    EXPECT_THAT(EventsOf("engagement"), Contains("NotificationOpen"));
  });
}

}  // namespace
}  // namespace journeys
