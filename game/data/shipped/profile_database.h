#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace game {

// What players and teams make their icons of: a symbol and colours.
struct ProfileDatabase {
  struct SpriteData {
    FIELDS(SpriteData, id, sprite)
    std::string id, sprite;
  };
  struct ColorData {
    FIELDS(ColorData, id, color)
    std::string id;
    engine::Color color;
  };
  FIELDS(ProfileDatabase, sprites, fallbackSprite, foregroundColors, backgroundColors)
  std::vector<SpriteData> sprites;
  std::string fallbackSprite;
  std::vector<ColorData> foregroundColors, backgroundColors;

  std::string FindSprite(std::string_view id) const;        // the fallback for an unknown id
  engine::Color FindColor(std::string_view colorId) const;  // magenta without an id, clear when unknown
  static bool FindColorFromList(std::string_view colorId, const std::vector<ColorData>& colorsList,
                                engine::Color& outColor);
};

}  // namespace game
