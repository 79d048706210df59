#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/ui/text.h"

namespace game {

// Counts down to a time of the server's clock, in its two largest units: "2d 5h", "4m 10s".
class TimerView : public engine::Component {
 public:
  FIELDS(TimerView, localizationKey, localizationKeyShort, shortFormat, localizationKeyTimeEnd, timerText,
         withCaption, hideAfterEnd)
  static constexpr float UPDATE_RATE = 1;  // seconds

  std::string localizationKey = "CHALLENGE_TIME_LEFT";             // stands before the time
  std::string localizationKeyShort = "CHALLENGE_TIME_LEFT_SHORT";  // behind it, with `shortFormat`
  bool shortFormat = false;
  std::string localizationKeyTimeEnd = "EVENT_GENERIC_ENDED";
  Ref<Text> timerText;
  bool withCaption = false, hideAfterEnd = false;
  std::string OverrideCaption;  // localized already

  // In Unix seconds. An end that it knows already holds until ResetTimer.
  void SetTime(int64_t time);
  void ResetTimer() { endTime_.reset(); }
  void CountDown(int64_t time, std::string caption = "");  // anew, with that in front
  bool HasEnded() const { return !running_; }
  void SetTimeEndCallback(std::function<void()> callback) { onTimeEndCallback_ = std::move(callback); }
  using MessageCallback = std::function<void(const std::string& titleKey, const std::string& descriptionKey)>;
  void SetTimeEndCallback(MessageCallback callback, std::string titleKey, std::string descriptionKey);

  void OnEnabled() override { updateTimer_ = UPDATE_RATE; }  // its words are stale
  void OnFrame() override;

 private:
  void RefreshTime(int64_t time);
  std::string Format(int64_t secondsLeft) const;
  void End();

  std::optional<int64_t> endTime_;
  std::function<void()> onTimeEndCallbackMessages_, onTimeEndCallback_;
  float updateTimer_ = 0;
  bool running_ = false;
};

}  // namespace game
