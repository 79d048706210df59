#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "game/backend/service_base.h"
#include "game/data/asset_data_item.h"

namespace game {

// Brings the configuration tables and text patches of the server into the game: downloads what has changed,
// checks it, and keeps it ciphered on the device for the next start. The tables themselves are read through
// DataContext.
class DataAssetService : public Service<DataAssetService> {
 public:
  explicit DataAssetService(NetworkClient& client) : Service(client) {}

  static bool AssetsReady() {
    return Instance() && Instance()->assetsReady_ && Instance()->localizationReady_;
  }
  static bool LocalizationsReady() { return Instance() && Instance()->localizationReady_; }
  static void Reset();  // the tables stay; only the marks go

  static engine::Routine Async_GetDownloadAssetList(engine::Component& host);
  // These wait for the list.
  static engine::Routine Async_GetDownloadAndProcessDataAssets(engine::Component& host,
                                                               std::vector<std::string> excludedNames);
  static engine::Routine Async_GetDownloadAndProcessDataAsset(engine::Component& host, std::string assetName,
                                                              bool shouldExcludeCache);
  static engine::Routine Async_DownloadAndProcessLocalization(engine::Component& host);

 private:
  static engine::Wait ListArrived();
  static engine::Routine task_ProcessAssets(engine::Component& host, std::vector<AssetDataItem> assets,
                                            bool shouldExcludeCache);
  static Request Download(const AssetDataItem& asset);
  static bool ReadFromCache(const AssetDataItem& asset);
  static void TakeDownload(const AssetDataItem& asset, const std::string& content);

  std::optional<std::vector<AssetDataItem>> assetsList_;
  bool assetsReady_ = false;
  bool localizationReady_ = false;
};

}  // namespace game
