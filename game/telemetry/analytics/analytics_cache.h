#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/telemetry/analytics/session_data.h"

namespace game {

struct PurchaseAnalyticsData {
  FIELDS(PurchaseAnalyticsData, purchaseTime, itemId, priceTier)
  int64_t purchaseTime = 0;  // Unix milliseconds
  std::string itemId;
  int priceTier = -1;  // unknown
};

struct ViewedAd {
  FIELDS(ViewedAd, placement, time)
  std::string placement;
  int64_t time = 0;  // Unix milliseconds
};

// What the statistics remember on this device: six lists, each a file in the data folder's "analytics". A
// file that can't be read counts as empty. Read and changed through AnalyticsHelper.
class AnalyticsCache {
 public:
  static constexpr const char* CACHE_FOLDER = "analytics";

  static void LoadDatafiles();
  static void ClearDatas();  // somebody else plays from now on

 private:
  friend class AnalyticsHelper;

  template <class Element>
  struct AnalyticsCacheData {
    const char* fileName;
    std::vector<Element> data;

    void Load();
    void Save() const;
    void Append(Element element);
  };
  template <class Action>
  static void ForEachList(Action action);

  static inline AnalyticsCacheData<std::string> ShownSpecialOffers{"sso"};
  static inline AnalyticsCacheData<SessionData> SessionDatas{"sd"};
  static inline AnalyticsCacheData<std::string> SkadHitsSent{"skad"};
  static inline AnalyticsCacheData<PurchaseAnalyticsData> Purchases{"pd"};
  static inline AnalyticsCacheData<ViewedAd> AdsViewed{"av"};
  static inline AnalyticsCacheData<std::string> SentUniqueEvents{"sue"};
};

// Every change is saved at once.
class AnalyticsHelper {
 public:
  static bool IsSpecialOfferShown(std::string_view id);
  static void SpecialOfferShown(std::string_view id);

  static const std::vector<SessionData>& GetSessionDatas() { return AnalyticsCache::SessionDatas.data; }
  static void SaveSession(const SessionData& currentSession);  // in place of one with the same start

  static bool IsSKAdHitSent(std::string_view skadId);
  static void SKAdHitSent(std::string_view skadId);

  static bool IsUniqueEventSent(std::string_view eventId);
  static void UniqueEventSent(std::string_view eventId);

  static const std::vector<PurchaseAnalyticsData>& GetPurchases() { return AnalyticsCache::Purchases.data; }
  static void SavePurchase(PurchaseAnalyticsData purchase);

  static const std::vector<ViewedAd>& GetViewedAds() { return AnalyticsCache::AdsViewed.data; }
  static void AdViewed(std::string_view internalAdPlacement);
};

}  // namespace game
