#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace game {

// Race times (whole milliseconds), durations (float seconds) and the server's time (Unix seconds) as texts.
class TimeUtils {
 public:
  static constexpr int MINUTES_IN_ONE_HOUR = 60, SECONDS_IN_ONE_HOUR = 3600, SECONDS_IN_ONE_DAY = 86400;

  static int64_t FloatTimeToLong(float seconds);
  static std::string MillisToFormattedEventTime(std::optional<int> milliseconds);  // 1:23.456, "-:--.---"
  static std::string GetFormattedSmallTime(float seconds);                         // m:ss.fff

  static int64_t CalculateTimeLeft(int64_t expirationTime, int64_t currentTime) {
    return expirationTime - currentTime;
  }
  static int64_t GetTimeLeft(int64_t time);  // from the server's now
  static bool HasTimeLeft(int64_t time) { return GetTimeLeft(time) > 0; }

  // The number and the unit of a duration label: 24 "hour", 2 "day", 30 "min".
  static int GetHourDuration(float hours);
  static std::string GetHourDurationType(float hours);
  static double GetDurationInHoursFromSeconds(double start, double end);

  // Only tests call these.
  static float LongTimeToFloat(int64_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }
  static std::string GetFormattedTimeDifference(float seconds);  // "+ 1.250": behind
  static std::string GetHourDurationString(float hours);         // "1h 30min"
  static std::string GetFormattedTime(float seconds);            // its two largest units: "2d 3h", "4min 5s"
};

}  // namespace game
