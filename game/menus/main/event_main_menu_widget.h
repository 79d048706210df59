#pragma once

#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/canvas.h"
#include "game/menus/main/world_buttons.h"
#include "game/services/event_service.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

// Stands at the menu's sign of the event that is on: its logo, what the player holds of it, and how long it
// lasts. The sign takes its event from here.
class EventMainMenuWidget : public engine::Component {
 public:
  FIELDS(EventMainMenuWidget, logos, rewardPointsText, ticketsText, rankText, ticketBox, timerView,
         eventButton)
  std::vector<Ref<WebImage>> logos;
  Ref<Text> rewardPointsText, ticketsText, rankText;
  Ref<Object> ticketBox;  // what the player holds; only of an event that he is in
  Ref<TimerView> timerView;
  Ref<MenuEventButton> eventButton;

  void Refresh();
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void ShowStanding(const EventData& event);
  void SetTime(const EventData& event);
  engine::Routine task_Refresh();
  engine::Routine task_SetTimeWithDelay(float delay);

  bool needsToRefresh_ = false;
  std::string eventId_;
  EventService::State currentState_ = EventService::State::Undefined;  // that the countdown belongs to
  engine::Routine refreshing_, delayed_;
};

}  // namespace game
