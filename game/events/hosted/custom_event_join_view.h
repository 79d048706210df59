#pragma once

#include "engine/core/routine.h"
#include "engine/ui/input_field.h"
#include "game/events/hosted/enter_event_view.h"
#include "game/events/hosted/event_details_view.h"

namespace game {

// Finds a friend's event by its code.
class CustomEventJoinViewMap : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(CustomEventJoinViewMap, searchField, findings, hint, notFound, enterView)
  ACTIONS(OnClick_Search, HandleEventSelected)
  Ref<InputField> searchField;
  Ref<EventDetailsView> findings;
  Ref<Object> hint, notFound;  // in its place: before the first search, and after one in vain
  Ref<EnterEventView> enterView;

  void Initialize();
  void OnClick_Search() { task_Search(searchField->text); }
  void HandleEventSelected();

  void OnStarted() override;

 private:
  engine::Routine task_Search(std::string code);
  void ShowFound(const CustomEventData* event);
  void ShowOnly(const engine::Object& shown);

  CustomEventDataWrapper currentEvent_;
};

}  // namespace game
