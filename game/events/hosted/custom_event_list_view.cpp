/*
 * Lists the player's events and lets one be selected for entering. Every time the view is enabled,
 * Initialize rebuilds the rows from the service and then follows a pending redirect, which selects
 * the matching row and enters it as a click would. Rows keep their own copy of the event and
 * report clicks back to the list.
 */
#include "game/events/hosted/custom_event_list_view.h"

#include <algorithm>

#include "game/events/hosted/custom_event_landing_page.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/custom_events_service.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/ui_extensions.h"

namespace game {

COMPONENT(CustomEventItem);
COMPONENT(CustomEventEventsViewMap);

void CustomEventItem::Initialize(CustomEventEventsViewMap& list, const CustomEventData& event) {
  list_ = &list;
  event_ = CustomEventDataWrapper(event);
  details->SetDetails(event_);
  SetSelected(false);
  // Called at once so that the marker is right before the next frame; later calls change it only
  // when claimability changes.
  OnFrame();
}

void CustomEventItem::HandleButtonClick() { list_->SelectCustomEvent(*this); }

void CustomEventItem::OnFrame() {
  const bool claimable = event_ && event_.IsClaimable();
  if (attentionMarker->activeSelf() != claimable) attentionMarker->SetActive(claimable);
}

void CustomEventEventsViewMap::Initialize() {
  enterView->Hide();
  Populate();
  task_FollowRedirect();
}

void CustomEventEventsViewMap::Populate() {
  Object& list = scrollView->content->object();
  list.DestroyChildren();
  items_.clear();
  // Sorted as a copy, which leaves the service's own order alone. Events with the same end time
  // keep their order from there.
  std::vector<CustomEventData> events = CustomEventsService::CustomEvents;
  std::ranges::stable_sort(events, {}, &CustomEventData::endTime);
  noEvents->SetActive(events.empty());
  for (const CustomEventData& event : events) {
    items_.emplace_back(AddRow(itemTemplate, list));
    items_.back()->Initialize(*this, event);
  }
  scrollView->SetVerticalPosition(1);
}

void CustomEventEventsViewMap::SelectCustomEvent(CustomEventItem& item) {
  for (const Ref<CustomEventItem>& other : items_) other->SetSelected(other == &item);
  enterView->Show(item.Event());
  ScrollRectExtension::Ext_FocusToChild(*scrollView, UiRect::Of(item.object()));
}

// A link, or the end of a race, leads to the page of one of these events.
Routine CustomEventEventsViewMap::task_FollowRedirect() {
  co_await NextFrame();
  if (!MenuRedirect::HasRedirectWithId("CUSTOM_EVENT_REDIRECT")) co_return;
  const std::string id = MenuRedirect::ActiveRedirect()->extraParam;
  // Cleared once the id has been copied, and even if no row matches, so that the same redirect
  // isn't followed again the next time the view is enabled.
  MenuRedirect::ClearRedirection();
  for (const Ref<CustomEventItem>& item : items_) {
    if (item->Event()->id != id) continue;
    SelectCustomEvent(*item);
    enterView->HandleClickedEnterEventButton();
    break;
  }
}

}  // namespace game
