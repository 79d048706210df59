/*
 * Checks what each report of the game turns into: event names, values, texts and parameters. The
 * fixture listens where events enter the buffer, so no client, consent or start is involved, and
 * Sent() folds the collected events into one line that can be compared at a glance. A long table
 * covers the single reports; the tests after it take whole races, the blacklist and the parameter
 * sets that come from the player's record. Reports read the current race, challenge and player, so
 * these have to be set before the report is made.
 */
#include <climits>
#include <cmath>

#include "game/data/goals/event_data.h"
#include "game/data/player/region_data.h"
#include "game/data/races/race_event.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/foundation/scenes/loading_source.h"
#include "tests/telemetry/telemetry_fixture.h"

namespace game {
namespace {

using Hit = AnalyticsHit;
using Source = Hit::LoginSource;
using Provider = Hit::LoginProvider;

class Catalogue : public Telemetry {
 protected:
  Catalogue() {
    // Called as events are buffered, in that order. A blacklisted event doesn't get this far.
    AnalyticsService::OnEventBuffered.Add(service,
                                          [this](const AnalyticsEvent& event) { events.push_back(event); });
    // These numbers come back in the expected texts: mission 2 as the value of the challenge
    // events, 15 as the price of a retry, 3 and 99 as tier and end.
    challenge.endsAt = 99;
    challenge.progress = {
        .currentMission = 2, .selectedTier = 3, .attemptPurchasePrice = {{"HARD_CURRENCY", 15}}};
  }

  // "Name=value:info", each part only when it is there.
  std::string Sent() const {
    // A value of 0 counts as there, so a text reported with 0 reads "LootboxOpen=0:Shop", while an
    // event with neither has its bare name.
    std::string text;
    for (const AnalyticsEvent& event : events) {
      text += (text.empty() ? "" : " ") + event.eventId;
      if (event.value) text += "=" + platform::TextOf(*event.value);
      if (!event.strValue.empty()) text += ":" + event.strValue;
    }
    return text;
  }
  static void Race(GameMode mode) {
    RaceEvent::CreateNewRaceEvent("TRACK_DESERT_LOW_1", mode, 3, false, "C1");
  }

