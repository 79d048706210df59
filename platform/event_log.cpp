/*
 * Appends each event as one line of JSON to a file in the data folder, and moves the file aside
 * once it has grown too big. Without an engine there is no data folder, and the event is dropped.
 */
#include "platform/event_log.h"

#include <boost/json.hpp>
#include <fstream>

#include "engine/core/engine.h"

namespace platform {

namespace {
constexpr uintmax_t kLargestFile = 1 << 20;  // bytes; then it begins anew, and the one before is kept
}

void EventLog::Write(std::string_view service, std::string_view event, const Parameters& parameters,
                     double value, std::string_view text) {
  if (!engine::Engine::Exists()) return;
  boost::json::object line{{"service", service}, {"event", event}};
  if (value != 0) line["value"] = value;
  if (!text.empty()) line["text"] = text;
  // Written last, so a parameter called "event" or "value" replaces the field above.
  for (const auto& [name, parameter] : parameters) line[name] = parameter;
  std::filesystem::path file = engine::Engine::Get().options().data / "events.log";
  std::error_code error;
  // The error must be checked too: for a missing file the size comes back as the largest number
  // there is.
  if (uintmax_t size = std::filesystem::file_size(file, error); !error && size > kLargestFile)
    std::filesystem::rename(file, std::filesystem::path(file) += ".old", error);
  std::ofstream(file, std::ios::app) << boost::json::serialize(line) << '\n';
}

}  // namespace platform
