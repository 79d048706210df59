#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"
#include "game/data/asset_data_item.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"

namespace game {

// Tables that arrive as bare lists, under the names by which screens read them.
struct AndroidDetailResponse {
  std::span<const AndroidDetailEntry> details;
};
struct BoosterDataResponse {
  std::span<const BoosterData> boosters;
};
struct MentorSecondaryBoostDataResponse {
  std::span<const MentorSecondaryBoostData> boosts;
};

// Brings the configuration tables and text patches of the server into the game: downloads what has changed,
// checks it, and keeps it ciphered on the device for the next start.
class DataAssetService : public Service<DataAssetService> {
  template <class T>
  static const T* IfReady(Tables::Table<T> Tables::*member) {
    const Tables::Table<T>& table = DataContext::Current().tables.get()->*member;
    return Instance() && Instance()->assetsReady_ && table.Loaded() ? &*table : nullptr;
  }
  template <class Response, class T>
  static std::optional<Response> IfReadyAs(Tables::Table<T> Tables::*member) {
    const T* list = IfReady(member);
    return list ? std::optional(Response{*list}) : std::nullopt;
  }

 public:
  explicit DataAssetService(NetworkClient& client) : Service(client) {}

  static bool AssetsReady() { return LocalizationsReady() && Instance()->assetsReady_; }
  static bool LocalizationsReady() { return Instance() && Instance()->localizationReady_; }
  static void Reset();  // the tables stay; only the marks go

  static engine::Routine Async_GetDownloadAssetList(engine::Component& host);
  // These wait for the list.
  static engine::Routine Async_GetDownloadAndProcessDataAssets(engine::Component& host,
                                                               std::vector<std::string> excludedNames);
  static engine::Routine Async_GetDownloadAndProcessDataAsset(engine::Component& host, std::string assetName,
                                                              bool shouldExcludeCache);
  static engine::Routine Async_DownloadAndProcessLocalization(engine::Component& host);

  // The tables, for screens: null while the game loads, and when the server has none of that type.
  static const std::vector<game::AnalyticsAdjustWhitelistData::WhiteListData>*
  AnalyticsAdjustWhitelistData() {
    const auto* table = IfReady(&Tables::adjustWhitelisting);
    return table ? &table->whitelistedEvents : nullptr;
  }
  static auto AnalyticsAppsflyerWhitelistData() { return IfReady(&Tables::appsflyerWhitelisting); }
  static auto AnalyticsBlacklistedEventsData() { return IfReady(&Tables::analyticsBlacklist); }
  static auto achievementsDataResponse() { return IfReady(&Tables::achievements); }
  static auto AndroidDetailResponse() {
    return IfReadyAs<game::AndroidDetailResponse>(&Tables::androidDetails);
  }
  static auto BikeData() { return IfReady(&Tables::bikes); }
  static auto BikeReputationLevelsData() { return IfReady(&Tables::bikeReputationLevels); }
  static auto BikeSkinData() { return IfReady(&Tables::bikeSkins); }
  static auto BikeUpgradeData() { return IfReady(&Tables::bikeUpgrades); }
  static auto BoosterData() { return IfReadyAs<BoosterDataResponse>(&Tables::boosters); }
  static auto LevelData() { return IfReady(&Tables::levels); }
  static auto ClothingData() { return IfReady(&Tables::clothing); }
  static auto FtueClothingSetsData() { return IfReady(&Tables::ftueOutfits); }
  static auto CustomRewardTracksData() { return IfReady(&Tables::customRewardTracks); }
  static auto MentorData() { return IfReady(&Tables::mentors); }
  static auto MentorDataSecondaryBoostData() {
    return IfReadyAs<MentorSecondaryBoostDataResponse>(&Tables::mentorSecondaryBoosts);
  }
  static auto PerksData() { return IfReady(&Tables::perks); }
  static auto PhysicsMapperData() { return IfReady(&Tables::physicsMapper); }
  static auto PvERaceActsData() { return IfReady(&Tables::pveRaces); }
  static auto ReputationTrackData() { return IfReady(&Tables::reputationTrack); }
  static auto TeamsData() { return IfReady(&Tables::teamCoop); }
  static auto TechTreesData() { return IfReady(&Tables::techTrees); }
  static auto GameFlags() { return IfReady(&Tables::gameFlags); }
  static auto VictoryAnimationData() { return IfReady(&Tables::victoryAnimations); }
  static auto CustomEventConfigData() { return IfReady(&Tables::customEventConfiguration); }
  static auto ShopRerollsConfiguration() { return IfReady(&Tables::shopRerolls); }
  static auto TrailEffectData() { return IfReady(&Tables::trailEffects); }

  // Takes the text of one asset. False when it is of no use: it is not kept then.
  using AssetCallback = std::function<bool(const std::string& assetType, const std::string& content)>;

  // For those who work on tables: the steps one by one.
  static bool Test_ParseData(const std::string& assetType, const std::string& content);
  static void Test_ParseLocalization(const std::string& content) { Parse_Localization(content, ""); }
  static engine::Routine Async_Test_GetAssetDataList(
      engine::Component& host, std::function<void(const std::vector<AssetDataItem>&)> callback);
  static engine::Routine Async_Test_DownloadAssets(engine::Component& host, std::vector<AssetDataItem> assets,
                                                   AssetCallback callback);
  static engine::Routine Async_Test_GetDownloadAndProcessDataAsset(engine::Component& host,
                                                                   AssetDataItem asset);
  static engine::Routine Async_Test_GetDownloadOneDataAsset(engine::Component& host, AssetDataItem asset,
                                                            RequestEntry::Handler callback);

 private:
  static engine::Wait ListArrived();
  static engine::Routine task_ProcessAssets(engine::Component& host, std::vector<AssetDataItem> assets,
                                            AssetCallback callback, bool shouldExcludeCache);
  static bool ReadFromCache(const AssetDataItem& asset, const AssetCallback& callback);
  static Request Download(const AssetDataItem& asset, const AssetCallback& callback);
  static void HandleDataAsset(const AssetCallback& callback, const std::string& content,
                              const AssetDataItem& asset);
  static bool ParseData(const std::string& assetType, const std::string& content);
  static void Parse_Localization(const std::string& content, const std::string& url);

  std::optional<std::vector<AssetDataItem>> assetsList_;
  bool assetsReady_ = false;
  bool localizationReady_ = false;
};

}  // namespace game
