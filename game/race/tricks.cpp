/*
 * Reads the trick list from its content file on first use and finds tricks in it by id. `Find` and
 * `Default` point into that one constant list, so their pointers stay valid while the game runs.
 */
#include "game/race/tricks.h"

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/foundation/localization_helper.h"

namespace game {

std::string TrickDefinition::LocalizedName() const {
  return name.empty() ? "NULL" : LocalizationHelper::Find(name);
}

const std::vector<TrickDefinition>& TrickDatabase::All() {
  static const std::vector<TrickDefinition> all = [] {
    std::vector<TrickDefinition> read;
    std::string error;
    // A failure is only logged: callers then get whatever `read` holds, and must be ready for an
    // empty list.
    if (!engine::FromJson(engine::Resources::ReadText("race/tricks.json").value_or(""), read, &error))
      engine::Log::Error("TrickDatabase", "race/tricks.json: " + error);
    return read;
  }();
  return all;
}

const TrickDefinition* TrickDatabase::Find(std::string_view id) {
  for (const TrickDefinition& trick : All())
    if (trick.id == id) return &trick;
  return nullptr;
}

}  // namespace game
