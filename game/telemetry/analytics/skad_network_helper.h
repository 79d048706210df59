#pragma once

#include <string>
#include <string_view>

namespace game {

struct ReputationTrack;

// Milestones of a new player's first hours, by which advertisers judge their campaigns. Each is named after
// the remote variable that holds its threshold, and is reported once on a device.
class SKAdNetworkHelper {
 public:
  static void CheckAndReportAll();
  static void CheckSessions();
  static void CheckSessionCount();
  static void CheckSessionLength();
  static void CheckPurchases();
  static void CheckPurchaseTiers();
  static void CheckLTV();
  static void CheckAdsViewed();
  static void CheckReputation(const ReputationTrack& track);

  static bool IsAttributionWindowValid();
  static bool IsCheckNeeded(std::string_view skadId);
  static bool IsHitSent(std::string_view skadHitId);
  static void SendHit(std::string skadId);

 private:
  static void Check(const char* skadId, int64_t value);
};

}  // namespace game
