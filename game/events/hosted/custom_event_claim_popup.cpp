/*
 * Shows the player how a hosted event ended for him: its track, his best time, and his place with
 * the prize for it. Initialize fills the popup and opens it, and closing it runs the callback it
 * was given.
 */
#include "game/events/hosted/custom_event_claim_popup.h"

#include <algorithm>

#include "game/data/goals/event_rules.h"
#include "game/data/text.h"
#include "game/foundation/text/localization_helper.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/custom_events_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(CustomEventClaimPopup);

void CustomEventClaimPopup::Initialize(const CustomEventDataWrapper& event, int place,
                                       std::function<void()> onClose) {
  cb_EndAction = std::move(onClose);
  track->SetContent(event->phase.track);
  const PlayerEventData* part = CustomEventsService::GetCustomEventState(event->id);
  // Only the first phase is read. Null if the player has no state for this event or no phase in
  // it.
  const PlayerEventData::Phase* ridden = part && !part->phases.empty() ? &part->phases.front() : nullptr;
  bestTimeObject->SetActive(ridden && ridden->HasResult());
  if (ridden) bestTimeText->text = TimeUtils::MillisToFormattedEventTime(ridden->bestTimeMillis);
  SetRewards(PrizeOfPlace(event->rewardTrack, place), place);
  Show();
}

void CustomEventClaimPopup::SetRewards(const EventRewardTrackItemData* item, int place) {
  positionText->object().SetActive(item != nullptr);
  rewardPanel->SetActive(item != nullptr);
  // A null item means that the place wins nothing; this then stands in for the position and the
  // reward.
  notEligibleObject->SetActive(!item);
  if (!item) return;
  // Places count from 0, so place 0 is shown as 1.
  positionText->text =
      LocalizationHelper::Format("EVENT_PHASE_COMPLETE_POSITION", {std::to_string(place + 1)});
  // A parameter that is no whole number shows as 0.
  currencyItem->SetContent("", WholeNumber(item->parameter).value_or(0), UIBank::FindSprite(item->type));
}

void CustomEventClaimPopup::OnClick_Close() {
  PageManager::CloseOverlay();
  // Runs after the overlay has closed, and is emptied first so that a second tap doesn't run it
  // again.
  if (auto end = std::exchange(cb_EndAction, {})) end();
}

}  // namespace game
