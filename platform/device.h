#pragma once

#include <chrono>
#include <string>

namespace platform {

// The machine that the game runs on.
class Device {
 public:
  using Time = std::chrono::sys_time<std::chrono::milliseconds>;

  // By the device's own clock, which the player can set. Without a window it moves with the frames.
  static Time Now();
  static float LocalHour();  // of the day in the device's time zone: 17.5 at half past five in the afternoon
  // "2031-04-09T17:05:00.250+02:00" in the device's time zone, and back; the epoch for anything else.
  static std::string LocalTimeText(Time time);
  static Time ParseTime(const std::string& text);

  static const std::string& OperatingSystem();  // "Linux 6.1.0"
  static const std::string& ProcessorType();
  static int ProcessorCount();
  static std::string Installer() { return "local"; }  // the store that the game came from
};

}  // namespace platform
