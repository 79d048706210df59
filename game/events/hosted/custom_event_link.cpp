/*
 * Brings the player from a link or a chat invitation to an event's landing page. An event already
 * known is opened directly; otherwise it is joined through the service first. Deep links don't
 * open the page themselves: they store a redirect that the map's event list follows later.
 * Messages are held back until a menu scene is there and no other box is in the way.
 */
#include "game/events/hosted/custom_event_link.h"

#include "game/data/find.h"
#include "game/events/hosted/custom_event_landing_page.h"
#include "game/events/timed/event_message_box.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/custom_events_service.h"
#include "game/ui/menu_redirect.h"
#include "game/ui/popups/message_box.h"

namespace game {

namespace {

bool IsMainSceneOrMapScene(const std::string& name) { return name == "MainMenu" || name == "MapScene"; }

// The keys are taken by value, since the routine may wait long after its caller has returned.
Routine task_ShowInfoPopup(RunsOn, std::string title, std::string message) {
  auto inMenu = [] {
    return IsMainSceneOrMapScene(SceneChangeListener::GetCurrentSceneName()) && MessageBoxPopup::Free();
  };
  co_await Until(inMenu);
  MessageBoxPopup::Tell(LocalizationHelper::Find(title), LocalizationHelper::Find(message));
}

Routine task_Join(RunsOn host, std::string eventId) {
  BusyScope busy;
  auto joined = [](const CustomEventData* event) {
    if (event)
      CustomEventLandingPage::Open(CustomEventDataWrapper(*event));
    else
      EventMessageBox::ShowEventEnded([] {}, EventMessageBox::Type::CustomEvent);
  };
  co_await CustomEventsService::Async_JoinCustomEvent(host, eventId, joined);
}

}  // namespace

void CustomEventLink::HandleDeepLinkRedirect(const std::string& eventCode,
                                             std::function<void(bool)> onComplete) {
  // Three cases end in onComplete(true) below: hosted events not being enabled, an event already
  // known, and an empty code, which does nothing else.
  if (!CustomEventsService::IsCustomEventsEnabled()) {
    SetUpInfoPopupTrigger("CUSTOM_EVENT_LOCKED_TITLE", "CUSTOM_EVENT_NOT_AVAILABLE_UNTIL_TUTORIAL");
  } else if (const auto* known =
                 FindBy(CustomEventsService::CustomEvents, &CustomEventData::code, eventCode)) {
    RedirectToMapPageAndShowEventLandingPage(*known);
  } else if (!eventCode.empty()) {
    // The callback keeps its own copy of onComplete, as the answer comes after this method has
    // returned. No response gives true; a response with no event, or with one that has ended,
    // gives false.
    auto joined = [onComplete](const CustomEventJoinByCodeResponse* response) {
      onComplete(!response || HandleJoinedEvent(*response));  // without one the player has been told
    };
    CustomEventsService::Async_JoinEventByCode(*NetworkClient::Instance(), eventCode, joined);
    // Returning here keeps onComplete from running a second time, before the join has been
    // answered.
    return;
  }
  onComplete(true);
}

void CustomEventLink::EnterEventFromMain(const std::string& eventId) {
  if (const CustomEventData* known = CustomEventsService::GetCustomEvent(eventId))
    CustomEventLandingPage::Open(CustomEventDataWrapper(*known));
  else
    task_Join(*NetworkClient::Instance(), eventId);
}

bool CustomEventLink::HandleJoinedEvent(const CustomEventJoinByCodeResponse& response) {
  const auto& event = response.customEvent;
  // Both refusals come before anything is stored, so an event that is missing or over is neither
  // added to the player's events nor redirected to.
  if (!event || event->phase.id.empty()) {
    SetUpInfoPopupTrigger("CUSTOM_EVENTS_EVENT_NOT_FOUND", "CUSTOM_EVENTS_EVENT_NOT_FOUND_TEXT");
    return false;
  }
  if (response.hasEnded) {
    SetUpInfoPopupTrigger("EVENT_ENDED_TITLE", "CUSTOM_EVENT_TIME_UP_DESCRIPTION");
    return false;
  }
  if (response.customEventState) CustomEventsService::UpdateEventState(*response.customEventState);
  CustomEventsService::Add(*event);
  RedirectToMapPageAndShowEventLandingPage(*event);
  CustomEventsService::ReportJoining(*event);
  return true;
}

void CustomEventLink::RedirectToMapPageAndShowEventLandingPage(const CustomEventData& event) {
  MenuRedirect::SetRedirect("CUSTOM_EVENT_REDIRECT", MenuRedirect::Type::Page,
                            MenuRedirect::RedirectScene::Map, event.id);
}

void CustomEventLink::SetUpInfoPopupTrigger(const char* titleKey, const char* messageKey) {
  // Static, so all callers share one waiting message. The old routine is stopped first; otherwise
  // both boxes would come up in turn. Without a host, no new one is started.
  static Routine waiting;  // a later message takes its place
  waiting.Stop();
  if (NetworkClient* host = NetworkClient::Instance())
    waiting = task_ShowInfoPopup(*host, titleKey, messageKey);
}

}  // namespace game
