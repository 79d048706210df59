#pragma once

#include <string>
#include <string_view>

#include "engine/core/ordered_map.h"

namespace platform {

// Stands in for the services that collect statistics: every event becomes a line of JSON in the data folder's
// "events.log", where tests and developers can read it. Never hand it secrets or addresses with their
// queries.
class EventLog {
 public:
  using Parameters = engine::OrderedMap<std::string, std::string>;
  static void Write(std::string_view service, std::string_view event, const Parameters& parameters = {},
                    double value = 0, std::string_view text = "");
};

}  // namespace platform
