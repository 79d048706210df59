/*
 * Brings the game's tables and the texts of the chosen language from the server to their parsers.
 * Async_GetDownloadAssetList has to run first or alongside, as the normal loading routines wait
 * for its list. Tables pass through task_ProcessAssets, which reads stored copies from URLCache
 * and downloads the rest; localization takes a path of its own and isn't put in that cache here.
 * The end of each path is marked by assetsReady_ and localizationReady_, which Reset takes back.
 */
#include "game/backend/data_asset_service.h"

#include <algorithm>
#include <functional>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "game/backend/database_util.h"
#include "game/backend/web/url_cache.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/build_info.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

SERVICE(8, DataAssetService);

namespace {

constexpr std::string_view kLocalization = "localization";
// Reading stored tables takes turns with frames, so that the loading screen keeps moving.
constexpr double kShareOfFrame = 0.008;  // seconds

// The version is part of the key, so a new one misses the old copy: "a" at version 7 is stored as
// "a.7", and version 8 looks for "a.8".
std::string CacheKey(const AssetDataItem& asset) { return asset.jsonUrl + "." + asset.version; }

// What the server makes on request has no fixed hash.
std::string GetValidationHash(const AssetDataItem& asset) {
  return asset.jsonUrl.find("jsonify") != std::string::npos ? "" : asset.version;
}

// Files that are merely stored need no token.
bool NeedsToken(const AssetDataItem& asset) { return asset.jsonUrl.find("storage") == std::string::npos; }

}  // namespace

// Keeps the list itself, so ListArrived still lets callers through until
// Async_GetDownloadAssetList drops it.
void DataAssetService::Reset() {
  if (!Instance()) return;
  Instance()->assetsReady_ = false;
  Instance()->localizationReady_ = false;
}

Wait DataAssetService::ListArrived() {
  return Until([] { return Instance() && Instance()->assetsList_.has_value(); });
}

Routine DataAssetService::Async_GetDownloadAssetList(RunsOn) {
  // Dropped before the request, so that whoever waits from now on gets the new list and not the
  // last one.
  Instance()->assetsList_.reset();
  std::string url = Url("/download/assets", {{"clientVersion", BuildInfo::Version()}});
  // Sent without authentication, so the list can be fetched before the session is open.
  Request request = Network().SendGetUrlWithoutAuthentication(url, "", {});
  co_await Succeeded(request);
  Instance()->assetsList_ = AnswerOf<std::vector<AssetDataItem>>(request, NetworkErrorCodes::DataAssetList);
}

Routine DataAssetService::Async_GetDownloadAndProcessDataAssets(Component& host,
                                                                std::vector<std::string> excludedNames) {
  co_await ListArrived();
  // A copy, because entries are erased from it and the service's list must stay whole for the
  // other routines.
  std::vector<AssetDataItem> assets = *Instance()->assetsList_;
  std::erase_if(assets, [&](const AssetDataItem& asset) {
    return std::ranges::find(excludedNames, asset.name) != excludedNames.end();
  });
  Routine processing = task_ProcessAssets(host, assets, &ParseData, false);
  co_await processing;
}

// Takes the same way as the full load, so it too sets assetsReady_ at its end, even if no asset
// has this name. With shouldExcludeCache the table is downloaded even when a copy is stored.
Routine DataAssetService::Async_GetDownloadAndProcessDataAsset(Component& host, std::string assetName,
                                                               bool shouldExcludeCache) {
  co_await ListArrived();
  std::vector<AssetDataItem> assets = *Instance()->assetsList_;
  std::erase_if(assets, [&](const AssetDataItem& asset) { return asset.name != assetName; });
  Routine processing = task_ProcessAssets(host, assets, &ParseData, shouldExcludeCache);
  co_await processing;
}

Routine DataAssetService::task_ProcessAssets(RunsOn, std::vector<AssetDataItem> assets,
                                             AssetCallback callback, bool shouldExcludeCache) {
  // These entries belong to Async_DownloadAndProcessLocalization, and ParseData is not meant for
  // them.
  std::erase_if(assets, [](const AssetDataItem& asset) { return asset.category == kLocalization; });
  std::vector<Request> requests;
  auto isStored = [&](const AssetDataItem& asset) {
    return !shouldExcludeCache && URLCache::Contains(CacheKey(asset));
  };
  // Puts the missing tables in front and returns the first stored one: with A and C stored and B
  // missing, the order becomes B, A, C and stored points at A. The downloads can then start before
  // the slower work of reading begins.
  auto stored = std::stable_partition(assets.begin(), assets.end(), std::not_fn(isStored));
  for (auto asset = assets.begin(); asset != stored; ++asset) requests.push_back(Download(*asset, callback));

  double frameBegin = Engine::Get().RealTime();
  for (auto asset = stored; asset != assets.end(); ++asset) {
    if (!ReadFromCache(*asset, callback)) requests.push_back(Download(*asset, callback));
    // The time is checked between tables, so one long table can overrun the share. With tables of
    // 3 ms each, three are read, 9 ms in all, before the next frame is awaited.
    if (Engine::Get().RealTime() - frameBegin < kShareOfFrame) continue;
    co_await NextFrame();
    frameBegin = Engine::Get().RealTime();
  }

  // A table that can't be read has been reported, and counts as handled.
  for (const Request& request : requests) co_await Completed(request);
  Instance()->assetsReady_ = true;
}

