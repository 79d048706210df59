#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "server/published/assets.h"
#include "server/published/stored_files.h"

namespace server {

// What is the same for every player and comes from files. content/server/README.md says what stands where.
struct Published {
  // Throws when a file can't be read.
  Published(const std::filesystem::path& tables, const std::filesystem::path& folder);

  Assets assets;
  StoredFiles files;
  std::vector<std::string> features;  // game flags that every account is given once
  std::filesystem::path variablesFile;
};

std::vector<Route> PublishedRoutes();

}  // namespace server
