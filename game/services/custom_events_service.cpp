/*
 * Keeps the list of player-hosted events that this player knows, and carries out on the game
 * server what he does with them. A query replaces the list and publishes it through DataContext;
 * creating and joining add to it, while his part in each event lives in his player data. A request
 * hands its answer to a `take` function, which updates this shared state or holds the answer for
 * the routine, and the caller's callback runs after that. Boards and ticket purchases use
 * EventService's routines with this service's own storage.
 */
#include "game/services/custom_events_service.h"

#include <algorithm>
#include <charconv>

#include "engine/core/preferences.h"
#include "game/data/data_constants.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/time_utils.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

SERVICE(7, CustomEventsService);

using engine::Preferences;

namespace {

// Where this device remembers which events he hosts: their ids, each with a comma behind it.
std::string HostedKey() {
  // The key carries the player's id, so two accounts on one device keep separate lists. With no
  // player loaded it is the bare prefix.
  const PlayerData* player = DataContext::Current().player;
  return "EVENTS_HOSTED_BY_" + (player ? player->publicId : "");
}

// std::to_chars writes the shortest text that reads back as the same float, so 1.5 gives "1.5" and
// 24 gives "24". It adds no terminating zero, hence the string is built from the two pointers.
std::string Number(float value) {  // with a point in every language
  char text[32];
  return {text, std::to_chars(text, std::end(text), value).ptr};
}

}  // namespace

// Only the current instance withdraws the list from DataContext. One that has already been
// replaced must not take away what its successor published.
CustomEventsService::~CustomEventsService() {
  if (Instance() == this) DataContext::Current().customEvents = nullptr;
}

// Membership of a team counts as well as tutorial progress, and is still looked at when no player
// data is loaded.
bool CustomEventsService::HasCompletedTutorial() {
  const PlayerData* player = DataContext::Current().player;
  return (player && player->FtueProgress() >= FTUEProgress::TeamsIntro) || TeamsService::IsPlayerInTeam();
}

bool CustomEventsService::IsCustomEventsEnabled() {
  return Flags::IsFlagEnabled(Flags::CustomEvents) && HasCompletedTutorial();
}

bool CustomEventsService::IsCustomEventsSearchEnabled() {
  return Flags::IsFlagEnabled(Flags::CustomEventsShowJoinTab) && HasCompletedTutorial();
}

bool CustomEventsService::CustomEventDataReady() {
  return !Flags::IsFlagEnabled(Flags::CustomEvents) || customEventDataReady_;
}

// Points into the CustomEvents vector, so a new query, Add or RemoveEvent can leave it dangling.
// Keep the id and look it up again.
const CustomEventData* CustomEventsService::GetCustomEvent(std::string_view id) {
  return FindById(CustomEvents, id);
}

bool CustomEventsService::IsHost(const CustomEventData& event) {
  return Preferences::GetString(HostedKey()).find(event.id + ",") != std::string::npos;
}

void CustomEventsService::RemoveEvent(const std::string& id) {
  std::erase_if(CustomEvents, [&](const CustomEventData& event) { return event.id == id; });
}

// A known event is overwritten in place and keeps its position in the list; a new one goes to the
// end.
void CustomEventsService::Add(const CustomEventData& event) {
  if (CustomEventData* known = FindById(CustomEvents, event.id))
    *known = event;
  else
    CustomEvents.push_back(event);
}

Routine CustomEventsService::Async_QueryCustomEvents(RunsOn) {
  auto take = [](std::vector<CustomEventData>& events) {
    // The vector is replaced whole, so events missing from the answer are dropped. DataContext
    // gets the address of the static vector, which stays the same across later queries.
    CustomEvents = std::move(events);
    DataContext::Current().customEvents = &CustomEvents;
  };
  Request request = Post<std::vector<CustomEventData>>(Url("/api/custom-events/get-events"),
                                                       NetworkErrorCodes::CustomEventsGetEvents, take);
  co_await Completed(request);
  customEventDataReady_ = true;
}

