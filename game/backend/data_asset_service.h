/*
 * Declares the loading of the server's tables and texts, and read access to the tables. Loading
 * runs as routines: the list of assets comes first, then each wanted asset passes as text through
 * an AssetCallback, whose answer says whether it is of use. The state of the loading lies in the
 * one service instance, while the tables belong to the current DataContext. The accessors
 * therefore work without the service, and a caller who needs full tables has to ask AssetsReady
 * first.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"
#include "game/data/asset_data_item.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"

namespace game {

// Brings the configuration tables and text patches of the server into the game: downloads what has changed,
// checks it, and keeps it ciphered on the device for the next start.
class DataAssetService : public Service<DataAssetService> {
 public:
  explicit DataAssetService(NetworkClient& client) : Service(client) {}

  // True only when both marks are set: with the tables in but the texts still missing it is false.
  // LocalizationsReady has to stand on the left, as it also checks that there is an instance
  // before assetsReady_ is read through it.
  static bool AssetsReady() { return LocalizationsReady() && Instance()->assetsReady_; }
  // False, too, while no service exists, so it can be asked at any time during the start.
  static bool LocalizationsReady() { return Instance() && Instance()->localizationReady_; }
  static void Reset();  // the tables stay; only the marks go

  static engine::Routine Async_GetDownloadAssetList(engine::Component& host);
  // These wait for the list.
  static engine::Routine Async_GetDownloadAndProcessDataAssets(engine::Component& host,
                                                               std::vector<std::string> excludedNames);
  // The name comes by value because a routine can go on after the call has returned, when a
  // caller's string may be gone. The host comes by reference and has to live as long as the
  // routine runs.
  static engine::Routine Async_GetDownloadAndProcessDataAsset(engine::Component& host, std::string assetName,
                                                              bool shouldExcludeCache);
  static engine::Routine Async_DownloadAndProcessLocalization(engine::Component& host);

  // The tables, for screens; the rules of game/data read the same ones through their DataContext. They are
  // empty until they arrive, and stay while the game reloads.
  static const auto& AnalyticsAdjustWhitelistData() {
    // The table is looked up through the current context at each call. Ask again instead of
    // keeping the reference for long: it would not follow if another table took this place.
    return *DataContext::Current().tables->adjustWhitelisting;
  }
  static const auto& AnalyticsAppsflyerWhitelistData() {
    return *DataContext::Current().tables->appsflyerWhitelisting;
  }
  static const auto& AnalyticsBlacklistedEventsData() {
    return *DataContext::Current().tables->analyticsBlacklist;
  }
  static const auto& achievementsDataResponse() { return *DataContext::Current().tables->achievements; }
  static const auto& AndroidDetailResponse() { return *DataContext::Current().tables->androidDetails; }
  static const auto& BikeData() { return *DataContext::Current().tables->bikes; }
  static const auto& BikeReputationLevelsData() {
    return *DataContext::Current().tables->bikeReputationLevels;
  }
  static const auto& BikeSkinData() { return *DataContext::Current().tables->bikeSkins; }
  static const auto& BikeUpgradeData() { return *DataContext::Current().tables->bikeUpgrades; }
  static const auto& BoosterData() { return *DataContext::Current().tables->boosters; }
  static const auto& LevelData() { return *DataContext::Current().tables->levels; }
  static const auto& ClothingData() { return *DataContext::Current().tables->clothing; }
  // Some accessors and their tables have different names: this one reads ftueOutfits,
  // PvERaceActsData reads pveRaces and TeamsData reads teamCoop. Search for both names before
  // changing either.
  static const auto& FtueClothingSetsData() { return *DataContext::Current().tables->ftueOutfits; }
  static const auto& CustomRewardTracksData() { return *DataContext::Current().tables->customRewardTracks; }
  static const auto& MentorData() { return *DataContext::Current().tables->mentors; }
  static const auto& MentorDataSecondaryBoostData() {
    return *DataContext::Current().tables->mentorSecondaryBoosts;
  }
  static const auto& PerksData() { return *DataContext::Current().tables->perks; }
  static const auto& PhysicsMapperData() { return *DataContext::Current().tables->physicsMapper; }
  static const auto& PvERaceActsData() { return *DataContext::Current().tables->pveRaces; }
  static const auto& ReputationTrackData() { return *DataContext::Current().tables->reputationTrack; }
  static const auto& TeamsData() { return *DataContext::Current().tables->teamCoop; }
  static const auto& TechTreesData() { return *DataContext::Current().tables->techTrees; }
  // ConnectGameData lets Flags look up the unlocks of an event in this same table, so a change to
  // it reaches the flags as well as the screens.
  static const auto& GameFlags() { return *DataContext::Current().tables->gameFlags; }
  static const auto& VictoryAnimationData() { return *DataContext::Current().tables->victoryAnimations; }
  static const auto& CustomEventConfigData() {
    return *DataContext::Current().tables->customEventConfiguration;
  }
  static const auto& ShopRerollsConfiguration() { return *DataContext::Current().tables->shopRerolls; }
  static const auto& TrailEffectData() { return *DataContext::Current().tables->trailEffects; }

  // Takes the text of one asset. False when it is of no use: it is not kept then.
  using AssetCallback = std::function<bool(const std::string& assetType, const std::string& content)>;

  // For those who work on tables: the steps one by one.
  static bool Test_ParseData(const std::string& assetType, const std::string& content);
  // Gives back nothing, so unlike with Test_ParseData the caller has to look at the texts
  // themselves to see whether it worked.
  static void Test_ParseLocalization(const std::string& content) { Parse_Localization(content, ""); }
  // The callback gets the list by reference and has to copy what it wants to keep after it
  // returns.
  static engine::Routine Async_Test_GetAssetDataList(
      engine::Component& host, std::function<void(const std::vector<AssetDataItem>&)> callback);
  // The caller's callback takes the place of the usual parsing, so a test can look at the raw
  // texts. Its answer still counts as the verdict on each asset.
  static engine::Routine Async_Test_DownloadAssets(engine::Component& host, std::vector<AssetDataItem> assets,
                                                   AssetCallback callback);
  static engine::Routine Async_Test_GetDownloadAndProcessDataAsset(engine::Component& host,
                                                                   AssetDataItem asset);
  // The handler gets the downloaded text alone, without the asset's type, so a caller who needs
  // the type has to capture it.
  static engine::Routine Async_Test_GetDownloadOneDataAsset(engine::Component& host, AssetDataItem asset,
                                                            RequestEntry::Handler callback);

 private:
  static engine::Wait ListArrived();
  static engine::Routine task_ProcessAssets(engine::Component& host, std::vector<AssetDataItem> assets,
                                            AssetCallback callback, bool shouldExcludeCache);
  static bool ReadFromCache(const AssetDataItem& asset, const AssetCallback& callback);
  // The request comes back before its answer does. Whatever the answer needs later has to be
  // copied from these references, which may end with the caller's variables.
  static Request Download(const AssetDataItem& asset, const AssetCallback& callback);
  static void HandleDataAsset(const AssetCallback& callback, const std::string& content,
                              const AssetDataItem& asset);
  // Has the same shape as AssetCallback and can be passed as one. Keep the two signatures alike.
  static bool ParseData(const std::string& assetType, const std::string& content);
  static void Parse_Localization(const std::string& content, const std::string& url);

  // Being optional, it can tell a list that has not arrived from one that arrived empty.
  std::optional<std::vector<AssetDataItem>> assetsList_;
  // Reported only together with localizationReady_, so setting this alone does not make
  // AssetsReady true.
  bool assetsReady_ = false;
  bool localizationReady_ = false;
};

}  // namespace game
