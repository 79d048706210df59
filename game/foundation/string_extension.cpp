/*
 * Tests and converts strings, mostly character by character through one shared loop that takes a
 * test as its argument. What counts as blank, digit or cased letter is decided by small local
 * functions over fixed code point ranges. The case checks first limit the allowed characters, then
 * compare the text with its converted form.
 */
#include "game/foundation/string_extension.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/ui/rich_text.h"
#include "game/foundation/letter_case.h"
#include "game/foundation/text_util.h"

namespace game {

namespace {

bool IsBlank(char32_t c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

// Letters with upper and lower case: Latin, Greek, Cyrillic, Armenian.
bool HasCase(char32_t c) {
  // isalpha is defined only for values that fit an unsigned char, so it is asked just below 0x80.
  if (c < 0x80) return std::isalpha(static_cast<int>(c));
  return c == 0xb5 ||
         (c >= 0xc0 && c <= 0x24f && c != 0xd7 && c != 0xf7 && c != 0x1bb && !(c >= 0x1c0 && c <= 0x1c3)) ||
         (c >= 0x370 && c <= 0x3ff && c != 0x374 && c != 0x375 && c != 0x37a && c != 0x37e && c != 0x384 &&
          c != 0x385 && c != 0x387) ||
         (c >= 0x400 && c <= 0x481) || (c >= 0x48a && c <= 0x52f) || (c >= 0x531 && c <= 0x556) ||
         (c >= 0x561 && c <= 0x587) || (c >= 0x1e00 && c <= 0x1fff);
}

// NextCharacter takes the character off the front of the view, which ends the loop. An empty text
// passes any test, so callers that must refuse it check for that themselves.
template <class Test>
bool AllCharacters(std::string_view text, Test test) {
  while (!text.empty())
    if (!test(engine::NextCharacter(text))) return false;
  return true;
}

bool IsWords(std::string_view text) {
  return !text.empty() &&
         AllCharacters(text, [](char32_t c) { return IsBlank(c) || IsDigit(c) || c == '_' || HasCase(c); });
}

}  // namespace

bool StringExtension::Ext_AllWhiteSpace(std::string_view text) { return AllCharacters(text, IsBlank); }

std::string StringExtension::Ext_StripWhiteSpace(std::string_view text) {
  std::string result(text);
  // Going byte by byte is enough: the blanks are ASCII, and the bytes of longer UTF-8 characters
  // are all 0x80 or above.
  std::erase_if(result, [](unsigned char byte) { return IsBlank(byte); });
  return result;
}

bool StringExtension::Ext_IsNumber(std::string_view text, bool allowDecimalPoint) {
  // Looks at the characters and not at the form: "1 2" passes, "-5" fails on its sign.
  return !text.empty() && AllCharacters(text, [allowDecimalPoint](char32_t c) {
    return IsBlank(c) || IsDigit(c) || (allowDecimalPoint && (c == '.' || c == ','));
  });
}

bool StringExtension::Ext_IsUpperCase(std::string_view text) {
  return IsWords(text) && ToUpperCase(text) == text;
}

bool StringExtension::Ext_IsLowerCase(std::string_view text) {
  return IsWords(text) && ToLowerCase(text) == text;
}

bool StringExtension::Ext_IsBooleanValue(std::string_view text) {
  std::string lower = ToLowerCase(text);
  // Text may follow the word here, while Ext_ToBoolean wants exactly "true".
  return lower.starts_with("true") || lower.starts_with("false");
}

bool StringExtension::Ext_ToBoolean(std::string_view text) { return ToLowerCase(text) == "true"; }

bool StringExtension::Ext_ContainsForbiddenNameCharacters(std::string_view text) {
  bool first = true;
  return !AllCharacters(text, [&first](char32_t c) {
    // The exchange stands first so that it runs for every character. A combining mark is refused
    // at the start, where no letter precedes it, and accepted anywhere later.
    bool mark = !std::exchange(first, false) && c >= 0x300 && c <= 0x36f;  // belongs to the letter before it
    return mark || IsDigit(c) || c == ' ' || c == 0xa0 || HasCase(c);
  });
}

std::string StringExtension::Ext_ToPascalCase(std::string_view text, char delimiter) {
  std::string result;
  for (size_t begin = 0; begin < text.size();) {
    // Without a further delimiter, find gives npos and min turns it into the text's end. "ab_cd"
    // gives the words 0..2 and 3..5, then begin is 6 and the loop ends.
    size_t end = std::min(text.find(delimiter, begin), text.size());
    result += TextUtil::CapitalizeWord(text.substr(begin, end - begin));
    begin = end + 1;
  }
  return result;
}

std::string StringExtension::Ext_PascalCaseToSnakeCase(std::string_view text, bool toUpperCase) {
  std::string result;
  for (char letter : text) {
    // A capital at the start gets no underscore: "BikeRank" becomes "Bike_Rank", and keeps its
    // capitals unless upper case is asked for. The cast is needed because isupper must not get a
    // negative char.
    if (std::isupper(static_cast<unsigned char>(letter)) && !result.empty()) result += '_';
    result += letter;
  }
  return toUpperCase ? ToUpperCase(result) : result;
}

}  // namespace game
