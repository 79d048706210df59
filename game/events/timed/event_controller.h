#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/only.h"
#include "engine/core/scene.h"
#include "game/services/event_service.h"

namespace game {

class EventPopup;

// Decides what the player sees when he touches an event: an invitation, its page, its panel on the map, or
// what a phase has brought him. It also leads into the race, and reacts when time runs out. An event that is
// passed in is copied where the work takes longer than this call.
class EventController {
 public:
  // Beside the ids of the pages: the map with its event, and with the invitation to it.
  static constexpr std::string_view MAP_EVENT_VIEW = "MAP_EVENT_VIEW", MAP_EVENT_INFO = "MAP_EVENT_INFO";

  // A menu with this event has come up. It opens what a link or an earlier page has asked for.
  static void OnMenuLoaded(const EventData* event);
  static void OnEventButton(const EventData* event);
  static void OpenEventView(const EventData& event);
  static void OpenInfoPopup(bool autoNavigateToJoin);
  static void TellThatItIsOver(const EventData& event);  // to somebody who wanted to join
  static void ShowPhaseCompletePopup(const EventData& event);

  static Routine task_RegisterToPhase(RunsOn, EventData event);
  static Routine Async_ClaimPhase(RunsOn, EventData event);
  // Those of the phase that the player entered last, unless they have just been fetched.
  static Routine Async_GetLatestPhaseRewardTiers(RunsOn, EventData event, bool forceRefresh);

  // Shows the menu's header in place of the event's bar while money from a prize flies into it.
  static Routine task_ActivateMenuHeaderForHoover(RunsOn);

  // Needs a current phase, and a bike of the tier that it asks for.
  static void StartRace(const EventData& event);

  // What the next menu opens by itself: a page's id or one of those above.
  static bool HasAutomaticOpen() { return !automaticPopupOpen_.empty(); }
  static bool OpenAutomatically(std::string_view pageId);
  static void SetAutomaticOpening(std::string_view pageId, bool enable);

  // Marks on buttons and badges.
  static void RefreshEventFlags(const EventData& event);
  static void ClearEventFlags();  // phase ended, new event
  static void RefreshRewardFlags(const EventData& event);

  // Whoever shows an event's state reads it again after each change, for as long as `owner` lives.
  static void ListenToChanges(engine::Component& owner, std::function<void()> refresh);
  static void NotifyListeners();

  // Seconds by the server's clock; 0 or less when there is nothing to wait for.
  static double GetPhaseTimeLeft(const EventData& event, std::string_view phaseId);
  static double GetEventLeadTimeLeft(const EventData& event);
  static double GetEventTimeLeft(const EventData& event);
  static double GetCooldownTimeLeft(const EventData& event);

  // Called by the clock below.
  static void OnEventTimeEnded(const EventData& event);
  static void OnEventLeadTimeEnded(const EventData& event);
  static void OnPhaseTimeEnded(const EventData& event);

 private:
  static void OpenPrimary(const EventData& event);
  static void OpenMap(const EventData& event);
  static Routine task_OpenPopup(RunsOn, EventData event);
  static Routine task_ShowPhaseComplete(RunsOn, EventData event);
  static Routine task_FetchEventsAnew(RunsOn, std::string eventId);
  static Routine task_InviteToNext(RunsOn, std::string eventId);
  static void OnPhaseClaimed(const std::string& eventId);
  static bool CloseTopmostEventPage();

  static inline std::vector<std::string> automaticPopupOpen_;  // survives scenes
  static inline bool openingView_ = false;
  static inline Event<> changed_;
};

// Follows one event of its scene and tells the controller when the time of its state has run out. The main
// menu and the map have one each.
class EventRefreshHelper : public Only<EventRefreshHelper> {
 public:
  static constexpr float UPDATE_THRESHOLD = 1;  // seconds between two looks at the clock

  FIELDS(EventRefreshHelper, eventContext)
  EventService::EventContext eventContext = EventService::EventContext::Primary;

  static void Refresh();  // the event's state may have changed

  void OnFrame() override;

 private:
  engine::Routine task_Refresh();
  bool HasTimeToWatch();
  double TimeLeft() const;
  bool IsOver() const;
  void UpdateTimer();

  bool running_ = false, refreshing_ = false;
  float updateTimer_ = 0;
  std::string phaseId_;  // whose end is awaited
  std::optional<EventData> event_;
  EventService::State state_ = EventService::State::Undefined;
};

}  // namespace game
