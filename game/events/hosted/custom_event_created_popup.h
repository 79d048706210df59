#pragma once

#include "game/events/hosted/event_code_view.h"
#include "game/events/hosted/event_details_view.h"
#include "game/ui/page.h"

namespace game {

// "CUSTOM_EVENT_CREATED": the player's event is on, and here is its code.
class CustomEventCreatedPopup : public Page {
 public:
  FIELDS_OF(CustomEventCreatedPopup, Page, details, codeView)
  ACTIONS_OF(Page, HandleClickedRaceButton)
  Ref<EventDetailsView> details;
  Ref<EventCodeView> codeView;

  using Page::Show;
  void Show(const CustomEventDataWrapper& event);
  void HandleClickedRaceButton();

 private:
  CustomEventDataWrapper event_;
};

}  // namespace game
