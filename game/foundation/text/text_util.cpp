/*
 * Builds and rewrites the text renderer's markup, and turns numbers, words and names into display
 * text. The methods share no state: a text comes in as a view and leaves as a new string, and
 * several methods simply hand on to free functions. HTML anchors take two steps: FindBBCodeLinks
 * cuts the text into plain and link pieces, then ColorBBCodeLinks joins them again with colour
 * tags, using CreateLink where link tags are wanted.
 */
#include "game/foundation/text/text_util.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/math/numbers.h"
#include "engine/text/unicode.h"
#include "game/data/markup.h"
#include "game/data/text.h"
#include "game/foundation/text/time_utils.h"

namespace game {

using engine::Color;

namespace {

constexpr size_t kNone = std::string_view::npos;

// The search goes on behind the inserted text, so a replacement that contains `from` is not
// replaced again. `from` must not be empty, or the loop would find a match at every step.
void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  for (size_t at = text.find(from); at != kNone; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
}

}  // namespace

std::string TextUtil::ColorToRichTextTag(Color color) { return ColorTag(color); }

std::string TextUtil::ColorizeText(std::string_view text, Color color) { return Colorized(text, color); }

// Matches whole opening tags, alpha included, so a tag spelled differently from what
// ColorToRichTextTag writes keeps its colour.
std::string TextUtil::ReplaceRichTextColor(std::string_view text, Color from, Color to) {
  std::string result(text);
  ReplaceAll(result, ColorToRichTextTag(from), ColorToRichTextTag(to));
  return result;
}

std::string TextUtil::ColorAccentTags(std::string_view text, Color color) {
  return WithColoredAccents(text, color);
}

// The accent pair goes around the whole link and is no colour yet; the result still has to pass
// through ColorAccentTags.
std::string TextUtil::CreateLink(std::string_view url, std::string_view description, bool addColorAccent) {
  std::string link = "<link=\"" + std::string(url) + "\">" + std::string(description) + "</link>";
  return addColorAccent ? "<a>" + link + "</a>" : link;
}

std::string TextUtil::LinkUnderline(std::string_view text) {
  std::string result;
  while (true) {
    size_t open = text.find(LINK_TAG_OPEN);
    if (open == kNone) return result.append(text);
    result.append(text.substr(0, open)).append(UNDERLINE_TAG_OPEN);
    text.remove_prefix(open);
    size_t close = text.find(LINK_TAG_CLOSE);
    // Without a closing tag `close` is npos, so substr takes all the rest and the underline is
    // still closed.
    result.append(text.substr(0, close)).append(UNDERLINE_TAG_CLOSE);
    if (close == kNone) return result;
    // The closing tag is copied with the text behind it.
    result.append(LINK_TAG_CLOSE);
    text.remove_prefix(close + LINK_TAG_CLOSE.size());
  }
}

std::optional<std::vector<TextUtil::BBCodeTextItem>> TextUtil::FindBBCodeLinks(std::string_view text) {
  std::vector<BBCodeTextItem> items;
  while (!text.empty()) {
    // npos is the largest size_t, so min picks the nearer anchor and yields npos only when both
    // searches fail.
    size_t anchor = std::min(text.find("<a href"), text.find("<a class"));
    if (anchor == kNone) break;
    items.push_back({std::string(text.substr(0, anchor)), ""});
    text.remove_prefix(anchor);
    size_t href = text.find("href"), end = text.find('>'), close = text.find("</a>");
    size_t quote = href == kNone ? kNone : text.find('"', href);
    // A failed search must not be carried on: npos + 1 wraps to 0 and would restart at the
    // beginning of the text.
    size_t endQuote = quote == kNone ? kNone : text.find('"', quote + 1);
    // One broken anchor gives up the whole text, including the pieces already collected.
    if (endQuote == kNone || end == kNone || close == kNone || close < end) return std::nullopt;
    items.push_back({std::string(text.substr(end + 1, close - end - 1)),
                     std::string(text.substr(quote + 1, endQuote - quote - 1))});
    text.remove_prefix(close + 4);
  }
  if (!text.empty()) items.push_back({std::string(text), ""});
  return items;
}

std::string TextUtil::ColorBBCodeLinks(std::string_view text, Color textColor, Color linkColor,
                                       bool addLinkTags) {
  std::string plain = ColorToRichTextTag(textColor), result = plain;
  std::optional<std::vector<BBCodeTextItem>> items = FindBBCodeLinks(text);
  if (!items) return result.append(text).append(COLOR_CLOSING_TAG);
  for (const BBCodeTextItem& item : *items) {
    if (!item.IsLink()) {
      result += item.label;
      continue;
    }
    result.append(COLOR_CLOSING_TAG).append(ColorToRichTextTag(linkColor));
    result += addLinkTags ? CreateLink(item.link, item.label) : item.label;
    // The plain colour is closed before a link and opened again behind it, so colour tags never
    // nest here.
    result.append(COLOR_CLOSING_TAG).append(plain);
  }
  return result.append(COLOR_CLOSING_TAG);
}

std::string TextUtil::CreateNoBrString(std::string_view text) {
  return "<nobr>" + std::string(text) + "</nobr>";
}

std::string TextUtil::RemoveLineBreaks(std::string_view text) { return WithoutLineBreaks(text); }

std::string TextUtil::AbbreviateNumber(float number) { return Abbreviated(number); }

std::string TextUtil::NumberToRomanNumber(int number) { return RomanNumber(number); }

std::string TextUtil::IntToOrdinal(int number) {
  std::string text = std::to_string(number);
  if (number <= 0) return text;
  // The last two digits decide: 111 leaves 11 and gives "111th", while 121 leaves 21 and goes on
  // to the table for "121st".
  if (number % 100 >= 11 && number % 100 <= 19) return text + "th";
  constexpr const char* suffixes[] = {"th", "st", "nd", "rd", "th", "th", "th", "th", "th", "th"};
  return text + suffixes[number % 10];
}

std::string TextUtil::CapitalizeWord(std::string_view word) {
  std::string_view rest = word;
  // What is missing from `rest` afterwards is the first character with all its bytes, so a
  // multi-byte letter is raised as a whole.
  if (!rest.empty()) engine::NextCharacter(rest);
  return ToUpperCase(word.substr(0, word.size() - rest.size())) + ToLowerCase(rest);
}

// Counts characters, not bytes. The dots come on top of maxLength and only when something was cut:
// "Robert" with 3 gives "Rob...".
std::string TextUtil::LimitNameLength(std::string_view name, int maxLength, bool addDots) {
  if (maxLength <= 0) return "";
  std::string_view rest = name;
  for (int i = 0; i < maxLength && !rest.empty(); ++i) engine::NextCharacter(rest);
  return std::string(name.substr(0, name.size() - rest.size())) + (addDots && !rest.empty() ? "..." : "");
}

std::string TextUtil::ScoreToTimeString(int64_t milliseconds) {
  return TimeUtils::GetFormattedSmallTime(static_cast<float>(milliseconds) / 1000);
}

}  // namespace game
