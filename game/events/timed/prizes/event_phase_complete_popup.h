#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "game/events/timed/prizes/event_reward_items.h"
#include "game/services/event_service.h"
#include "game/ui/page.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

// What a phase has brought the player: by his time, or by his place. It claims it when he closes the page.
class EventPhaseCompletePopup : public Page {
 public:
  FIELDS_OF(EventPhaseCompletePopup, Page, titleText, bestTimeText, rankingText, trackNameText, starsLabel,
            rewardPanel, totalStarsObject, rankObject, bestTimeObject, trackImageWidget, rewardVouchers,
            rewardCurrency, rewardLootbox, logos)
  Ref<Text> titleText, bestTimeText, rankingText, trackNameText, starsLabel;
  Ref<Object> rewardPanel, totalStarsObject, rankObject, bestTimeObject;
  Ref<TrackUIImageWidget> trackImageWidget;
  Ref<EventRewardItem> rewardVouchers, rewardCurrency;
  Ref<EventRewardLootbox> rewardLootbox;
  std::vector<Ref<WebImage>> logos;

  void Initialize(const EventData& event);  // and shows itself
  void OnClick_Close() override;

 private:
  void ShowTrack(const PlayerEventData::Phase& phase);
  void ShowStanding(const PlayerEventData::Phase& phase);
  void ShowTierRewards(const PlayerEventData::Phase& phase);
  void ShowPlaceReward(int place);
  bool ShowLootbox(const std::string& visual);
  engine::Routine task_ShowPlace();

  EventData event_;
  PlayerEventData part_;
};

}  // namespace game
