#include "platform/event_log.h"

#include <boost/json.hpp>
#include <fstream>

#include "engine/core/engine.h"

namespace platform {

void EventLog::Write(std::string_view service, std::string_view event, const Parameters& parameters,
                     double value, std::string_view text) {
  if (!engine::Engine::Exists()) return;
  boost::json::object line{{"service", service}, {"event", event}};
  if (value != 0) line["value"] = value;
  if (!text.empty()) line["text"] = text;
  for (const auto& [name, parameter] : parameters) line[name] = parameter;
  std::ofstream(engine::Engine::Get().options().data / "events.log", std::ios::app)
      << boost::json::serialize(line) << '\n';
}

}  // namespace platform
