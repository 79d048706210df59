#include "game/events/hosted/custom_event_claim_popup.h"

#include <algorithm>

#include "game/foundation/localization_helper.h"
#include "game/foundation/time_utils.h"
#include "game/services/custom_events_service.h"
#include "game/ui/page_manager.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(CustomEventClaimPopup);

namespace {

// The score of an item is the number of places that it reaches down to.
const EventRewardTrackItemData* GetRewardTrackReward(int place, const CustomEventData& event) {
  auto covers = [place](const EventRewardTrackItemData& item) { return place >= 0 && item.score > place; };
  auto item = std::ranges::find_if(event.rewardTrack, covers);
  return item == event.rewardTrack.end() ? nullptr : &*item;
}

}  // namespace

void CustomEventClaimPopup::Initialize(const CustomEventDataWrapper& event, int place,
                                       std::function<void()> onClose) {
  cb_EndAction = std::move(onClose);
  track->SetContent(event->phase.track);
  const PlayerEventData* part = CustomEventsService::GetCustomEventState(event->id);
  const PlayerEventData::Phase* ridden = part && !part->phases.empty() ? &part->phases.front() : nullptr;
  bestTimeObject->SetActive(ridden && ridden->HasResult());
  if (ridden) bestTimeText->text = TimeUtils::MillisToFormattedEventTime(ridden->bestTimeMillis);
  SetRewards(GetRewardTrackReward(place, *event), place);
  Show();
}

void CustomEventClaimPopup::SetRewards(const EventRewardTrackItemData* item, int place) {
  positionText->object().SetActive(item != nullptr);
  rewardPanel->SetActive(item != nullptr);
  notEligibleObject->SetActive(!item);
  if (!item) return;
  positionText->text =
      LocalizationHelper::Find("EVENT_PHASE_COMPLETE_POSITION") + " #" + std::to_string(place + 1);
  currencyItem->SetContent("", std::atoi(item->parameter.c_str()), UIBank::FindSprite(item->type));
}

void CustomEventClaimPopup::OnClick_Close() {
  PageManager::CloseOverlay();
  if (auto end = std::exchange(cb_EndAction, {})) end();
}

}  // namespace game
