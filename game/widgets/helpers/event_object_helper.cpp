/*
 * Switches two groups of objects by whether an event is on. Evaluate hides both and starts
 * task_Decide, which waits for the loading and then shows one of them. Refresh makes the helpers
 * in the shared list decide anew.
 */
#include "game/widgets/helpers/event_object_helper.h"

#include "game/backend/logins/zar_service.h"
#include "game/data/races/race_event.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/flags.h"
#include "game/services/code_redemption_service.h"
#include "game/services/event_service.h"

namespace game {

COMPONENT(EventObjectHelper);

namespace {

void SetAll(const std::vector<Ref<Object>>& objects, bool active) {
  for (const Ref<Object>& object : objects)
    if (object) object->SetActive(active);
}

}  // namespace

void EventObjectHelper::OnCreated() {
  // Drops helpers that are gone, so the shared list doesn't grow with every page opened.
  std::erase_if(helpers_, [](const Ref<EventObjectHelper>& helper) { return !helper; });
  helpers_.emplace_back(this);
}

void EventObjectHelper::OnEnabled() {
  if (undecided_) Evaluate();
}

void EventObjectHelper::Refresh() {
  // Walks a copy, because a helper created meanwhile changes helpers_ in OnCreated.
  for (const Ref<EventObjectHelper>& helper : std::vector(helpers_))
    if (helper) helper->Evaluate();
}

void EventObjectHelper::Evaluate() {
  SetAll(eventObjects, false);
  SetAll(noEventObjects, false);
  undecided_ = true;
  // An older decision still waiting must not finish after this one. With the object inactive none
  // starts, and undecided_ makes OnEnabled try again.
  deciding_.Stop();
  if (IsActive()) deciding_ = task_Decide();
}

Routine EventObjectHelper::task_Decide() {
  co_await Until(BootState::AllLoaded);
  const EventData* event =
      !currentRaceIsEvent && EventService::HasEvent() ? EventService::GetEvent(eventContext) : nullptr;
  bool active = currentRaceIsEvent ? RaceEvent::Current() && RaceEvent::Current()->GameMode == GameMode::Event
                                   : event != nullptr;
  // Here the campaign's state replaces the event's, so an event that is on can still count as
  // none.
  if (event && ZARService::LoggedIn() && event->HasCampaign() &&
      Flags::IsFlagEnabled(Flags::CodeRedemption)) {
    // The status of a campaign that isn't running never gets ready, so the end of the query counts.
    auto asked = [] { return CodeRedemptionService::CampaignQueried(); };
    co_await Until(asked);
    active = CodeRedemptionService::CampaignActive();
  }
  undecided_ = false;
  SetAll(eventObjects, active);
  SetAll(noEventObjects, !active);
}

}  // namespace game
