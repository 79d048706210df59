/*
 * Turns a string with tags into quads of glyph pictures. Shape parses the text and gets its glyphs
 * at no particular size, and keeps them until text, style or fonts change. Break and BreakPart cut
 * these glyphs into lines for one width and size; Fit tries sizes, evens the lines out through
 * Balance and cuts off what has no room. ForEachGlyph then walks the lines, for Build to draw and
 * for LinkAt to find what lies under a point. Lines are worked out anew at each call, so drawing
 * and hit testing agree as long as both go through Fit with the same box.
 */
#include "engine/ui/text.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/theme.h"

namespace engine {

COMPONENT(Text);

std::function<std::string(const std::string&)> Text::localize;

namespace {

// Starts above the 0 of a new Text, so that its first Localize looks the key up. A change of
// language only raises the number; each text catches up at its next Localize.
uint32_t languageVersion = 1;
constexpr size_t kBalancedLines = 6;
constexpr float kLean = 0.2f;        // of italic text in an upright font
constexpr float kSubpixelSize = 30;  // smaller letters are placed to a quarter of a pixel
constexpr char32_t kEllipsis = 0x2026;

}  // namespace

// Holds nothing that depends on size or width: advances are parts of the font size, so Fit can try
// many sizes without shaping again.
struct Text::Shaped {
  struct Glyph {
    FontFace* face;
    uint32_t glyph;
    float advance;  // as part of the font size, like the offset
    Vec2 offset;
    // Index into rich.characters, the way from a glyph back to its colour, link and line breaks.
    // Glyph and character indices may differ, so neither can stand for the other.
    uint32_t character;
  };
  uint64_t look = 0;
  RichText rich;
  std::vector<Glyph> glyphs;
  FontFace* ellipsisFace = nullptr;
  ShapedGlyph ellipsis;
  float capHeight = 0.7f;

