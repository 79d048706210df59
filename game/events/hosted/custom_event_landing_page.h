#pragma once

#include "engine/core/routine.h"
#include "game/data/rewards/lootbox.h"
#include "game/events/hosted/event_code_view.h"
#include "game/events/hosted/event_details_view.h"
#include "game/events/timed/event_race_button.h"
#include "game/events/timed/map_event_fixed_bike_item.h"
#include "game/events/timed/page/event_leaderboard_view.h"
#include "game/ui/page.h"

namespace game {

// "CUSTOM_EVENT_LANDING": one hosted event, with its riders. As time goes by it leads into the race, counts
// down to the results, and pays the prize.
class CustomEventLandingPage : public Page {
 public:
  FIELDS_OF(CustomEventLandingPage, Page, details, fixedBike, bestTimeText, nextTimeText, leaderboard,
            codeView, raceButton, ongoingLayout, waitingLayout, endedLayout, waitingTimer)
  ACTIONS_OF(Page, HandleClickedInfoPopup, HandleClickedClaimButton)
  Ref<EventDetailsView> details;
  Ref<MapEventFixedBikeItem> fixedBike;
  Ref<Text> bestTimeText, nextTimeText;
  Ref<EventLeaderboardView> leaderboard;
  Ref<EventCodeView> codeView;
  Ref<EventRaceButton> raceButton;
  Ref<Object> ongoingLayout, waitingLayout, endedLayout;  // of which one is seen
  Ref<TimerView> waitingTimer;

  // In a scene without this page, the map comes up with it.
  static void Open(const CustomEventDataWrapper& event);

  void PreparePage() override;
  void OnFrame() override;
  void HandleClickedInfoPopup();
  void HandleClickedClaimButton() { task_ShowResult(); }

 private:
  enum class State { OnGoing, Waiting, Ended };
  State StateNow() const;
  void ShowState(State state);
  void ShowBike();
  void SetUpRaceButton();
  void StartRace();
  void ShowLeaderboard();
  void ShowTimes();

  engine::Routine task_ShowResult();
  engine::Routine task_Claim();
  void OnClaimed(const LootboxReward* reward);
  void OnRewarded();

  CustomEventDataWrapper event_;
  State state_ = State::OnGoing;
};

}  // namespace game
