/*
 * Shows rewarded videos from a simulated mediation and checks what the game is told about them,
 * and in which order. The Videos fixture writes ad callbacks, analytics events and audio calls
 * into one list, so a test can compare their order across these sources. A test first answers the
 * consent question, then sets the supply if it needs a special one, shows a video and steps past
 * its end.
 */
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/audio_calls.h"
#include "game/foundation/flags.h"
#include "game/services/ad_service.h"
#include "game/telemetry/ads/ads_controller.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/consents.h"
#include "platform/analytics/event_log.h"
#include "platform/videos/video_mediation.h"
#include "tests/consent/screens_fixture.h"

namespace game {
namespace {

using Supply = platform::VideoMediation::Supply;
using testing::ElementsAre;
using testing::ElementsAreArray;

// The fixture is its own audio listener: the connection below brings "quiet" and "loud" into the
// same list as the other events.
class Videos : public Screens, public AudioCalls {
 protected:
  Videos() {
    // No boot runs here, so its result is set by hand.
    BootState::allLoaded = true;
    services.Add<AdsServiceProvider>();
    // Subscriptions need a component as their owner. The fixture isn't one, so the controller
    // stands in.
    Component& screen = services.Add<AdsController>();
    IAdsEventManager& events = *AdsController::GetAdsEventManager();
    events.SubscribeOnRewardVideoWatched(screen, [this](const AdPlacementData& data) {
      told.push_back("watched " + std::to_string(data.GetRewardAmount()));
    });
    events.SubscribeOnRewardVideoFailed(screen, [this](const std::string&) { told.push_back("failed"); });
    AdService::OnRewardedVideoSuccess.Add(screen,
                                          [this](const AdPlacementData&) { told.push_back("success"); });
    AnalyticsService::OnEventBuffered.Add(
        screen, [this](const AnalyticsEvent& event) { told.push_back(event.eventId); });
  }

  void BeginVideoAd() override { told.push_back("quiet"); }
  void EndVideoAd() override { told.push_back("loud"); }

  // Stores the answer before announcing it, then gives the components two steps to react.
  void Answer(bool functionality) {
    Consents::SetBool(Consents::FUNCTIONALITY_SDKS, functionality);
    Consents::OnConsentAsked();
    player.Step(2);
  }
  static void Show() { AdService::ShowRewardedVideo(AnalyticsHit::AdPlacement::Debug, "FuelPrompt"); }

  Connection<AudioCalls> audio{*this};
  std::vector<std::string> told;
};

TEST_F(Videos, AreOfferedOnlyWhileThePlayerAllowsThem) {
  for (bool allowed : {false, true, false}) {
    Answer(allowed);
    EXPECT_EQ(AdService::IsVideoAvailable("FuelPrompt"), allowed);
  }
  Show();
  // Without consent a request is met with silence. A player who has allowed videos would hear
  // VideoAdNotAvailable if there were none.
  EXPECT_THAT(told, ElementsAre());
}

// Consent without supply announces nothing. Then the supply brings true, the shown video uses it
// up for false, and the next one brings true again.
TEST_F(Videos, TellWhenTheyComeAndGo) {
  auto& mediation = *services.Find<platform::VideoMediation>();
  std::vector<bool> changes;
  mediation.availabilityChanged.Add(mediation, [&](bool available) { changes.push_back(available); });
  mediation.supply = Supply::None;
  Answer(true);
  EXPECT_THAT(changes, ElementsAre());
  mediation.supply = Supply::Plenty;
  player.Step(2);
  Show();
  player.Step(6 * 60);
  EXPECT_THAT(changes, ElementsAre(true, false, true));
}

TEST_F(Videos, ArePersonalisedOnlyWithFlagAndMarketing) {
  for (auto [flag, marketing] : {std::pair(1, false), {0, true}, {1, true}}) {
    // The flag and the consent are written while allLoaded is false, so both are in place when it
    // rises again and the ads start.
    BootState::allLoaded = false;
    player.Step(2);
    Flags::SetFlag(Flags::IronSourceConsentEnabled, flag);
    Consents::SetBool(Consents::MARKETING_SDKS, marketing);
    BootState::allLoaded = true;
    Answer(true);
    EXPECT_EQ(platform::TextOf(platform::EventLog::Read().back().parameters->Get("segment")),
              flag && marketing ? "PersonalisedAds" : "");
  }
}

TEST_F(Videos, EveryWayOfEndingIsToldOnceAndInOrder) {
  // With LateReward the sound returns before the reward is known, and the reward still counts in
  // full. Each "quiet" is followed by one "loud", and without supply the sound isn't touched.
  struct Case {
    Supply supply;
    std::vector<std::string> told;
  } cases[] = {
      {Supply::Plenty, {"VideoAdStarted", "quiet", "watched 3", "success", "VideoAdFinished", "loud"}},
      {Supply::LateReward, {"VideoAdStarted", "quiet", "loud", "success", "VideoAdFinished", "watched 3"}},
      {Supply::Broken, {"VideoAdStarted", "quiet", "VideoAdFailure", "loud", "failed"}},
      {Supply::None, {"VideoAdNotAvailable"}},
  };
  Answer(true);
  for (const Case& each : cases) {
    told.clear();
    services.Find<platform::VideoMediation>()->supply = each.supply;
    Show();
    // 360 steps are enough for a whole video, a late reward included.
    player.Step(6 * 60);
    EXPECT_THAT(told, ElementsAreArray(each.told));
    EXPECT_TRUE(AdService::VideoClosed());
    // Whatever the ending, a video that stayed or a back key still locked would block the player.
    EXPECT_FALSE(player.Exists("Video") || BackKeyLock::AnyHeld());
  }
}

TEST_F(Videos, ClosedEarlyEarnNothing) {
  Answer(true);
  for (bool byKey : {false, true}) {
    told.clear();
    Show();
    player.Step(4 * 60);
    // Time in the background must not count. Otherwise 240 + 180 = 420 steps would have passed,
    // more than the 360 within which a whole video ends above.
    engine.SetPaused(true);
    player.Step(3 * 60);
    engine.SetPaused(false);
    EXPECT_FALSE(AdService::VideoClosed()) << "nobody watches in the background";
    byKey ? player.Back() : player.Press("Video/Close");
    player.Step(2 * 60);
    // Closing early brings the sound back but neither a reward nor VideoAdFinished.
    EXPECT_THAT(told, ElementsAre("VideoAdStarted", "quiet", "loud"));
  }
}

TEST_F(Videos, RunOutForTheDayByTheirReward) {
  Answer(true);
  int watched = 0;
  // Availability is asked for OutOfFuelPrompt while Show plays FuelPrompt: the two share a daily
  // limit, and DoubleResults doesn't. The 20 ends the loop if no limit takes hold.
  for (; watched < 20 && AdService::IsVideoAvailable("OutOfFuelPrompt"); ++watched) {
    Show();
    player.Step(6 * 60);
  }
  EXPECT_GE(watched, 5);  // more when midnight came in between
  // Five a day with one midnight in between make at most ten.
  EXPECT_LT(watched, 11);
  EXPECT_TRUE(AdService::IsVideoAvailable("DoubleResults"));
  EXPECT_FALSE(AdService::IsVideoAvailable("Nowhere"));
  // A single frame of 86400 seconds crosses midnight at any hour, so the count starts anew.
  engine.Frame(24 * 3600);
  EXPECT_TRUE(AdService::IsVideoAvailable("OutOfFuelPrompt"));
}

}  // namespace
}  // namespace game
