/*
 * Loads the tables bundled as resources into one shared DataManager and answers the lookups that
 * records make in them. The constructor fills the JSON and CSV tables in one pass, and afterwards
 * the manager is const. Records keep ids and text keys; their methods resolve these at each call,
 * so a text follows the DataContext that is current at that moment.
 */
#include "game/data/data_manager.h"

#include "engine/core/csv_table.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "game/data/data_context.h"

namespace game {

namespace {

std::string Localized(const std::string& key, const char* none) {
  return key.empty() ? none : DataContext::Current().FindText(key);
}

// A missing file is passed over in silence and leaves the record as it was; only text that cannot
// be parsed is logged.
template <class Record>
void Read(const std::string& path, Record& record) {
  std::optional<std::string> text = engine::Resources::ReadText(path + ".json");
  std::string error;
  if (text && !engine::FromJson(*text, record, &error))
    engine::Log::Error("DataManager", path + ".json: " + error);
}

std::vector<UpgradePartDefinition> ReadUpgradeParts() {
  // A missing file becomes empty text, so the upgrade parts are then simply empty.
  engine::CsvTable csv(
      engine::Resources::ReadText("Data/Definitions/UpgradePartDefinitionDatabase.csv").value_or(""));
  std::vector<UpgradePartDefinition> parts;
  // Cells go by position: the first four columns must match the order of UpgradePartDefinition's
  // members.
  for (const engine::CsvRow& row : csv.rows())
    parts.push_back({csv.Cell(row, 0), csv.Cell(row, 1), csv.Cell(row, 2), csv.Cell(row, 3)});
  return parts;
}

}  // namespace

DataManager::DataManager() {
  Read("Data/Definitions/PlayerProfileDatabase", playerProfile_);
  Read("Data/Definitions/TeamProfileDatabase", teamProfile_);
  Read("Data/Definitions/VictoryAnimationVisualDatabase", victoryAnimations_.definitions);
  Read("Data/Definitions/TrailEffectVisualDatabase", trailEffects_.definitions);
  Read("Data/Definitions/StoryBadgeVisualDefinitionDatabase", storyBadges_.definitions);
  Read("Data/ImageData/UpradeIconDatabase", upgradeIcons_.definitions);
  upgradeParts_.definitions = ReadUpgradeParts();
}

const DataManager& DataManager::Get() {
  // Built on the first call, and once even if threads race for it. The constructor must not use
  // the public accessors, which would enter this initialisation again.
  static const DataManager manager;
  return manager;
}

// An empty key shows as the word "null" instead of being looked up.
std::string StoryBadgeVisualDefinition::Title() const { return Localized(title, "null"); }
std::string StoryBadgeVisualDefinition::Description() const { return Localized(description, "null"); }

const StoryBadgeVisualDefinition* StoryBadgeData::VisualDefinition() const {
  return DataManager::StoryBadgeVisualDefinitionDatabase().Find(storyBadgeVisual);
}

std::string UpgradePartDefinition::HeaderText() const {
  return DataContext::Current().FindText(headerTextId);
}
std::string UpgradePartDefinition::DescriptionText() const {
  return DataContext::Current().FindText(descriptionTextId);
}

std::string UpgradePartDefinition::OutlineSprite() const {
  // An unknown imageId gives an empty sprite name.
  const UpgradeIconSet* icons = DataManager::UpgradeIconDatabase().Find(imageId);
  return icons ? icons->outline : "";
}

std::string UpgradePartDefinition::FillSprite() const {
  const UpgradeIconSet* icons = DataManager::UpgradeIconDatabase().Find(imageId);
  return icons ? icons->fill : "";
}

}  // namespace game
