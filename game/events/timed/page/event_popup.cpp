/*
 * Opens the event page once its pictures have loaded, and a landing page that shows the promo. The
 * event page's Show() is empty, so it appears through task_ActivatePopup, which waits, looks the
 * event up again, shows the page and hands the event to the tabs and the top bar.
 */
#include "game/events/timed/page/event_popup.h"

#include <algorithm>

#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/page/event_prize_track_tab_view.h"
#include "game/foundation/busy_scope.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

COMPONENT(EventPopup);
COMPONENT(EventLandingPopup);

std::vector<IEventWebImageCollection*> EventPopup::WebImageCollections() const {
  return object().FindAllInChildren<IEventWebImageCollection>(true);
}

void EventPopup::PreloadDownloadableContent(const EventData& event) {
  for (IEventWebImageCollection* pictures : WebImageCollections()) pictures->BeginDownload(event);
}

Routine EventPopup::task_RefreshContent() {
  auto here = [this] {
    return std::ranges::all_of(WebImageCollections(), &IEventWebImageCollection::AllDownloaded);
  };
  // Leaves before the busy sign goes up if there is nothing to wait for. That includes having no
  // picture collections, as all_of is true for an empty range.
  if (here()) co_return;
  BusyScope busy;
  co_await Until(here);
}

Routine EventPopup::task_ActivatePopup() {
  co_await task_RefreshContent();
  const EventData* event = EventService::GetEvent(eventContext);
  if (!event) co_return;  // it has ended meanwhile
  // A copy, so that the tabs and the reward flags work from the same event, whatever happens to
  // the service's own.
  const EventData shown = *event;
  Page::Show();
  eventPopupTabs->OnPageFocusGained(shown);
  EventController::ClearEventFlags();
  EventController::RefreshRewardFlags(shown);
  RefreshTopBar();
  AnalyticsHit::BrandImpression(1);
}

void EventPopup::RefreshTopBar() {
  const EventData* event = EventService::GetEvent(eventContext);
  if (!event) return;
  eventTopBar->SetValues(*event, PlayersPartIn(*event));
  eventTopBar->SetVisibility(true);
}

void EventPopup::RefreshRewardPoints() {
  RefreshTopBar();
  // The prize view can come back null. Listeners are told last, after the page's own views have
  // been refreshed.
  if (auto* prizes = eventPopupTabs->PrizeTrackView<EventPrizeTrackTabView>()) prizes->RefreshView();
  EventController::NotifyListeners();
}

void EventPopup::OnClick_CompetitionInfo() { EventController::OpenInfoPopup(false); }

void EventLandingPopup::Show() {
  const EventData* event = EventService::GetEvent(EventService::EventContext::Primary);
  if (!event) return;
  Page::Show();
  promoView->BeginDownload(*event);
  promoView->SetContent([this] { OnClick_Close(); });
}

}  // namespace game
