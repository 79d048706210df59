/*
 * Looks up an event by its code and shows one of three things: the hint, the not-found note or the
 * event's details. A search ends in ShowFound, which keeps the event in currentEvent_ for
 * HandleEventSelected to offer for entering.
 */
#include "game/events/hosted/custom_event_join_view.h"

#include "game/events/timed/event_message_box.h"
#include "game/foundation/busy_scope.h"
#include "game/services/custom_events_service.h"

namespace game {

COMPONENT(CustomEventJoinViewMap);

void CustomEventJoinViewMap::OnStarted() {
  searchField->submitted.Add(*this, [this](const std::string&) { OnClick_Search(); });
}

void CustomEventJoinViewMap::Initialize() {
  searchField->Set("");
  ShowOnly(*hint);
}

void CustomEventJoinViewMap::ShowOnly(const Object& shown) {
  for (Object* each : {hint.Get(), notFound.Get(), &findings->object()}) each->SetActive(each == &shown);
  enterView->Hide();
}

Routine CustomEventJoinViewMap::task_Search(std::string code) {
  if (code.empty()) co_return ShowFound(nullptr);
  BusyScope busy;
  auto answered = [this](const CustomEventData* event) { ShowFound(event); };
  co_await CustomEventsService::Async_SearchEvent(*this, code, answered);
}

void CustomEventJoinViewMap::ShowFound(const CustomEventData* event) {
  // Emptied first, so that a failed search doesn't leave the previous event selected.
  currentEvent_ = {};
  if (!event || event->phase.id.empty()) return ShowOnly(*notFound);
  currentEvent_ = CustomEventDataWrapper(*event);
  // This also hides enterView, so it has to come before HandleEventSelected, which may show it
  // again.
  ShowOnly(findings->object());
  findings->SetDetails(currentEvent_);
  HandleEventSelected();
}

void CustomEventJoinViewMap::HandleEventSelected() {
  if (!currentEvent_.IsOnGoing()) {
    EventMessageBox::ShowEventEnded([] {}, EventMessageBox::Type::CustomEvent);
    // An event that is over can still be entered by a player who had joined it.
    if (!CustomEventsService::HasPlayerJoinedToEvent(*currentEvent_)) return;
  }
  enterView->Show(currentEvent_);
}

}  // namespace game
