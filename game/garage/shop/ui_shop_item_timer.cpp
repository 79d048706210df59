/*
 * The time left is worked out anew on each frame from the stored end time, so slow frames add no
 * drift. When it reaches zero the timer hides itself, marks the card above it as expired and then
 * calls back.
 */
#include "game/garage/shop/ui_shop_item_timer.h"

#include <algorithm>
#include <cstdio>

#include "game/foundation/text/time_utils.h"
#include "game/garage/shop/ui_shop_item.h"
#include "game/services/purchases_service.h"

namespace game {

COMPONENT(UIShopItemTimer);

// A negative time is held at zero. 18729 seconds give 5, 12 and 9, while 90000 read 25:00:00,
// since hours don't wrap at a day.
std::string UIShopItemTimer::Countdown(int64_t secondsLeft) {
  const int left = static_cast<int>(std::max<int64_t>(secondsLeft, 0));
  char text[32];
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60);
  return text;
}

void UIShopItemTimer::Initialize(int64_t expirationTime, std::function<void()> cb_expire,
                                 std::string prefix) {
  expirationTime_ = expirationTime;
  cb_expire_ = std::move(cb_expire);
  prefix_ = std::move(prefix);
  running_ = true;
  Activate(true);
  // Fills the text at once. An offer already over expires inside this call, so the fields above
  // must be set first.
  OnFrame();
}

void UIShopItemTimer::OnFrame() {
  if (!running_) return;
  const int64_t left = TimeUtils::GetTimeLeft(expirationTime_);
  if (text) text->text = prefix_.empty() ? Countdown(left) : prefix_ + " " + Countdown(left);
  if (left <= 0) OnTimerExpired();
}

void UIShopItemTimer::OnTimerExpired() {
  // Cleared first, so that later frames can't expire the same offer again.
  running_ = false;
  Activate(false);
  if (auto* card = object().FindInParents<UIShopItem>()) card->SetState(UIShopItem::State::Expired);
  if (cb_expire_) cb_expire_();
  // Whole rows end together: one catalogue will do for all of them.
  if (PurchasesService::ShopQueried()) PurchasesService::RefreshShopData();
}

}  // namespace game
