/*
 * Drives the session, SKAD and cache helpers through their static functions and compares their
 * answers or the logged events with what is expected. Time passes either as engine frames, which
 * make sessions longer, or through the fixture's now, which moves the calendar clock. The helpers
 * keep their lists both in memory and in files under the analytics folder, so a test calls
 * AnalyticsCache::LoadDatafiles where it wants the lists as the files have them.
 */
#include <fstream>

#include "game/telemetry/analytics/session_helper.h"
#include "game/telemetry/analytics/skad_network_helper.h"
#include "tests/telemetry/telemetry_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Sessions : public Telemetry {
 protected:
  Sessions() { service.object().Add<SessionHelper>(); }

  // The whole absence is one paused frame, so the break is exactly as long as the argument.
  void StayAway(float seconds) {
    engine.SetPaused(true);
    engine.Frame(seconds);
    engine.SetPaused(false);
  }
  static Names Milestones() {
    Names names = NamesOf(Logged("engagement"));
    // Erasing keeps the order of the log and its repetitions, so ElementsAre also notices a
    // milestone that is logged twice.
    std::erase_if(names, [](const std::string& name) { return !name.starts_with("SKAD"); });
    return names;
  }
};

TEST_F(Sessions, AShortBreakBelongsToTheSessionAndALongOneEndsIt) {
  Boot();
  SessionHelper::StartSession();
  engine.Frame(30);
  StayAway(299);
  SessionHelper::StartSession();  // a reload
  EXPECT_EQ(SessionHelper::SessionCount(), 1);
  engine.Frame(11);
  StayAway(301);
  EXPECT_EQ(SessionHelper::SessionCount(), 2);
  // In milliseconds: 30 s of riding, the 299 s break and 11 s more make 340 s. The 301 s break
  // ended the session and isn't part of it.
  EXPECT_EQ(SessionHelper::LongestSessionLength(), 340'000);
  engine.Frame(5);
  // The second session is still running, so the test pauses before it reads the files; its 5 s are
  // expected there.
  engine.SetPaused(true);
  AnalyticsCache::LoadDatafiles();
  ASSERT_EQ(AnalyticsHelper::GetSessionDatas().size(), 2u);
  EXPECT_EQ(AnalyticsHelper::GetSessionDatas()[1].SessionLength(), 5'000);
}

TEST_F(Sessions, WithoutVariablesOneBeginsAfterAMinute) {
  // Boot isn't called, so no variables arrive. The 400 s break alone doesn't raise the count; it
  // is still 1 after 59 s of frames and 2 after 61 s.
  SessionHelper::StartSession();
  StayAway(400);
  Run(59);
  EXPECT_EQ(SessionHelper::SessionCount(), 1);
  Run(2);
  EXPECT_EQ(SessionHelper::SessionCount(), 2);
  EXPECT_GE(SessionHelper::LongestSessionLength(), 60'000) << "the wait belongs to it";
}

TEST_F(Sessions, MilestonesAreReportedOnceAndOnlyInsideTheWindow) {
  server.On("/variables", 200,
            R"({"SKAD_TIME_HOURS": 24, "SKAD_SESSIONS": 1, "SKAD_SESSION_LENGTH": 60, "SKAD_REPUTATION": 41,
                "SKAD_LOW_PURCHASES": 2, "SKAD_LOW_PURCHASE_MAX_TIER": 3, "SKAD_HIGH_PURCHASES": 1,
                "SKAD_HIGH_PURCHASE_MIN_TIER": 10, "SKAD_LTV": 500, "SKAD_ADS_VIEWED": 1})");
  SessionHelper::StartSession();
  SKAdNetworkHelper::CheckAndReportAll();
  Boot();
  EXPECT_THAT(Milestones(), IsEmpty());
  // Low purchases end at tier 3 and two are needed; high ones begin at tier 10. Only the 3 may
  // count here, which is one too few.
  for (int tier : {-1, 0, 3, 4, 9}) AnalyticsHelper::SavePurchase({0, "item", tier});
  SKAdNetworkHelper::CheckAndReportAll();
  EXPECT_THAT(Milestones(), ElementsAre("SKAD_SESSIONS"));

  // Tier 1 is the second low purchase and tier 10 the first high one, so both milestones fall due.
  for (int tier : {1, 10}) AnalyticsHelper::SavePurchase({0, "item", tier});
  engine.Frame(60);
  player.reputationTrack.playerReputation = 41;
  // After a reload the helper must still know that SKAD_SESSIONS was reported, or the next check
  // would log it again.
  AnalyticsCache::LoadDatafiles();
  SKAdNetworkHelper::CheckAndReportAll();
  AnalyticsHit::VideoAdFinished(AnalyticsHit::AdPlacement::Debug, "Fuel", 3, "FuelPrompt");
  // One second past the 24 hours, so the 500 cents reach SKAD_LTV but must add nothing to the
  // list.
  now += 24 * 3600 + 1;
  player.statistics.purchases.ltvEstimateUsdCents = 500;
  SKAdNetworkHelper::CheckLTV();
  EXPECT_THAT(Milestones(), ElementsAre("SKAD_SESSIONS", "SKAD_SESSION_LENGTH", "SKAD_LOW_PURCHASES",
                                        "SKAD_HIGH_PURCHASES", "SKAD_REPUTATION", "SKAD_ADS_VIEWED"));
}

TEST_F(Sessions, TheCacheIsKeptAsRecordsAndReadsItsOldJson) {
  AnalyticsHelper::SavePurchase({int64_t{1} << 40, "first", 3});
  AnalyticsHelper::SavePurchase({7, "", -1});
  AnalyticsHelper::SaveSession({1, 2, 3, true});
  const auto folder = engine.options().data / "analytics";
  // The explicit length matters: without it the text would end at its first zero byte, and any
  // file would pass.
  EXPECT_TRUE(ReadFile(folder / "pd")->starts_with(std::string("\0\1\0\0\0\xff\xff\xff\xff", 9)));
  std::ofstream(folder / "av") << R"([{"placement":"Fuel","time":5}])";
  // The first load reads the JSON and rewrites the file, the second reads the rewritten form; both
  // must give the same lists.
  for (int start = 0; start < 2; ++start) {
    AnalyticsCache::LoadDatafiles();
    const auto& purchases = AnalyticsHelper::GetPurchases();
    ASSERT_EQ(purchases.size(), 2u);
    EXPECT_EQ(engine::ToJson(purchases[0]),
              R"({"purchaseTime":1099511627776,"itemId":"first","priceTier":3})");
    EXPECT_EQ(purchases[1].priceTier, -1);
    ASSERT_EQ(AnalyticsHelper::GetSessionDatas().size(), 1u);
    EXPECT_TRUE(AnalyticsHelper::GetSessionDatas()[0].sessionEnded);
    ASSERT_EQ(AnalyticsHelper::GetViewedAds().size(), 1u);
    EXPECT_EQ(AnalyticsHelper::GetViewedAds()[0].placement, "Fuel");
    EXPECT_FALSE(ReadFile(folder / "av")->starts_with('['));
  }
}

TEST_F(Sessions, ADamagedCacheFileCostsOnlyItsOwnList) {
  AnalyticsHelper::SpecialOfferShown("offer");
  AnalyticsHelper::SKAdHitSent("SKAD_LTV");
  AnalyticsHelper::UniqueEventSent("Once");
  // The array breaks off inside its second element, so even the readable first entry is given up.
  std::ofstream(engine.options().data / "analytics/skad") << R"(["SKAD_LTV", {)";
  AnalyticsCache::LoadDatafiles();
  EXPECT_TRUE(AnalyticsHelper::IsSpecialOfferShown("offer"));
  EXPECT_FALSE(AnalyticsHelper::IsSKAdHitSent("SKAD_LTV"));
  EXPECT_TRUE(AnalyticsHelper::IsUniqueEventSent("Once"));
  AnalyticsCache::ClearDatas();
  AnalyticsCache::LoadDatafiles();
  EXPECT_FALSE(AnalyticsHelper::IsUniqueEventSent("Once"));
}

}  // namespace
}  // namespace game
