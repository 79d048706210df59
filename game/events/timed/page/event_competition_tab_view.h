#pragma once

#include "engine/core/routine.h"
#include "game/events/timed/event_race_button.h"
#include "game/events/timed/map_event_fixed_bike_item.h"
#include "game/events/timed/page/event_phase_views.h"
#include "game/events/timed/page/event_popup_tabs.h"
#include "game/events/timed/prizes/event_tickets.h"

namespace game {

// The first tab of an event's page: what the player needs to race in it now. Optional parts may be missing in
// the file.
class EventCompetitionTabView : public EventPopupTabView {
 public:
  FIELDS_OF(EventCompetitionTabView, EventPopupTabView, eventPhaseHeader, eventPhaseContent,
            eventCollectContent, raceNameText, bestTimeText, nextTimeText, totalStarsLabel, bestTimeRankText,
            nextTimeRankText, leaderboardButton, raceButton, eventStartingLayout, eventOngoingLayout,
            eventEndedLayout, starsObject, nextTimeToBeatObject, myBestTimeObject, myBestTimeRank,
            nextTimeRank, fixedBikeWidget)
  Ref<EventPhaseHeader> eventPhaseHeader;
  Ref<EventPhaseContent> eventPhaseContent;
  Ref<EventCollectContent> eventCollectContent;
  Ref<Text> raceNameText, bestTimeText, nextTimeText, totalStarsLabel, bestTimeRankText, nextTimeRankText;
  Ref<Object> leaderboardButton;
  Ref<EventRaceButton> raceButton;
  Ref<EventStartingPanel> eventStartingLayout;
  Ref<Object> eventOngoingLayout;
  Ref<EventEndedPanel> eventEndedLayout;
  Ref<Object> starsObject, nextTimeToBeatObject, myBestTimeObject, myBestTimeRank, nextTimeRank;
  Ref<MapEventFixedBikeItem> fixedBikeWidget;

  void OnViewActivated() override { Initialize(); }
  // Shows the layout of the event's state.
  virtual void Initialize();
  virtual void SetTimes(const PlayerEventData& record, const EventPhase* phase);
  virtual void SetRanks(const PlayerEventData& record);
  virtual void SetStars(const PlayerEventData& record);

 protected:
  void HandleEvent();  // a phase is on
  void
  HandleCustomEvent();  // the same for a hosted event, but nothing calls it: those have a page of their own
  virtual void InitializeRaceButton(const PlayerEventData& record);

 private:
  void ShowLayout(const engine::Component* layout);
  void ShowRaceName(const PlayerEventData& record);
  void InitializePhase(const PlayerEventData& record);
  // For events whose prizes go by places: the next one up is known only from the leaderboard.
  engine::Routine task_RefreshLeaderboardAndSetTimes(PlayerEventData::Phase phase);
  engine::Routine refreshing_;
};

}  // namespace game
