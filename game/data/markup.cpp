/*
 * Builds the strings that players read: arguments put into templates, colour tags, and numbers.
 * FormatText hands each argument with its format to Formatted, which leaves anything that isn't a
 * number alone. Decimal and Percent ask the current context for the language, so they need one in
 * place, as do "F" formats and abbreviated numbers.
 */
#include "game/data/markup.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/math/numbers.h"
#include "engine/text/culture.h"
#include "game/data/data_context.h"

namespace game {

namespace {

// "D2": a whole number of at least two digits. "F1": one decimal. What is no number stays as it is.
std::string Formatted(const std::string& argument, std::string_view format) {
  // Limits the width that a text can ask for, so that the padding fits into the 64 bytes below.
  constexpr int kMostDigits = 30;
  double number = 0;
  auto [end, error] = std::from_chars(argument.data(), argument.data() + argument.size(), number);
  // The whole argument has to be a number; "12abc" is returned as it is.
  if (format.empty() || error != std::errc() || end != argument.data() + argument.size()) return argument;
  // These defaults hold when no digits follow the letter, because from_chars leaves its target
  // alone on failure.
  int digits = format[0] == 'F' ? 2 : 1;
  std::from_chars(format.data() + 1, format.data() + format.size(), digits);
  digits = std::clamp(digits, 0, kMostDigits);
  if (format[0] == 'F') return Decimal(number, digits);
  if (format[0] != 'D') return argument;
  char text[64];
  // The width includes the minus sign, hence one more for negative numbers: with "D2", 5 becomes
  // "05" and -5 becomes "-05".
  std::snprintf(text, sizeof text, "%0*.0f", digits + (number < 0 ? 1 : 0), number);
  return text;
}

}  // namespace

std::string FormatText(std::string_view text, const std::vector<std::string>& arguments) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    char c = text[i];
    if ((c == '{' || c == '}') && i + 1 < text.size() && text[i + 1] == c) {
      result.push_back(c);
      ++i;
      continue;
    }
    size_t end = c == '{' ? text.find('}', i) : text.npos;
    size_t index = 0;
    if (end != text.npos) {
      auto [stop, error] = std::from_chars(text.data() + i + 1, text.data() + end, index);
      // Parsing stops at the closing brace at the latest, so *stop can be read. In "{1:D2}" it
      // stops at the colon and "D2" is passed on; "{5}" with two arguments fails the last test and
      // is copied as text.
      if (error == std::errc() && (*stop == '}' || *stop == ':') && index < arguments.size()) {
        result += Formatted(arguments[index], {stop + (*stop == ':' ? 1 : 0), text.data() + end});
        i = end;
        continue;
      }
    }
    result.push_back(c);  // a damaged place stays visible
  }
  return result;
}

std::string ColorTag(Color color) {
  // Clamping keeps each channel to two hex digits. The fraction is cut off: 0.5 gives 127, "7F".
  auto channel = [](float value) { return static_cast<unsigned>(engine::Clamp01(value) * 255); };
  char digits[12];
  std::snprintf(digits, sizeof digits, "%02X%02X%02X%02X", channel(color.r), channel(color.g),
                channel(color.b), channel(color.a));
  return "<color=#" + std::string(digits) + ">";
}

std::string Colorized(std::string_view text, Color color) {
  return ColorTag(color).append(text).append("</color>");
}

std::string WithColoredAccents(std::string_view text, Color color) {
  std::string result;
  while (true) {
    size_t open = text.find("<a>");
    if (open == text.npos) return result.append(text);
    result.append(text.substr(0, open)).append(ColorTag(color));
    text.remove_prefix(open + 3);
    size_t close = text.find("</a>");
    // Without a closing "</a>", substr takes all that is left, so the colour runs to the end and
    // its tag is still closed.
    result.append(text.substr(0, close)).append("</color>");
    if (close == text.npos) return result;
    text.remove_prefix(close + 4);
  }
}

std::string Decimal(double value, int digits) {
  return engine::Culture::Decimal(value, digits, DataContext::Current().calls->LocalLanguage());
}

std::string Percent(double fraction, int digits) {
  return engine::Culture::Percent(fraction, digits, DataContext::Current().calls->LocalLanguage());
}

std::string Abbreviated(float number) {
  // Largest first, since the first one that fits is used.
  constexpr std::pair<double, char> abbreviations[] = {{1e9, 'B'}, {1e6, 'M'}, {1e3, 'K'}};
  for (auto [key, letter] : abbreviations) {
    if (number < key) continue;
    double rest = std::fmod(number, key);
    // The cap keeps a nearly full unit from rounding up: 1999 has a rest of 999, which rounds to
    // 10 tenths, and becomes 1.9K. With no tenths the decimal is dropped: 2040 becomes 2K.
    int tenth = std::min(engine::RoundToInt(rest / (key / 10)), 9);
    return Decimal((number - rest) / key + tenth / 10.0, tenth ? 1 : 0) + letter;
  }
  char text[32];
  // Numbers below 1000, negative ones included, end up here and don't pass through the language's
  // number format.
  std::snprintf(text, sizeof text, "%.7g", number);
  return text;
}

}  // namespace game
