/*
 * Shows the page as soon as it is initialized, without reading the event.
 */
#include "game/events/timed/event_phase_complete_popup.h"

namespace game {

COMPONENT(EventPhaseCompletePopup);

void EventPhaseCompletePopup::Initialize(const EventData&) { Show(); }

}  // namespace game
