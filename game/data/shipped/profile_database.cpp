/*
 * Looks up an icon's symbol and colours by id, where an empty id and an unknown one get different
 * answers.
 */
#include "game/data/shipped/profile_database.h"

#include "game/data/find.h"

namespace game {

std::string ProfileDatabase::FindSprite(std::string_view id) const {
  if (id.empty() || sprites.empty()) return "";
  const SpriteData* entry = FindById(sprites, id);
  return entry ? entry->sprite : fallbackSprite;
}

engine::Color ProfileDatabase::FindColor(std::string_view colorId) const {
  engine::Color color{1, 0, 1, 1};
  // Each search writes color even when it fails, so magenta survives only for an empty id; one
  // that both lists lack ends as clear.
  if (!colorId.empty() && !FindColorFromList(colorId, foregroundColors, color))
    FindColorFromList(colorId, backgroundColors, color);
  return color;
}

bool ProfileDatabase::FindColorFromList(std::string_view colorId, const std::vector<ColorData>& colorsList,
                                        engine::Color& outColor) {
  const ColorData* entry = FindById(colorsList, colorId);
  outColor = entry ? entry->color : engine::Color{0, 0, 0, 0};
  return entry != nullptr;
}

}  // namespace game
