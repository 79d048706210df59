#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/ui/text.h"

namespace game {

// Counts down to the end of an offer or of a block's whole set of offers. Then it closes the card that it
// stands on, and sends for a new catalogue.
class UIShopItemTimer : public engine::Component {
 public:
  FIELDS(UIShopItemTimer, text)
  Ref<Text> text;

  // In Unix seconds. One that has ended already expires at once.
  void Initialize(int64_t expirationTime, std::function<void()> cb_expire = {}, std::string prefix = "");
  void Activate(bool active) { object().SetActive(active); }
  void OnFrame() override;

  static std::string Countdown(int64_t secondsLeft);  // "05:12:09"

 private:
  void OnTimerExpired();

  int64_t expirationTime_ = 0;
  bool running_ = false;
  std::function<void()> cb_expire_;
  std::string prefix_;
};

}  // namespace game
