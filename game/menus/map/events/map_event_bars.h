#pragma once

#include "engine/ui/canvas.h"
#include "game/events/timed/event_race_button.h"
#include "game/events/timed/map_event_fixed_bike_item.h"
#include "game/events/timed/prizes/event_tickets.h"
#include "game/widgets/counters/timer_view.h"

namespace game {

// What the player holds in the map's event, and how long its phase lasts.
class MapEventHeaderBar : public engine::Component {
 public:
  FIELDS(MapEventHeaderBar, timerBar, timerView, topText, rewardAmountText, ticketAmountText,
         eventTicketFragmentWidget, ticketsObject, rewardPointIcon, rankWidget)
  Ref<Object> timerBar;
  Ref<TimerView> timerView;
  Ref<Text> topText, rewardAmountText, ticketAmountText;
  Ref<EventTicketFragmentWidget> eventTicketFragmentWidget;
  Ref<Object> ticketsObject, rankWidget;
  Ref<Image> rewardPointIcon;

  void SetContent(const EventData& event, const PlayerEventData& record);

 private:
  void ShowTime(const EventData& event, bool running);
};

// The player's time in one phase and the next one to beat, with what both are worth.
class MapEventRankWidget : public engine::Component {
 public:
  FIELDS(MapEventRankWidget, bestTimeText, nextTimeText, bestTimeRankText, nextTimeRankText,
         currentPointsLabel, nextPointsLabel, nextCanvasGroup, canvasGroup)
  Ref<Text> bestTimeText, nextTimeText, bestTimeRankText, nextTimeRankText, currentPointsLabel,
      nextPointsLabel;
  Ref<CanvasGroup> nextCanvasGroup, canvasGroup;

  void SetActive(bool active);
  // There is only something to beat in the phase that the player has entered last.
  void SetTimes(const PlayerEventData& record, const EventPhase* phase);
  void SetRanks(const PlayerEventData& record, const EventPhase* phase);
  void SetPoints(const EventData& event, const PlayerEventData& record);
};

// The way into the race, with the bike and the times to beat. Only there while a phase is on.
class MapEventBottomBar : public engine::Component {
 public:
  FIELDS(MapEventBottomBar, fixedBikeWidget, rankWidget, content, eventRaceButton)
  Ref<MapEventFixedBikeItem> fixedBikeWidget;
  Ref<MapEventRankWidget> rankWidget;
  Ref<Object> content;  // rises into its place when it is shown
  Ref<EventRaceButton> eventRaceButton;

  void Show() { content->SetActive(true); }
  void Hide() { content->SetActive(false); }
};

}  // namespace game
