#pragma once

#include <cstdio>
#include <string>

#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"

namespace game {

// The game's tables straight from their files, for programs that ride without a server.
inline bool ReadTables() {
  for (std::string_view type : Tables::AssetTypes()) {
    auto text = engine::Resources::ReadText("tables/" + std::string(type) + ".json");
    std::string error;
    if (!text || DataContext::Current().tables->Parse(type, *text, &error)) continue;
    std::fprintf(stderr, "tables/%s.json: %s\n", std::string(type).c_str(), error.c_str());
    return false;
  }
  return true;
}

}  // namespace game
