#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/component.h"

namespace game {

// Reloads the game with fresh data when the player comes back after a long time in the background.
class BackgroundHelper : public engine::Component {
 public:
  FIELDS(BackgroundHelper)
  static constexpr const char* REASON_TIME_END = "TimeOut";

  // Who is asked, in the order they came. The subscriber takes itself out before it ends.
  template <class Action>
  class Subscribers {
   public:
    void Add(const void* subscriber, Action action) { list_.emplace_back(subscriber, std::move(action)); }
    void Remove(const void* subscriber) {
      std::erase_if(list_, [subscriber](const auto& entry) { return entry.first == subscriber; });
    }

   private:
    friend class BackgroundHelper;
    std::vector<std::pair<const void*, Action>> list_;
  };

  // While anyone of these answers true (a purchase, a video), the time outside doesn't count.
  using IgnoreBackgroundTimeCheckAction = std::function<bool()>;
  static inline Subscribers<IgnoreBackgroundTimeCheckAction> OnIgnoreBackgroundCheck;
  // Those that may want a reload: they give a reason, or "".
  using BackgroundTimeCheckAction = std::function<std::string(float pauseTimeDiff)>;
  static inline Subscribers<BackgroundTimeCheckAction> OnBackgroundTimeCheck;

  static inline int restartThresholdTime = 120;  // seconds in the background that are still fine
  static void SetRestartThresholdTime(int seconds) { restartThresholdTime = seconds; }
  static std::string CheckTimeDiff(float pauseTimeDiff);
  static void RestartGame(float pauseTimeDiff, const std::string& reloadReason);

  void OnCreated() override { OnBackgroundTimeCheck.Add(this, CheckTimeDiff); }
  void OnDestroyed() override { OnBackgroundTimeCheck.Remove(this); }
  void OnAppPaused(bool paused) override;

 private:
  double pauseTime_ = -1;  // real time of the last pause; -1: none
};

}  // namespace game
