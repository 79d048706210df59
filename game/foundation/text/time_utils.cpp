/*
 * Turns race times and durations into texts, and floats into whole units. Float input is first
 * rounded or floored to an integer number of milliseconds or seconds and only then split by
 * division, so that the parts of one text agree with each other. Race times meet in RaceTime, hour
 * durations in Span. Only GetTimeLeft reads outside state, the current time of the data context.
 */
#include "game/foundation/text/time_utils.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

#include "engine/math/numbers.h"
#include "game/data/data_context.h"
#include "game/data/markup.h"

namespace game {

namespace {

// Results are cut at 63 characters. The arguments pass through C varargs, so strings must come as
// char pointers.
template <class... Arguments>
std::string Print(const char* format, Arguments... arguments) {
  char text[64];
  std::snprintf(text, sizeof text, format, arguments...);
  return text;
}

// Whole days, hours and minutes of a float number of hours.
struct Span {
  int days, hours, minutes;
  // Rounding to whole seconds comes before the split, because floats fall just short: 0.7f hours
  // is 2519.99996 seconds, which would truncate to 41 minutes instead of 42.
  explicit Span(float duration) {
    int64_t total = std::llround(static_cast<double>(duration) * TimeUtils::SECONDS_IN_ONE_HOUR);
    days = static_cast<int>(total / TimeUtils::SECONDS_IN_ONE_DAY);
    hours = static_cast<int>(total % TimeUtils::SECONDS_IN_ONE_DAY / TimeUtils::SECONDS_IN_ONE_HOUR);
    minutes = static_cast<int>(total / 60 % TimeUtils::MINUTES_IN_ONE_HOUR);
  }
};

// Between seconds and milliseconds, as the player's language writes it.
std::string DecimalSign() {
  // Formats a zero with one decimal and cuts off the digit at either end; what remains is the
  // sign, even if it takes several bytes.
  const std::string zero = Decimal(0, 1);
  return zero.substr(1, zero.size() - 2);
}

// 83456 gives 1, 23 and 456. Minutes wrap at the hour, so 3661000 reads as 1:01 and no
// milliseconds.
std::string RaceTime(int milliseconds) {
  return Print("%d:%02d%s%03d", milliseconds / 60000 % TimeUtils::MINUTES_IN_ONE_HOUR,
               milliseconds / 1000 % 60, DecimalSign().c_str(), milliseconds % 1000);
}

// Milliseconds within a day; a fraction that rounds up carries into the seconds.
int MillisecondsOfDay(float seconds) {
  // Taking the remainder first keeps the product within int, at most 86400000. Rounding happens on
  // the total, so 59.9996 becomes 60000 and reads as a full minute.
  double time = std::fmod(static_cast<double>(seconds), 86400.0);
  return engine::RoundToInt(time * 1000) % 86400000;
}

}  // namespace

int64_t TimeUtils::FloatTimeToLong(float seconds) {
  double milliseconds = std::floor(seconds * 1000);
  constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
  // NaN passes through clamp unchanged and has no defined integer value, so it is caught before
  // the cast.
  return std::isnan(milliseconds) ? 0 : static_cast<int64_t>(std::clamp(milliseconds, least, most));
}

std::string TimeUtils::MillisToFormattedEventTime(std::optional<int> milliseconds) {
  if (!milliseconds || *milliseconds <= 0) return "-:--" + DecimalSign() + "---";
  return RaceTime(*milliseconds);
}

std::string TimeUtils::GetFormattedSmallTime(float seconds) { return RaceTime(MillisecondsOfDay(seconds)); }

// The sign is the reverse of the input's: -1.25 gives "+ 1.250", and zero also gets the plus.
std::string TimeUtils::GetFormattedTimeDifference(float seconds) {
  int time = MillisecondsOfDay(std::abs(seconds));
  return (seconds > 0 ? "- " : "+ ") + Decimal(time / 1000.0, 3);
}

int64_t TimeUtils::GetTimeLeft(int64_t time) { return CalculateTimeLeft(time, DataContext::Current().Now()); }

// Must choose its cases exactly as GetHourDurationType does, since the two are read together: 50
// hours give 2 and "day", anything from one day up to two gives 24 and "hour".
int TimeUtils::GetHourDuration(float hours) {
  Span span(hours);
  return span.days == 1 ? 24 : span.days >= 2 ? span.days : span.hours >= 1 ? span.hours : span.minutes;
}

std::string TimeUtils::GetHourDurationType(float hours) {
  Span span(hours);
  return span.days >= 2 ? "day" : span.days == 1 || span.hours >= 1 ? "hour" : "min";
}

std::string TimeUtils::GetHourDurationString(float hours) {
  Span span(hours);
  if (span.days == 1) return "24h";
  if (span.days >= 2) return Print("%dd", span.days);
  if (span.hours == 0) return Print("%dmin", span.minutes);
  return span.minutes == 0 ? Print("%dh", span.hours) : Print("%dh %dmin", span.hours, span.minutes);
}

std::string TimeUtils::GetFormattedTime(float seconds) {
  // Negative durations count as zero and read "0s".
  int total = std::max(0, engine::RoundToInt(seconds));
  int days = total / SECONDS_IN_ONE_DAY, hours = total % SECONDS_IN_ONE_DAY / SECONDS_IN_ONE_HOUR;
  int minutes = total / 60 % MINUTES_IN_ONE_HOUR;
  if (days > 0) return Print("%dd %dh", days, hours);
  if (hours > 0) return Print("%dh %dmin", hours, minutes);
  return minutes > 0 ? Print("%dmin %ds", minutes, total % 60) : Print("%ds", total);
}

double TimeUtils::GetDurationInHoursFromSeconds(double start, double end) {
  // Rounds to hundredths of an hour: 100 seconds are 0.0278 hours and give 0.03. An end before the
  // start gives a negative result.
  return std::nearbyint((end - start) / SECONDS_IN_ONE_HOUR * 100) / 100;
}

}  // namespace game