// False means that the table still has to be downloaded, which the caller then starts. The damaged
// entry must be removed here, because HandleDataAsset doesn't replace one that exists under the
// same key.
bool DataAssetService::ReadFromCache(const AssetDataItem& asset, const AssetCallback& callback) {
  std::optional<std::string> stored = URLCache::Fetch(CacheKey(asset));
  std::optional<std::string> content = stored ? DatabaseUtil::Decrypt(*stored) : std::nullopt;
  if (content && !content->empty() && callback(asset.type, *content)) return true;
  Log::Warning("DataAssets", "the stored table " + asset.type + " is damaged, downloading it again");
  URLCache::Remove(CacheKey(asset));
  return false;
}

Request DataAssetService::Download(const AssetDataItem& asset, const AssetCallback& callback) {
  // Asset and callback are captured by value, since the answer arrives after this call has
  // returned.
  auto take = [asset, callback](const std::string& content) { HandleDataAsset(callback, content, asset); };
  return Network().SendGetUrl(asset.jsonUrl, GetValidationHash(asset), NeedsToken(asset), take);
}

// A table is stored only after the callback has accepted it, so an unreadable download doesn't end
// up in the cache. Exceptions of the callback are caught and reported under a code of their own.
void DataAssetService::HandleDataAsset(const AssetCallback& callback, const std::string& content,
                                       const AssetDataItem& asset) {
  try {
    if (content.empty() || !callback(asset.type, content))
      return HandleNetworkException(NetworkErrorCodes::DataAssetParsing, asset.type + " can't be read",
                                    asset.jsonUrl);
  } catch (const std::exception& exception) {
    return HandleNetworkException(NetworkErrorCodes::DataAssetHandling, exception.what(), asset.jsonUrl);
  }
  // A forced download can find its version already stored, and that entry is kept.
  if (URLCache::Contains(CacheKey(asset))) return;
  // If enciphering fails nothing is stored, and the next start downloads the table again.
  if (std::optional<std::string> ciphered = DatabaseUtil::Encrypt(content))
    URLCache::Add(CacheKey(asset), *std::move(ciphered));
}

// Fills the tables of the current DataContext. It only logs a failure, because its callers differ
// in what follows: a damaged copy is downloaded again, a bad download is reported.
bool DataAssetService::ParseData(const std::string& assetType, const std::string& content) {
  std::string error;
  bool readable = DataContext::Current().tables->Parse(assetType, content, &error);
  if (!readable) Log::Warning("DataAssets", assetType + ": " + error);
  return readable;
}

// The entries are laid over the database already loaded. Without a database the answer is still
// checked, but then dropped.
void DataAssetService::Parse_Localization(const std::string& content, const std::string& url) {
  std::vector<LocalizationDatabase::LocalizationEntry> entries;
  if (ReadAnswer(content, entries, NetworkErrorCodes::LocalizationAsset, url) && LocalizationHelper::database)
    LocalizationHelper::database->PatchLocalizations(entries);
}

Routine DataAssetService::Async_DownloadAndProcessLocalization(RunsOn) {
  co_await ListArrived();
  std::string language = Language::Serialize(Settings::Language());
  const std::vector<AssetDataItem>& list = *Instance()->assetsList_;
  auto patch = std::ranges::find_if(list, [&](const AssetDataItem& asset) {
    // The test for an empty language is needed because every string ends with an empty one, so the
    // first patch would match.
    return asset.category == kLocalization && !language.empty() && asset.type.ends_with(language);
  });
  if (patch != list.end()) {
    // Copied before the wait, since a new request for the list would empty it and leave patch
    // dangling.
    std::string url = patch->jsonUrl;
    Request request = Network().SendGetUrlWithoutAuthentication(url, GetValidationHash(*patch), {});
    co_await Succeeded(request);
    Parse_Localization(request->answer, url);
  }
  // Also reached when the list has no patch for the language; the texts loaded before then stay as
  // they are.
  Instance()->localizationReady_ = true;
}

// Adds the error report that ParseData leaves to its callers.
bool DataAssetService::Test_ParseData(const std::string& assetType, const std::string& content) {
  bool readable = ParseData(assetType, content);
  if (!readable) HandleNetworkException(NetworkErrorCodes::DataAssetParsing, assetType + " can't be read");
  return readable;
}

// Fetches the list afresh, so the service's own list is replaced as well.
Routine DataAssetService::Async_Test_GetAssetDataList(
    Component& host, std::function<void(const std::vector<AssetDataItem>&)> callback) {
  Routine list = Async_GetDownloadAssetList(host);
  co_await list;
  callback(*Instance()->assetsList_);
}

// Skips the stored copies, but otherwise runs the normal path: localization entries are dropped
// and assetsReady_ is set at the end.
Routine DataAssetService::Async_Test_DownloadAssets(Component& host, std::vector<AssetDataItem> assets,
                                                    AssetCallback callback) {
  return task_ProcessAssets(host, std::move(assets), std::move(callback), true);
}

Routine DataAssetService::Async_Test_GetDownloadAndProcessDataAsset(Component& host, AssetDataItem asset) {
  return Async_Test_DownloadAssets(host, {std::move(asset)}, &ParseData);
}

// Goes round task_ProcessAssets: the callback gets the answer directly, and nothing is parsed,
// stored or marked ready here.
Routine DataAssetService::Async_Test_GetDownloadOneDataAsset(RunsOn, AssetDataItem asset,
                                                             RequestEntry::Handler callback) {
  Request request =
      Network().SendGetUrlWithoutAuthentication(asset.jsonUrl, GetValidationHash(asset), callback);
  co_await Succeeded(request);
}

}  // namespace game
