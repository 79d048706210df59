/*
 * Shows the page through task_ActivatePopup, which calls Page::Show directly because the class's
 * own Show does nothing.
 */
#include "game/events/timed/event_popup.h"

namespace game {

COMPONENT(EventPopup);

void EventPopup::PreloadDownloadableContent(const EventData&) {}

Routine EventPopup::task_ActivatePopup() {
  Page::Show();
  co_return;
}

void EventPopup::RefreshTopBar() {}
void EventPopup::SetTopBarVisibility(bool) {}
void EventPopup::RefreshRewardPoints() {}

}  // namespace game
