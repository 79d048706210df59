#include "engine/ui/text_picture.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/text/unicode.h"
#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"

namespace engine {
namespace {

constexpr int kBorder = 2;  // empty pixels, so that edges stay smooth from afar

// Shares of the font's size: Chinese, Japanese and Korean letters fill a square that begins below the
// baseline.
constexpr float kSquareHeight = 0.88f, kSquareFoot = 0.07f;

bool HasSquareLetters(std::string_view text) {
  while (!text.empty())
    if (NextCharacter(text) >= 0x2E80) return true;
  return false;
}

// The glyphs of a line, each with `left` counted from the line's beginning.
std::vector<GlyphCoverage> DrawGlyphs(std::string_view text, const TextStyle& style, float pixelSize,
                                      float outline) {
  std::vector<char32_t> codes;
  for (const RichCharacter& character : ParseRichText(text, style.upper, false).characters)
    codes.push_back(std::max(character.code, U' '));
  const Font& font = Fonts::Get(style.font);
  std::vector<GlyphCoverage> drawn;
  float pen = 0;
  for (auto first = codes.begin(); first != codes.end();) {
    FontFace* face = Fonts::FaceFor(font, *first);
    if (!face) break;
    auto end =
        std::find_if(first, codes.end(), [&](char32_t code) { return Fonts::FaceFor(font, code) != face; });
    std::vector<ShapedGlyph> run;
    Fonts::Shape(*face, {first, end}, run);
    float slant = Fonts::IsItalic(*face) ? 0 : style.slant;
    for (const ShapedGlyph& shaped : run) {
      GlyphCoverage glyph = Fonts::Draw(*face, shaped.glyph, pixelSize, false, slant, outline, 0);
      glyph.left += int(std::lround((pen + shaped.offset.x) * pixelSize));
      glyph.top += int(std::lround(shaped.offset.y * pixelSize));
      if (!glyph.pixels.empty()) drawn.push_back(std::move(glyph));
      pen += shaped.advance + style.spacing;
    }
    first = end;
  }
  return drawn;
}

// `left` and `top` are where the picture's corner stands, counted like those of glyphs.
void Paint(Picture& picture, int left, int top, const GlyphCoverage& glyph, Color ink) {
  const float parts[3] = {ink.r * 255, ink.g * 255, ink.b * 255};
  for (int y = 0; y < glyph.height; ++y)
    for (int x = 0; x < glyph.width; ++x) {
      float over = float(glyph.pixels[size_t(y * glyph.width + x)]) / 255 * ink.a;
      uint8_t* pixel =
          &picture.pixels[4 * size_t((top - glyph.top + y) * picture.width + glyph.left - left + x)];
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(Lerp(pixel[i], parts[i], over) + 0.5f);
      pixel[3] = uint8_t(Lerp(pixel[3], 255, over) + 0.5f);
    }
}

}  // namespace

TextPicture TextPicture::Draw(std::string_view text, const TextStyle& style, float pixelSize) {
  std::vector<GlyphCoverage> faces = DrawGlyphs(text, style, pixelSize, 0), outlines;
  if (faces.empty()) return {};
  if (style.outline > 0)
    outlines = DrawGlyphs(text, style, pixelSize, style.outline * pixelSize / style.size);

  int left = INT_MAX, right = INT_MIN, top = INT_MIN, bottom = INT_MAX;
  for (const auto* glyphs : {&faces, &outlines})
    for (const GlyphCoverage& glyph : *glyphs) {
      left = std::min(left, glyph.left - kBorder);
      right = std::max(right, glyph.left + glyph.width + kBorder);
      top = std::max(top, glyph.top + kBorder);
      bottom = std::min(bottom, glyph.top - glyph.height - kBorder);
    }
  // Empty pixels have the colour of the letters' edge, or that would darken when the picture is filtered.
  Picture picture{right - left, top - bottom, {}};
  uint32_t edge = PackColor(outlines.empty() ? Color{} : style.outlineColor);
  for (int i = 0; i < picture.width * picture.height; ++i)
    picture.pixels.insert(picture.pixels.end(), {uint8_t(edge), uint8_t(edge >> 8), uint8_t(edge >> 16), 0});
  for (const GlyphCoverage& glyph : outlines) Paint(picture, left, top, glyph, style.outlineColor);
  for (const GlyphCoverage& glyph : faces) Paint(picture, left, top, glyph, Color{});
  if (HasSquareLetters(text))
    return {std::move(picture), float(top) + kSquareFoot * pixelSize, kSquareHeight * pixelSize};
  return {std::move(picture), float(top), Fonts::Get(style.font).capHeight * pixelSize};
}

}  // namespace engine
