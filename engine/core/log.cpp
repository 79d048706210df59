/*
 * Formats a message as one line on standard error and then hands it to the listener, if one is
 * set. The public calls all end in Write, and Error counts before it writes, so a listener already
 * sees the new count.
 */
#include "engine/core/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace engine {

namespace {
// Threads that download, write files or serve log too.
std::mutex mutex;
std::function<void(LogLevel, std::string_view, std::string_view)> listener;
std::atomic<int> errors = 0;

void Write(LogLevel level, std::string_view tag, std::string_view text) {
  const char* mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "warning " : "";
  // A string_view need not end in a null, so the precision limits what is printed.
  std::fprintf(stderr, "%s[%.*s] %.*s\n", mark, static_cast<int>(tag.size()), tag.data(),
               static_cast<int>(text.size()), text.data());
  std::unique_lock lock(mutex);
  // The copy is called after unlocking, so a listener may itself log or set another listener
  // without a deadlock.
  auto hears = listener;
  lock.unlock();
  if (hears) hears(level, tag, text);
}
}  // namespace

void Log::Info(std::string_view tag, std::string_view text) { Write(LogLevel::Info, tag, text); }
void Log::Warning(std::string_view tag, std::string_view text) { Write(LogLevel::Warning, tag, text); }
void Log::Error(std::string_view tag, std::string_view text) {
  ++errors;
  Write(LogLevel::Error, tag, text);
}

void Log::SetListener(std::function<void(LogLevel, std::string_view, std::string_view)> next) {
  std::lock_guard lock(mutex);
  listener = std::move(next);
}

int Log::ErrorCount() { return errors; }

}  // namespace engine
