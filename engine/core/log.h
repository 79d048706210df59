#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// One line a message on standard error: "[Tag] text". Never pass secrets, tokens or query strings.
class Log {
 public:
  static void Info(std::string_view tag, std::string_view text);
  static void Warning(std::string_view tag, std::string_view text);
  static void Error(std::string_view tag, std::string_view text);

  // Also hears every message, for tests and the developer page. An empty function removes it.
  static void SetListener(
      std::function<void(LogLevel, std::string_view tag, std::string_view text)> listener);
  static int ErrorCount();
};

}  // namespace engine
