#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/graphic.h"

namespace engine {

enum class TextOverflow { Overflow, Ellipsis, Truncate };
ENUM_NAMES(TextOverflow, Overflow, Ellipsis, Truncate)

struct TextStyle;

// Words on the screen, drawn at the real pixel size. Tags: <color=#RRGGBB[AA]>, <b>, <i>, <u>, <link="...">,
// <nobr>, <sprite index=0> (infinity); they may cross. Tags it doesn't know are shown as they stand.
class Text : public Graphic {
 public:
  FIELDS_OF(Text, Graphic, text, key, style, fontSize, minimumSize, align, wrap, overflow, bold, italic,
            visibleCharacters, maxLines, richText)
  Text() {
    raycastTarget = false;
    color = {0, 0, 0, -1};
  }

  std::string text;
  std::string key;        // looked up in the player's language; the result goes to `text`
  std::string style;      // of the theme
  float fontSize = 0;     // 0: the style's
  float minimumSize = 0;  // above 0: shrinks down to this until it fits
  Place align{0, 0.5f};
  bool wrap = true;
  TextOverflow overflow = TextOverflow::Overflow;
  bool bold = false, italic = false;
  int visibleCharacters = -1;  // for text that types itself; the layout is that of the whole text
  int maxLines = 0;            // 0: any number
  bool richText = true;        // off for what other players have written: tags are shown as they stand

  // Turns a key into words; set by the game. Keys are looked up again after LanguageChanged.
  static std::function<std::string(const std::string& key)> localize;
  static void LanguageChanged();

  void OnCreated() override;
  void SetKey(std::string newKey);

  // Size of the whole text when it may be `width` units wide (0: any width).
  Vec2 Measure(float width = 0);
  int LineCount();
  // False when, after shrinking, it leaves its rectangle, has too many lines, breaks inside a word or is cut
  // off.
  bool Fits();
  // Letters without tags.
  std::string PlainText();
  // The id of the link under a point of the screen, or "".
  std::string LinkAt(Vec2 pixel);
  // Something the font itself can't write, so that a helping font shows it.
  bool NeedsFallback() const;

  Vec2 PreferredSize(float width) override { return Measure(width); }
  uint64_t LayoutLook() const override;

 protected:
  uint64_t Look() const override;
  void Build(FlatMesh& mesh, Vec2 size, float scale) override;
  bool OnPixelGrid() const override { return false; }

 private:
  friend class UiSystem;
  struct Shaped;  // glyphs of the whole text, before lines are broken
  struct Lines;   // where they stand at one size and width
  const TextStyle& Style() const;
  const Shaped& Shape();
  Lines Break(const Shaped& shaped, float width, float size) const;
  // Of the glyphs from `first` up to `last`; the height stays open.
  Lines BreakPart(const Shaped& shaped, float width, float size, size_t first, size_t last,
                  bool atClauses = false) const;
  // Lines of about the same length read better than one word left alone on a paragraph's last. Where words
  // have no spaces between them, lines that end with a clause read better still.
  void Balance(const Shaped& shaped, Lines& lines, float width) const;
  Lines Fit(const Shaped& shaped, Vec2 box) const;
  bool Inside(const Lines& lines, Vec2 box) const;
  static bool CutsWords(const Shaped& shaped, const Lines& lines, bool atClauses = false);
  // Calls `use` for each glyph with the place of its pen, counted from the lower left corner of the box.
  template <class Use>
  void ForEachGlyph(const Shaped& shaped, const Lines& lines, Vec2 box, Use use) const;
  void Localize();

  std::shared_ptr<Shaped> shaped_;
  std::string localizedKey_;
  uint32_t localizedVersion_ = 0;
};

}  // namespace engine
