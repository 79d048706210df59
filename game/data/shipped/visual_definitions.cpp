/*
 * Finishes what the visual tables hold: text keys are localized, and ids are followed into the
 * databases that DataManager names. The lookups keep no result, so each call searches again.
 * ParseData stands apart: it changes nothing and only writes to the log.
 */
#include "game/data/shipped/visual_definitions.h"

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "game/data/data_context.h"
#include "game/data/look_up.h"
#include "game/data/shipped/data_manager.h"
#include "game/data/text.h"

namespace game {

namespace {

// A row of the table that ParseData logs. It gives the first three fields by position, so their
// order matters, and leaves the other two at their defaults.
struct ServerTrailEffect {
  FIELDS(ServerTrailEffect, index, id, title, minimumVersion, alwaysUnlocked)
  int index = 0;
  std::string id, title;
  std::string minimumVersion = "7.5";
  bool alwaysUnlocked = false;
};

}  // namespace

void TrailEffectVisualDatabase::ParseData() const {
  std::vector<ServerTrailEffect> table;
  std::vector<std::string> ids, code;
  for (const TrailEffectDefinition& effect : definitions) {
    int index = static_cast<int>(table.size());
    // Only the part before the first underscore counts: "FIRE_01" gives "TRAIL_EFFECT_FIRE_TITLE",
    // and so does "FIRE_02".
    std::string title = "TRAIL_EFFECT_" + Split(effect.id, '_').front() + "_TITLE";
    table.push_back({index, effect.id, title});
    ids.push_back('"' + effect.id + '"');
    code.push_back("{" + std::to_string(index) + ", " + ids.back() + ", \"" + title + "\"},");
  }
  for (const std::string& text :
       {"{\"trailEffects\":" + engine::ToJson(table) + "}", Join(ids, ", "), Join(code, "\n")})
    engine::Log::Info("TrailEffectVisualDatabase", text);
}

std::string TrickDefinition::LocalizedName() const { return LocalizeOr(name, "NULL"); }

std::string StoryBadgeVisualDefinition::Title() const { return LocalizeOr(title, "null"); }
std::string StoryBadgeVisualDefinition::Description() const { return LocalizeOr(description, "null"); }

const StoryBadgeVisualDefinition* StoryBadgeData::VisualDefinition() const {
  // The key is storyBadgeVisual, not storyBadgeId; the result is null when no definition has it.
  return DataManager::StoryBadgeVisualDefinitionDatabase().Find(storyBadgeVisual);
}

UpgradePartDefinition UpgradePartDefinition::Parse(const engine::CsvRow& row,
                                                   const engine::CsvTable& defaults) {
  // The inner braces fill the DataEntry base. The other values go by position, so they must follow
  // the order in which the fields are declared; a swapped pair would still compile.
  return {{ReadKey(COLUMN_ID, row, defaults)},
          ReadKey(COLUMN_IMAGE_ID, row, defaults),
          ReadKey(COLUMN_TEXT_HEADER, row, defaults),
          ReadKey(COLUMN_TEXT_DESCRIPTION, row, defaults)};
}

std::string UpgradePartDefinition::HeaderText() const { return Localize(headerTextId); }

std::string UpgradePartDefinition::DescriptionText() const { return Localize(descriptionTextId); }

std::string UpgradePartDefinition::OutlineSprite() const {
  // imageId names no picture but a set in another database, which holds outline and fill together.
  const auto* icons = DataManager::UpgradeIconDatabase().Find(imageId);
  return icons ? icons->outline : "";
}

std::string UpgradePartDefinition::FillSprite() const {
  const auto* icons = DataManager::UpgradeIconDatabase().Find(imageId);
  return icons ? icons->fill : "";
}

std::string LootboxVisualDefinition::LocalizedTitle() const { return LocalizeOr(title, "null"); }

std::string PurchasesImageDatabase::FindSprite(std::string_view id) const {
  const SpriteData* entry = FindById(sprites, id);
  return entry ? entry->sprite : "";
}

engine::Color PurchasesImageDatabase::FindColor(std::string_view id) const {
  const SpriteData* entry = FindById(sprites, id);
  // White is also the default of SpriteData::color, so the answer doesn't tell an unknown id from
  // an entry that keeps the default.
  return entry ? entry->color : engine::Color{1, 1, 1, 1};
}

}  // namespace game
