#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/backend/requests/service_base.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/data/rewards/claim_answers.h"

namespace game {

// The timed events that are on, and the player's part in them. A fetch replaces the whole list: whoever keeps
// an event from one frame to the next keeps its id, or a copy.
class EventService : public Service<EventService> {
 public:
  enum class State {
    Undefined,
    PhaseClaimable,  // all is over, and a prize waits
    PhaseNotRegistered,
    PhaseOngoing,
    EventNotRegistered,
    EventEnded,
    NoEventAvailable,  // for callers; no event has it
    EventStarting,
    EventCooldown,  // over, but the results aren't final yet
  };
  enum class EventContext { Undefined, Primary, Map };  // where the menus show an event

  explicit EventService(NetworkClient& client) : Service(client) {}

  // --- the events that are on
  static inline bool EventDataReady = false;  // the last fetch has ended
  static inline std::vector<EventData> CurrentEvents;
  static Routine Async_GetEventData(RunsOn);

  static bool HasEvent();
  static const EventData* FindEventById(std::string_view eventId);
  static const EventData* GetEvent(EventContext context);  // the first one that is shown there and not over
  static EventContext ParseContext(std::string_view name);
  static EventContext GetEventContext(const EventData* event);

  // What the player can do in it. Known from the last refresh: whoever has changed something refreshes it.
  static State GetEventState(const EventData* event);
  static void RefreshEventState(const EventData& event);
  static State StateByTime(const EventData& event);  // by the dates alone, whatever the player does in it

  // Each event is promoted once on a device.
  static bool IsPromoShown(const EventData& event);
  static void SendEventPromoShown(const EventData& event);

  // --- taking part
  // The rules that the event's form asks the player to agree to. Without an answer none are passed on.
  using Rules = std::vector<ZarPolicyResponse>;
  static Routine Async_GetDynamicRules(RunsOn, const Terms& terms,
                                       std::function<void(const Rules*)> answered);
  static Routine Async_Register(RunsOn, const EventData& event, int selectedRegion = -1);
  static Routine Async_PurchaseTicket(RunsOn, const EventData& event, int ticketCount, std::string currencyId,
                                      int price);

  // The prizes of the phase that the player entered last, or of the one named. Nothing is given out yet: the
  // caller hands `lootboxReward` over when he shows it.
  static Routine Async_ClaimPhase(RunsOn, const EventData& event);
  static Routine Async_ClaimPhase(RunsOn, const EventData& event, std::string phaseId);
  static const EventPhaseClaimResponse* LastEventClaimResponse();  // null when the last claim has failed

  // --- how he stands. Without a phase, that of the current or else the last one.
  static Routine Async_GetPhaseTiers(RunsOn, const EventData& event, std::string phaseId = {});
  static Routine Async_GetLeaderboard(RunsOn, const EventData& event, std::string phaseId, bool final);
  static const EventLeaderboardEntryData::Rows* GetLeaderboardData(std::string_view phaseId);

  // --- for hosted events too
  using Boards = std::map<std::string, EventLeaderboardEntryData::Rows, std::less<>>;  // by phase
  // A board that can't be fetched anew is dropped. With `keepsOld` an empty one doesn't take its place.
  static Routine task_FetchBoard(RunsOn, std::string url, std::string phaseId, Boards* boards, bool keepsOld);
  // `take` gets his part in the event as it is after the purchase.
  static Routine task_Purchase(RunsOn, std::string url, std::string currencyId, int price, ItemSource source,
                               const char* itemId, void (*take)(const PlayerEventData&));

  // --- the track of prizes
  // Money is the player's at once and confirmed in the background. For a box or clothing, `onComplete` runs
  // when the server has answered. The caller marks the item as claimed beforehand.
  static Routine Async_ClaimEventRewardTrack(RunsOn, const EventRewardTrackItemData& item,
                                             std::function<void()> onComplete);
  static Routine Async_PurchaseRewardTrack(RunsOn, const EventData& event);  // points up to the next prize

  // --- what the last race has brought of tickets, for the results to count up
  static bool HasTicketProgress() { return !lastTicketsProgress_.empty(); }
  static std::vector<TicketsProgress> GetLastTicketsProgress();
  static void AddTicketsProgress(const TicketsProgress& progress);
  static void ClearTicketsProgress() { lastTicketsProgress_.clear(); }

 private:
  static inline std::map<std::string, State, std::less<>> eventStates_;
  static inline std::vector<std::string> latestPolicyTypes_;
  static inline std::optional<EventPhaseClaimResponse> lastClaim_;
  static inline Boards leaderboards_;
  static inline OrderedMap<std::string, TicketsProgress> lastTicketsProgress_;  // by event
};
ENUM_NAMES(EventService::EventContext, Undefined, Primary, Map)

}  // namespace game
