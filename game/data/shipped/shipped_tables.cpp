/*
 * Hands one JSON file per asset type to the current context's tables, and carries on after a
 * failure so that one run logs each table that doesn't fit.
 */
#include "game/data/shipped/shipped_tables.h"

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"
#include "game/data/tables.h"

namespace game {

bool ReadShippedTables() {
  bool fit = true;
  for (std::string_view type : Tables::AssetTypes()) {
    const std::string file = "tables/" + std::string(type) + ".json";
    const std::optional<std::string> text = engine::Resources::ReadText(file);
    std::string error;
    // When ReadText gives nothing, the type is skipped without a log line and the result stays
    // true.
    if (!text || DataContext::Current().tables->Parse(type, *text, &error)) continue;
    engine::Log::Error("Tables", file + ": " + error);
    fit = false;
  }
  return fit;
}

}  // namespace game
