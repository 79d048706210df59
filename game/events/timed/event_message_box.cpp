#include "game/events/timed/event_message_box.h"

#include <utility>

#include "engine/ui/tap_guard.h"
#include "game/data/goals/event_data.h"
#include "game/data/goals/event_rules.h"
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

}  // namespace

void EventMessageBox::OnCreated() {
  boxes_.push_back(this);
  ShowOnly(nullptr);
}

void EventMessageBox::OnDestroyed() { std::erase(boxes_, this); }

void EventMessageBox::Open(Type type, Action onContinue, bool allowCloseWithoutCallback,
                           Ref<Object> EventMessageBox::*content) {
  const bool hosted = IsHosted(type);
  EventMessageBox* box = boxes_.empty() ? nullptr : boxes_.back();
  if (!box) {
    if (onContinue) onContinue();
    return;
  }
  box->onContinue_ = std::move(onContinue);
  box->allowCloseWithoutCallback_ = allowCloseWithoutCallback;
  if (hosted)
    for (auto* part : box->object().FindAllInChildren<EventColorHelper>(true)) part->InitCustomEvent();
  box->ticketsFill->SetActive(!hosted);
  box->outOfTicketsLabel->SetKey(hosted ? "CUSTOM_EVENTS_OUT_OF_TICKETS_DESCRIPTION"
                                        : "EVENT_OUT_OF_TICKETS_DESCRIPTION");
  box->SayWhatIsOver(hosted);
  box->ShowOnly((box->*content).Get());
  AndroidBackListener::AddListener(box);
}

void EventMessageBox::ShowTimeUp(Action onContinue, Type type, bool allowCloseWithoutCallback) {
  Open(type, std::move(onContinue), allowCloseWithoutCallback, &EventMessageBox::timeUpContent);
}

void EventMessageBox::ShowOutOfTickets(Action onContinue, Type type) {
  Open(type, std::move(onContinue), false, &EventMessageBox::outOfTicketsContent);
}

void EventMessageBox::ShowEventEnded(Action onContinue, Type type) {
  Open(type, std::move(onContinue), false, &EventMessageBox::eventEndedContent);
}

// By the race in progress; in a menu, a stage has ended before the player's eyes.
void EventMessageBox::SayWhatIsOver(bool hosted) {
  auto say = [this](const char* key) { timesUpText->SetKey(key); };
  const RaceEvent* race = RaceEvent::Current();
  if (hosted) return say("CUSTOM_EVENT_TIME_UP_DESCRIPTION");
  if (race && race->GameMode == GameMode::Challenge) return say("CHALLENGE_TIME_UP_DESCRIPTION");
  const EventData* event = race ? race->EventData.get() : nullptr;
  if (event && RulesOf(*event).rewardsPerPosition) return say("EVENT_GENERIC_ENDED");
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
  if (Action next = std::exchange(onContinue_, {})) next();
}

void EventMessageBox::OnClick_Close() {
  if (!allowCloseWithoutCallback_) return OnClick_Continue();
  Close();
  onContinue_ = {};
}

}  // namespace game
