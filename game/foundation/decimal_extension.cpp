/*
 * Writes an amount of money in the style of its currency, from a fixed table of signs, separators
 * and decimals. The number is rounded and grouped without its minus, which is joined on at the end
 * with the currency sign. A code that isn't in the table gives nullopt.
 */
#include "game/foundation/decimal_extension.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "game/foundation/letter_case.h"

namespace game::Algorithms {

std::optional<std::string> DecimalExtension::FormatCurrency(double amount, std::string_view isoCode) {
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
    if (style.code != ToUpperCase(isoCode)) continue;
    char digits[64];
    std::snprintf(digits, sizeof digits, "%.*f", style.decimals, std::abs(amount));
    std::string number = digits;
    // Without decimals there is no point, as for JPY, so the end of the number stands in for it
    // and grouping starts there.
    size_t point = std::min(number.find('.'), number.size());
    if (point < number.size()) number[point] = style.point;
    // Goes left from the point in threes: for 1234567.89 `at` begins at 7 and separators go in at
    // 4 and 1, giving 1,234,567.89. Stopping at 3 keeps 123456 from becoming ,123,456.
    for (size_t at = point; at > 3;) number.insert(at -= 3, 1, style.thousands);
    std::string sign(style.sign);
    // The minus leads even where the currency sign stands behind: -1234.5 in EUR becomes
    // "-1.234,50 €".
    return (amount < 0 ? "-" : "") + (style.behind ? number + sign : sign + number);
  }
  return std::nullopt;
}

}  // namespace game::Algorithms
