/*
 * Writes and rewrites rich text tags, formats numbers, names and money, and tests and converts
 * plain strings. All of it is stateless and returns new strings. The markup methods walk a
 * shrinking view: they find a tag, copy what lies before it, drop what is done and search on.
 * Names are read letter by letter through NextLetter, which both the length limit and the check
 * for forbidden characters rely on, while the case conversions work byte by byte. FormatCurrency
 * stands apart and is driven by its own table.
 */
#include "game/foundation/text_util.h"

#include <cctype>
#include <cmath>
#include <cstdio>

#include "engine/math/numbers.h"
#include "game/foundation/time_utils.h"

namespace game {

using engine::Color;

namespace {

constexpr std::string_view kColorEnd = "</color>";
constexpr size_t kNone = std::string_view::npos;

// Continues behind the inserted text, so the replacement is never searched itself. An empty `from`
// would match forever; the caller here passes a colour tag, which is never empty.
void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  for (size_t at = text.find(from); at != kNone; at = text.find(from, at + to.size()))
    text.replace(at, from.size(), to);
}

// The next code point of UTF-8 text; moves `at` behind it.
char32_t NextLetter(std::string_view text, size_t& at) {
  // `at` must lie inside the text, as this byte is read without a check. The first byte tells how
  // many follow: 0xc3 0xa9 has one more, keeps 0x03 of the first and 0x29 of the second, and gives
  // 0xe9.
  auto byte = static_cast<unsigned char>(text[at++]);
  int more = byte >= 0xf0 ? 3 : byte >= 0xe0 ? 2 : byte >= 0xc0 ? 1 : 0;
  // The mask narrows as the sequence grows: five bits are left for two bytes, four for three,
  // three for four.
  char32_t letter = more == 0 ? byte : byte & (0x3f >> more);
  // A sequence cut off by the end of the text stops there, so `at` never passes the size.
  while (more-- > 0 && at < text.size())
    letter = letter << 6 | (static_cast<unsigned char>(text[at++]) & 0x3f);
  return letter;
}

// Letters with upper and lower case: Latin, Greek, Cyrillic, Armenian, Georgian capitals.
bool HasCase(char32_t c) {
  // isalpha is defined only for values of an unsigned char and EOF, so larger code points must not
  // reach it.
  if (c < 0x80) return std::isalpha(static_cast<int>(c));
  // The ranges are whole blocks; the exceptions take out signs and caseless letters that lie among
  // them, such as the multiplication and division signs at 0xd7 and 0xf7.
  return c == 0xb5 ||
         (c >= 0xc0 && c <= 0x24f && c != 0xd7 && c != 0xf7 && c != 0x1bb && !(c >= 0x1c0 && c <= 0x1c3)) ||
         (c >= 0x370 && c <= 0x3ff && c != 0x374 && c != 0x375 && c != 0x37a && c != 0x37e && c != 0x384 &&
          c != 0x385 && c != 0x387) ||
         (c >= 0x400 && c <= 0x481) || (c >= 0x48a && c <= 0x52f) || (c >= 0x531 && c <= 0x556) ||
         (c >= 0x561 && c <= 0x587) || (c >= 0x1e00 && c <= 0x1fff);
}

}  // namespace

std::string TextUtil::ColorToRichTextTag(Color color) {
  // Clamping keeps each channel to two hex digits. The cast cuts off the fraction: 0.5 becomes
  // 127.5, then 127, written 7F.
  auto channel = [](float value) { return static_cast<unsigned>(engine::Clamp01(value) * 255); };
  // The tag takes 17 characters and the closing zero.
  char tag[24];
  std::snprintf(tag, sizeof tag, "<color=#%02X%02X%02X%02X>", channel(color.r), channel(color.g),
                channel(color.b), channel(color.a));
  return tag;
}

std::string TextUtil::ColorizeText(std::string_view text, Color color) {
  return ColorToRichTextTag(color).append(text).append(kColorEnd);
}

std::string TextUtil::ReplaceRichTextColor(std::string_view text, Color from, Color to) {
  // Tags are compared as text, so two colours that round down to the same eight digits count as
  // one, and a tag without alpha is left alone.
  std::string result(text);
  ReplaceAll(result, ColorToRichTextTag(from), ColorToRichTextTag(to));
  return result;
}