  bool IsLineBreak(size_t glyph) const { return rich.characters[glyphs[glyph].character].code == '\n'; }
};

// Lines are half-open ranges of glyphs, `end` being the first one no longer in the line.
struct Text::Lines {
  struct Line {
    size_t first, end;  // glyphs
    float width;        // without the space at its end
    bool ellipsis = false;
  };
  std::vector<Line> lines;
  float fontSize = 0, width = 0, height = 0;
};

void Text::LanguageChanged() { ++languageVersion; }

void Text::OnCreated() {
  // Negative alpha means that no colour was set and the style's is to be taken.
  if (color.a < 0) color = Style().color;
  Localize();
}

void Text::SetKey(std::string newKey) {
  key = std::move(newKey);
  Localize();
}

void Text::Localize() {
  // With key and language unchanged, `text` stays as it is, even if it was set directly since. An
  // empty key never touches it, and without a localize function the key itself is shown.
  if (localizedVersion_ == languageVersion && localizedKey_ == key) return;
  localizedVersion_ = languageVersion;
  localizedKey_ = key;
  if (!key.empty()) text = localize ? localize(key) : key;
}

const TextStyle& Text::Style() const { return Theme::Text(style); }

uint64_t Text::LayoutLook() const {
  LookHash look;
  look.Add(text).Add(style).Add(Vec2{fontSize, minimumSize});
  // Each setting has its own bits: overflow, at most 2, fits into bits 3 and 4, and maxLines
  // starts at bit 8 because it has no upper limit here. A new field that changes the layout has to
  // be added to this hash.
  look.Add(uint64_t(wrap) | uint64_t(bold) << 1 | uint64_t(italic) << 2 | uint64_t(overflow) << 3 |
           uint64_t(richText) << 7 | uint64_t(maxLines) << 8);
  return look.Add(uint64_t(Fonts::Version())).value;
}

uint64_t Text::Look() const {
  // Alignment and the number of visible characters change the picture but not the size, so they
  // count here and not in LayoutLook.
  return LookHash{LayoutLook()}.Add(Vec2(align)).Add(uint64_t(uint32_t(visibleCharacters))).value;
}

const Text::Shaped& Text::Shape() {
  const TextStyle& look = Style();
  // Font size, width and wrapping are left out on purpose, as the glyphs don't depend on them.
  uint64_t version =
      LookHash().Add(text).Add(style).Add(uint64_t(richText)).Add(uint64_t(Fonts::Version())).value;
  if (shaped_ && shaped_->look == version) return *shaped_;
  shaped_ = std::make_shared<Shaped>();
  Shaped& shaped = *shaped_;
  shaped.look = version;
  shaped.rich = ParseRichText(text, look.upper, richText);
  const Font& font = Fonts::Get(look.font);
  shaped.capHeight = font.capHeight;

  const std::vector<RichCharacter>& characters = shaped.rich.characters;
  std::vector<char32_t> run;
  std::vector<ShapedGlyph> glyphs;
  for (size_t first = 0; first < characters.size();) {
    // The text is shaped in runs of one face, so that a character from a helping font ends the run
    // and starts another.
    FontFace* face = Fonts::FaceFor(font, characters[first].code);
    if (!face) break;
    size_t end = first;
    run.clear();
    while (end < characters.size() && Fonts::FaceFor(font, characters[end].code) == face) {
      char32_t code = characters[end++].code;
      // Line breaks and tabs are shaped as spaces, so that they keep a place among the glyphs,
      // where BreakPart looks for them. Their real advance is set below: none for a line break,
      // twice the font size for a tab.
      run.push_back(code == '\n' || code == '\t' ? U' ' : code);
    }
    glyphs.clear();
    Fonts::Shape(*face, run, glyphs);
    for (const ShapedGlyph& glyph : glyphs) {
      // Clusters count from the start of the run: cluster 3 of a run that begins at character 12
      // is character 15.
      auto character = uint32_t(first + glyph.cluster);
      char32_t code = characters[character].code;
      float advance = code == '\n' ? 0 : code == '\t' ? 2 : glyph.advance + look.spacing;
      shaped.glyphs.push_back({face, glyph.glyph, advance, glyph.offset, character});
    }
    first = end;
  }
  // Shaped ahead and apart from the text, since the dots may come from another face than the
  // letters around them.
  if ((shaped.ellipsisFace = Fonts::FaceFor(font, kEllipsis))) {
    glyphs.clear();
    Fonts::Shape(*shaped.ellipsisFace, std::span(&kEllipsis, 1), glyphs);
    if (!glyphs.empty()) shaped.ellipsis = glyphs[0];
  }
  return shaped;
}

Text::Lines Text::Break(const Shaped& shaped, float width, float size) const {
  Lines result = BreakPart(shaped, width, size, 0, shaped.glyphs.size());
  // A line break at the very end opens one more, empty line, so "a\n" is two lines high.
  if (!shaped.glyphs.empty() && shaped.IsLineBreak(shaped.glyphs.size() - 1))
    result.lines.push_back({shaped.glyphs.size(), shaped.glyphs.size(), 0});
  result.height = float(result.lines.size()) * size * Style().lineHeight;
  return result;
}

// Fills each line as far as it goes, in one pass. With letters and spaces 10 wide and a limit of
// 45, "ab cd" notes a break after the space, at pen 30 and inked 20. The d would reach 50, so the
// line closes with width 20, and the c, 40 - 30 = 10, is carried over as the pen of the next line.
Text::Lines Text::BreakPart(const Shaped& shaped, float width, float size, size_t first, size_t last,
                            bool atClauses) const {
  const auto mayEnd = atClauses ? &RichCharacter::clauseAfter : &RichCharacter::breakAfter;
  Lines result;
  result.fontSize = size;
  const auto& characters = shaped.rich.characters;
  const auto& glyphs = shaped.glyphs;
  // The hundredth absorbs rounding, so that a text given exactly its measured width doesn't wrap.
  // Width 0 or no wrapping means no limit.
  float limit = width > 0 && wrap ? width + 0.01f : 1e30f;

  size_t lastBreak = first;
  float pen = 0, inked = 0, inkedAtBreak = 0, penAtBreak = 0;
  auto close = [&](size_t end, float lineWidth) {
    result.lines.push_back({first, end, lineWidth});
    result.width = std::max(result.width, lineWidth);
    // The old break is forgotten with its line; otherwise the next line could close at a place
    // before its own start.
    first = lastBreak = end;
  };
  for (size_t i = first; i < last; ++i) {
    const RichCharacter& character = characters[glyphs[i].character];
    if (character.code == '\n') {
      close(i + 1, inked);
      pen = inked = 0;
      continue;
    }
    bool space = character.code == ' ' || character.code == '\t';
    float advance = glyphs[i].advance * size;
    // Spaces may hang over the edge and never wrap by themselves. A line takes at least one glyph,
    // however narrow the width.
    if (!space && pen + advance > limit && i > first) {
      if (lastBreak > first) {
        float rest = pen - penAtBreak;
        close(lastBreak, inkedAtBreak);
        pen = rest;
      } else {  // one long word: it breaks where it must
        close(i, inked);
        pen = 0;
      }
    }
    pen += advance;
    if (!space) inked = pen;
    if (character.*mayEnd) {
      lastBreak = i + 1;
      penAtBreak = pen;
      inkedAtBreak = inked;
    }
  }
  // Even without glyphs there is one line, which lets Fit take the last one without asking.
  if (first < last || result.lines.empty()) close(last, inked);
  return result;
}

bool Text::Inside(const Lines& lines, Vec2 box) const {
  // Half a unit is forgiven both ways, and a box lower than a single line still holds one.
  return lines.width <= box.x + 0.5f &&
         lines.height <= std::max(box.y, lines.fontSize * Style().lineHeight) + 0.5f &&
         (maxLines == 0 || int(lines.lines.size()) <= maxLines);
}

bool Text::CutsWords(const Shaped& shaped, const Lines& lines, bool atClauses) {
  const auto mayEnd = atClauses ? &RichCharacter::clauseAfter : &RichCharacter::breakAfter;
  // The last line is left out, as it ends with the text and not at a break.
  for (size_t i = 0; i + 1 < lines.lines.size(); ++i) {
    const RichCharacter& end = shaped.rich.characters[shaped.glyphs[lines.lines[i].end - 1].character];
    if (end.code != '\n' && !(end.*mayEnd)) return true;
  }
  return false;
}

// Works on one paragraph at a time, the lines up to the next line break, and keeps their number,
// so the height stays right. Single lines and paragraphs of more than six lines stay as they are.
void Text::Balance(const Shaped& shaped, Lines& lines, float width) const {
  constexpr float kUneven = 1.4f;  // for a clause, as much longer than the balanced line may one be
  for (size_t first = 0, end; first < lines.lines.size(); first = end) {
    end = first + 1;
    while (end < lines.lines.size() && !shaped.IsLineBreak(lines.lines[end].first - 1)) ++end;
    const size_t count = end - first;
    if (count == 1 || count > kBalancedLines) continue;
    const size_t firstGlyph = lines.lines[first].first, lastGlyph = lines.lines[end - 1].end;
    // The narrowest lines that are no more than before.
    auto narrow = [&](float high, bool atClauses) {
      float low = high / 2;
      // Halves the range between half the width and all of it, and copies each try that fits over
      // the lines. From 200, it tries 200, then 150; if that fits, 125, and so on to within a
      // quarter of the font size. If the full width already fails, as it may with clauses, the
      // range closes at once and the lines remain untouched.
      for (float middle = high; high - low > lines.fontSize / 4; middle = (low + high) / 2) {
        const Lines tried = BreakPart(shaped, middle, lines.fontSize, firstGlyph, lastGlyph, atClauses);
        const bool fits = tried.lines.size() == count && !CutsWords(shaped, tried, atClauses);
        if (fits) std::ranges::copy(tried.lines, lines.lines.begin() + ptrdiff_t(first));
        (fits ? high : low) = middle;
      }
    };
    narrow(width, false);
    const auto clauses = std::count_if(
        shaped.glyphs.begin() + ptrdiff_t(firstGlyph), shaped.glyphs.begin() + ptrdiff_t(lastGlyph) - 1,
        [&](const Shaped::Glyph& glyph) { return shaped.rich.characters[glyph.character].clauseAfter; });
    // Three lines need two clause ends inside the paragraph; with fewer, some line would have to
    // end elsewhere.
    if (size_t(clauses) + 1 < count) continue;
    float widest = 0;
    for (size_t line = first; line < end; ++line) widest = std::max(widest, lines.lines[line].width);
    // If the widest balanced line is 100, lines that end with clauses may grow to 140, but not
    // beyond the box.
    narrow(std::min(width, widest * kUneven), true);
  }
}

Text::Lines Text::Fit(const Shaped& shaped, Vec2 box) const {
  float size = fontSize > 0 ? fontSize : Style().size;
  Lines lines = Break(shaped, box.x, size);
  if (minimumSize > 0 && box.x > 0 && (!Inside(lines, box) || CutsWords(shaped, lines))) {
    float low = minimumSize, high = size;
    // The smallest size is the fallback if no try fits. From 12 to 24, the search tries 18, then
    // 21 or 15, until less than half a unit is open.
    lines = Break(shaped, box.x, low);
    while (high - low > 0.5f) {
      Lines tried = Break(shaped, box.x, (low + high) / 2);
      if (Inside(tried, box) && !CutsWords(shaped, tried)) {
        low = tried.fontSize;
        lines = std::move(tried);
      } else {
        high = tried.fontSize;
      }
    }
  }
  // Of what is cut off, as much as possible is to be seen.
  const bool whole = overflow == TextOverflow::Overflow || Inside(lines, box);
  if (wrap && box.x > 0 && whole) Balance(shaped, lines, box.x);
  if (overflow == TextOverflow::Overflow || box.x <= 0) return lines;

  float lineHeight = lines.fontSize * Style().lineHeight;
  // With a height of 50 and lines of 24 there is room for two. One line stays even if the box is
  // lower.
  size_t room = std::max<size_t>(1, size_t((box.y + 0.5f) / lineHeight));
  if (maxLines > 0) room = std::min(room, size_t(maxLines));
  bool tooMany = lines.lines.size() > room;
  if (tooMany) lines.lines.resize(room);
  Lines::Line& last = lines.lines.back();
  if (!tooMany && last.width <= box.x + 0.5f) return lines;
  float dots = overflow == TextOverflow::Ellipsis ? shaped.ellipsis.advance * lines.fontSize : 0;
  // Glyphs go from the end until the dots fit: with a box of 200, a line of 190 and dots of 15,
  // one glyph of 10 goes and 195 remain. When truncating, dots are 0 and only the letters have to
  // fit.
  while (last.end > last.first && last.width + dots > box.x)
    last.width -= shaped.glyphs[--last.end].advance * lines.fontSize;
  if (last.end > last.first && dots > 0 &&
      shaped.rich.characters[shaped.glyphs[last.end - 1].character].code == ' ')
    last.width -= shaped.glyphs[--last.end].advance * lines.fontSize;
  last.ellipsis = dots > 0;
  last.width += dots;
  // Lines may have been dropped, and ForEachGlyph places the block by its height.
  lines.height = float(lines.lines.size()) * lineHeight;
  return lines;
}

template <class Use>
void Text::ForEachGlyph(const Shaped& shaped, const Lines& lines, Vec2 box, Use use) const {
  // y points up, and lines go down from the top. In a box 40 high, one centred line of 24 at size
  // 20 with capitals of 0.7 gets its baseline at 40 - 8 - 19 = 13: capitals reach from 13 to 27,
  // around the middle at 20.
  float lineHeight = lines.fontSize * Style().lineHeight;
  // Capitals stand in the middle of their line, so that one word looks centred in a button.
  float baseline =
      box.y - (box.y - lines.height) * (1 - align.y) - (lineHeight + shaped.capHeight * lines.fontSize) / 2;
  for (const Lines::Line& line : lines.lines) {
    float pen = (box.x - line.width) * align.x;
    for (size_t i = line.first; i < line.end; ++i) {
      const Shaped::Glyph& glyph = shaped.glyphs[i];
      float advance = glyph.advance * lines.fontSize;
      use(glyph, Vec2{pen, baseline}, advance);
      pen += advance;
    }
    if (line.ellipsis) {
      // The dots borrow the character of the last glyph kept, and with it colour, link and
      // visibility.
      uint32_t after = line.end > 0 ? shaped.glyphs[line.end - 1].character : 0;
      Shaped::Glyph dots{shaped.ellipsisFace, shaped.ellipsis.glyph, shaped.ellipsis.advance, {}, after};
      use(dots, Vec2{pen, baseline}, dots.advance * lines.fontSize);
    }
    baseline -= lineHeight;
  }
}

void Text::Build(FlatMesh& mesh, Vec2 size, float scale) {
  if (color.a < 0) color = Style().color;
  if (text.empty()) return;
  const TextStyle& look = Style();
  const Shaped& shaped = Shape();
  Vec2 box = size / scale;
  Lines lines = Fit(shaped, box);
  float pixels = lines.fontSize * scale;
  Color tint = Tint();

  // One pass over all glyphs. A given paint replaces the colours of the tags, as for shadow and
  // outline, but still fades with the tint; null keeps each letter's own colour.
  auto draw = [&](Vec2 shift, float outline, const Color* paint) {
    ForEachGlyph(shaped, lines, box, [&](const Shaped::Glyph& glyph, Vec2 pen, float advance) {
      const RichCharacter& character = shaped.rich.characters[glyph.character];
      if (visibleCharacters >= 0 && int(glyph.character) >= visibleCharacters) return;
      Color ink = tint;
      if (paint)
        ink = paint->WithAlpha(paint->a * tint.a);
      else if (character.colored)
        ink = character.color.WithAlpha(character.color.a * tint.a);
      // A face that is italic already isn't slanted again.
      bool leans = (italic || character.italic || look.slant > 0) && !Fonts::IsItalic(*glyph.face);
      float slant = leans ? std::max(look.slant, italic || character.italic ? kLean : 0) : 0;
      float x = (pen.x + glyph.offset.x * lines.fontSize) * scale + shift.x;
      // Pen and offset are rounded separately, so that all letters of a line stand on the same row
      // of pixels.
      float y = std::round(pen.y * scale + shift.y) + std::round(glyph.offset.y * pixels);
      int phase = 0;
      if (pixels < kSubpixelSize) {
        // x = 10.6 gives 42 quarters: pixel 10 and phase 2, half a pixel. Rounding down keeps the
        // phase between 0 and 3 left of zero too: -0.3 becomes pixel -1 and phase 3.
        float quarters = std::floor(x * 4 + 0.5f);
        phase = int(quarters - std::floor(quarters / 4) * 4);
        x = std::floor(quarters / 4);
      } else {
        x = std::round(x);
      }
      const GlyphPicture& picture =
          Fonts::Picture(*glyph.face, glyph.glyph, pixels, bold || character.bold, slant, outline, phase);
      if (picture.picture.width) {
        Vec2 extent{float(picture.picture.width), float(picture.picture.height)};
        mesh.Quad({x + float(picture.left), y + float(picture.top) - extent.y, extent.x, extent.y},
                  picture.picture, ink);
      }
      // Drawn glyph by glyph over the whole advance, so it runs on under spaces, which need no
      // picture for it.
      if (character.underline && outline == 0) {
        float thickness = std::max(1.0f, std::round(pixels * 0.06f));
        Rect line{pen.x * scale + shift.x, y - std::round(pixels * 0.12f) - thickness, advance * scale,
                  thickness};
        mesh.Quad(line, Atlas::White(), Atlas::White(), ink, ink);
      }
    });
  };
  float outline = look.outline * scale;
  // From back to front. The shadow is as wide as the outlined letter, so that it matches what
  // stands above it.
  if (look.shadow.a > 0) draw(look.shadowOffset * scale, outline, &look.shadow);
  if (outline > 0) draw({}, outline, &look.outlineColor);
  draw({}, 0, nullptr);
}

Vec2 Text::Measure(float width) {
  if (text.empty()) return {};
  Lines lines = Break(Shape(), width, fontSize > 0 ? fontSize : Style().size);
  // The height is cut in proportion: five lines of 120 in all, with three allowed, give 72. The
  // width is rounded up to a tenth, so that it is enough when it comes back as the limit.
  if (maxLines > 0 && int(lines.lines.size()) > maxLines)
    lines.height *= float(maxLines) / float(lines.lines.size());
  return {std::ceil(lines.width * 10) / 10, lines.height};
}

int Text::LineCount() { return text.empty() ? 0 : int(Fit(Shape(), rect().Size()).lines.size()); }

bool Text::Fits() {
  if (text.empty()) return true;
  const Shaped& shaped = Shape();
  Vec2 box = rect().Size();
  Lines lines = Fit(shaped, box);
  // Fit may have cut the text until it was inside, so the last line must also reach the last
  // glyph.
  return Inside(lines, box) && !CutsWords(shaped, lines) && lines.lines.back().end == shaped.glyphs.size();
}

// Parsed anew without the style's capitals, so letters come as they were written.
std::string Text::PlainText() { return PlainTextOf(ParseRichText(text, false, richText)); }

std::string Text::LinkAt(Vec2 pixel) {
  if (text.empty()) return "";
  const Shaped& shaped = Shape();
  Rect local = rect().Local();
  // Moved to the lower left corner of the rectangle, from where ForEachGlyph counts.
  Vec2 point = rect().FromScreen(pixel) - Vec2{local.x, local.y};
  Lines lines = Fit(shaped, local.Size());
  float lineHeight = lines.fontSize * Style().lineHeight;
  std::string found;
  ForEachGlyph(shaped, lines, local.Size(), [&](const Shaped::Glyph& glyph, Vec2 pen, float advance) {
    int link = shaped.rich.characters[glyph.character].link;
    // The area of a glyph is as high as its line, with the capitals in the middle: a line of 24
    // with capitals of 14 begins 5 below the baseline.
    float low = pen.y - (lineHeight - shaped.capHeight * lines.fontSize) / 2;
    if (link >= 0 && Rect{pen.x, low, advance, lineHeight}.Contains(point))
      found = shaped.rich.links[size_t(link)];
  });
  return found;
}

bool Text::NeedsFallback() const {
  const Font& font = Fonts::Get(Style().font);
  for (const RichCharacter& character : ParseRichText(text, false, richText).characters)
    if (character.code > ' ' && !Fonts::HasCharacter(font, character.code)) return true;
  return false;
}

}  // namespace engine
