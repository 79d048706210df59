/*
 * Keeps a copy of the event it is shown with, so that the race button can close the overlay and
 * still open that event's landing page.
 */
#include "game/events/hosted/custom_event_created_popup.h"

#include "game/events/hosted/custom_event_landing_page.h"
#include "game/ui/page_manager.h"

namespace game {

COMPONENT(CustomEventCreatedPopup);

void CustomEventCreatedPopup::Show(const CustomEventDataWrapper& event) {
  event_ = event;
  Page::Show();
  details->SetDetails(event);
  codeView->SetData(event);
}

void CustomEventCreatedPopup::HandleClickedRaceButton() {
  PageManager::CloseOverlay();
  CustomEventLandingPage::Open(event_);
}

}  // namespace game
