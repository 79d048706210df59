#include "server/published/assets.h"

#include <stdexcept>

#include "engine/core/build_settings.h"
#include "engine/core/resources.h"
#include "engine/net/crypto.h"
#include "game/data/tables.h"

namespace server {

Assets::Assets(const std::filesystem::path& folder) : tables_(std::make_shared<game::Tables>()) {
  tables_->appVersion = engine::BuildSettings::Get("version");
  for (std::string_view type : game::Tables::AssetTypes()) {
    std::filesystem::path file = folder / (std::string(type) + ".json");
    std::optional<std::string> text = engine::ReadFile(file);
    if (!text) continue;  // the game lives with an empty table
    std::string error;
    if (!tables_->Parse(type, *text, &error)) throw std::runtime_error(file.string() + ": " + error);
    assets_.push_back({std::string(type), engine::Sha256Hex(*text), std::move(*text)});
  }
}

std::vector<game::AssetDataItem> Assets::List(const std::string& address) const {
  std::vector<game::AssetDataItem> list;
  for (const Asset& asset : assets_) {
    // The boot asks for the reputation track by this file name.
    bool reputation = asset.type == "reputation_track_rewards_1_1_0";
    list.push_back({asset.type, address + asset.Path(), asset.type + (reputation ? ".csv" : ".json"), "data",
                    asset.version});
  }
  return list;
}

const std::string* Assets::Find(const std::string& path) const {
  for (const Asset& asset : assets_)
    if (asset.Path() == path) return &asset.text;
  return nullptr;
}

}  // namespace server
