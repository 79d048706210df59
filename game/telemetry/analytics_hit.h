#pragma once

#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/ordered_map.h"

namespace game {

enum class LoadingSource;
struct InventoryChange;

// Something that happened, for statistics.
struct AnalyticsEvent {
  std::string name;
  engine::OrderedMap<std::string, std::string> parameters;
  double value = 0;
  std::string text;
};

// The catalogue of events that the game reports: one function each, so that names and parameters stand in one
// place. Addresses are reported without their query, which may name players.
class AnalyticsHit {
 public:
  // Whoever keeps or sends events listens here.
  static inline engine::Event<const AnalyticsEvent&> reported;

  // A balance changed: "CurrencyGainedSOFT_CURRENCY", "CurrencyUsedTECH_POINTS".
  static void InventoryModified(const InventoryChange& change);
  static void BikeUpgrade(std::string_view bikeId, std::string_view upgradeType, int level, int price);
  static void BikeRatingModified(int change, std::string_view source);
  static void FTUEProgress(int step);
  static void BikeUnlock(std::string_view bikeId, int tier, std::string_view source);
  static void BikePurchased(std::string_view bikeId, int tier, std::string_view source);
  static void SkinPurchased(std::string_view skinId, std::string_view purchaseMode, int price,
                            std::string_view source);
  static void RaceFinish(int raceTimeMillis, int racePosition, std::string_view scene,
                         std::string_view bikeId);
  static void BrandImpression(int amount);
  static void KelvoraCanImpression();

  static void NetworkRequestRetry(std::string_view url, int errorCount);
  static void NetworkError(long errorCode, std::string_view errorMsg, std::string_view url);
  static void Exception(std::string_view exception, long errorCode, std::string_view url);
  static void ReportBalance();
  static void BackgroundReload(int seconds, std::string_view reason);
  static void DeeplinkRedirect(std::string_view route, std::string_view focus, std::string_view parameter);
  static void RaceStart();
  static void PlayerCrashed(bool scram);
  static void RaceAbort();
  static void RaceRestart();
  // A page of the menus, or one that stands over a race, was opened.
  static void EnterMenu(std::string_view pageId);
  static void ReportLoadingTime(double seconds, LoadingSource source);
  static void SettingChanged(std::string_view name, bool value);

 private:
  static void Report(AnalyticsEvent event) { reported(event); }
};

}  // namespace game