const PlayerEventData* CustomEventsService::GetCustomEventState(std::string_view id) {
  const PlayerData* player = DataContext::Current().player;
  return player ? FindById(player->customEvents, id) : nullptr;
}

// An empty state is passed over, so it can't overwrite a part that the player already has.
void CustomEventsService::UpdateEventState(const PlayerEventData& state) {
  PlayerData* player = DataContext::Current().player;
  if (player && !state.Empty()) state.SyncInto(player->customEvents);
}

Routine CustomEventsService::Async_SearchEvent(RunsOn, std::string code, Answered answered) {
  // Owned by both the routine and `take`, so the answer has a place to go for as long as either of
  // them lives. The create, join and claim routines below do the same.
  auto found = std::make_shared<CustomEventData>();
  auto take = [found](const CustomEventData& event) { *found = event; };
  Request request = Get<CustomEventData>(Url("/api/custom-events/search", {{"code", code}}),
                                         NetworkErrorCodes::CustomEventSearch, take);
  co_await Succeeded(request);
  // An event without an id means that the code matched nothing. The pointer is into this routine's
  // own answer, so the callback has to copy what it wants to keep.
  answered(found->id.empty() ? nullptr : found.get());
}

Routine CustomEventsService::Async_CreateCustomEvent(RunsOn, CustomEventSelectionParams selections,
                                                     Answered answered) {
  std::string url = Url("/api/custom-events/v2/create",
                        {{"biome", selections.biome},
                         {"levelId", selections.levelId},
                         {"prizeValue", std::to_string(selections.prizeValue)},
                         {"hourDuration", Number(selections.hourDuration)},
                         {"bikeId", selections.bikeId},
                         {"bikeTier", std::to_string(selections.bikeTier)},
                         {"ownershipRequired", selections.bikeSelection == "OwnedBike" ? "true" : "false"}});
  // The gold goes with the answer, so that it is gone here whenever it is gone there.
  auto created = std::make_shared<CustomEventResponse>();
  auto take = [created, selections](const CustomEventResponse& answer) {
    *created = answer;
    if (!answer.customEvent) return;
    std::string hosted = answer.customEvent->id + ",";
    // Rebuilds the device's list from the events still known, which drops the ids of those that
    // are gone. With "a,b," stored, only b known and c just made, it becomes "c,b,". IsHost reads
    // the stored text, so the loop has to finish before SetString.
    for (const CustomEventData& event : CustomEvents)
      if (IsHost(event)) hosted += event.id + ",";
    Preferences::SetString(HostedKey(), hosted);
    Preferences::Save();
    Add(*answer.customEvent);
    if (answer.customEventState) UpdateEventState(*answer.customEventState);
    // The prize is the one in the server's answer and not the one selected: a prize of 500 changes
    // the hard currency by -500. An answer without an event has returned above and costs nothing.
    if (PlayerData* player = DataContext::Current().player)
      player->AdjustCurrency(KEY_CURRENCY_HARD, -answer.customEvent->prizeValue, ItemSource::CustomEvent);
    AnalyticsHit::CreateCustomEvent(selections);
  };
  Request request = Post<CustomEventResponse>(url, NetworkErrorCodes::CustomEventsCreate, take);
  co_await Succeeded(request);
  answered(created->customEvent ? &*created->customEvent : nullptr);
}

void CustomEventsService::ReportJoining(const CustomEventData& event) {
  AnalyticsHit::JoinCustomEvent(
      event.prizeValue, TimeUtils::GetDurationInHoursFromSeconds(event.phase.startTime, event.phase.endTime));
}

Routine CustomEventsService::Async_JoinCustomEvent(RunsOn, std::string id, Answered answered) {
  auto joined = std::make_shared<CustomEventResponse>();
  auto take = [joined](const CustomEventResponse& answer) {
    *joined = answer;
    // The state is taken even when the answer has no event, so this stands before the early
    // return.
    if (answer.customEventState) UpdateEventState(*answer.customEventState);
    if (!answer.customEvent) return;
    Add(*answer.customEvent);
    ReportJoining(*answer.customEvent);
  };
  Request request = Post<CustomEventResponse>(Url("/api/custom-events/v2/join", {{"eventId", id}}),
                                              NetworkErrorCodes::CustomEventsJoin, take);
  co_await Succeeded(request);
  answered(joined->customEvent ? &*joined->customEvent : nullptr);
}

