/*
 * Writes numbers, money and times through ICU. The helpers pass Written a function that opens a
 * formatter and fills a buffer; failures travel in ICU's error code, and Written turns them into
 * an empty string. Money takes its locale from the currency instead of a language: HomeOf looks
 * for a place that pays in it, and without one there is no result.
 */
#include "engine/text/culture.h"

#include <unicode/ucurr.h>
#include <unicode/udat.h>
#include <unicode/uloc.h>
#include <unicode/unum.h>
#include <unicode/ustring.h>

#include <algorithm>

#include "engine/text/unicode.h"

namespace engine {

namespace {

constexpr int kLongest = 400;  // characters; the largest double has 309 digits

// `write` is a function of ICU that fills a buffer.
template <class Write>
std::string Written(Write write) {
  UErrorCode error = U_ZERO_ERROR;
  UChar wide[kLongest];
  int32_t length = write(wide, kLongest, &error);
  // A text that doesn't fit counts as a failure as well, so the length is within the buffer from
  // here on.
  if (U_FAILURE(error)) return "";
  std::replace(wide, wide + length, u'\u202f', u'\u00a0');  // few fonts have the narrow one of these blanks
  // One UTF-16 unit takes at most three bytes in UTF-8; a pair of surrogates takes four for two
  // units.
  char bytes[kLongest * 3];
  u_strToUTF8(bytes, sizeof bytes, &length, wide, length, &error);
  return U_SUCCESS(error) ? std::string(bytes, length) : "";
}

std::string CurrencyOf(const char* locale) {
  return Written([locale](UChar* text, int32_t size, UErrorCode* error) {
    return ucurr_forLocale(locale, text, size, error);
  });
}

// "" when nobody pays in it. A code begins with its country, but for those that several share.
std::string HomeOf(const std::string& currency) {
  UErrorCode error = U_ZERO_ERROR;
  char home[ULOC_FULLNAME_CAPACITY] = "";
  // ICU fills in the likeliest language for a country: "USD" gives "und_US" and that becomes
  // "en_Latn_US". The euro has no country of its own in its code, so Germany stands in.
  std::string country = "und_" + (currency == "EUR" ? "DE" : currency.substr(0, 2));
  uloc_addLikelySubtags(country.c_str(), home, sizeof home, &error);
  // The guess counts only if that place really pays in this currency; otherwise all of ICU's
  // locales are searched, and the first that fits wins.
  if (U_SUCCESS(error) && CurrencyOf(home) == currency) return home;
  for (int32_t i = 0; i < uloc_countAvailable(); ++i)
    if (CurrencyOf(uloc_getAvailable(i)) == currency) return uloc_getAvailable(i);
  return "";
}

std::string FormatNumber(UNumberFormatStyle style, double value, int digits, std::string_view language) {
  return Written([&](UChar* text, int32_t size, UErrorCode* error) {
    icu::LocalUNumberFormatPointer format(
        unum_open(style, nullptr, 0, std::string(language).c_str(), nullptr, error));
    // The error code stays set, so Written discards this 0 and returns "".
    if (U_FAILURE(*error)) return 0;
    // Sets the least and the greatest number of digits at once: 2 with two digits becomes "2.00"
    // in English.
    unum_setAttribute(format.getAlias(), UNUM_FRACTION_DIGITS, digits);
    unum_setAttribute(format.getAlias(), UNUM_GROUPING_USED, false);
    return unum_formatDouble(format.getAlias(), value, text, size, nullptr, error);
  });
}

std::string FormatTime(int64_t time, std::string_view language, UDateFormatStyle date,
                       UDateFormatStyle clock) {
  return Written([&](UChar* text, int32_t size, UErrorCode* error) {
    icu::LocalUDateFormatPointer format(
        udat_open(clock, date, std::string(language).c_str(), nullptr, 0, nullptr, 0, error));
    // ICU counts in milliseconds, `time` in seconds. If opening failed, ICU's functions return at
    // once when they see the error, so the empty format isn't used.
    return udat_format(format.getAlias(), static_cast<UDate>(time) * 1000, text, size, nullptr, error);
  });
}

}  // namespace

std::optional<std::string> Culture::FormatCurrency(double amount, std::string_view isoCode) {
  std::string currency = ToUpperCase(isoCode);
  // The length is checked before HomeOf takes the first two letters for a country.
  std::string home = currency.size() == 3 && currency != "XXX" ? HomeOf(currency) : "";  // XXX: "no currency"
  if (home.empty()) return std::nullopt;
  return Written([&](UChar* text, int32_t size, UErrorCode* error) {
    icu::LocalUNumberFormatPointer format(unum_open(UNUM_CURRENCY, nullptr, 0, home.c_str(), nullptr, error));
    return unum_formatDouble(format.getAlias(), amount, text, size, nullptr, error);
  });
}

std::string Culture::Decimal(double value, int digits, std::string_view language) {
  return FormatNumber(UNUM_DECIMAL, value, digits, language);
}

std::string Culture::Percent(double fraction, int digits, std::string_view language) {
  // ICU multiplies by 100 itself: 0.256 with one digit becomes "25.6%" in English.
  return FormatNumber(UNUM_PERCENT, fraction, digits, language);
}

std::string Culture::ShortTime(int64_t time, std::string_view language) {
  return FormatTime(time, language, UDAT_NONE, UDAT_SHORT);
}

std::string Culture::ShortDateAndTime(int64_t time, std::string_view language) {
  return FormatTime(time, language, UDAT_SHORT, UDAT_SHORT);
}

bool Culture::OnSameDay(int64_t a, int64_t b) {
  // Compares the written dates, so the day changes at midnight in ICU's default time zone, not
  // after 24 hours: 23:59 and 00:01 differ. The language is fixed because the text is never shown.
  return FormatTime(a, "en", UDAT_LONG, UDAT_NONE) == FormatTime(b, "en", UDAT_LONG, UDAT_NONE);
}

}  // namespace engine
