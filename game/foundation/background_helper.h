#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace game {

// Reloads the game with fresh data when the player comes back after a long time in the background.
class BackgroundHelper : public engine::Component {
 public:
  FIELDS(BackgroundHelper)
  static constexpr const char* REASON_TIME_END = "TimeOut";

  // Seconds in the background that are still fine.
  static void SetRestartThresholdTime(int seconds) { restartThresholdTime_ = seconds; }

  // While anyone of these answers true (a purchase, a video), the time outside doesn't count.
  using Ignore = std::function<bool()>;
  static int AddIgnore(Ignore ignore);  // a number for RemoveIgnore
  static void RemoveIgnore(int number);
  // Others that may want a reload: they give a reason, or "".
  using Check = std::function<std::string(float secondsPaused)>;
  static int AddCheck(Check check);
  static void RemoveCheck(int number);

  // The player's tutorial progress; none before the record is there. Early lessons are never interrupted.
  static inline std::function<int()> tutorialProgress = [] { return 1 << 30; };
  static inline std::function<void(int seconds, const std::string& reason)> report;

  void OnAppPaused(bool paused) override;
  void RestartGame(float secondsPaused, const std::string& reason);

 private:
  static inline int restartThresholdTime_ = 120;
  double pauseTime_ = -1;  // real time of the last pause; -1: none
};

}  // namespace game
