/*
 * Leads the player from an event's instructions to joining it. Show copies the event, builds the
 * pages anew in the pager and puts the registration page last; JoinEvent may swap them for a
 * choice of region before it registers. The same popup can show a single page about codes instead,
 * which showsCodeInfo_ tells apart when the player continues. Pages and pageHeaders_ have to grow
 * and be cleared together, because the header is looked up by page number.
 */
#include "game/events/timed/page/event_info_popup.h"

#include "game/backend/requests/network_client.h"
#include "game/data/goals/event_rules.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/map_event_calls.h"
#include "game/events/timed/page/event_instruction_item.h"
#include "game/events/timed/page/event_region_selection_view.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/scenes/add_row.h"
#include "game/foundation/scenes/transform_extension.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(EventInfoPopup);

// Whose phase is no longer in the event joins anew.
bool EventInfoPopup::HasJoined(const EventData& event) {
  EventService::RefreshEventState(event);
  // Anything but "not registered" counts as joined, a phase that has ended included.
  return EventService::GetEventState(&event) != EventService::State::EventNotRegistered;
}

void EventInfoPopup::Show() {
  if (!TakeEvent()) return;
  const bool joined = HasJoined(event_);
  FillTopBar();
  ClearPages();
  for (const auto& page : event_.uiDefinition->infoPages)
    if (!page.items.empty()) AddInstructions(page);
  Object& last =
      AddPage(prototypes.registrationView,
              LocalizationHelper::Find(joined ? "EVENT_GENERIC_COMPETITION_INFO" : "EVENT_GENERIC_RULES"));
  // With a simple login the pages don't turn, and the continue button takes the place of the
  // controls.
  LetPagesTurn(!event_.simpleLogin);
  // The wish to go straight to joining is used up by one showing. With two instruction pages and
  // the registration page, it starts at 3 - 1 = 2 instead of 0.
  pager->startPage = std::exchange(AutoNavigateToJoin, false) ? int(pageHeaders_.size()) - 1 : 0;
  ShowHeader(pager->startPage);

  Page::Show();
  last.FindInChildren<EventRegistrationView>(true)->SetContent(event_, *this);
  AnalyticsHit::BrandImpression(1);
}

bool EventInfoPopup::TakeEvent() {
  const EventData* event = EventService::GetEvent(eventContext);
  if (!event || !event->uiDefinition) return false;
  event_ = *event;
  // Reset here for both ways of showing the popup, so ShowCanActivationInstructions has to set it
  // after this call.
  showsCodeInfo_ = false;
  return true;
}

void EventInfoPopup::FillTopBar() {
  const EventUIDefinitionData& look = *event_.uiDefinition;
  if (look.EventIconColor().a > 0) background->color = look.EventIconColor();
  competitionHeader->text = look.LocalizedName();
  ShowWebImage(logo, look.common.logoImageUrl);
  ShowWebImage(rider, look.common.splashImageDetailsUrl);
}

// ---------------------------------------------------------------- its pages

Object& EventInfoPopup::AddPage(const Ref<Object>& prototype, std::string header) {
  pageHeaders_.push_back(std::move(header));
  return AddCopy(*prototype, pager->content->object());
}

void EventInfoPopup::AddInstructions(const EventUIDefinitionData::InfoPageUIData& content) {
  Object& page = AddPage(prototypes.page, content.LocalizedHeader());
  for (const auto& item : content.items) {
    // Compares addresses to find the first item, so arrows stand only between items: three items
    // get two.
    if (&item != &content.items.front()) AddCopy(*prototypes.arrow, page);
    AddRow<EventInstructionItem>(*prototypes.instructionItem, page).SetContent(item);
  }
}

// They go at the end of the frame: the button that leads on stands in one of them.
void EventInfoPopup::ClearPages() {
  TransformExtension::Ext_ClearChildren(pager->content->object());
  pageHeaders_.clear();
}

void EventInfoPopup::LetPagesTurn(bool turn) {
  // Runs at each showing, but subscribes only the first time; otherwise the handlers would pile
  // up.
  if (!std::exchange(listens_, true)) pager->pageChanged.Add(*this, [this](int page) { ShowHeader(page); });
  pager->horizontal = turn;
  controls->SetActive(turn);
  continueButton->SetActive(!turn);
}

