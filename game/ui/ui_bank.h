#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/only.h"

namespace engine {
class Texture;
}

namespace game {

// Colours, sprites and textures that code and tables ask for by id.
class UIBank : public Only<UIBank> {
 public:
  struct MappedSprite {
    FIELDS(MappedSprite, id, sprite)
    std::string id, sprite;
  };
  struct MappedColor {
    FIELDS(MappedColor, id, color)
    std::string id;
    engine::Color color;
  };
  struct MappedTexture {
    FIELDS(MappedTexture, id, texture)
    std::string id, texture;  // an icon, or a file
  };
  FIELDS(UIBank, sprites, colors, textures)
  std::vector<MappedSprite> sprites;
  std::vector<MappedColor> colors;
  std::vector<MappedTexture> textures;

  static engine::Color FindColor(std::string_view id);                       // transparent black when missing
  static std::string FindSprite(std::string_view id);                        // "" when missing
  static std::shared_ptr<engine::Texture> FindTexture(std::string_view id);  // white when missing
};

}  // namespace game
