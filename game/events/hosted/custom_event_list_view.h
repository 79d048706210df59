#pragma once

#include <vector>

#include "engine/core/routine.h"
#include "engine/ui/scroll_rect.h"
#include "game/events/hosted/enter_event_view.h"
#include "game/events/hosted/event_details_view.h"

namespace game {

class CustomEventEventsViewMap;

// One of the player's events. A mark says when its prize can be claimed.
class CustomEventItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(CustomEventItem, details, selectedImage, attentionMarker)
  ACTIONS(HandleButtonClick)
  Ref<EventDetailsView> details;
  Ref<Object> selectedImage, attentionMarker;

  void Initialize(CustomEventEventsViewMap& list, const CustomEventData& event);
  void HandleButtonClick();
  void SetSelected(bool selected) { selectedImage->SetActive(selected); }
  const CustomEventDataWrapper& Event() const { return event_; }
  void OnFrame() override;

 private:
  Ref<CustomEventEventsViewMap> list_;
  CustomEventDataWrapper event_;
};

// The events that the player hosts or has joined, the first to end on top.
class CustomEventEventsViewMap : public engine::Component {
 public:
  FIELDS(CustomEventEventsViewMap, itemTemplate, scrollView, enterView, noEvents)
  Ref<CustomEventItem> itemTemplate;
  Ref<ScrollRect> scrollView;
  Ref<EnterEventView> enterView;
  Ref<Object> noEvents;

  void Initialize();
  void SelectCustomEvent(CustomEventItem& item);
  void OnEnabled() override { Initialize(); }

 private:
  void Populate();
  engine::Routine task_FollowRedirect();
  std::vector<Ref<CustomEventItem>> items_;
};

}  // namespace game
