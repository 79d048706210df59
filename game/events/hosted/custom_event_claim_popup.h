#pragma once

#include <functional>

#include "game/data/goals/custom_event.h"
#include "game/events/timed/prizes/event_reward_items.h"
#include "game/ui/page.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

// "CUSTOM_EVENT_CLAIM_POPUP": how a hosted event has ended for the player. Closing it collects the prize.
class CustomEventClaimPopup : public Page {
 public:
  FIELDS_OF(CustomEventClaimPopup, Page, track, bestTimeText, bestTimeObject, positionText, rewardPanel,
            currencyItem, notEligibleObject)
  Ref<TrackNameAndImageWidget> track;
  Ref<Text> bestTimeText, positionText;
  Ref<Object> bestTimeObject, rewardPanel, notEligibleObject;
  Ref<EventRewardItem> currencyItem;

  // Places are counted from 0; -1 without a time.
  void Initialize(const CustomEventDataWrapper& event, int place, std::function<void()> onClose);
  void OnClick_Close() override;

 private:
  void SetRewards(const EventRewardTrackItemData* item, int place);
  std::function<void()> cb_EndAction;
};

}  // namespace game
