/*
 * Answers questions about the machine: its clock, local time as text and back, system and
 * processor. Times are UTC milliseconds inside; the time zone comes in only when they are split
 * into local parts or turned into text. Facts that don't change are looked up at the first call
 * and kept.
 */
#include "platform/device.h"

#include <sys/utsname.h>

#include <cstdio>
#include <ctime>
#include <fstream>
#include <thread>

#include "engine/core/engine.h"

namespace platform {

using namespace std::chrono;

namespace {

std::tm Local(Device::Time time) {
  // Rounds down, also before 1970: a quarter second before the epoch is second -1 plus 750 ms, so
  // the thousandths in LocalTimeText are never negative.
  std::time_t whole = floor<seconds>(time).time_since_epoch().count();
  std::tm local{};
  localtime_r(&whole, &local);
  return local;
}

}  // namespace

Device::Time Device::Now() {
  if (!engine::Engine::Exists() || !engine::Engine::Get().headless())
    return floor<milliseconds>(system_clock::now());
  // Fixed at the first headless call. From then on only the engine's time moves the result, not
  // the system's clock.
  static const Time begun = floor<milliseconds>(system_clock::now());
  return begun + round<milliseconds>(duration<double>(engine::Engine::Get().RealTime()));
}

float Device::LocalHour() {
  std::tm now = Local(Now());
  return static_cast<float>(now.tm_hour) + static_cast<float>(now.tm_min) / 60;
}

std::string Device::LocalTimeText(Time time) {
  std::tm local = Local(time);
  char date[32], text[64];
  std::strftime(date, sizeof date, "%FT%T", &local);
  // Whole minutes without the sign, which is printed separately: an offset of -12600 seconds gives
  // 210, so "-03:30".
  int zone = static_cast<int>(std::abs(local.tm_gmtoff) / 60);
  std::snprintf(text, sizeof text, "%s.%03d%c%02d:%02d", date,
                static_cast<int>((time - floor<seconds>(time)).count()), local.tm_gmtoff < 0 ? '-' : '+',
                zone / 60, zone % 60);
  return text;
}

Device::Time Device::ParseTime(const std::string& text) {
  std::tm parts{};
  int thousandths = 0, zoneHours = 0, zoneMinutes = 0;
  char sign = 0;
  const char* rest = strptime(text.c_str(), "%Y-%m-%dT%T", &parts);
  // All four parts must be there. A text that ends in "Z" or has no thousandths gives the epoch.
  if (!rest || std::sscanf(rest, ".%3d%c%2d:%2d", &thousandths, &sign, &zoneHours, &zoneMinutes) != 4)
    return {};
  minutes zone = (hours(zoneHours) + minutes(zoneMinutes)) * (sign == '-' ? -1 : 1);
  // timegm reads the parts as UTC, so the zone is taken off afterwards: 17:05 at +02:00 becomes
  // 15:05.
  return Time(seconds(timegm(&parts))) + milliseconds(thousandths) - zone;
}

const std::string& Device::OperatingSystem() {
  static const std::string system = [] {
    utsname names{};
    uname(&names);
    return std::string(names.sysname) + " " + names.release;
  }();
  return system;
}

const std::string& Device::ProcessorType() {
  static const std::string type = [] {
    std::ifstream processors("/proc/cpuinfo");
    for (std::string line; std::getline(processors, line);)
      if (size_t colon = line.find(": "); line.starts_with("model name") && colon != line.npos)
        return line.substr(colon + 2);
    // Where no line has a model name, the machine's architecture has to do.
    utsname names{};
    uname(&names);
    return std::string(names.machine);
  }();
  return type;
}

int Device::ProcessorCount() {
  static const int count = static_cast<int>(std::thread::hardware_concurrency());
  return count;
}

}  // namespace platform
