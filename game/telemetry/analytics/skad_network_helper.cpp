/*
 * Compares sessions, purchases, estimated value, viewed ads and reputation with remote thresholds,
 * and reports the milestones reached while the player is new. The single checks gather a figure
 * and give it to Check, which asks IsCheckNeeded before it calls SendHit. The hit's callback notes
 * the milestone in AnalyticsHelper, and that note keeps later checks from sending it again.
 */
#include "game/telemetry/analytics/skad_network_helper.h"

#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/telemetry/analytics/analytics_cache.h"
#include "game/telemetry/analytics/analytics_service.h"
#include "game/telemetry/analytics/session_helper.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

// By the server's clock, which also noted when the player joined.
bool SKAdNetworkHelper::IsAttributionWindowValid() {
  const DataContext& data = DataContext::Current();
  if (!AnalyticsService::AreVariablesReady() || !data.player) return false;
  int64_t hours = AnalyticsService::GetVariable<int>("SKAD_TIME_HOURS");
  // Without the max, a joining date ahead of the clock would give a negative age and open the
  // window even when the hours are set to 0.
  return std::max<int64_t>(0, data.Now() - data.player->dateJoined) < hours * SECONDS_IN_HOUR;
}

bool SKAdNetworkHelper::IsHitSent(std::string_view skadHitId) {
  return AnalyticsHelper::IsSKAdHitSent(skadHitId);
}

bool SKAdNetworkHelper::IsCheckNeeded(std::string_view skadId) {
  return IsAttributionWindowValid() && !IsHitSent(skadId);
}

void SKAdNetworkHelper::SendHit(std::string skadId) {
  // The milestone is noted only when the callback runs. The id is captured by value, so the
  // callback doesn't depend on this call's argument still being there.
  AnalyticsHit::SKAdHit(skadId, [skadId] { AnalyticsHelper::SKAdHitSent(skadId); });
}

void SKAdNetworkHelper::Check(const char* skadId, int64_t value) {
  // The order matters: the threshold is read only once IsCheckNeeded has found the variables
  // ready. Reaching the threshold exactly is enough.
  if (IsCheckNeeded(skadId) && value >= AnalyticsService::GetVariable<int>(skadId)) SendHit(skadId);
}

void SKAdNetworkHelper::CheckAndReportAll() {
  if (!IsAttributionWindowValid()) return;
  CheckSessions();
  CheckPurchases();
  CheckAdsViewed();
  // The player can be dereferenced here because the window counts as closed without a record.
  CheckReputation(DataContext::Current().player->reputationTrack);
}

void SKAdNetworkHelper::CheckSessions() {
  CheckSessionCount();
  CheckSessionLength();
}

void SKAdNetworkHelper::CheckSessionCount() { Check("SKAD_SESSIONS", SessionHelper::SessionCount()); }

void SKAdNetworkHelper::CheckSessionLength() {
  // Whole seconds, rounded down: 59999 ms counts as 59.
  Check("SKAD_SESSION_LENGTH", SessionHelper::LongestSessionLength() / 1000);
}

void SKAdNetworkHelper::CheckPurchases() {
  CheckPurchaseTiers();
  CheckLTV();
}

void SKAdNetworkHelper::CheckPurchaseTiers() {
  int lowestHigh = AnalyticsService::GetVariable<int>("SKAD_HIGH_PURCHASE_MIN_TIER");
  int highestLow = AnalyticsService::GetVariable<int>("SKAD_LOW_PURCHASE_MAX_TIER");
  int low = 0, high = 0;
  for (const PurchaseAnalyticsData& purchase : AnalyticsHelper::GetPurchases()) {
    if (purchase.priceTier < 1) continue;
    // With a lowest high tier of 10 and a highest low tier of 5, tier 7 counts as neither. If the
    // ranges overlap, high wins.
    if (purchase.priceTier >= lowestHigh) {
      ++high;
    } else if (purchase.priceTier <= highestLow) {
      ++low;
    }
  }
  Check("SKAD_LOW_PURCHASES", low);
  Check("SKAD_HIGH_PURCHASES", high);
}

void SKAdNetworkHelper::CheckLTV() {
  if (const PlayerData* player = DataContext::Current().player)
    Check("SKAD_LTV", player->statistics.purchases.ltvEstimateUsdCents);
}

void SKAdNetworkHelper::CheckAdsViewed() {
  Check("SKAD_ADS_VIEWED", std::ssize(AnalyticsHelper::GetViewedAds()));
}

void SKAdNetworkHelper::CheckReputation(const ReputationTrack& track) {
  Check("SKAD_REPUTATION", track.playerReputation);
}

}  // namespace game
