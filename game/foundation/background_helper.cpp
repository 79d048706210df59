#include "game/foundation/background_helper.h"

#include "engine/core/engine.h"
#include "game/foundation/boot_state.h"

namespace game {

COMPONENT(BackgroundHelper);

namespace {

template <class Function>
struct Subscribers {
  std::vector<std::pair<int, Function>> list;
  int next = 1;
  int Add(Function function) {
    list.push_back({next, std::move(function)});
    return next++;
  }
  void Remove(int number) {
    std::erase_if(list, [number](const auto& entry) { return entry.first == number; });
  }
};
Subscribers<BackgroundHelper::Ignore> ignores;
Subscribers<BackgroundHelper::Check> checks;

constexpr int kLastProtectedStep = 180;  // of the tutorial

}  // namespace

int BackgroundHelper::AddIgnore(Ignore ignore) { return ignores.Add(std::move(ignore)); }
void BackgroundHelper::RemoveIgnore(int number) { ignores.Remove(number); }
int BackgroundHelper::AddCheck(Check check) { return checks.Add(std::move(check)); }
void BackgroundHelper::RemoveCheck(int number) { checks.Remove(number); }

void BackgroundHelper::OnAppPaused(bool paused) {
  double now = engine::Engine::Get().RealTime();
  if (paused) {
    pauseTime_ = now;
    return;
  }
  auto seconds = static_cast<float>(now - pauseTime_);
  if (tutorialProgress() <= kLastProtectedStep) return;
  for (const auto& [number, ignore] : ignores.list)
    if (ignore()) return;
  if (seconds > static_cast<float>(restartThresholdTime_)) return RestartGame(seconds, REASON_TIME_END);
  for (const auto& [number, check] : checks.list)
    if (std::string reason = check(seconds); !reason.empty()) return RestartGame(seconds, reason);
}

void BackgroundHelper::RestartGame(float seconds, const std::string& reason) {
  if (report) report(static_cast<int>(seconds), reason);
  BootState::reloadGame(true);
}

}  // namespace game
