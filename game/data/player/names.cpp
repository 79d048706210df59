/*
 * Checks and tidies text that players type, one Unicode code point at a time. NextLetter decodes
 * and moves the position on, and the name check, the line cleaner and the trimmer loop over it
 * until the text ends. Lengths are therefore counted in code points, while positions are bytes.
 */
#include "game/data/player/names.h"

#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace game {

namespace {

// Negative where the bytes are no UTF-8.
UChar32 NextLetter(std::string_view text, int32_t& at) {
  // U8_NEXT moves the position past broken bytes too, so the loops that call this come to an end.
  UChar32 letter;
  U8_NEXT(text.data(), at, static_cast<int32_t>(text.size()), letter);
  return letter;
}

bool IsPlain(UChar32 letter) {
  constexpr uint32_t kSteering = U_GC_C_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK;
  // The sign is tested first, since a negative value is no code point whose category could be
  // asked.
  return letter >= 0 && letter != '<' && letter != '>' && !(U_GET_GC_MASK(letter) & kSteering) &&
         !u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

}  // namespace

bool IsUtf8(std::string_view text) {
  for (int32_t at = 0; at < std::ssize(text);)
    if (NextLetter(text, at) < 0) return false;
  return true;
}

bool IsValidName(std::string_view name, int mostLetters) {
  bool visible = false;
  int letters = 0;
  for (int32_t at = 0; at < std::ssize(name);) {
    UChar32 letter = NextLetter(name, at);
    // Rejects at the first letter that is not plain or exceeds the limit; a two-byte "é" counts as
    // one.
    if (!IsPlain(letter) || ++letters > mostLetters) return false;
    visible |= !u_isUWhiteSpace(letter);
  }
  return visible;
}

bool IsEmailAddress(std::string_view text) {
  const size_t at = text.find('@');
  // Exactly one "@", not in front, with a dot somewhere after it. The first test also keeps back()
  // from running on empty text.
  return at != text.npos && at > 0 && at == text.rfind('@') && text.find('.', at) != text.npos &&
         text.back() != '.' && text.size() <= 200 && text.find_first_of(" <>\"\r\n\t") == text.npos;
}

std::string AsOneLine(std::string_view text) {
  std::string line;
  for (int32_t at = 0, begin = 0; at < std::ssize(text); begin = at) {
    UChar32 letter = NextLetter(text, at);
    constexpr uint32_t kEnds = U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK;
    const bool steers =
        letter < 0 || U_GET_GC_MASK(letter) & kEnds || u_hasBinaryProperty(letter, UCHAR_BIDI_CONTROL);
    // A letter that stays is copied with all its bytes, from begin up to the new position.
    line += steers ? " " : text.substr(begin, at - begin);
  }
  return line;
}

std::string_view Trimmed(std::string_view text) {
  int32_t begin = 0, end = 0;
  for (int32_t at = 0, before = 0; at < std::ssize(text); before = at) {
    if (u_isUWhiteSpace(NextLetter(text, at))) continue;
    // While end is 0 no visible letter has been met, so only the first one sets begin. For " ab "
    // this gives begin 1 and end 3; blanks alone leave both at 0 and give an empty view.
    if (end == 0) begin = before;
    end = at;
  }
  return text.substr(static_cast<size_t>(begin), static_cast<size_t>(end - begin));
}

}  // namespace game