std::string TextUtil::ColorAccentTags(std::string_view text, Color color) {
  std::string result;
  while (true) {
    size_t open = text.find("<a>");
    if (open == kNone) return result.append(text);
    result.append(text.substr(0, open)).append(ColorToRichTextTag(color));
    text.remove_prefix(open + 3);
    size_t close = text.find("</a>");
    // If the accent is never closed, substr copies all the rest and the colour still gets its
    // closing tag.
    result.append(text.substr(0, close)).append(kColorEnd);
    if (close == kNone) return result;
    text.remove_prefix(close + 4);
  }
}

// With the accent the link is wrapped in a marker pair that ColorAccentTags later swaps for a
// colour.
std::string TextUtil::CreateLink(std::string_view url, std::string_view description, bool addColorAccent) {
  std::string link = "<link=\"" + std::string(url) + "\">" + std::string(description) + "</link>";
  return addColorAccent ? "<a>" + link + "</a>" : link;
}

std::string TextUtil::LinkUnderline(std::string_view text) {
  std::string result;
  while (true) {
    size_t open = text.find("<link");
    if (open == kNone) return result.append(text);
    result.append(text.substr(0, open)).append("<u>");
    // The opening tag stays in the view, so the next step copies it along with the link's label.
    text.remove_prefix(open);
    size_t close = text.find("</link>");
    result.append(text.substr(0, close)).append("</u>");
    if (close == kNone) return result;
    // The closing tag is copied with the text behind it.
    result.append("</link>");
    text.remove_prefix(close + 7);
  }
}

