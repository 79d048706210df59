/*
 * Shows how many reward points were gained, with the event's logo and in its colour, and runs the
 * caller's callback once on closing.
 */
#include "game/events/timed/prizes/event_rewards_popup.h"

#include <utility>

#include "game/data/data_constants.h"
#include "game/data/goals/event_rules.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(EventRewardsPopup);

void EventRewardsPopup::Initialize(const EventData& eventData, int rewardAmount,
                                   std::function<void()> onCloseCallback) {
  onClose_ = std::move(onCloseCallback);
  const EventUIDefinitionData& look = LookOf(eventData);
  ShowWebImage(logo, look.common.logoImageUrl);
  reward->SetContent(LocalizationHelper::Find(KEY_CURRENCY_EVENT_REWARD), rewardAmount,
                     UIBank::FindSprite(KEY_CURRENCY_EVENT_REWARD), look.EventIconColor());
}

void EventRewardsPopup::OnClick_Close() {
  // Emptying onClose_ before the call means that a second click, or a callback that closes the
  // page itself, can't run it twice.
  if (auto onClose = std::exchange(onClose_, {})) onClose();
  PageManager::CloseOverlay();
}

}  // namespace game
