/*
 * Changes the case of UTF-8 text without using a locale. Changed reads one letter at a time with
 * Next, lets Upper, Lower or the title rule replace it, and writes it back with Append. Latin,
 * Greek and Cyrillic letters of up to two bytes are covered; everything else passes through
 * unchanged.
 */
#include "game/foundation/letter_case.h"

#include <cstdint>

namespace game {
namespace {

// One letter of UTF-8; damaged bytes come out one by one.
char32_t Next(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
  auto follows = [&](size_t i) { return i < text.size() && (byte(i) & 0xc0) == 0x80; };
  uint8_t first = byte(at++);
  // Lead bytes below 0xc2 would only encode ASCII a second time. For c3 a9, 3 << 6 | 0x29 gives
  // 0xe9, an é.
  if (first >= 0xc2 && first < 0xe0 && follows(at)) return (first & 31u) << 6 | (byte(at++) & 63u);
  if (first >= 0xe0 && first < 0xf0 && follows(at) && follows(at + 1)) {
    char32_t letter = (first & 15u) << 12 | (byte(at) & 63u) << 6 | (byte(at + 1) & 63u);
    at += 2;
    return letter;
  }
  return first;  // also each byte of longer letters: they have no case here
}

void Append(std::string& text, char32_t letter, std::string_view original) {
  // A single byte from 0x80 up is a damaged or split letter and goes back raw; encoding it would
  // turn it into two bytes.
  if (letter < 0x80 || original.size() == 1) {
    text.push_back(static_cast<char>(letter));
  } else if (letter < 0x800) {
    text.push_back(static_cast<char>(0xc0 | letter >> 6));
    text.push_back(static_cast<char>(0x80 | (letter & 63)));
  } else {
    text += original;
  }
}

bool InPairs(char32_t letter) {  // capital and small letter take turns, the capital on even numbers
  return (letter >= 0x100 && letter < 0x138) || (letter >= 0x14a && letter < 0x178) ||
         (letter >= 0x460 && letter < 0x482) || (letter >= 0x48a && letter < 0x4c0) ||
         (letter >= 0x4d0 && letter < 0x530);
}
bool InOddPairs(char32_t letter) {
  return (letter >= 0x139 && letter < 0x149) || (letter >= 0x179 && letter < 0x17f);
}

char32_t Upper(char32_t c) {
  // 0xf7 is the division sign, which sits among the letters; Lower leaves out the multiplication
  // sign 0xd7 likewise.
  if ((c >= 'a' && c <= 'z') || (c >= 0xe0 && c <= 0xfe && c != 0xf7)) return c - 32;
  if (c == 0xff) return 0x178;
  if (c >= 0x430 && c <= 0x44f) return c - 32;  // Cyrillic
  if (c >= 0x450 && c <= 0x45f) return c - 80;
  // 0x3c2 is the sigma at the end of a word; 32 below it there is no letter.
  if (c >= 0x3b1 && c <= 0x3c9 && c != 0x3c2) return c - 32;  // Greek
  // The dotless i would otherwise become 0x130, the dotted capital, which isn't its partner. Lower
  // makes the matching exception.
  if (InPairs(c) && c != 0x131) return c & ~char32_t{1};
  // Here capitals are odd: 0x13a becomes 0x139, and 0x139 stays.
  if (InOddPairs(c)) return c % 2 ? c : c - 1;
  return c;
}

char32_t Lower(char32_t c) {
  if ((c >= 'A' && c <= 'Z') || (c >= 0xc0 && c <= 0xde && c != 0xd7)) return c + 32;
  if (c == 0x178) return 0xff;
  if (c >= 0x410 && c <= 0x42f) return c + 32;
  if (c >= 0x400 && c <= 0x40f) return c + 80;
  if (c >= 0x391 && c <= 0x3a9) return c + 32;
  if (InPairs(c) && c != 0x130) return c | 1;
  if (InOddPairs(c)) return c % 2 ? c + 1 : c;
  return c;
}

template <class Change>
std::string Changed(std::string_view text, Change change) {
  std::string result;
  // No change of case here moves a letter between one, two and three bytes, so the result is as
  // long as the text.
  result.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    size_t begin = at;
    char32_t letter = Next(text, at);
    std::string_view original = text.substr(begin, at - begin);
    // A damaged or longer letter came as single bytes: they aren't letters of their own.
    bool lone = original.size() == 1 && letter >= 0x80;
    Append(result, lone ? letter : change(letter), original);
  }
  return result;
}

}  // namespace

std::string ToUpperCase(std::string_view text) { return Changed(text, Upper); }

std::string ToLowerCase(std::string_view text) { return Changed(text, Lower); }

std::string ToTitleCase(std::string_view text) {
  bool begins = true;
  return Changed(text, [&](char32_t letter) {
    // A letter with two cases belongs to a word, and so do apostrophes, which keeps "don't" from
    // becoming "Don'T". Letters above 0x2fff, such as Chinese ones, have no case but count as
    // well. Anything else lets the next letter begin a word.
    bool partOfWord = Upper(letter) != Lower(letter) || letter == '\'' || letter == 0x2019 || letter > 0x2fff;
    char32_t changed = begins ? Upper(letter) : Lower(letter);
    begins = !partOfWord;
    return changed;
  });
}

}  // namespace game
