#pragma once

#include "game/data/goals/event_data.h"
#include "game/widgets/counters/timer_view.h"
#include "game/widgets/pictures/track_widgets.h"

namespace game {

struct BikeData;

// "Top 5 %", or that he has no place yet.
std::string EventRankText(int percentile);
// "Stage 2/3", or what the phase calls itself. Without one, all are over.
std::string EventPhaseTitle(const EventData& event, const EventPhase* phase);
// The number, or the sign for "as many as you like".
std::string EventTicketText(int ticketCount, bool infinite);
bool InfiniteEventTickets(const EventData& event, const PlayerEventData& record);
// The event's own points in its colour. The usual picture stays where it brings none.
void ShowPointIcon(const Ref<Image>& icon, const EventData& event);

// Which phase is on, and for how long.
class EventPhaseHeader : public engine::Component {
 public:
  FIELDS(EventPhaseHeader, currentPhaseText, phaseEndTimer)
  Ref<Text> currentPhaseText;
  Ref<TimerView> phaseEndTimer;
  void Initialize(const EventData& eventData);
};

// The tier that a phase asks for, and the way to the garage for those who have no such bike.
class EventTierWidget : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventTierWidget, image, tierText, bikeTierButton)
  ACTIONS(OnClick_GoToGarage)
  Ref<Image> image;
  Ref<Text> tierText;
  Ref<Object> bikeTierButton;

  void Initialize(int tier);
  void OnClick_GoToGarage();
  static engine::Color TierColor(int tier);

 private:
  std::string bikeId_;  // one of that tier
};

// What a phase is about: the track, the bike, and what the player has reached in it. The map shows only its
// tier.
class EventPhaseContent : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EventPhaseContent, trackImageWidget, trackNameText, rankingText, rewardsText, fixedBikeBox,
         raffleRewardsBox, vouchersBox, tierWidget, rankContainer, tierWidgetContainer)
  ACTIONS(OnClick_RaffleInfo)
  Ref<TrackUIImageWidget> trackImageWidget;
  Ref<Text> trackNameText, rankingText, rewardsText;
  Ref<Object> fixedBikeBox, raffleRewardsBox, vouchersBox;
  Ref<EventTierWidget> tierWidget;
  Ref<Object> rankContainer, tierWidgetContainer;

  void Initialize(const EventData& eventData, const EventPhase& phase, const PlayerEventData& record);
  void OnClick_RaffleInfo();  // the event's own page about it, or else the tab that shows what can be won

 private:
  std::string raffleUrl_;
};

// Counts down to the first phase, and shows where it is ridden.
class EventStartingPanel : public engine::Component {
 public:
  FIELDS(EventStartingPanel, timerView, track)
  Ref<TimerView> timerView;
  Ref<TrackNameAndImageWidget> track;
  void SetContent(const EventData& eventData);
};

// The event is over, or its results are still being counted.
class EventEndedPanel : public engine::Component {
 public:
  FIELDS(EventEndedPanel, eventEndedLabel, eventEndedTimerLabel, timerView, nextLabel)
  Ref<Text> eventEndedLabel, eventEndedTimerLabel;
  Ref<Text> nextLabel;  // what the player can expect
  Ref<TimerView> timerView;
  void SetContent(const EventData& eventData);
};

}  // namespace game
