/*
 * Fills a panel with an event's kind, ticket count and button caption, and keeps the event so that
 * a click can hand its id to CustomEventLink.
 */
#include "game/events/hosted/enter_event_view.h"

#include "game/events/hosted/custom_event_link.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/custom_events_service.h"

namespace game {

COMPONENT(EnterEventView);

void EnterEventView::Show(const CustomEventDataWrapper& event) {
  event_ = event;
  kindText->text = event.LocalizedType();
  const PlayerEventData* state = CustomEventsService::GetCustomEventState(event->id);
  // Without a state for this event the tickets stay hidden, and the label keeps its old text
  // unseen.
  tickets->SetActive(state && event.IsOnGoing());
  if (state) ticketLabel->text = std::to_string(state->ticketCount);
  enterButtonText->text = LocalizationHelper::Find(event.IsOnGoing() ? "GENERIC_ENTER" : "BUTTON_CLAIM");
  object().SetActive(true);
}

void EnterEventView::HandleClickedEnterEventButton() { CustomEventLink::EnterEventFromMain(event_->id); }

}  // namespace game
