/*
 * Converts bytes to hex, Base64 and percent-encoded text and back. Both Base64 decoders strip
 * their padding and share DecodeBase64Digits, and the URL variant differs by swapping two
 * characters before or after the common code. Hex and Base64 decoders give none at the first bad
 * character, whereas UrlDecode copies what it can't decode.
 */
#include "engine/net/encoding.h"

#include <array>
#include <cstdint>

namespace engine {
namespace {

constexpr std::string_view kHexDigits = "0123456789abcdef";
constexpr std::string_view kBase64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

int HexValue(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

// Filled at compile time: a digit's byte leads to its value 0..63, every other byte to -1.
constexpr std::array<int8_t, 256> kBase64Values = [] {
  std::array<int8_t, 256> values{};
  values.fill(-1);
  for (size_t i = 0; i < kBase64Digits.size(); ++i)
    values[static_cast<uint8_t>(kBase64Digits[i])] = static_cast<int8_t>(i);
  return values;
}();

// Digits without their padding.
std::optional<std::string> DecodeBase64Digits(std::string_view digits) {
  // Four digits carry three bytes, and a rest of two or three digits carries one or two. A single
  // digit holds 6 bits, too few for a byte.
  if (digits.size() % 4 == 1) return std::nullopt;
  std::string bytes;
  bytes.reserve(digits.size() * 3 / 4);
  uint32_t bits = 0;
  int count = 0;
  for (char c : digits) {
    int value = kBase64Values[static_cast<uint8_t>(c)];
    if (value < 0) return std::nullopt;
    // Collects 6 bits per digit and gives off a byte once 8 are there. "TQ" is 19 and 16: 12 bits,
    // of which the upper 8 are 77, "M". Bits already used drift out at the top, which is harmless
    // in an unsigned number.
    bits = bits << 6 | static_cast<uint32_t>(value);
    count += 6;
    if (count < 8) continue;
    count -= 8;
    bytes.push_back(static_cast<char>(bits >> count & 0xff));
  }
  return bytes;
}

}  // namespace

std::string ToHex(std::string_view bytes) {
  std::string text;
  text.reserve(bytes.size() * 2);
  for (char c : bytes) {
    // The cast comes first because char may be signed, and a negative value would give an index
    // outside the digits.
    text.push_back(kHexDigits[static_cast<uint8_t>(c) >> 4]);
    text.push_back(kHexDigits[static_cast<uint8_t>(c) & 15]);
  }
  return text;
}

std::optional<std::string> FromHex(std::string_view text) {
  if (text.size() % 2) return std::nullopt;
  std::string bytes;
  bytes.reserve(text.size() / 2);
  for (size_t i = 0; i < text.size(); i += 2) {
    int high = HexValue(text[i]), low = HexValue(text[i + 1]);
    if (high < 0 || low < 0) return std::nullopt;
    bytes.push_back(static_cast<char>(high << 4 | low));
  }
  return bytes;
}

std::string ToBase64(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    size_t count = std::min<size_t>(3, bytes.size() - i);
    uint32_t bits = 0;
    // Bytes missing from the last group count as zeros, so that the digits still line up at the
    // top of the 24 bits.
    for (size_t k = 0; k < 3; ++k) bits = bits << 8 | (k < count ? static_cast<uint8_t>(bytes[i + k]) : 0u);
    // A group of `count` bytes needs count + 1 digits and "=" fills the rest: "M" becomes "TQ==".
    for (size_t k = 0; k < 4; ++k)
      text.push_back(k <= count ? kBase64Digits[bits >> (18 - 6 * k) & 63] : '=');
  }
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  if (text.size() % 4) return std::nullopt;
  // Takes off two signs at most. A third stays and is refused later, as it is no digit.
  for (int padding = 0; padding < 2 && text.ends_with('='); ++padding) text.remove_suffix(1);
  return DecodeBase64Digits(text);
}

std::string ToBase64Url(std::string_view bytes) {
  std::string text = ToBase64(bytes);
  while (text.ends_with('=')) text.pop_back();
  for (char& c : text) c = c == '+' ? '-' : c == '/' ? '_' : c;
  return text;
}

std::optional<std::string> FromBase64Url(std::string_view text) {
  while (text.ends_with('=')) text.remove_suffix(1);
  std::string digits(text);
  for (char& c : digits) {
    // These two belong to the other alphabet. They must be caught before the swap, after which
    // they would pass as digits.
    if (c == '+' || c == '/') return std::nullopt;
    c = c == '-' ? '+' : c == '_' ? '/' : c;
  }
  return DecodeBase64Digits(digits);
}

std::string UrlEncode(std::string_view text) {
  std::string encoded;
  encoded.reserve(text.size());
  for (char c : text) {
    // Spelled out as ranges so that the locale has no say. Bytes beyond ASCII are escaped one by
    // one, so "é" in UTF-8 becomes "%C3%A9".
    bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
                 c == '_' || c == '.' || c == '~';
    if (plain) {
      encoded.push_back(c);
    } else {
      encoded.push_back('%');
      encoded.push_back("0123456789ABCDEF"[static_cast<uint8_t>(c) >> 4]);
      encoded.push_back("0123456789ABCDEF"[static_cast<uint8_t>(c) & 15]);
    }
  }
  return encoded;
}

std::string UrlDecode(std::string_view text) {
  std::string decoded;
  decoded.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '+') {
      decoded.push_back(' ');
      continue;
    }
    // Both digits must lie inside the text before they are read. "%41" gives "A", while "%4" at
    // the end or "%zz" leaves -1 and the "%" is copied as it is.
    int high = text[i] == '%' && i + 2 < text.size() ? HexValue(text[i + 1]) : -1;
    int low = high >= 0 ? HexValue(text[i + 2]) : -1;
    if (low >= 0) {
      decoded.push_back(static_cast<char>(high << 4 | low));
      i += 2;
    } else {
      decoded.push_back(text[i]);
    }
  }
  return decoded;
}

}  // namespace engine
