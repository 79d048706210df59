/*
 * Tests and converts strings by the kind of each character, as KindOf and IsWhiteSpace report it,
 * instead of by ranges of its own. Most checks share one loop that stops at the first character to
 * fail. The check of names goes by text elements, so that a letter and its marks are judged
 * together.
 */
#include "game/foundation/text/string_extension.h"

#include <algorithm>

#include "engine/text/unicode.h"
#include "game/foundation/text/text_util.h"

namespace game {

namespace {

using Kind = CharacterKind;

// An empty text passes, which makes Ext_AllWhiteSpace true for it; the number and case checks rule
// it out first.
template <class Test>
bool AllCharacters(std::string_view text, Test test) {
  while (!text.empty())
    if (!test(engine::NextCharacter(text))) return false;
  return true;
}

bool IsWordsIn(Kind letterCase, std::string_view text) {
  return !text.empty() && AllCharacters(text, [letterCase](char32_t c) {
    Kind kind = KindOf(c);
    return kind == letterCase || kind == Kind::Digit || kind == Kind::OtherNumber || c == '_' ||
           IsWhiteSpace(c);
  });
}

}  // namespace

bool StringExtension::Ext_AllWhiteSpace(std::string_view text) { return AllCharacters(text, IsWhiteSpace); }

std::string StringExtension::Ext_StripWhiteSpace(std::string_view text) {
  std::string result;
  while (!text.empty()) {
    std::string_view before = text;
    // The bytes of one character are the difference of the two views: with 7 bytes before and 5
    // after, the first 2 are copied whole.
    if (!IsWhiteSpace(NextCharacter(text))) result += before.substr(0, before.size() - text.size());
  }
  return result;
}

bool StringExtension::Ext_IsNumber(std::string_view text, bool allowDecimalPoint) {
  return !text.empty() && AllCharacters(text, [allowDecimalPoint](char32_t c) {
    return IsWhiteSpace(c) || KindOf(c) == Kind::Digit || (allowDecimalPoint && (c == '.' || c == ','));
  });
}

bool StringExtension::Ext_IsUpperCase(std::string_view text) { return IsWordsIn(Kind::UpperCase, text); }

bool StringExtension::Ext_IsLowerCase(std::string_view text) { return IsWordsIn(Kind::LowerCase, text); }

bool StringExtension::Ext_IsBooleanValue(std::string_view text) {
  std::string lower = ToLowerCase(text);
  return lower.starts_with("true") || lower.starts_with("false");
}

bool StringExtension::Ext_ToBoolean(std::string_view text) { return ToLowerCase(text) == "true"; }

bool StringExtension::Ext_ContainsForbiddenNameCharacters(std::string_view text) {
  return std::ranges::any_of(TextElements(text), [](std::string_view element) {
    // The first character decides for its whole element, so marks after a letter are not tested on
    // their own.
    Kind kind = KindOf(NextCharacter(element));
    return kind == Kind::Other || kind == Kind::OtherNumber;
  });
}

std::string StringExtension::Ext_ToPascalCase(std::string_view text, char delimiter) {
  std::string result;
  for (size_t begin = 0; begin < text.size();) {
    size_t end = std::min(text.find(delimiter, begin), text.size());
    result += TextUtil::CapitalizeWord(text.substr(begin, end - begin));
    // Steps over the delimiter. After the last word, end is the text's size, so begin passes it
    // and the loop stops.
    begin = end + 1;
  }
  return result;
}

}  // namespace game
