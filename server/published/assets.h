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

// The configuration tables as they are handed out, and as the server itself reads them.
class Assets {
 public:
  explicit Assets(const std::filesystem::path& folder);  // throws when a table can't be read

  const std::shared_ptr<game::Tables>& tables() const { return tables_; }
  std::vector<game::AssetDataItem> List(const std::string& address) const;
  const std::string* Find(const std::string& path) const;  // "/storage/levels/<version>.json"

 private:
  struct Asset {
    std::string type, version, text;
    std::string Path() const { return "/storage/" + type + "/" + version + ".json"; }
  };
  std::vector<Asset> assets_;
  std::shared_ptr<game::Tables> tables_;
};

}  // namespace server
