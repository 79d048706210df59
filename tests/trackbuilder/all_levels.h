#pragma once

#include <string>
#include <vector>

#include "engine/core/resources.h"

// The names of all recipes, for tests that run once for each.
inline std::vector<std::string> AllLevels() {
  engine::Resources::SetRoot(CONTENT_DIR);
  std::vector<std::string> names;
  for (const std::string& file : engine::Resources::List("levels", ".xml"))
    names.push_back(std::filesystem::path(file).stem());
  return names;
}
