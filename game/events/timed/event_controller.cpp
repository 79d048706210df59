/*
 * Leads the player from a touched event or a newly loaded menu to whatever the event's state calls
 * for. OnEventButton refreshes that state and passes on to OpenEventView, which splits by context
 * into OpenPrimary and OpenMap; registering and claiming lead back there once the server has
 * answered. Requests to open something by itself wait in automaticPopupOpen_ until a menu takes
 * them, and openingView_ blocks a second opening while the event's page is being prepared. State
 * has to be refreshed before flags are set or a view is chosen, since both read it.
 */
#include "game/events/timed/event_controller.h"

#include <algorithm>

#include "game/backend/requests/network_client.h"
#include "game/data/find.h"
#include "game/data/goals/event_rules.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/events/timed/event_message_box.h"
#include "game/events/timed/map_event_calls.h"
#include "game/events/timed/page/event_info_popup.h"
#include "game/events/timed/page/event_popup.h"
#include "game/events/timed/page/event_top_bar.h"
#include "game/events/timed/prizes/event_phase_complete_popup.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/garage/lootboxes/lootbox_controller.h"
#include "game/race/event_race_setup.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/menu_header.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"
#include "game/widgets/helpers/event_object_helper.h"

namespace game {

using State = EventService::State;
using Context = EventService::EventContext;

namespace {

constexpr std::string_view kEventPage = "EVENT", kInfoPage = "EVENT_INFO",
                           kPhaseCompletePage = "EVENT_PHASE_COMPLETE";

// Finding the page isn't enough, as it counts as open only while it is in the stack.
bool EventPageOpen() {
  const Page* page = PagesStack::Find(kEventPage);
  return page && PagesStack::IsInStack(page);
}

// A pending link to that page or view is ours from now on.
void TakeRedirect(std::string_view id) {
  if (!MenuRedirect::HasRedirectWithId(id)) return;
  // The link becomes an entry in the queue, so the checks in OnMenuLoaded serve links and requests
  // of earlier pages alike.
  EventController::SetAutomaticOpening(id, true);
  MenuRedirect::ClearRedirection();
}

// Reads the entry and removes it in one step, so that a request opens its page once and not again
// with the next menu.
bool TakeAutomaticOpening(std::string_view id) {
  bool queued = EventController::OpenAutomatically(id);
  EventController::SetAutomaticOpening(id, false);
  return queued;
}

}  // namespace

void EventController::OnMenuLoaded(const EventData* event) {
  if (!event) {
    EventObjectHelper::Refresh();
    return NotifyListeners();
  }
  EventRefreshHelper::Refresh();
  const EventData shown = *event;  // pages that open may fetch the list anew
  if (EventService::GetEventContext(event) == Context::Map) {
    TakeRedirect(MAP_EVENT_VIEW);
    // The entry for the invitation is only looked at here; OpenMap removes it, and learns from it
    // that the player comes to join. The map's own entry is used up in either case, because it
    // stands on the left of the ||.
    if (TakeAutomaticOpening(MAP_EVENT_VIEW) || OpenAutomatically(kInfoPage))
      Upstairs<MapEventCalls>().RedirectToEvent();
  } else if (EventService::GetEventContext(event) == Context::Primary) {
    EventObjectHelper::Refresh();
    NotifyListeners();
    TakeRedirect(kInfoPage);
    TakeRedirect(kEventPage);
    if (TakeAutomaticOpening(kInfoPage)) OpenInfoPopup(true);
    if (TakeAutomaticOpening(kEventPage)) OnEventButton(&shown);
    AnalyticsHit::BrandImpression(1);
    // Trades one request for another: the entry for the map's invitation goes, the one for the
    // info page takes its place, and the map is loaded. When OnMenuLoaded then runs there with a
    // map event, its first branch finds that entry.
    if (TakeAutomaticOpening(MAP_EVENT_INFO)) {
      SetAutomaticOpening(kInfoPage, true);
      SceneLoader::LoadMap(LoadingSource::Undefined);
    }
  }
  // Events of other contexts skip both branches and still get their flags. It reads the copy,
  // because `event` may point into a list that has been replaced by now.
  RefreshEventFlags(shown);
}

void EventController::OnEventButton(const EventData* event) {
  if (!event) {
    EventObjectHelper::Refresh();
    return NotifyListeners();
  }
  EventService::RefreshEventState(*event);
  if (EventService::GetEventState(event) != State::EventNotRegistered) return OpenEventView(*event);
  // The offer is over when the event or its last phase has ended. Without a phase, the event's own
  // end decides.
  const EventPhase* last = event->LastEventPhase();
  if (!event->HasEnded() && !(last && last->HasEnded())) return OpenInfoPopup(false);
  task_InviteToNext(*NetworkClient::Instance(), event->id);
}

// The event that he wanted to join is over. The server may have the next one.
Routine EventController::task_InviteToNext(RunsOn host, std::string eventId) {
  co_await task_FetchEventsAnew(host, eventId);
  const EventData* next = EventService::GetEvent(Context::Primary);
  // The id must differ. If the fetch brought the same ended event again, OnEventButton would start
  // another fetch, and so on in a circle.
  if (next && next->id != eventId) OnEventButton(next);
}

void EventController::OpenEventView(const EventData& event) {
  // While task_OpenPopup waits for its data, further calls are dropped, those for map events too,
  // so two quick touches don't open two views.
  if (openingView_) return;
  Context context = EventService::GetEventContext(&event);
  if (context == Context::Map) OpenMap(event);
  if (context == Context::Primary) OpenPrimary(event);
}

void EventController::OpenInfoPopup(bool autoNavigateToJoin) {
  auto* popup = PagesStack::Find<EventInfoPopup>(kInfoPage);
  if (!popup) return;
  // Set before Show, so that the page finds the value when it comes up.
  popup->AutoNavigateToJoin = autoNavigateToJoin;
  popup->Show();
}

void EventController::OpenPrimary(const EventData& event) {
  if (EventPageOpen()) PageManager::CloseAllOverlays();
  switch (EventService::GetEventState(&event)) {
    case State::PhaseOngoing:
    case State::EventEnded:
    case State::EventStarting:
    case State::EventCooldown:
      task_OpenPopup(*NetworkClient::Instance(), event);
      break;
    case State::PhaseClaimable:
      ShowPhaseCompletePopup(event);
      break;
    case State::PhaseNotRegistered:
      task_RegisterToPhase(*NetworkClient::Instance(), event);
      break;
    // EventNotRegistered ends here and opens nothing, because the invitation comes from
    // OnEventButton.
    default:
      break;
  }
  // The routines started above aren't awaited, so listeners may hear of this before the page is
  // up.
  NotifyListeners();
}

Routine EventController::task_OpenPopup(RunsOn host, EventData event) {
  auto* popup = PagesStack::Find<EventPopup>(kEventPage);
  if (!popup) co_return;
  // Lives as long as the coroutine's frame needs it, so the mark holds through both awaits below.
  // It stands after the test for a missing page, which therefore leaves without setting the mark.
  struct Opening {
    Opening() { openingView_ = true; }
    ~Opening() { openingView_ = false; }  // also when the fetch fails
  } opening;
  popup->PreloadDownloadableContent(event);
  // The scene may go while the tiers are fetched. The reference can be tested after the wait,
  // which a plain pointer can't.
  Ref<EventPopup> page = popup;
  co_await Async_GetLatestPhaseRewardTiers(host, event, false);
  if (page) co_await page->task_ActivatePopup();
}

void EventController::OpenMap(const EventData& event) {
  // Taken before the switch, so the entry is used up whichever way the state leads. Left in the
  // queue, it would count for a later opening.
  const bool comesToJoin = TakeAutomaticOpening(kInfoPage);
  switch (EventService::GetEventState(&event)) {
    case State::PhaseClaimable:
      return ShowPhaseCompletePopup(event);
    case State::EventNotRegistered:
      // An event with autoJoin needs no invitation and falls through to the registration that a
      // new phase uses.
      if (!event.autoJoin) return OpenInfoPopup(comesToJoin);
      [[fallthrough]];
    case State::PhaseNotRegistered:
      task_RegisterToPhase(*NetworkClient::Instance(), event);
      return;
    default:
      return Upstairs<MapEventCalls>().OpenView(event.IsCustomEvent ? &event : nullptr);
  }
}

// Does nothing between phases. The race gets its own shared copy of the event, which outlives the
// caller's.
void EventController::StartRace(const EventData& event) {
  if (const EventPhase* phase = event.CurrentPhase())
    EventRaceSetup::Enter(std::make_shared<const EventData>(event), *phase);
}

Routine EventController::task_RegisterToPhase(RunsOn host, EventData event) {
  {
    // The block ends the busy state before a message or a view opens.
    BusyScope busy;
    co_await EventService::Async_Register(host, event);
    EventService::RefreshEventState(event);
    EventRefreshHelper::Refresh();
  }
  // After a failed registration OpenEventView would only lead back here.
  State state = EventService::GetEventState(&event);
  // Three ways on: not registered for the event shows the notice that it is over, not registered
  // for the phase ends quietly, and the rest opens the view. With PhaseOngoing in the primary
  // context, for example, OpenPrimary goes on to task_OpenPopup.
  if (state == State::EventNotRegistered) co_return TellThatItIsOver(event);
  if (state != State::PhaseNotRegistered) OpenEventView(event);
}

void EventController::TellThatItIsOver(const EventData& event) {
  // The callback holds a copy of the event, since the player may answer long after this call has
  // returned.
  EventMessageBox::ShowEventEnded([event] { OnEventTimeEnded(event); }, EventMessageBox::Type::Event, &event);
}

Routine EventController::Async_GetLatestPhaseRewardTiers(RunsOn host, EventData event, bool forceRefresh) {
  if (!forceRefresh && !event.RewardTiersRefreshNeeded()) co_return;
  const std::vector<PlayerEventData::Phase> entered = PlayersPartIn(event).phases;
  // The last entry is the phase entered latest. The test is needed because back() on an empty list
  // is undefined.
  const std::string phaseId = entered.empty() ? "" : entered.back().id;
  // Begins after the early return, so tiers that are still fresh don't show a busy state.
  BusyScope busy;
  co_await EventService::Async_GetPhaseTiers(host, event, phaseId);
}

void EventController::ShowPhaseCompletePopup(const EventData& event) {
  if (EventPageOpen()) PageManager::CloseAllOverlays();
  task_ShowPhaseComplete(*NetworkClient::Instance(), event);
}

Routine EventController::task_ShowPhaseComplete(RunsOn host, EventData event) {
  // Forced, so that the result is shown with newly fetched tiers even where the event asks for no
  // refresh. The popup is looked up afterwards, so no pointer to it has to last through the wait.
  co_await Async_GetLatestPhaseRewardTiers(host, event, true);
  if (auto* popup = PagesStack::Find<EventPhaseCompletePopup>(kPhaseCompletePage)) popup->Initialize(event);
}

Routine EventController::Async_ClaimPhase(RunsOn host, EventData event) {
  auto* popup = PagesStack::Find<EventPopup>(kEventPage);
  if (popup && EventService::GetEventContext(&event) == Context::Primary) popup->RefreshTopBar();
  {
    BusyScope busy;
    co_await EventService::Async_ClaimPhase(host, event);
  }
  const EventPhaseClaimResponse* answer = EventService::LastEventClaimResponse();
  EventService::RefreshEventState(event);
  // Without an answer or a crate there is nothing to open, and the flow goes on at once. With a
  // crate, the same step runs as the callback below.
  if (!answer || !answer->lootboxReward) {
    OnPhaseClaimed(event.id);
    co_return;
  }
  // The counters hear of it when the crate has been opened, or they would give away what is in it.
  LootboxRewardsHandler::GiveLootboxRewards(*answer->lootboxReward, ItemSource::EventPhaseEnd);
  // Only the id is kept for the callback. OnPhaseClaimed looks the event up again, as the list may
  // have changed while the crate was open.
  LootboxController::OpenEventPhaseEndLootbox(*answer->lootboxReward, answer->lootboxVisual,
                                              [id = event.id] { OnPhaseClaimed(id); });
}

void EventController::OnPhaseClaimed(const std::string& eventId) {
  const EventData* event = EventService::FindEventById(eventId);
  if (!event) {
    EventObjectHelper::Refresh();
    return NotifyListeners();
  }
  RefreshEventFlags(*event);
  const EventPhase* last = event->LastEventPhase();
  // After the last phase there is nothing to return to. Otherwise the view opens for the new
  // state; if that is PhaseNotRegistered, it registers the player for the phase.
  if (event->HasEnded() || (last && last->HasEnded())) return OnEventTimeEnded(*event);
  EventRefreshHelper::Refresh();
  OpenEventView(*event);
}

Routine EventController::task_ActivateMenuHeaderForHoover(RunsOn) {
  constexpr float kSeconds = 2.5f;
  // Without an event bar there is nothing to swap, and the header stays as it is.
  if (!EventTopBarAccessor::Exists()) co_return;
  MenuHeader::ShowWithoutTouch();
  EventTopBarAccessor::SetVisibility(false);
  UIObservables::Refresh();
  co_await Seconds(kSeconds);
  PageManager::RevealTop();  // by now it may be another page, which keeps the header
  EventTopBarAccessor::SetVisibility(true);
}

bool EventController::OpenAutomatically(std::string_view pageId) {
  return !pageId.empty() && Contains(automaticPopupOpen_, pageId);
}

// Keeps at most one entry for an id: enabling it twice adds it once, so a single disabling clears
// it. Empty ids are refused, and disabling an absent one changes nothing.
void EventController::SetAutomaticOpening(std::string_view pageId, bool enable) {
  if (enable && !pageId.empty() && !OpenAutomatically(pageId)) automaticPopupOpen_.emplace_back(pageId);
  if (!enable) std::erase(automaticPopupOpen_, pageId);
}

void EventController::RefreshEventFlags(const EventData& event) {
  // Clearing first means that at most one of the two flags is set afterwards, as the states behind
  // them exclude each other.
  ClearEventFlags();
  State state = EventService::GetEventState(&event);
  if (state == State::PhaseClaimable) Flags::SetLocalFlag(Flags::EventPhaseEnded, true);
  if (state == State::PhaseNotRegistered || state == State::EventNotRegistered)
    Flags::SetLocalFlag(Flags::NewEventAvailable, true);
  RefreshRewardFlags(event);
}

void EventController::ClearEventFlags() {
  Flags::SetLocalFlag(Flags::EventPhaseEnded, false);
  Flags::SetLocalFlag(Flags::NewEventAvailable, false);
}

void EventController::RefreshRewardFlags(const EventData& event) {
  const PlayerEventData part = PlayersPartIn(event);
  // A reward waits when it can be collected, its score is reached and that score isn't among the
  // claimed ones. With 120 points and 50 claimed, an item at 50 is done, one at 100 raises the
  // flag, and one at 150 is still out of reach.
  bool waiting = std::ranges::any_of(event.rewardTrack, [&part](const EventRewardTrackItemData& item) {
    return item.Collectable() && item.score <= part.rewardPoints && !Contains(part.claimed, item.score);
  });
  Flags::SetLocalFlag(Flags::NewEventRewardsAvailable, waiting);
}

void EventController::ListenToChanges(Component& owner, std::function<void()> refresh) {
  changed_.Add(owner, std::move(refresh));
}

void EventController::NotifyListeners() { changed_(); }

}  // namespace game