// Plain pieces have an empty link. A text "go ", an anchor to "u" labelled "here" and " now" gives
// three items; a text that starts with an anchor still gets an empty plain item first.
std::optional<std::vector<TextUtil::BBCodeTextItem>> TextUtil::FindBBCodeLinks(std::string_view text) {
  std::vector<BBCodeTextItem> items;
  while (!text.empty()) {
    // npos is larger than any position, so min returns the nearer of the two spellings, or npos if
    // neither occurs.
    size_t anchor = std::min(text.find("<a href"), text.find("<a class"));
    if (anchor == kNone) break;
    items.push_back({std::string(text.substr(0, anchor)), ""});
    text.remove_prefix(anchor);
    size_t href = text.find("href"), end = text.find('>'), close = text.find("</a>");
    // Each search starts only if the one before it succeeded, because npos + 1 would wrap to 0 and
    // look from the start again.
    size_t quote = href == kNone ? kNone : text.find('"', href);
    size_t endQuote = quote == kNone ? kNone : text.find('"', quote + 1);
    // Also refuses a closing tag that comes before the end of the opening one, for which the
    // label's length below would wrap around.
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
  // With a broken anchor the text is shown as it came, all in the plain colour.
  if (!items) return result.append(text).append(kColorEnd);
  for (const BBCodeTextItem& item : *items) {
    if (!item.IsLink()) {
      result += item.label;
      continue;
    }
    // Ends the plain colour before the link's begins; it is opened anew after the label, so the
    // final closing tag always has a partner.
    result.append(kColorEnd).append(ColorToRichTextTag(linkColor));
    result += addLinkTags ? CreateLink(item.link, item.label) : item.label;
    result.append(kColorEnd).append(plain);
  }
  return result.append(kColorEnd);
}

std::string TextUtil::CreateNoBrString(std::string_view text) {
  return "<nobr>" + std::string(text) + "</nobr>";
}

std::string TextUtil::RemoveLineBreaks(std::string_view text) {
  std::string result(text);
  // Nothing takes the place of a line break, so words on either side of it join.
  std::erase_if(result, [](char letter) { return letter == '\r' || letter == '\n'; });
  return result;
}

// 1500 leaves a rest of 500 above one thousand, which is 5 tenths, and gives "1.5K". Below 1000,
// and for negative numbers, the value is printed without a letter.
std::string TextUtil::AbbreviateNumber(float number) {
  auto print = [](double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.7g", value);
    return std::string(text);
  };
  if (number < 1000) return print(number);
  // Largest first, because the first unit that fits is taken.
  constexpr std::pair<double, char> abbreviations[] = {{1e9, 'B'}, {1e6, 'M'}, {1e3, 'K'}};
  for (auto [key, letter] : abbreviations) {
    if (number < key) continue;
    double rest = std::fmod(number, key);
    // 1999 has 9.99 tenths, which round to 10; the limit keeps it at "1.9K", where "1.10K" would
    // come out otherwise.
    int tenth = std::min(engine::RoundToInt(rest / (key / 10)), 9);
    // Without the rest the quotient is a whole number, so the tenth can be appended as text. A
    // tenth of zero is left out: 2000000 gives "2M".
    std::string text = print((number - rest) / key);
    if (tenth) text += "." + std::to_string(tenth);
    return text + letter;
  }
  return print(number);
}

std::string TextUtil::NumberToRomanNumber(int number) {
  constexpr const char* numerals[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
  // Only 1 to 10 have a numeral; the range check also guards the array.
  return number >= 1 && number <= 10 ? numerals[number - 1] : "-";
}

std::string TextUtil::IntToOrdinal(int number) {
  std::string text = std::to_string(number);
  if (number <= 0) return text;
  if (number >= 11 && number <= 19) return text + "th";
  constexpr const char* suffixes[] = {"th", "st", "nd", "rd", "th", "th", "th", "th", "th", "th"};
  return text + suffixes[number % 10];
}

std::string TextUtil::CapitalizeWord(std::string_view word) {
  std::string result(word);
  // The cast to unsigned char is needed: bytes of UTF-8 letters are negative where char is signed,
  // and toupper and tolower are undefined for those.
  for (size_t i = 0; i < result.size(); ++i)
    result[i] = static_cast<char>(i ? std::tolower(static_cast<unsigned char>(result[i]))
                                    : std::toupper(static_cast<unsigned char>(result[i])));
  return result;
}

std::string TextUtil::LimitNameLength(std::string_view name, int maxLength, bool addDots) {
  size_t at = 0;
  for (int letters = 0; at < name.size(); ++letters) {
    // Reached only while text remains, so a name of exactly maxLength letters comes back whole and
    // without dots. "Zoë12" with 3 is cut after four bytes and gives "Zoë...".
    if (letters >= maxLength) {
      if (maxLength <= 0) return "";
      return std::string(name.substr(0, at)) + (addDots ? "..." : "");
    }
    NextLetter(name, at);
  }
  return std::string(name);
}

std::string TextUtil::ScoreToTimeString(int64_t milliseconds) {
  return TimeUtils::GetFormattedSmallTime(static_cast<float>(milliseconds) / 1000);
}

// ---------------------------------------------------------------- strings

bool StringExtension::AllWhiteSpace(std::string_view text) {
  // An empty text counts as white space too.
  return text.find_first_not_of(" \t\r\n\v\f") == kNone;
}

std::string StringExtension::StripWhiteSpace(std::string_view text) {
  std::string result(text);
  std::erase_if(result, [](char letter) { return std::isspace(static_cast<unsigned char>(letter)); });
  return result;
}

// Looks at characters, not at the form of the number. Spaces pass, a minus sign doesn't, and point
// and comma pass only with allowDecimalPoint.
bool StringExtension::IsNumber(std::string_view text, bool allowDecimalPoint) {
  if (text.empty()) return false;
  for (char letter : text) {
    bool fits = std::isspace(static_cast<unsigned char>(letter)) ||
                std::isdigit(static_cast<unsigned char>(letter)) ||
                (allowDecimalPoint && (letter == '.' || letter == ','));
    if (!fits) return false;
  }
  return true;
}

bool StringExtension::ToBoolean(std::string_view text) {
  // Ignores case but not spaces: "TRUE" is true, " true" is not.
  std::string lower(text);
  for (char& letter : lower) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return lower == "true";
}

// Allowed are letters that HasCase knows, ASCII digits, plain and no-break spaces and combining
// marks. Hyphens, underscores and letters of scripts without case are refused; an empty text has
// nothing to refuse.
bool StringExtension::ContainsForbiddenNameCharacters(std::string_view text) {
  for (size_t at = 0; at < text.size();) {
    char32_t letter = NextLetter(text, at);
    bool mark = letter >= 0x300 && letter <= 0x36f;  // belongs to the letter before it
    bool digit = letter < 0x80 && std::isdigit(static_cast<int>(letter));
    if (!mark && !digit && letter != ' ' && letter != 0xa0 && !HasCase(letter)) return true;
  }
  return false;
}

// "max_speed" with '_' gives "MaxSpeed". Delimiters are dropped, and several in a row act as one.
std::string StringExtension::ToPascalCase(std::string_view text, char delimiter) {
  std::string result;
  bool first = true;
  for (char letter : text) {
    if (letter == delimiter) {
      first = true;
      continue;
    }
    result += static_cast<char>(first ? std::toupper(static_cast<unsigned char>(letter))
                                      : std::tolower(static_cast<unsigned char>(letter)));
    first = false;
  }
  return result;
}

std::string StringExtension::PascalCaseToSnakeCase(std::string_view text, bool toUpperCase) {
  std::string result;
  for (char letter : text) {
    // Each capital but a leading one gets an underscore before it. "MaxSpeed" becomes "Max_Speed",
    // or "MAX_SPEED" with toUpperCase; otherwise the letters keep their case.
    if (std::isupper(static_cast<unsigned char>(letter)) && !result.empty()) result += '_';
    result += toUpperCase ? static_cast<char>(std::toupper(static_cast<unsigned char>(letter))) : letter;
  }
  return result;
}

// ---------------------------------------------------------------- money

std::optional<std::string> FormatCurrency(double amount, std::string_view isoCode) {
  // A sign brings its own space where one is wanted, so number and sign are simply joined. `point`
  // and `thousands` are single bytes, as they are written into the digits as chars.
  struct Style {
    std::string_view code, sign;
    bool behind;
    char point, thousands;
    int decimals;
  };
  static constexpr Style styles[] = {{"USD", "$", false, '.', ',', 2},     {"EUR", " €", true, ',', '.', 2},
                                     {"GBP", "£", false, '.', ',', 2},     {"JPY", "¥", false, '.', ',', 0},
                                     {"KRW", "₩", false, '.', ',', 0},     {"CNY", "¥", false, '.', ',', 2},
                                     {"RUB", " ₽", true, ',', ' ', 2},   {"BRL", "R$ ", false, ',', '.', 2},
                                     {"CHF", "CHF ", false, '.', '\'', 2}, {"SEK", " kr", true, ',', ' ', 2},
                                     {"PLN", " zł", true, ',', ' ', 2},    {"CAD", "$", false, '.', ',', 2},
                                     {"AUD", "$", false, '.', ',', 2},     {"TWD", "NT$", false, '.', ',', 2},
                                     {"INR", "₹", false, '.', ',', 2},     {"MXN", "$", false, '.', ',', 2},
                                     {"TRY", "₺", false, ',', '.', 2},     {"DKK", " kr.", true, ',', '.', 2},
                                     {"NOK", " kr", true, ',', ' ', 2},    {"CZK", " Kč", true, ',', ' ', 2}};
  for (const Style& style : styles) {
    // Equal lengths keep the index below within both codes. The table's codes are upper case, so
    // only the caller's letters are raised.
    if (style.code.size() != isoCode.size()) continue;
    bool same = true;
    for (size_t i = 0; i < isoCode.size(); ++i)
      same &= std::toupper(static_cast<unsigned char>(isoCode[i])) == style.code[i];
    if (!same) continue;
    char digits[64];
    // The amount is printed without its minus, which would otherwise be counted as a digit when
    // grouping.
    std::snprintf(digits, sizeof digits, "%.*f", style.decimals, std::abs(amount));
    std::string number = digits;
    // Currencies without decimals have no point; the end of the number then serves as the place to
    // group from.
    size_t point = std::min(number.find('.'), number.size());
    if (point < number.size()) number[point] = style.point;
    // Goes from right to left, so an insertion doesn't shift the places still to come.
    // "1234567.50" has its point at 7; separators go in at 4 and then at 1, giving "1.234.567,50"
    // for EUR.
    for (size_t at = point; at > 3;) number.insert(at -= 3, 1, style.thousands);
    std::string sign(style.sign);
    // The minus stands before everything, the currency sign included: -5 USD gives "-$5.00".
    return (amount < 0 ? "-" : "") + (style.behind ? number + sign : sign + number);
  }
  return std::nullopt;
}

}  // namespace game
