/*
 * Loads the tables and text corrections once, in the constructor, and keeps the exact text of each
 * file beside the parsed tables. The SHA-256 of a text is its version and part of its path, so a
 * changed file gets a new path. List tells the game these paths, and Find answers when it comes
 * back with one.
 */
#include "server/published/assets.h"

#include <stdexcept>

#include "engine/core/build_settings.h"
#include "engine/core/json.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "game/data/tables.h"

namespace server {

namespace {

struct TextPatch {
  FIELDS(TextPatch, id, text)
  std::string id, text;
};

}  // namespace

Assets::Assets(const std::filesystem::path& tables, const std::filesystem::path& texts)
    : tables_(std::make_shared<game::Tables>()) {
  ReadTables(tables);
  ReadTextPatches(texts);
}

void Assets::ReadTables(const std::filesystem::path& folder) {
  tables_->appVersion = engine::BuildSettings::Get("version");
  // Goes by the known types, not by the folder: a file with another name is never looked at.
  for (std::string_view type : game::Tables::AssetTypes()) {
    std::filesystem::path file = folder / (std::string(type) + ".json");
    std::optional<std::string> text = engine::ReadFile(file);
    if (!text) continue;  // the game lives with an empty table
    std::string error;
    if (!tables_->Parse(type, *text, &error)) throw std::runtime_error(file.string() + ": " + error);
    // Braces are evaluated from left to right, so the hash is taken before the text is moved away.
    assets_.push_back({std::string(type), "data", engine::Sha256Hex(*text), std::move(*text)});
  }
}

// The game finds its language at the end of the type: "de.json" becomes "localization_de".
void Assets::ReadTextPatches(const std::filesystem::path& folder) {
  // With the error code a missing folder is simply an empty one, and there are no corrections.
  std::error_code noFolder;
  for (const auto& entry : std::filesystem::directory_iterator(folder, noFolder)) {
    const std::filesystem::path& file = entry.path();
    if (file.extension() != ".json") continue;
    std::string text = engine::ReadFile(file).value_or(""), error;
    std::vector<TextPatch> patches;
    // Parsed only as a check; the text is handed out as it was read. An unreadable file counts as
    // "", which is no JSON, and so throws too.
    if (!engine::FromJson(text, patches, &error)) throw std::runtime_error(file.string() + ": " + error);
    assets_.push_back(
        {"localization_" + file.stem().string(), "localization", engine::Sha256Hex(text), std::move(text)});
  }
}

std::vector<game::AssetDataItem> Assets::List(const std::string& address) const {
  std::vector<game::AssetDataItem> list;
  for (const Asset& asset : assets_) {
    // The boot asks for the reputation track by this file name.
    bool reputation = asset.type == "reputation_track_rewards_1_1_0";
    // Only the file name changes to ".csv"; the path still ends in ".json".
    list.push_back({asset.type, address + asset.Path(), asset.type + (reputation ? ".csv" : ".json"),
                    asset.category, asset.version});
  }
  return list;
}

// The version has to match as well, so a path from before a change finds nothing. The pointer
// leads into assets_, which doesn't change after construction.
const std::string* Assets::Find(const std::string& path) const {
  for (const Asset& asset : assets_)
    if (asset.Path() == path) return &asset.text;
  return nullptr;
}

}  // namespace server
