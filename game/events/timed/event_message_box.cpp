/*
 * Shows one of three notices in the newest loaded box and keeps the action to go on with until the
 * player answers. The three Show functions meet in Open, which sets colours and texts, turns on
 * the chosen content and listens for the back key. Both clicks go through Close before the action
 * runs or is dropped. Where no box is loaded, Open runs the action at once, so the caller's flow
 * doesn't stop.
 */
#include "game/events/timed/event_message_box.h"

#include <utility>

#include "engine/ui/tap_guard.h"
#include "game/data/data_context.h"
#include "game/data/goals/event_data.h"
#include "game/data/races/race_event.h"
#include "game/widgets/helpers/color_helpers.h"

namespace game {

COMPONENT(EventMessageBox);

namespace {

// By the box's type, or else by the race in progress.
bool IsHosted(EventMessageBox::Type type) {
  const RaceEvent* race = RaceEvent::Current();
  return type == EventMessageBox::Type::CustomEvent || (race && race->GameMode == GameMode::CustomEvent);
}

// From the moment at which it no longer is the current one. HasEnded follows a second later.
bool LastStageIsOver(const EventData& event) {
  const EventPhase* last = event.LastEventPhase();
  return last && last->endTime <= DataContext::Current().Now();
}

}  // namespace

void EventMessageBox::OnCreated() {
  boxes_.push_back(this);
  ShowOnly(nullptr);
}

void EventMessageBox::OnDestroyed() { std::erase(boxes_, this); }

void EventMessageBox::Open(Type type, Action onContinue, bool allowCloseWithoutCallback,
                           Ref<Object> EventMessageBox::*content, const EventData* event) {
  const bool hosted = IsHosted(type);
  // The caller's event comes first; the one of the current race only fills in for it.
  if (!event && RaceEvent::Current()) event = RaceEvent::Current()->EventData.get();
  EventMessageBox* box = boxes_.empty() ? nullptr : boxes_.back();
  if (!box) {
    if (onContinue) onContinue();
    return;
  }
  // Replaces the action of a notice that is still unanswered, which then won't run.
  box->onContinue_ = std::move(onContinue);
  box->allowCloseWithoutCallback_ = allowCloseWithoutCallback;
  for (auto* part : box->object().FindAllInChildren<EventColorHelper>(true)) {
    if (hosted) part->InitCustomEvent();
    if (!hosted && event && event->uiDefinition) part->InitEvent(*event->uiDefinition);
  }
  box->ticketsFill->SetActive(!hosted);
  box->outOfTicketsLabel->SetKey(hosted ? "CUSTOM_EVENTS_OUT_OF_TICKETS_DESCRIPTION"
                                        : "EVENT_OUT_OF_TICKETS_DESCRIPTION");
  box->SayWhatIsOver(hosted, event);
  box->ShowOnly((box->*content).Get());
  AndroidBackListener::AddListener(box);
}

void EventMessageBox::ShowTimeUp(Action onContinue, Type type, bool allowCloseWithoutCallback,
                                 const EventData* event) {
  Open(type, std::move(onContinue), allowCloseWithoutCallback, &EventMessageBox::timeUpContent, event);
}

void EventMessageBox::ShowOutOfTickets(Action onContinue, Type type, const EventData* event) {
  Open(type, std::move(onContinue), false, &EventMessageBox::outOfTicketsContent, event);
}

void EventMessageBox::ShowEventEnded(Action onContinue, Type type, const EventData* event) {
  Open(type, std::move(onContinue), false, &EventMessageBox::eventEndedContent, event);
}

void EventMessageBox::SayWhatIsOver(bool hosted, const EventData* event) {
  auto say = [this](const char* key) { timesUpText->SetKey(key); };
  const RaceEvent* race = RaceEvent::Current();
  if (hosted) return say("CUSTOM_EVENT_TIME_UP_DESCRIPTION");
  if (race && race->GameMode == GameMode::Challenge) return say("CHALLENGE_TIME_UP_DESCRIPTION");
  // The order decides: hosted events and challenges have been dealt with above, and the event's
  // end goes before that of a phase. A last phase that ends at 1000 already counts as over when
  // the clock reads 1000.
  if (event && LastStageIsOver(*event)) return say("EVENT_GENERIC_ENDED");
  const bool daily = event && event->uiDefinition && event->uiDefinition->PhaseLastsOneDay();
  say(daily ? "EVENT_PHASE_TIME_UP_DESCRIPTION_DAY" : "EVENT_PHASE_TIME_UP_DESCRIPTION");
}

void EventMessageBox::ShowOnly(const Object* content) {
  for (const Ref<Object>& each : {timeUpContent, outOfTicketsContent, eventEndedContent})
    each->SetActive(each.Get() == content);
}

void EventMessageBox::Close() {
  AndroidBackListener::RemoveListener(this);
  ShowOnly(nullptr);
  TapGuard::Raise();
}

void EventMessageBox::OnClick_Continue() {
  Close();
  // Emptied before the call, because the action may open this box again and store a new one, which
  // clearing afterwards would wipe out.
  if (Action next = std::exchange(onContinue_, {})) next();
}

void EventMessageBox::OnClick_Close() {
  // The back key comes here too. Unless the notice may be left without its action, closing means
  // continuing.
  if (!allowCloseWithoutCallback_) return OnClick_Continue();
  Close();
  onContinue_ = {};
}

}  // namespace game
