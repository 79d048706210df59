/*
 * Walks UTF-8 texts by code point with ICU's macros and passes on what ICU's character tables say
 * of them. NextCharacter takes characters off the front of a view, and CountCharacters is a loop
 * over it. Upper and lower case of whole texts share EachLetter, while title case and text
 * elements depend on neighbouring letters and go to ICU's own services. Nothing is kept between
 * calls.
 */
#include "engine/text/unicode.h"

#include <unicode/ubrk.h>
#include <unicode/ucasemap.h>
#include <unicode/uchar.h>
#include <unicode/utext.h>
#include <unicode/utf8.h>

#include <algorithm>

namespace engine {

namespace {

std::string EachLetter(std::string_view text, UChar32 (*change)(UChar32)) {
  std::string result;
  result.reserve(text.size());
  // U8_NEXT moves `at` behind what it has read, so `begin` to `at` is exactly one character or one
  // damaged stretch. A negative letter means damage, and those bytes are copied unchanged.
  for (int32_t at = 0, size = static_cast<int32_t>(text.size()); at < size;) {
    int32_t begin = at;
    UChar32 letter;
    U8_NEXT(text.data(), at, size, letter);
    if (letter < 0) {
      result += text.substr(begin, at - begin);
      continue;
    }
    AppendUtf8(result, change(letter));
  }
  return result;
}

}  // namespace

// The text must not be empty, because the macro reads its first byte without asking.
char32_t NextCharacter(std::string_view& text) {
  int32_t at = 0;
  UChar32 character;
  U8_NEXT_OR_FFFD(text.data(), at, static_cast<int32_t>(text.size()), character);
  text.remove_prefix(at);
  return character;
}

// The macro checks nothing, so the caller must pass a valid code point; it then writes one to four
// bytes.
void AppendUtf8(std::string& text, char32_t character) {
  char bytes[U8_MAX_LENGTH];
  int32_t length = 0;
  U8_APPEND_UNSAFE(bytes, length, character);
  text.append(bytes, length);
}

int CountCharacters(std::string_view text) {
  int count = 0;
  for (; !text.empty(); ++count) NextCharacter(text);
  return count;
}

// `at` must lie inside the text, as its byte is read. In "é", two bytes long, both 0 and 1 give 0.
size_t CharacterStart(std::string_view text, size_t at) {
  auto start = static_cast<int32_t>(at);
  U8_SET_CP_START(reinterpret_cast<const uint8_t*>(text.data()), 0, start);
  return start;
}

char32_t ToUpperCase(char32_t character) { return u_toupper(static_cast<UChar32>(character)); }

std::string ToUpperCase(std::string_view text) { return EachLetter(text, u_toupper); }

std::string ToLowerCase(std::string_view text) { return EachLetter(text, u_tolower); }

std::string ToTitleCase(std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  icu::LocalUCaseMapPointer map(ucasemap_open("", 0, &error));
  std::string result(text.size() * 3 + 1, '\0');  // a letter may become three
  // ICU does nothing when `error` already holds a failure, so the single check below covers the
  // opening of the map too. After a failure the text comes back unchanged.
  int32_t length = ucasemap_utf8ToTitle(map.getAlias(), result.data(), static_cast<int32_t>(result.size()),
                                        text.data(), static_cast<int32_t>(text.size()), &error);
  return U_SUCCESS(error) ? result.substr(0, length) : std::string(text);
}

CharacterKind KindOf(char32_t character) {
  switch (u_charType(static_cast<UChar32>(character))) {
    case U_UPPERCASE_LETTER:
      return CharacterKind::UpperCase;
    case U_LOWERCASE_LETTER:
      return CharacterKind::LowerCase;
    case U_TITLECASE_LETTER:
      return CharacterKind::TitleCase;
    case U_DECIMAL_DIGIT_NUMBER:
      return CharacterKind::Digit;
    case U_LETTER_NUMBER:
    case U_OTHER_NUMBER:
      return CharacterKind::OtherNumber;
    case U_SPACE_SEPARATOR:
      return CharacterKind::Space;
    default:
      return CharacterKind::Other;
  }
}

bool IsWhiteSpace(char32_t character) { return u_isUWhiteSpace(static_cast<UChar32>(character)); }

// The elements are views into the caller's bytes and live no longer than those. An "e" with a
// combining accent, three bytes, is one element; if ICU fails, the whole text is.
std::vector<std::string_view> TextElements(std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  icu::LocalUTextPointer letters(utext_openUTF8(nullptr, text.data(), std::ssize(text), &error));
  icu::LocalUBreakIteratorPointer breaks(ubrk_open(UBRK_CHARACTER, "", nullptr, 0, &error));
  if (U_FAILURE(error)) return {text};
  ubrk_setUText(breaks.getAlias(), letters.getAlias(), &error);
  std::vector<std::string_view> elements;
  // For a UTF-8 UText the iterator counts in bytes, so its borders fit `substr` directly.
  for (int32_t begin = 0, end; (end = ubrk_next(breaks.getAlias())) != UBRK_DONE; begin = end)
    elements.push_back(text.substr(begin, end - begin));
  return elements;
}

}  // namespace engine
