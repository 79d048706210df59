/*
 * Turns an end time on the server's clock into a running countdown text. SetTime starts it,
 * OnFrame refreshes the words about once a second through RefreshTime, and End takes over once
 * nothing is left. The first end stored in endTime_ stays until it is reset, which is why
 * CountDown calls ResetTimer before SetTime.
 */
#include "game/widgets/counters/timer_view.h"

#include "engine/core/time.h"
#include "game/data/data_context.h"
#include "game/foundation/text/localization_helper.h"

namespace game {

COMPONENT(TimerView);

namespace {

// Shows the largest unit above zero and the one below it, even when that is 0. 183600 seconds give
// 2 days and 51 % 24 = 3 hours.
std::string Duration(int64_t total) {
  auto words = [](const char* key, int64_t first, int64_t second) {
    return LocalizationHelper::Format(key, {std::to_string(first), std::to_string(second)});
  };
  int64_t days = total / 86400, hours = total / 3600 % 24, minutes = total / 60 % 60, seconds = total % 60;
  if (days > 0) return words("TIMER_VIEW_DAYS_HOURS", days, hours);
  if (hours > 0) return words("TIMER_VIEW_HOURS_MINUTES", hours, minutes);
  if (minutes > 0) return words("TIMER_VIEW_MINUTES_SECONDS", minutes, seconds);
  return LocalizationHelper::Format("TIMER_VIEW_SECONDS", {std::to_string(seconds)});
}

}  // namespace

void TimerView::SetTimeEndCallback(MessageCallback callback, std::string titleKey,
                                   std::string descriptionKey) {
  // Cleared first, so an empty callback removes the earlier message.
  onTimeEndCallbackMessages_ = nullptr;
  if (callback) onTimeEndCallbackMessages_ = [=] { callback(titleKey, descriptionKey); };
}

void TimerView::SetTime(int64_t time) {
  running_ = true;
  object().SetActive(true);
  RefreshTime(time);
}

void TimerView::CountDown(int64_t time, std::string caption) {
  OverrideCaption = std::move(caption);
  withCaption = !OverrideCaption.empty();
  ResetTimer();
  SetTime(time);
}

void TimerView::OnFrame() {
  if (!running_ || !endTime_) return;
  updateTimer_ += Time::unscaledDelta;
  // OnEnabled sets the timer to the full rate, so the next frame that takes any time refreshes the
  // words.
  if (updateTimer_ > UPDATE_RATE) RefreshTime(*endTime_);
}

void TimerView::RefreshTime(int64_t time) {
  updateTimer_ = 0;
  if (!endTime_) endTime_ = time;
  int64_t left = time - DataContext::Current().Now();
  // A time already past ends here at once, so the callbacks can run inside SetTime.
  if (left <= 0) return End();
  if (timerText) timerText->text = Format(left);
}

std::string TimerView::Format(int64_t secondsLeft) const {
  std::string time = Duration(secondsLeft);
  if (!withCaption || (OverrideCaption.empty() && localizationKey.empty())) return time;
  std::string caption = OverrideCaption.empty()
                            ? LocalizationHelper::Find(shortFormat ? localizationKeyShort : localizationKey)
                            : OverrideCaption;
  return shortFormat ? time + " " + caption : caption + " " + time;
}

// The callbacks come last: they may start the timer anew, or close its page.
void TimerView::End() {
  endTime_.reset();
  running_ = false;
  if (timerText)
    timerText->text =
        localizationKeyTimeEnd.empty() ? "<ENDED>" : LocalizationHelper::Find(localizationKeyTimeEnd);
  // Hidden before the callbacks, because one that calls SetTime switches the object on again.
  if (hideAfterEnd) object().SetActive(false);
  // The braces copy both callbacks, so one may replace them while the loop runs.
  for (const std::function<void()>& callback : {onTimeEndCallbackMessages_, onTimeEndCallback_})
    if (callback) callback();
}

}  // namespace game
