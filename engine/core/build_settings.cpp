#include "engine/core/build_settings.h"

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/ordered_map.h"
#include "engine/core/resources.h"

namespace engine {
namespace {

OrderedMap<std::string, std::string> ReadSettings() {
  OrderedMap<std::string, std::string> settings;
  std::string error = "the file is missing";
  std::optional<std::string> text = Resources::ReadText("settings.json");
  if (!text || !FromJson(*text, settings, &error))
    Log::Error("BuildSettings", "content/settings.json: " + error);
  return settings;
}

}  // namespace

const std::string& BuildSettings::Get(std::string_view name) {
  static const OrderedMap<std::string, std::string> settings = ReadSettings();
  static const std::string none;
  if (const std::string* value = settings.Find(name)) return *value;
  Log::Error("BuildSettings", "content/settings.json has no \"" + std::string(name) + "\"");
  return none;
}

}  // namespace engine