// Only passes the answer on: unlike Async_JoinCustomEvent it neither adds the event nor stores a
// state nor reports the joining, which is left to the callback.
Routine CustomEventsService::Async_JoinEventByCode(
    RunsOn, std::string code, std::function<void(const CustomEventJoinByCodeResponse*)> answered) {
  // The optional keeps two outcomes apart: it stays empty after a failure, and the callback gets
  // null; for a 400 it holds a default answer, and the callback gets that, meaning that no event
  // has the code.
  auto joined = std::make_shared<std::optional<CustomEventJoinByCodeResponse>>();
  auto take = [joined](const CustomEventJoinByCodeResponse& answer) { *joined = answer; };
  constexpr long kNoCode = 400;  // the link was damaged on its way: no event has it
  Request request = Post<CustomEventJoinByCodeResponse>(Url("/api/custom-events/deep-link", {{"code", code}}),
                                                        NetworkErrorCodes::CustomEventsJoin, take, "",
                                                        {{kNoCode, [joined] { joined->emplace(); }}});
  co_await Ended(request);
  answered(*joined ? &**joined : nullptr);
}

Routine CustomEventsService::Async_ClaimPhase(RunsOn, std::string phaseId,
                                              std::function<void(const LootboxReward*)> claimed) {
  auto response = std::make_shared<CustomEventClaimResponse>();
  auto take = [response](const CustomEventClaimResponse& answer) {
    *response = answer;
    if (answer.state) UpdateEventState(*answer.state);
  };
  Request request = Post<CustomEventClaimResponse>(Url("/api/custom-events/claim", {{"phaseId", phaseId}}),
                                                   NetworkErrorCodes::CustomEventsClaim, take);
  co_await Succeeded(request);
  claimed(response->lootboxReward ? &*response->lootboxReward : nullptr);
}

// Not a coroutine itself: the address and phase id are built from `event` before the fetch is
// handed on, so the reference need not outlive this call. The last argument keeps the known rows
// when the server answers with an empty board.
Routine CustomEventsService::Async_GetLeaderboards(RunsOn host, const CustomEventData& event, bool final) {
  std::string url =
      Url("/api/custom-events/highscores", {{"eventId", event.id}, {"final", QueryValue(final)}});
  return EventService::task_FetchBoard(host, url, event.phase.id, &leaderboards_, true);
}

// Null means that no board is held at all. Once some board is held, a phase without one gets the
// shared empty rows instead, so callers can tell nothing loaded from nobody listed.
const EventLeaderboardEntryData::Rows* CustomEventsService::GetLeaderboardData(std::string_view phaseId) {
  static const EventLeaderboardEntryData::Rows none;
  auto known = leaderboards_.find(phaseId);
  if (known != leaderboards_.end()) return &known->second;
  return leaderboards_.empty() ? nullptr : &none;
}

// Takes his best from the first phase of his part. With a best of 62000 and rows of 60000, 61500
// and 65000, `next` is 61500. Either stays 0 when its source is lacking.
CustomEventsService::Times CustomEventsService::GetTimes(const CustomEventData& event) {
  Times times;
  const PlayerEventData* part = GetCustomEventState(event.id);
  if (part && !part->phases.empty()) times.best = part->phases.front().bestTimeMillis;
  if (const auto* rows = GetLeaderboardData(event.phase.id)) times.next = NextTimeToBeat(*rows, times.best);
  return times;
}

Routine CustomEventsService::Async_PurchaseTicket(RunsOn host, const CustomEventData& event, int ticketCount,
                                                  std::string currencyId, int price) {
  std::string url = Url("/api/custom-events/ticket",
                        {{"eventId", event.id}, {"clientTicketCount", std::to_string(ticketCount)}});
  return EventService::task_Purchase(host, url, currencyId, price, ItemSource::CustomEvent, "CustomEvent",
                                     UpdateEventState);
}

}  // namespace game
