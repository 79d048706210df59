/*
 * Turns ids into picture paths and colours. The constructor reads a table once and checks each
 * picture then, so that later lookups only search memory. ProfileDatabase answers from its own
 * lists instead and has separate answers for an empty id and an unknown one.
 */
#include "game/data/image_database.h"

#include "engine/core/csv_table.h"
#include "engine/core/resources.h"
#include "game/data/find.h"

namespace game {

ImageDatabase::ImageDatabase(std::string_view table, std::string_view picturesFolder) {
  std::optional<std::string> text =
      engine::Resources::ReadText("Data/ImageData/" + std::string(table) + ".csv");
  engine::CsvTable csv(text.value_or(""));
  for (const engine::CsvRow& row : csv.rows()) {
    ImageEntry entry{csv.Cell(row, 0), {}};
    for (size_t column = 1; column < row.size(); ++column) {
      std::string path = std::string(picturesFolder) + "/" + csv.Cell(row, column);
      // A picture that isn't found still takes its place as "", which keeps the later columns at
      // their index. The path is kept without ".png".
      entry.sprites.push_back(engine::Resources::Find(path + ".png") ? path : "");
    }
    images_.push_back(std::move(entry));
  }
}

std::string ImageDatabase::FindSprite(std::string_view id) const { return FindColumn(id, 0); }

std::string ImageDatabase::FindColumn(std::string_view id, size_t column) const {
  const ImageEntry* entry = FindById(images_, id);
  // A row may be shorter than the column asked for.
  return entry && column < entry->sprites.size() ? entry->sprites[column] : "";
}

std::string ProfileDatabase::FindSprite(std::string_view id) const {
  if (id.empty() || sprites.empty()) return "";
  const SpriteData* entry = FindById(sprites, id);
  return entry ? entry->sprite : fallbackSprite;
}

engine::Color ProfileDatabase::FindColor(std::string_view colorId) const {
  if (colorId.empty()) return {1, 0, 1, 1};
  // An id in both lists gets its foreground colour.
  for (const std::vector<NamedColor>* colors : {&foregroundColors, &backgroundColors})
    if (const NamedColor* entry = FindById(*colors, colorId)) return entry->color;
  return {0, 0, 0, 0};
}

}  // namespace game
