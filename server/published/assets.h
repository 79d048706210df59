#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "game/data/asset_data_item.h"

namespace game {
struct Tables;
}

namespace server {

// The configuration tables as they are handed out, and as the server itself reads them; and the
// corrections to the game's texts, which travel in the same list.
class Assets {
 public:
  // Throws when a file can't be read.
  Assets(const std::filesystem::path& tables, const std::filesystem::path& texts);

  const std::shared_ptr<game::Tables>& tables() const { return tables_; }
  std::vector<game::AssetDataItem> List(const std::string& address) const;
  const std::string* Find(const std::string& path) const;  // "/storage/levels/<version>.json"

 private:
  struct Asset {
    std::string type, category, version, text;
    std::string Path() const { return "/storage/" + type + "/" + version + ".json"; }
  };
  void ReadTables(const std::filesystem::path& folder);
  void ReadTextPatches(const std::filesystem::path& folder);

  std::vector<Asset> assets_;
  std::shared_ptr<game::Tables> tables_;
};

}  // namespace server
