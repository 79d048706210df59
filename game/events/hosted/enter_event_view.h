#pragma once

#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/data/goals/custom_event.h"

namespace game {

// The way into the event that has been found or chosen: by way of joining it, if need be.
class EnterEventView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(EnterEventView, kindText, enterButtonText, ticketLabel, tickets)
  ACTIONS(HandleClickedEnterEventButton)
  Ref<Text> kindText, enterButtonText, ticketLabel;
  Ref<Object> tickets;  // only there for those who are in

  void Show(const CustomEventDataWrapper& event);
  void Hide() { object().SetActive(false); }
  void HandleClickedEnterEventButton();

 private:
  CustomEventDataWrapper event_;
};

}  // namespace game