  std::vector<AnalyticsEvent> events;
};

// The cases run in order on one player, and some lean on the one before: an offer shown for the
// first time also sends SpecialOfferShownFirst, and the same offer shown again doesn't. New cases
// that touch offers or bike tiers should keep clear of these. An empty text means that the report
// must send nothing, as for a failure whose result is Success or a missing team board.
TEST_F(Catalogue, NamesValuesAndParameters) {
  using S = std::string;
  const BikeData& bike = *BikeData::Find(kBike);
  const S tree = bike.TechTree()->id;
  TeamsTrack team{.progress = TeamProgress{.board = BoardProgress{.round = 4, .tier = 2, .board = 3}},
                  .team = TeamContent{.name = "Mud", .members = {{}, {}}}};
  // The phase lasts 5400 seconds, which is the duration of 1.5 hours expected when the event is
  // shared.
  CustomEventData hosted{.code = "ABC", .phase = {.startTime = 1'800'000'000, .endTime = 1'800'005'400}};
  // The type of the reward decides the name of the feature: UNLOCK_SCRUB is reported as SCRUBS.
  RewardTrackItemBase scrubs;
  scrubs.type = "UNLOCK_SCRUB";
  AnalyticsParameters extra = {{"level", 2}};
  // For the inventory the sign picks the event: -50 becomes CurrencyUsed with 50, while 0 and
  // above are CurrencyGained. Its itemId is the detail if one is given, such as WATCH_AD.
  // Otherwise it depends on the currency: the currency's own name, the tech tree for tech points,
  // the bike for its reputation. A name that isn't known, such as Marbles, sends nothing.
  struct Case {
    std::function<void()> report;
    std::string sent;
    AnalyticsParameters parameters;  // among those of the first event
  } cases[] = {
      {[] { Hit::PurchaseIAPStart("gold"); }, "IAPStart", {{"iap_id", "gold"}, {"reputation", "40"}}},
      {[] { Hit::PurchaseIAPFailed("pass", "no"); },
       "IAPFail IAPSubscriptionFail",
       {{"iap_error_reason", "no"}}},
      {[] { Hit::PurchaseIAPCompleted("offer", 4.99, "EUR"); },
       "IAPSuccess=4.99 IAPSpecialOfferSuccess=4.99",
       {{"iap_currency_code", "EUR"}}},
      {[] { Hit::SpecialOfferShown("x", "o"); },
       "SpecialOfferShown=0:x SpecialOfferShownFirst=0:x",
       {{"offer_id", "o"}}},
      {[] { Hit::SpecialOfferShown("x", "o"); }, "SpecialOfferShown=0:x"},
      {[] { Hit::SponsorBoxOpen(Hit::SponsorBoxState::VideoAd); },
       "SponsorBoxOpen=0:VideoAd",
       {{"item_type", "VideoAd"}}},
      {[] { Hit::CodeEntryFailed(Hit::CodeRedemptionResult::Success); }, ""},
      {[] { Hit::CodeEntryFailed(Hit::CodeRedemptionResult::Undefined); }, "CodeEntrFailed=0:Failed"},
      {[] { Hit::LootboxOpen(ItemSource::Shop, {.id = "EPIC"}, "{}"); },
       "LootboxOpen=0:Shop",
       {{"LOOTBOX", "EPIC"}}},
      {[] { Hit::InventoryModified("SOFT_CURRENCY", -50, ItemSource::Shop); },
       "CurrencyUsedSOFT_CURRENCY=50",
       {{"itemId", "SOFT_CURRENCY"}, {"item_type", "Shop"}}},
      {[] { Hit::InventoryModified("FUEL", 3, ItemSource::Fuel, "WATCH_AD", "Ad"); },
       "CurrencyGainedFUEL=3",
       {{"itemId", "WATCH_AD"}, {"item_type", "FUEL"}, {"currency_type", "Ad"}}},
      {[] { Hit::InventoryModified("TECH_POINTS", 0, ItemSource::Map); },
       "CurrencyGainedTECH_POINTS=0",
       {{"itemId", tree}}},
      {[] { Hit::InventoryModified("BIKE_REPUTATION", 1, ItemSource::Map); },
       "CurrencyGainedBIKE_REPUTATION=1",
       {{"itemId", kBike}}},
      {[] { Hit::InventoryModified("BIKE_RANK_TOKEN", 1, ItemSource::Map, "B"); },
       "CurrencyGainedBIKE_RANK_TOKEN=1",
       {{"bike_id", "B"}, {"itemId", "B"}}},
      {[] { Hit::InventoryModified("Booster", 1, ItemSource::Map, "X"); },
       "CurrencyGainedBooster=1",
       {{"itemId", "BOOSTER_TECH_POINTS"}}},
      {[] { Hit::InventoryModified("Marbles", 1, ItemSource::Map); }, ""},
      {[] { Hit::VideoAdFailure(Hit::AdPlacement::RaceRewardAd, "P", 3, "bad"); },
       "VideoAdFailure=3:bad",
       {{"placement", "RaceRewardAd"}, {"ironsource_placement", "P"}, {"error_code", "3"}}},
      {[] { Hit::FTUEProgress(30); }, "FTUEProgress__30=0:Notifications"},
      {[] { Hit::StoryProgress(false, "M1", true); }, "StorylineProgressFail__M1"},
      {[] { Hit::AchievementClaim("A", 2); }, "AchievementClaim=2:A", {{"achievementId", "A"}, {"level", 2}}},
      {[&] { Hit::FeatureUnlocked("TRICKS", ItemSource::Mentor, &extra); }, "Unlock_Feature_TRICKS=0:TRICKS",
       extra},
      {[&] { Hit::RewardTrackItemUnlocked(scrubs, ItemSource::RepTrack, {}); },
       "Unlock_Feature_SCRUBS=0:SCRUBS",
       {{"source", "RepTrack"}}},
      {[] {
         // One event for each effect, not one for the set. In the same way the first bike of a
         // tier adds UnlockBikeTier_2 to its own event, and the second bike of tier 2 doesn't. A
         // login reports each step twice, for its provider and as Common, and ends with 1 for
         // success or -1 for failure.
         Hit::UnlockTrailEffect({.trailEffects = {"a", "b"}}, ItemSource::Shop);
       },
       "Unlock_TrailEffect=0:a Unlock_TrailEffect=0:b",
       {{"itemId", "a"}}},
      {[&] { Hit::BikeUpgrade(bike, UpgradeType::Engine, 2, 100); },
       "BikeUpgraded=100:" + S(kBike),
       {{"upgrade_type", "Engine"}, {"upgrade_Engine", 2}}},
      {[] { Hit::BikeUnlock({.id = "B", .tier = 2}, ItemSource::Garage); },
       "BikeUnlocked=0:B UnlockBikeTier_2"},
      {[] { Hit::BikeUnlock({.id = "C", .tier = 2}, ItemSource::Garage); }, "BikeUnlocked=0:C"},
      {[] { Hit::BikeRatingModified(-7, ItemSource::PVPRace); },
       "BikeRatingUsed=7:" + S(kBike),
       {{"reputation", 40}, {"tech_tree", tree}, {"bike_reputation", 0}}},
      {[&] { Hit::DailyChallengeRetryCurrency(challenge); },
       "DailyChallengeRetry=15",
       {{"Currency", "HARD_CURRENCY"}, {"challenge_tier", 3}, {"challenge_end_time", int64_t{99}}}},
      {[&] { Hit::DailyChallengeRetryAdReward(challenge); }, "DailyChallengeRetry=0", {{"price_type", "Ad"}}},
      {[] { Hit::LoginFail(Provider::Apple, Source::FTUE, "why"); },
       "LoginFailedApple=0:why LoginFailedCommon=0:why LoginEndApple=-1:why LoginEndCommon=-1:why",
       {{"source", "FTUE"}, {"reason", "why"}}},
      {[] { Hit::LoginSuccess(Provider::Kelvora, Source::Shop); },
       "LoginSuccessKelvora LoginSuccessCommon LoginEndKelvora=1 LoginEndCommon=1"},
      {[] { Hit::LoginLogout(LoginMethod::Kelvora, Source::Debug); },
       "LoginLogout=0:Kelvora",
       {{"provider", "Kelvora"}}},
      {[&] { Hit::JoinTeam(8, team); },
       "TeamJoin=8:Mud",
       {{"team_mission_tier", 2}, {"team_mission_board", 3}, {"team_mission_round", 4}, {"player_count", 2}}},
      {[] { Hit::TeamClaimBoard(nullptr); }, ""},
      {[] { Hit::ChatOpened({"SE"}, 8); }, "ChatOpen=8:SE", {{"player_region", "SE"}, {"game_mode", "null"}}},
      {[] { Hit::CreateCustomEvent({.hourDuration = 0.5f, .prizeValue = 20}); },
       "CreateCustomEvent=20:20",
       {{"duration", 0.5}}},
      {[&] { Hit::ShareCustomEvent(hosted, true); },
       "CustomEventShareChat",
       {{"duration", 1.5}, {"code", "ABC"}}},
      {[] { Hit::CurrentPlatform(); }, "CurrentPlatform=3:Android"},
      {[] {
         // Each consent group is a parameter of its own. In the network error further down the
         // address loses all from the question mark on, so that a name in the query doesn't go out
         // with it.
         Hit::ConsentSet({{"group", true}});
       },
       "ConsentManagement=0",
       {{"group", true}}},
      {[] { Hit::DeeplinkRedirect("SHOP", "f", "p"); }, "Deeplink=0:SHOP", {{"deeplink_focus", "f"}}},
      {[] { Hit::ReportLoadingTime(1.5, LoadingSource::WebView); }, "LoadingTime=1.5:WebView"},
      {[] { Hit::EnterMenu("SHOP"); }, "MenuEntered=0:SHOP", {{"menu_id", "SHOP"}}},
      {[] { Hit::NetworkError(404, "gone", "http://x/a?name=Ann"); },
       "NetworkError=404",
       {{"error_code", int64_t{404}}, {"url", "http://x/a"}}},
      {[] { Hit::ReportBalance(); }, "BalanceCurrencyTECH_POINTS_" + tree +
                                         "=0 BalanceCurrencyHARD_CURRENCY=0 BalanceCurrencySOFT_CURRENCY=0 "
                                         "BalanceCurrencyTOKEN_STORE_CURRENCY=0 BalanceCurrencyFUEL=10 "
                                         "BalanceAchievementPoints=12 BalanceReputation=40"},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.sent);
    // Just the events are cleared; what the reports have noted about the player stays for the next
    // case.
    events.clear();
    each.report();
    // Stops at a mismatch, because the parameters are then read from events[0], which may not
    // exist.
    ASSERT_EQ(Sent(), each.sent);
    for (const auto& [key, value] : each.parameters) EXPECT_EQ(events[0].data->Get(key), value) << key;
    // An event with a text and parameters but no value would be lost on the way out, so no report
    // may make one. This is why so many texts above come with a value of 0.
    for (const AnalyticsEvent& event : events)
      EXPECT_FALSE(!event.value && !event.strValue.empty() && event.data)
          << "the engagement client refuses these";
  }
}

TEST_F(Catalogue, AChallengeRaceFromStartToFinish) {
  Race(GameMode::Challenge);
  Hit::RaceStart();
  Hit::PlayerCrashed(true);
  // Leaving a challenge counts as failing it too, so mission 2 is reported as failed and then as
  // aborted, ahead of the race's own events.
  Hit::RaceAbort();
  AnalyticsService::SendCachedBrandImpressions();
  // The first call has emptied the cache, so the second adds no event.
  AnalyticsService::SendCachedBrandImpressions();
  EXPECT_EQ(
      Sent(),
      "RaceStartCommon RaceStart__CHALLENGE MenuEntered=0:CHALLENGE_RACE PlayerCrashed=1:TRACK_DESERT_LOW_1 "
      "DailyChallengeMissionFail=2 DailyChallengeMissionAbort=2 RaceAbortCommon RaceAbort__CHALLENGE "
      "BrandImpressions=2");

  events.clear();
  // The first score is the player's own, 41.9 seconds, the same as the 41900 milliseconds reported
  // below.
  scores = {{41.9f}, {43.7f, "B"}, {INFINITY, "C"}};
  Hit::RaceFinish(41900, 1, "Desert", kBike);
  EXPECT_EQ(Sent(),
            "DailyChallengeMissionComplete=2 RaceFinishCommon=1 RaceFinish__CHALLENGE=1 FrameTime=0:Desert");
  const AnalyticsParameters& first = *events[0].data;
  // The player's own place is left out and the others keep their numbers, so the opponents begin
  // at 2. Times lose their fraction, 43.7 becoming 43, and an infinite one, which no int can hold,
  // is sent as INT_MIN.
  EXPECT_FALSE(first.Contains("opponent_time_1"));
  EXPECT_EQ(first.Get("opponent_time_2"), AnalyticsValue(43));
  EXPECT_EQ(first.Get("opponent_time_3"), AnalyticsValue(INT_MIN));
  EXPECT_EQ(first.Get("opponent_bike_3"), AnalyticsValue("C"));
  EXPECT_EQ(first.Get("time"), AnalyticsValue(41900));
}

// With a time of 0 neither the time nor the opponents are sent, although two scores are there, and
// without a scene name the FrameTime event is left out.
TEST_F(Catalogue, ALadderRaceCarriesWinRatesAndOneWithoutATimeNoOpponents) {
  Race(GameMode::PvpLadder);
  player.statistics.gameplay = {.racesFinished = 8,
                                .racesWon = 3,
                                .racesFinishedWithBike = {{kBike, 3}},
                                .racesWonWithBike = {{kBike, 2}}};
  scores = {{40, "B"}, {41}};
  Hit::RaceFinish(0, 2, "", kBike);
  EXPECT_EQ(Sent(), "RaceFinishCommon=2 RaceFinish__PVP_LADDER=2");
  const AnalyticsParameters& data = *events[0].data;
  // 3 wins in 8 races are 37.5%. With this bike it is 2 in 3, rounded to two places: 66.67.
  EXPECT_EQ(data.Get("winrate"), AnalyticsValue(37.5));
  EXPECT_EQ(data.Get("winrate_" + std::string(kBike)), AnalyticsValue(66.67));
  EXPECT_FALSE(data.Contains("time") || data.Contains("opponent_time_1") || data.Contains("challenge_tier"));
}

TEST_F(Catalogue, AnEventThatPaysByPositionIsQuickButItsScreensAreNot) {
  auto event = std::make_shared<EventData>();
  // The parameters are optional and empty in a new event, so they have to be made before the
  // switch can be set.
  event->parameters.emplace().rewardsPerPosition = true;
  RaceEvent::CreateNewRaceEvent("TRACK_DESERT_LOW_1", GameMode::Event, event, 3, false, "");
  Hit::RaceStart();
  // Paying by position changes the name of the race event to QUICK_EVENT, but the screen is still
  // reported as EVENT_RACE.
  EXPECT_EQ(Sent(), "RaceStartCommon RaceStart__QUICK_EVENT MenuEntered=0:EVENT_RACE");
}

// Case matters: M1 is on the list and is held back, m1 isn't and goes out.
TEST_F(Catalogue, TheBlacklistIsExact) {
  DataContext::Current().tables->analyticsBlacklist.Replace({{"StoryProgressComplete__M1"}});
  Hit::StoryProgress(true, "M1", false);
  Hit::StoryProgress(true, "m1", false);
  EXPECT_EQ(Sent(), "StoryProgressComplete__m1");
}

TEST_F(Catalogue, ParameterSetsWithAndWithoutARecord) {
  // The context takes just a pointer to this, so it has to live through the reports that follow.
  TeamsTrack teams{.team = TeamContent{.id = 5}};
  DataContext::Current().teams = &teams;
  player.statistics.gameplay = {.racesFinished = 8, .racesWon = 3, .earnedTechPoints = {{"T", 9}}};
  player.bikes[kBike].unlockedSkins = {"a", "b"};
  // The set is compared as a whole, so a parameter too many fails too. Reputation is sent as text,
  // unlike the counts. Tech points get one parameter for each tree, with its id in the name.
  AnalyticsParameters expected = {{"reputation", "40"},
                                  {"highest_reputation", "55"},
                                  {"total_races", int64_t{8}},
                                  {"total_wins", int64_t{3}},
                                  {"challenges_won", 0},
                                  {"iap_ltv_value", int64_t{0}},
                                  {"iap_purchase_count", 0},
                                  {"unlocked_bikes", int(player.AvailableBikes().size())},
                                  {"unlocked_skins", 2},
                                  {"unlocked_victory_animations", 0},
                                  {"team_id", 5},
                                  {"tech_points_earned_T", 9}};
  EXPECT_EQ(AnalyticsService::GetPlayerAnalyticsData().GetParams(), expected);
  // Nobody is told of the new skin, yet the next event counts three: the set is made from the
  // record for each report, not kept from the call before.
  player.bikes[kBike].unlockedSkins.push_back("c");
  Hit::SkinPurchased({.id = "c"}, "Currency", 10, ItemSource::Garage);
  EXPECT_EQ(events[0].data->Get("unlocked_skins"), AnalyticsValue(3));

  // Reports must also work before a player is loaded. There is no race in this test either, so the
  // track and the mode are sent as "null", and the count of races is -1, which can't be taken for
  // a real 0.
  DataContext::Current().player = nullptr;
  Hit::RaceStart();
  Hit::InventoryModified("TECH_POINTS", 1, ItemSource::Map);
  // Event 0 is the skin bought above, so RaceStart() begins at 1 with its common event and its
  // event by mode follows at 2.
  EXPECT_EQ(events[1].data->Get("track_name"), AnalyticsValue("null"));
  EXPECT_EQ(events[2].eventId, "RaceStart__null");
  EXPECT_EQ(events.back().data->Get("total_races"), AnalyticsValue(int64_t{-1}));
}

}  // namespace
}  // namespace game
