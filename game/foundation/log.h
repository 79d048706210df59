#pragma once

#include <map>
#include <string_view>

#include "engine/core/log.h"
#include "engine/core/type.h"

namespace game {

// The engine's log, and beside it messages by category, which a developer can switch off.
class Log : public engine::Log {
 public:
  enum class LogType {
    Undefined,
    Shop,
    Analytics,
    Framerate,
    Network,
    Ads,
    Login,
    Notifications,
    GraphicsDetail
  };

  // A category that is absent is off, as Login is at first.
  static std::map<LogType, bool> allowedLogs;

  static void log(std::string_view message, LogType type);
  static void warning(std::string_view message) { Warning("Log", message); }
};
ENUM_NAMES(Log::LogType, Undefined, Shop, Analytics, Framerate, Network, Ads, Login, Notifications,
           GraphicsDetail)

}  // namespace game
