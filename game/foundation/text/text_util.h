#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vector.h"

namespace game {

// Markup for the text renderer, and numbers as words.
class TextUtil {
 public:
  struct BBCodeTextItem {
    std::string label;
    std::string link;
    bool IsLink() const { return !link.empty(); }
    bool operator==(const BBCodeTextItem&) const = default;
  };

  static constexpr std::string_view COLOR_TAG_PREFIX = "<color=#", COLOR_TAG_SUFFIX = ">";
  static constexpr std::string_view COLOR_CLOSING_TAG = "</color>";
  static constexpr std::string_view LINK_TAG_OPEN = "<link", LINK_TAG_CLOSE = "</link>";
  static constexpr std::string_view UNDERLINE_TAG_OPEN = "<u>", UNDERLINE_TAG_CLOSE = "</u>";

  static std::string ColorToRichTextTag(engine::Color color);  // "<color=#RRGGBBAA>"
  static std::string ColorizeText(std::string_view text, engine::Color color);
  // "<a>"..."</a>" in texts marks what stands out; it becomes a colour.
  static std::string ColorAccentTags(std::string_view text, engine::Color color);
  static std::string CreateLink(std::string_view url, std::string_view description,
                                bool addColorAccent = false);
  static std::string LinkUnderline(std::string_view text);
  // Splits a text with HTML anchors; none when an anchor is broken.
  static std::optional<std::vector<BBCodeTextItem>> FindBBCodeLinks(std::string_view text);
  static std::string ColorBBCodeLinks(std::string_view text, engine::Color textColor, engine::Color linkColor,
                                      bool addLinkTags);
  static std::string CreateNoBrString(std::string_view text);
  static std::string RemoveLineBreaks(std::string_view text);

  static std::string AbbreviateNumber(float number);  // 1.5K, 2M
  static std::string NumberToRomanNumber(int number);
  static std::string CapitalizeWord(std::string_view word);

  // The game calls none of these.
  static std::string EmbedWithColorTag(std::string_view text, Color color) {
    return ColorizeText(text, color);
  }
  static std::string ReplaceRichTextColor(std::string_view text, engine::Color from, engine::Color to);
  static std::string IntToOrdinal(int number);                                             // 1st, 22nd
  static std::string LimitNameLength(std::string_view name, int maxLength, bool addDots);  // in letters
  static bool IsURL(std::string_view text) { return text.find("://") != std::string_view::npos; }
  static std::string ScoreToTimeString(int64_t milliseconds);
};

}  // namespace game
