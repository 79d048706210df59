/*
 * Passes a message to the engine's log only when its category stands in the table as true, and
 * gives the category's name along as the first argument.
 */
#include "game/foundation/log.h"

namespace game {

std::map<Log::LogType, bool> Log::allowedLogs = {
    {LogType::Undefined, true},     {LogType::Shop, true},          {LogType::Analytics, true},
    {LogType::Framerate, true},     {LogType::Network, true},       {LogType::Ads, true},
    {LogType::Notifications, true}, {LogType::GraphicsDetail, true}};

void Log::log(std::string_view message, LogType type) {
  auto allowed = allowedLogs.find(type);
  if (allowed != allowedLogs.end() && allowed->second) Info(TextOf(TypeOf<LogType>(), &type), message);
}

}  // namespace game
