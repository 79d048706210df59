/*
 * Hands out what the server publishes: tables, stored files and variables. Tables and features are
 * read once when Published is made, and a broken one throws there; the variables are read anew
 * each time. The handlers reach all of it through request.published.
 */
#include "server/published/published.h"

#include <boost/json.hpp>

#include "engine/core/resources.h"

namespace server {

namespace {

std::vector<std::string> ReadFeatures(const std::filesystem::path& file) {
  std::vector<std::string> flags;
  std::string error;
  // A missing file means no features, but one that can't be parsed stops the construction.
  if (!engine::FromJson(engine::ReadFile(file).value_or("[]"), flags, &error))
    throw std::runtime_error(file.string() + ": " + error);
  return flags;
}

Answer ListAssets(Request& request) { return Json(request.published->assets.List(request.address)); }

Answer StoredFile(Request& request) {
  // Only what follows kPath is passed on as the name.
  return request.published->files.Serve(request.path.substr(StoredFiles::kPath.size()), request.address);
}

Answer StoredAsset(Request& request) {
  // The whole path is compared, with its version, so an outdated one gets the 404.
  const std::string* text = request.published->assets.Find(request.path);
  if (!text) throw Refusal(404, "no such table");
  return {200, *text};
}

// The file is read for each request, so that changes count at once.
Answer Variables(Request& request) {
  const std::filesystem::path& file = request.published->variablesFile;
  std::string text = engine::ReadFile(file).value_or("{}");
  boost::json::error_code ignored;
  // With an error code parse doesn't throw but returns null, so this one check catches broken JSON
  // as well as a list or a number. A missing file passes as "{}".
  if (!boost::json::parse(text, ignored).is_object())
    throw std::runtime_error(file.string() + " holds no JSON object");
  return {200, std::move(text)};
}

}  // namespace

Published::Published(const std::filesystem::path& tables, const std::filesystem::path& folder)
    : assets(tables, folder / "texts"),
      files(folder / "storage"),
      features(ReadFeatures(folder / "features.json")),
      variablesFile(folder / "variables.json") {}

// None of it is a secret, and picture loaders send no headers.
std::vector<Route> PublishedRoutes() {
  using enum Route::Caller;
  // A path under /storage/files/ fits both storage patterns; the narrower one stands first.
  return {{"GET", "/download/assets", ListAssets, Game},
          {"GET", "/storage/files/*", StoredFile, Anybody},
          {"GET", "/storage/*", StoredAsset, Anybody},
          {"GET", "/variables", Variables, Anybody}};
}

}  // namespace server
