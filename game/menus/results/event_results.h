#pragma once

#include "game/data/goals/event_data.h"
#include "game/events/timed/event_race_button.h"
#include "game/events/timed/event_result_screen_info.h"
#include "game/events/timed/prizes/event_reward_tiers_view.h"

namespace game {

// What only races of events have among the results: what the player's time is worth, his tickets, and the
// button that takes one for another try.
class EventResults : public Component {
 public:
  FIELDS(EventResults, info, leaderboard, eventRaceButton, raceEventButton)
  Ref<EventResultScreenInfo> info;
  Ref<EventRewardTiersView> leaderboard;
  Ref<EventRaceButton> eventRaceButton;  // beside the rewards
  Ref<EventRaceButton> raceEventButton;  // where places count, and the race itself brings none

  // For the race that has just ended, once the server has answered. True when there are rewards to look at.
  bool Initialize(int timeInMillis);

 private:
  void ShowEvent(const EventData& event, int timeInMillis);
  void ShowCustomEvent(const std::shared_ptr<const CustomEventData>& event);
};

}  // namespace game