void EventInfoPopup::ShowHeader(int page) {
  if (page >= 0 && page < int(pageHeaders_.size())) pageHeader->text = pageHeaders_[size_t(page)];
}

void EventInfoPopup::ShowCanActivationInstructions() {
  if (!TakeEvent() || !event_.uiDefinition->codeInfoPage) return;
  showsCodeInfo_ = true;
  FillTopBar();
  ClearPages();
  AddInstructions(*event_.uiDefinition->codeInfoPage);
  LetPagesTurn(false);
  pager->startPage = 0;
  ShowHeader(0);
  Page::Show();
}

// ---------------------------------------------------------------- the ways out

void EventInfoPopup::OnClick_Close() {
  // Closing also cancels a reopening that OpenZAR has asked for.
  EventController::SetAutomaticOpening(IdAfterLogin(), false);
  if (eventContext == EventService::EventContext::Map) Upstairs<MapEventCalls>().DeselectBadges();
  PageManager::CloseOverlay();
}

void EventInfoPopup::OnClick_Continue() {
  // With a simple login this button does the joining; in the other cases it closes the popup and
  // perhaps goes on to the codes.
  if (!showsCodeInfo_ && event_.simpleLogin && !HasJoined(event_)) return JoinEvent();
  const bool toCodes = showsCodeInfo_;
  OnClick_Close();
  if (Page* codes = toCodes ? PagesStack::Find("CODE_INPUT") : nullptr) codes->Show();
}

void EventInfoPopup::JoinEvent(int selectedRegion) {
  // A negative region means none is chosen yet. The choice comes back through this method with its
  // number, passes this test and registers.
  if (selectedRegion < 0 && event_.HasSelectableRegions() && !HasJoined(event_)) return ChooseRegion();
  task_JoinEvent(selectedRegion);
}

void EventInfoPopup::ChooseRegion() {
  ClearPages();
  Object& page =
      AddPage(prototypes.regionSelectionView, LocalizationHelper::Find("REGION_CONFIRMATION_TITLE"));
  auto join = [this](int region) { JoinEvent(region); };
  page.FindInChildren<EventRegionSelectionView>(true)->Initialize(event_, join);
  LetPagesTurn(false);
  // LetPagesTurn(false) has just shown this button, so it must be hidden afterwards: here the
  // choice of a region leads on.
  continueButton->SetActive(false);
  pager->GoTo(0, true);
  ShowHeader(0);
}

// It outlives the popup, which closes when the player is in. After a failure
// the popup stays, to try again.
Routine EventInfoPopup::task_JoinEvent(int selectedRegion) {
  // The popup may take up another event during the wait, so the rest works on this copy.
  const EventData event = event_;
  {
    BusyScope busy;
    co_await EventService::Async_Register(*this, event, selectedRegion);
  }
  // State first, then the views and flags that depend on it.
  EventService::RefreshEventState(event);
  EventRefreshHelper::Refresh();
  EventController::RefreshEventFlags(event);
  EventController::SetAutomaticOpening(IdAfterLogin(), false);
  // Registering gives no result here, so the refreshed state decides whether the event opens or
  // the player is told that it is over.
  if (!HasJoined(event)) {
    OnClick_Close();
    co_return EventController::TellThatItIsOver(event);
  }
  PageManager::CloseOverlay();
  EventController::OpenEventView(event);
}

// A login begins the game anew, in the menu.
std::string_view EventInfoPopup::IdAfterLogin() const {
  return eventContext == EventService::EventContext::Map ? EventController::MAP_EVENT_INFO : pageid;
}

void EventInfoPopup::OpenZAR() {
  Page* account = PagesStack::Find("POPUP_ZAR");
  if (!account) return;
  // Set before the account page opens, so that the popup comes back after the login. If that page
  // doesn't exist, nothing is set.
  EventController::SetAutomaticOpening(IdAfterLogin(), true);
  account->Show();
  AnalyticsHit::StartLoginFlow(AnalyticsHit::LoginSource::Event);
}

}  // namespace game
