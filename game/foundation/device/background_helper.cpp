/*
 * Decides on each return from the background whether the game must be reloaded. Lessons and ignore
 * callbacks can veto before the subscribed checks get the seconds spent away; CheckTimeDiff is one
 * of these checks, subscribed in OnCreated. RestartGame tells the statistics first and then asks
 * the boot for the reload.
 */
#include "game/foundation/device/background_helper.h"

#include "engine/core/engine.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/calls/telemetry_calls.h"

namespace game {

COMPONENT(BackgroundHelper);

// Exactly the threshold is still fine: with 120, a pause of 120 s gives no reason and one of 121 s
// gives "TimeOut".
std::string BackgroundHelper::CheckTimeDiff(float pauseTimeDiff) {
  return pauseTimeDiff > static_cast<float>(restartThresholdTime) ? REASON_TIME_END : "";
}

void BackgroundHelper::OnAppPaused(bool paused) {
  double now = engine::Engine::Get().RealTime();
  if (paused) {
    pauseTime_ = now;
    return;
  }
  const PlayerData* player = DataContext::Current().player;
  // While there is no player record nothing is protected, and the checks decide.
  if (player && player->FtueProgress() <= FTUEProgress::TeamsIntro) return;  // in the midst of lessons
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
  Upstairs<TelemetryCalls>().BackgroundReload(static_cast<int>(pauseTimeDiff), reloadReason);
  Upstairs<BootCalls>().ReloadGame(true);
}

}  // namespace game
