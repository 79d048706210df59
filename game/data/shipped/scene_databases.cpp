/*
 * Both lookups are static and reach the table through instance_, so callers need no object; each
 * tests it for null before it searches.
 */
#include "game/data/shipped/scene_databases.h"

#include "game/data/find.h"

namespace game {

COMPONENT(ShopTemplateDatabase);
COMPONENT(SeasonMissionIconDatabase);

std::string ShopTemplateDatabase::FindTemplate(std::string_view prefabId) {
  const TemplateMap* entry = instance_ ? FindById(instance_->templates, prefabId) : nullptr;
  return entry ? entry->shopItem : "";
}

std::string SeasonMissionIconDatabase::FindIcon(std::string_view iconId) {
  const Icon* icon = instance_ ? FindById(instance_->icons, iconId) : nullptr;
  return icon ? icon->sprite : "";
}

}  // namespace game
