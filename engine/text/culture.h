#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Money, numbers and times as people of a country or a language write them. Times are Unix seconds, shown by
// the device's time zone; languages are codes like "de" and "zh-hant".
struct Culture {
  // As it is written where that currency is at home; none for a code that no country pays in.
  static std::optional<std::string> FormatCurrency(double amount, std::string_view isoCode);

  static std::string Decimal(double value, int digits, std::string_view language);  // "0,35" with two digits
  static std::string Percent(double fraction, int digits, std::string_view language);  // "35 %"

  static std::string ShortTime(int64_t time, std::string_view language);         // "14:05"
  static std::string ShortDateAndTime(int64_t time, std::string_view language);  // "23.05.26, 14:05"
  static bool OnSameDay(int64_t a, int64_t b);
};

}  // namespace engine
