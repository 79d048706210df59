#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/atlas.h"

namespace engine {

struct FontFace;  // one opened font file

// A named font of the theme: its own file first, then those that help out with characters it lacks.
struct Font {
  std::string name;
  // Opened when a character asks for them.
  mutable std::vector<FontFace*> faces;
  mutable size_t filesOpened = 0;
  float capHeight = 0.7f;  // of the first face, as part of the font size
};

// Sizes are parts of the font size, so that one shaping serves all sizes.
struct ShapedGlyph {
  uint32_t glyph = 0;
  uint32_t cluster = 0;  // index of the first character it stands for
  float advance = 0;
  Vec2 offset;
};

struct GlyphPicture {
  AtlasPicture picture;
  int left = 0, top = 0;  // of the picture, in pixels from the pen; y up
};

// How much of each pixel a glyph covers, rows from the top.
struct GlyphCoverage {
  int width = 0, height = 0;
  int left = 0, top = 0;  // as of a GlyphPicture
  std::vector<uint8_t> pixels;
};

class Fonts {
 public:
  // `files` are names like "RobotoCondensed-Bold.ttf", looked up in content/fonts and in the system's font
  // folders.
  static const Font& Load(std::string_view name, std::span<const std::string> files);
  static const Font& Get(std::string_view name);  // the first one when the name is unknown
  // "ja", "ko", "zh-hans", "zh-hant": which shapes shared Han characters take.
  static void SetLanguage(std::string_view language);
  // Grows when the language, and with it the look of texts, changes.
  static uint32_t Version();

  // The first face of the font that has the character.
  static FontFace* FaceFor(const Font& font, char32_t character);
  static bool HasCharacter(const Font& font, char32_t character);  // in its own file, without helpers
  static void Shape(FontFace& face, std::span<const char32_t> characters, std::vector<ShapedGlyph>& glyphs);
  // `slant` leans upright fonts, `outline` is the width of a border in pixels, `phase` quarters of a pixel to
  // the right.
  static const GlyphPicture& Picture(FontFace& face, uint32_t glyph, float pixelSize, bool bold, float slant,
                                     float outline, int phase);
  // The same outside the atlas, drawn anew each time.
  static GlyphCoverage Draw(FontFace& face, uint32_t glyph, float pixelSize, bool bold, float slant,
                            float outline, int phase);
  // True for a face whose own letters lean already.
  static bool IsItalic(const FontFace& face);
};

}  // namespace engine
