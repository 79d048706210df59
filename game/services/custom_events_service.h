#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/backend/requests/service_base.h"
#include "game/data/goals/custom_event.h"
#include "game/data/goals/event_leaderboard.h"
#include "game/data/rewards/claim_answers.h"
#include "game/services/event_service.h"

namespace game {

// The events that players host: those that this player has made or joined, his part in them, and the way into
// others by their code. Callbacks run when the server has answered; a request that fails abandons the
// routine, after the player has been told.
class CustomEventsService : public Service<CustomEventsService> {
 public:
  explicit CustomEventsService(NetworkClient& client) : Service(client) {}
  ~CustomEventsService() override;

  // --- whether they are open to the player
  static bool HasCompletedTutorial();
  static bool IsCustomEventsEnabled();
  static bool IsCustomEventsSearchEnabled();

  // --- the events that he knows
  static bool CustomEventDataReady();  // also when there is nothing to fetch
  static inline std::vector<CustomEventData> CustomEvents;
  static const CustomEventData* GetCustomEvent(std::string_view id);
  static bool HasPlayerJoinedToEvent(const CustomEventData& event) { return GetCustomEvent(event.id); }
  static bool IsHost(const CustomEventData& event);  // he has made it on this device
  static void RemoveEvent(const std::string& id);    // its prize has been claimed
  static Routine Async_QueryCustomEvents(RunsOn);

  // His part in an event; null when he has none.
  static const PlayerEventData* GetCustomEventState(std::string_view id);
  static void UpdateEventState(const PlayerEventData& state);

  // --- finding, hosting, joining. The answer may be that there is no such event, or none was made.
  using Answered = std::function<void(const CustomEventData*)>;
  static Routine Async_SearchEvent(RunsOn, std::string code, Answered answered);
  static Routine Async_CreateCustomEvent(RunsOn, CustomEventSelectionParams selections, Answered answered);
  static Routine Async_JoinCustomEvent(RunsOn, std::string id, Answered answered);
  // For links. Runs `answered` after a failure too, with null.
  static Routine Async_JoinEventByCode(RunsOn, std::string code,
                                       std::function<void(const CustomEventJoinByCodeResponse*)> answered);
  static void Add(const CustomEventData& event);  // or replaces the known one
  static void ReportJoining(const CustomEventData& event);

  // --- taking part
  // The caller hands the reward over and then removes the event.
  static Routine Async_ClaimPhase(RunsOn, std::string phaseId,
                                  std::function<void(const LootboxReward*)> claimed);
  static Routine Async_GetLeaderboards(RunsOn, const CustomEventData& event, bool final);
  static const EventLeaderboardEntryData::Rows* GetLeaderboardData(std::string_view phaseId);
  // What he has ridden there, and the slowest of the faster times; 0 for none.
  struct Times {
    int best = 0, next = 0;  // ms
  };
  static Times GetTimes(const CustomEventData& event);
  static Routine Async_PurchaseTicket(RunsOn, const CustomEventData& event, int ticketCount,
                                      std::string currencyId, int price);

 private:
  static inline bool customEventDataReady_ = false;
  static inline EventService::Boards leaderboards_;
};

}  // namespace game
