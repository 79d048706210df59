/*
 * Builds, reads, splits and compares short strings in plain functions that share no state. Numbers
 * outside a function's range give a placeholder, an empty text or no value instead of an error.
 * Versions are compared by cutting one part after another off the front of two views.
 */
#include "game/data/text.h"

#include <algorithm>
#include <charconv>

#include "engine/text/unicode.h"

namespace game {

namespace {
// Changes ASCII letters only: the bytes of an "É" pass as they are, so it never equals "é".
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }
}  // namespace

// Narrowing to float first drops the noise of double sums: 0.30000000000000004 becomes "0.3".
// to_chars writes no final zero, so the end of the text comes from its result.
std::string Number(double value) {
  char buffer[32];
  auto result = std::to_chars(buffer, buffer + sizeof buffer, static_cast<float>(value));
  return {buffer, result.ptr};
}

std::string WithoutLineBreaks(std::string_view text) {
  std::string result(text);
  std::erase_if(result, [](char letter) { return letter == '\r' || letter == '\n'; });
  return result;
}

std::string OrNull(std::string_view text) { return std::string(text.empty() ? "null" : text); }

std::string RomanNumber(int number) {
  constexpr const char* numerals[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
  return number >= 1 && number <= 10 ? numerals[number - 1] : "-";
}

std::string_view MonthKey(int month) {
  constexpr std::string_view kMonths[] = {"MONTH_JANUARY", "MONTH_FEBRUARY", "MONTH_MARCH",
                                          "MONTH_APRIL",   "MONTH_MAY",      "MONTH_JUNE",
                                          "MONTH_JULY",    "MONTH_AUGUST",   "MONTH_SEPTEMBER",
                                          "MONTH_OCTOBER", "MONTH_NOVEMBER", "MONTH_DECEMBER"};
  return month >= 1 && month <= 12 ? kMonths[month - 1] : "";
}

// "12" gives 12; "12 ", "+12", an empty text and a number too large for int give none.
std::optional<int> WholeNumber(std::string_view text) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char x, char y) { return Lower(x) == Lower(y); });
}

std::string SnakeCase(std::string_view pascalCase, bool toUpperCase) {
  std::string text;
  for (char letter : pascalCase) {
    if (letter != Lower(letter) && !text.empty()) text += '_';
    text += letter;
  }
  return toUpperCase ? engine::ToUpperCase(text) : text;
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (;;) {
    size_t end = text.find(separator);
    // Without a further separator `end` is npos, which takes all the rest. So "a," gives "a" and
    // "", and an empty text gives one empty piece.
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string result;
  for (const std::string& part : parts) {
    // Compares addresses, not contents: a later part that equals the first still gets its
    // separator.
    if (&part != &parts.front()) result += separator;
    result += part;
  }
  return result;
}

bool IsJsonNull(std::string_view text) {
  size_t start = text.find_first_not_of(" \t\r\n");
  return start != text.npos && text.substr(start).starts_with("null");
}

namespace {
// Cuts the front part and its dot off `text`; min keeps the last part, which has no dot, within
// bounds. A part such as "beta" counts as 0.
int TakePart(std::string_view& text) {
  std::string_view part = text.substr(0, text.find('.'));
  text.remove_prefix(std::min(text.size(), part.size() + 1));
  int number = 0;
  std::from_chars(part.data(), part.data() + part.size(), number);
  return number;
}
}  // namespace

int CompareVersions(std::string_view a, std::string_view b) {
  while (!a.empty() || !b.empty()) {
    int partA = TakePart(a), partB = TakePart(b);
    // Compared as numbers, so "1.10" is newer than "1.9". A used-up side yields 0, which makes
    // "1.2" equal to "1.2.0".
    if (partA != partB) return partA < partB ? -1 : 1;
  }
  return 0;
}

}  // namespace game
