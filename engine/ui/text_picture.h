#pragma once

#include <string_view>

#include "engine/render/pictures/picture.h"
#include "engine/ui/theme.h"

namespace engine {

// One line of words as a picture of its own, in any alphabet, for surfaces of the 3D world. The letters are
// white, for a material to tint; font, slant, outline and capitals are the style's.
struct TextPicture {
  Picture picture;      // empty when there is nothing to see
  float baseline = 0;   // where its capitals stand, in pixels from its top
  float capHeight = 0;  // pixels, as high as "H", or as the letters of alphabets without capitals

  static TextPicture Draw(std::string_view text, const TextStyle& style, float pixelSize);
};

}  // namespace engine
