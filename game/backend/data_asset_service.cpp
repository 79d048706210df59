#include "game/backend/data_asset_service.h"

#include <algorithm>
#include <chrono>
#include <functional>

#include "engine/core/log.h"
#include "game/backend/database_util.h"
#include "game/backend/url_cache.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"
#include "game/foundation/build_info.h"
#include "game/foundation/localization_database.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/settings.h"

namespace game {

using namespace engine;

SERVICE(8, DataAssetService);

namespace {

constexpr std::string_view kLocalization = "localization";
// Reading stored tables takes turns with frames, so that the loading screen keeps moving.
constexpr std::chrono::milliseconds kShareOfFrame{8};

// Without the game server's own address: a local one has another port at each start.
std::string CacheKey(const AssetDataItem& asset) {
  const std::string& server = NetworkClient::SERVER_ADDRESS;
  return asset.jsonUrl.substr(asset.jsonUrl.starts_with(server) ? server.size() : 0) + "." + asset.version;
}

// What the server makes on request has no fixed hash.
std::string GetValidationHash(const AssetDataItem& asset) {
  return asset.jsonUrl.find("jsonify") != std::string::npos ? "" : asset.version;
}

// The session's token is for the game server alone, and not for the files it merely stores.
bool NeedsToken(const AssetDataItem& asset) {
  return asset.jsonUrl.starts_with(NetworkClient::SERVER_ADDRESS + "/") &&
         asset.jsonUrl.find("storage") == std::string::npos;
}

bool ParseData(const AssetDataItem& asset, const std::string& content, std::string& error) {
  if (content.empty()) error = "an empty answer";
  return !content.empty() && DataContext::Current().tables->Parse(asset.type, content, &error);
}

}  // namespace

void DataAssetService::Reset() {
  if (!Instance()) return;
  Instance()->assetsReady_ = false;
  Instance()->localizationReady_ = false;
}

Wait DataAssetService::ListArrived() {
  return Until([] { return Instance() && Instance()->assetsList_.has_value(); });
}

Routine DataAssetService::Async_GetDownloadAssetList(Component& host) {
  (void)host;
  Instance()->assetsList_.reset();
  std::string url = Url("/download/assets", {{"clientVersion", BuildInfo::Version()}});
  Request request = Network().SendGetUrlWithoutAuthentication(url, "", {});
  co_await Ended(request);
  std::vector<AssetDataItem> list;
  if (request->Succeeded() && ReadAnswer(request->answer, list, NetworkErrorCodes::DataAssetList, url))
    Instance()->assetsList_ = std::move(list);
}

Routine DataAssetService::Async_GetDownloadAndProcessDataAssets(Component& host,
                                                                std::vector<std::string> excludedNames) {
  co_await ListArrived();
  std::vector<AssetDataItem> assets = *Instance()->assetsList_;
  std::erase_if(assets, [&](const AssetDataItem& asset) {
    return std::ranges::find(excludedNames, asset.name) != excludedNames.end();
  });
  Routine processing = task_ProcessAssets(host, assets, false);
  co_await processing;
}

Routine DataAssetService::Async_GetDownloadAndProcessDataAsset(Component& host, std::string assetName,
                                                               bool shouldExcludeCache) {
  co_await ListArrived();
  std::vector<AssetDataItem> assets = *Instance()->assetsList_;
  std::erase_if(assets, [&](const AssetDataItem& asset) { return asset.name != assetName; });
  Routine processing = task_ProcessAssets(host, assets, shouldExcludeCache);
  co_await processing;
}

Routine DataAssetService::task_ProcessAssets(Component& host, std::vector<AssetDataItem> assets,
                                             bool shouldExcludeCache) {
  (void)host;
  std::erase_if(assets, [](const AssetDataItem& asset) { return asset.category == kLocalization; });
  std::vector<Request> requests;
  auto isStored = [&](const AssetDataItem& asset) {
    return !shouldExcludeCache && URLCache::Contains(CacheKey(asset));
  };
  auto stored = std::stable_partition(assets.begin(), assets.end(), std::not_fn(isStored));
  for (auto asset = assets.begin(); asset != stored; ++asset) requests.push_back(Download(*asset));

  auto frameBegin = std::chrono::steady_clock::now();
  for (auto asset = stored; asset != assets.end(); ++asset) {
    if (!ReadFromCache(*asset)) requests.push_back(Download(*asset));
    if (std::chrono::steady_clock::now() - frameBegin < kShareOfFrame) continue;
    co_await NextFrame();
    frameBegin = std::chrono::steady_clock::now();
  }

  for (const Request& request : requests) {
    co_await Ended(request);
    if (!request->Completed()) co_return;  // the error popup is up, and its reload begins anew
  }
  Instance()->assetsReady_ = true;
}

Request DataAssetService::Download(const AssetDataItem& asset) {
  auto take = [asset](const std::string& content) { TakeDownload(asset, content); };
  return Network().SendGetUrl(asset.jsonUrl, GetValidationHash(asset), NeedsToken(asset), take);
}

bool DataAssetService::ReadFromCache(const AssetDataItem& asset) {
  std::optional<std::string> stored = URLCache::Fetch(CacheKey(asset));
  std::optional<std::string> content = stored ? DatabaseUtil::Decrypt(*stored) : std::nullopt;
  std::string error = "it can't be deciphered";
  if (content && ParseData(asset, *content, error)) return true;
  Log::Warning("DataAssets",
               "the stored table " + asset.type + " is damaged, downloading it again: " + error);
  URLCache::Remove(CacheKey(asset));
  return false;
}

void DataAssetService::TakeDownload(const AssetDataItem& asset, const std::string& content) {
  std::string error;
  if (!ParseData(asset, content, error)) {
    HandleNetworkException(NetworkErrorCodes::DataAssetParsing, asset.type + ": " + error, asset.jsonUrl);
    return;
  }
  if (URLCache::Contains(CacheKey(asset))) return;
  if (std::optional<std::string> ciphered = DatabaseUtil::Encrypt(content))
    URLCache::Add(CacheKey(asset), *std::move(ciphered));
}

Routine DataAssetService::Async_DownloadAndProcessLocalization(Component& host) {
  (void)host;
  co_await ListArrived();
  std::string language = Language::Serialize(Settings::Language());
  const std::vector<AssetDataItem>& list = *Instance()->assetsList_;
  auto patch = std::ranges::find_if(list, [&](const AssetDataItem& asset) {
    return asset.category == kLocalization && !language.empty() && asset.type.ends_with(language);
  });
  if (patch != list.end()) {
    std::string url = patch->jsonUrl;
    Request request = Network().SendGetUrlWithoutAuthentication(url, GetValidationHash(*patch), {});
    co_await Ended(request);
    if (!request->Completed()) co_return;
    std::vector<LocalizationDatabase::LocalizationEntry> entries;
    bool readable = ReadAnswer(request->answer, entries, NetworkErrorCodes::LocalizationAsset, url);
    if (readable && LocalizationHelper::database) LocalizationHelper::database->PatchLocalizations(entries);
  }
  Instance()->localizationReady_ = true;
}

}  // namespace game
