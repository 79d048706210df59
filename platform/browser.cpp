/*
 * Hands a web address to the desktop's xdg-open, after a check of its scheme. The check sits in
 * Open, ahead of the replaceable launch function, so a replacement needs none of its own for calls
 * that come through Open.
 */
#include "platform/browser.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/core/engine.h"
#include "engine/core/log.h"

namespace platform {

namespace {

void AskDesktop(const std::string& url) {
  if (engine::Engine::Get().headless()) return;
  const char* arguments[] = {"xdg-open", url.c_str(), nullptr};
  pid_t child = 0;
  // No shell takes part: characters such as & in the address reach xdg-open unchanged.
  if (posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ) != 0)
    return engine::Log::Warning("Browser", "this desktop has no xdg-open, so the page stays closed");
  // Someone has to collect the child's exit status, or it stays a zombie while the game runs. The
  // thread does so without holding up the caller.
  std::thread([child] { waitpid(child, nullptr, 0); }).detach();
}

}  // namespace

std::function<void(const std::string& url)> Browser::launch = AskDesktop;

bool Browser::Open(const std::string& url) {
  if (!url.starts_with("https://") && !url.starts_with("http://")) {
    engine::Log::Warning("Browser", "only web addresses are opened");
    return false;
  }
  launch(url);
  return true;
}

}  // namespace platform
