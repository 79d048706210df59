/*
 * Looks up a name in a map that is read from JSON at the first call and then kept.
 */
#include "engine/core/build_settings.h"

#include "engine/core/log.h"
#include "engine/core/ordered_map.h"
#include "engine/core/read_json.h"

namespace engine {

const std::string& BuildSettings::Get(std::string_view name) {
  static const auto settings = ReadJson<OrderedMap<std::string, std::string>>("settings.json");
  // Static because Get returns a reference, which must outlive the call.
  static const std::string none;
  if (const std::string* value = settings.Find(name)) return *value;
  Log::Error("BuildSettings", "content/settings.json has no \"" + std::string(name) + "\"");
  return none;
}

}  // namespace engine
