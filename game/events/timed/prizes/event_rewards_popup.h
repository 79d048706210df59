#pragma once

#include <functional>

#include "game/events/timed/prizes/event_reward_items.h"
#include "game/ui/page.h"

namespace game {

// The points that a promotion code has brought.
class EventRewardsPopup : public Page {
 public:
  FIELDS_OF(EventRewardsPopup, Page, logo, reward)
  Ref<WebImage> logo;
  Ref<EventRewardItem> reward;

  // The caller shows the page afterwards.
  void Initialize(const EventData& eventData, int rewardAmount, std::function<void()> onCloseCallback);
  void OnClick_Close() override;

 private:
  std::function<void()> onClose_;
};

}  // namespace game
