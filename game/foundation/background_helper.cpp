/*
 * Times each pause of the application and decides on return whether the game must restart. The
 * tutorial step and the ignore callbacks can end that decision early; otherwise the checks are
 * asked in order, and the first reason given goes to RestartGame, which reports it before it
 * reloads.
 */
#include "game/foundation/background_helper.h"

#include "engine/core/engine.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(BackgroundHelper);

namespace {
constexpr int kLastProtectedStep = 180;  // of the tutorial
}

std::string BackgroundHelper::CheckTimeDiff(float pauseTimeDiff) {
  return pauseTimeDiff > static_cast<float>(restartThresholdTime) ? REASON_TIME_END : "";
}

void BackgroundHelper::OnAppPaused(bool paused) {
  double now = engine::Engine::Get().RealTime();
  if (paused) {
    pauseTime_ = now;
    return;
  }
  std::optional<int> step = tutorialProgress ? tutorialProgress() : std::nullopt;
  // Step 180 still ends here, 181 goes on. Without a callback or a step nothing is protected, and
  // the checks run.
  if (step && *step <= kLastProtectedStep) return;
  // Copies, since an answer may end its own subscription.
  auto ignores = OnIgnoreBackgroundCheck.list_;
  for (const auto& [subscriber, ignore] : ignores)
    if (ignore()) return;
  auto seconds = static_cast<float>(now - pauseTime_);
  auto checks = OnBackgroundTimeCheck.list_;
  for (const auto& [subscriber, check] : checks)
    if (std::string reason = check(seconds); !reason.empty()) return RestartGame(seconds, reason);
}

void BackgroundHelper::RestartGame(float pauseTimeDiff, const std::string& reloadReason) {
  if (report) report(static_cast<int>(pauseTimeDiff), reloadReason);
  BootState::reloadGame(true);
}

}  // namespace game
