#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/analytics/analytics_parameters.h"

namespace platform {

// Where the stand-ins for statistics services put what a phone would send away: a line of JSON each in the
// data folder's "events.log". A thread of its own does the writing, so no frame waits for the disk. Never
// hand it secrets or addresses with their queries.
class EventLog {
 public:
  // Bytes. A file that would grow beyond becomes "events.log.old", in place of the one before.
  static constexpr uintmax_t kLargestFile = 1 << 20;

  struct Entry {
    std::string client;  // who got it: "engagement"
    std::string call;    // what for: "event", "attributes", "purchase"
    std::string name;
    std::optional<double> value;
    std::string info;
    SharedParameters parameters;
    double time = 0;  // real seconds since the game began; set by Write
  };

  static void Write(Entry entry);
  // Both files as they stand when all that was written has arrived, oldest first. For tests and developers.
  static std::vector<Entry> Read();
};

}  // namespace platform
