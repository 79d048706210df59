#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace game {

// Which picture belongs to a bike, a level, a perk: a table content/Data/ImageData/NAME.csv of id, file and
// name inside the file. Pictures are named the way the interface shows them, and loaded when they are seen.
class ImageDatabase {
 public:
  ImageDatabase(std::string_view table, std::string_view picturesFolder);

  std::string FindSprite(std::string_view id) const;  // "" when there is none

 protected:
  struct ImageEntry {
    std::string id;
    std::vector<std::string> sprites;  // one a column
  };
  std::string FindColumn(std::string_view id, size_t column) const;

 private:
  std::vector<ImageEntry> images_;
};

// Each bike has three pictures: its portrait, one as a reward, and one for special occasions.
class BikeImageDatabase : public ImageDatabase {
 public:
  using ImageDatabase::ImageDatabase;
  std::string FindRewardSprite(std::string_view id) const { return FindColumn(id, 1); }
  std::string FindSpecialSprite(std::string_view id) const { return FindColumn(id, 2); }
};

// What players and teams make their icons of.
struct ProfileDatabase {
  struct SpriteData {
    FIELDS(SpriteData, id, sprite)
    std::string id, sprite;
  };
  struct NamedColor {
    FIELDS(NamedColor, id, color)
    std::string id;
    engine::Color color;
  };
  FIELDS(ProfileDatabase, sprites, fallbackSprite, foregroundColors, backgroundColors)
  std::vector<SpriteData> sprites;
  std::string fallbackSprite;
  std::vector<NamedColor> foregroundColors, backgroundColors;

  std::string FindSprite(std::string_view id) const;
  engine::Color FindColor(std::string_view colorId) const;  // magenta without an id, clear when unknown
};

}  // namespace game
