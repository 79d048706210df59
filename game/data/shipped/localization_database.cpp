/*
 * Keeps the texts of one language in a map from key to text. Choosing a language lists its CSV
 * files and loads them all; server texts are then laid over them and last until the next load,
 * which clears the map.
 */
#include "game/data/shipped/localization_database.h"

#include "engine/core/csv_table.h"
#include "engine/core/read_json.h"
#include "engine/core/resources.h"

namespace game {

namespace {

// Tables write a line break as the two characters \n.
std::string WithLineBreaks(std::string text) {
  // Stepping past the inserted break continues the search with the text behind it.
  for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at) text.replace(at, 2, "\n");
  return text;
}

}  // namespace

const LocalizationDatabase::FontOverride* LocalizationDatabase::FindFontOverride(SystemLanguage language) {
  // Read once, on first use. The pointers returned lead into this static list and so stay valid.
  static const auto overrides =
      ReadJson<std::vector<FontOverride>>("Data/Localization/LocalizationDatabase.json");
  auto found = std::ranges::find(overrides, Language::Serialize(language), &FontOverride::language);
  return found == overrides.end() ? nullptr : &*found;
}

void LocalizationDatabase::SetLanguange(SystemLanguage language) {
  std::string folder = std::string(FOLDER) + Language::Serialize(language);
  std::vector<std::string> files = engine::Resources::List(folder, ".csv");
  // Leaves before anything changes, so the former language and its texts remain in use.
  if (files.empty() || !Language::IsSupported(language)) return;
  current_ = LocalizationSetting{language, std::move(files)};
  Load();
}

void LocalizationDatabase::Load(std::string_view csv) {
  texts_.clear();
  // With neither a text nor a language this adds an empty table, and the map stays empty.
  if (!csv.empty() || !current_) return Add(csv);
  for (const std::string& file : current_->csvFiles) Add(Resources::ReadText(file).value_or(""));
}

void LocalizationDatabase::Add(std::string_view csv) {
  CsvTable table(csv);
  // A key that occurs again, even in a later file, replaces the earlier text.
  for (const CsvRow& row : table.rows()) texts_[table.Cell(row, 0)] = WithLineBreaks(table.Cell(row, 1));
}

void LocalizationDatabase::PatchLocalizations(const std::vector<LocalizationEntry>& entries) {
  for (const LocalizationEntry& entry : entries)
    if (!entry.id.empty() && !entry.text.empty()) texts_[entry.id] = WithLineBreaks(entry.text);
}

std::string LocalizationDatabase::FindLocalizedString(std::string_view key, bool canBeNull) const {
  if (key.empty()) return "<NULL>";
  auto found = texts_.find(std::string(key));
  if (found != texts_.end()) return found->second;
  return canBeNull ? std::string(key) : "<NF:" + std::string(key) + ">";
}

}  // namespace game
