/*
 * Answers the calls of the EventCalls interface by passing them to the classes that deal with
 * events, so a caller needs to know only the interface. Some go straight on, while those that need
 * a popup look up its page first. Claiming a phase takes a request, so its result comes later
 * through a callback.
 */
#pragma once

#include "game/backend/requests/network_client.h"
#include "game/events/hosted/custom_event_link.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "game/events/timed/page/event_popup.h"
#include "game/events/timed/prizes/event_rewards_popup.h"
#include "game/ui/calls/event_calls.h"
#include "game/ui/pages_stack.h"

namespace game {

struct EventAnswers : EventCalls {
  void ShowTimeUp(std::function<void()> onContinue) override {
    EventMessageBox::ShowTimeUp(std::move(onContinue));
  }
  void EnterHostedEvent(const std::string& eventId) override { CustomEventLink::EnterEventFromMain(eventId); }
  bool HasAutomaticOpen() override { return EventController::HasAutomaticOpen(); }
  void OnMenuLoaded(const EventData* primary) override { EventController::OnMenuLoaded(primary); }
  void OnEventButton(const EventData& event) override { EventController::OnEventButton(&event); }
  void ClaimPhase(const EventData& event, const std::string& phaseId,
                  std::function<void(const EventPhaseClaimResponse*)> answered) override {
    // Started without being awaited, so ClaimPhase can return before `answered` is called.
    task_ClaimPhase(*NetworkClient::Instance(), event, phaseId, std::move(answered));
  }
  void ShowCodeRewards(const EventData& event, int points, std::function<void()> onClose) override {
    auto* popup = PagesStack::Find<EventRewardsPopup>("EVENT_CODE_ENTRY_REWARDS");
    // Without the page there is nothing to close, so the caller is let go on at once.
    if (!popup) return onClose();
    popup->Initialize(event, points, std::move(onClose));
    popup->Show();
  }
  void RefreshRewardPoints() override {
    if (auto* popup = PagesStack::Find<EventPopup>("EVENT")) popup->RefreshRewardPoints();
  }

 private:
  // Takes the event and the id by value, since the caller's references may be gone when the
  // routine resumes. Being static, it doesn't depend on this object either.
  static Routine task_ClaimPhase(RunsOn host, EventData event, std::string phaseId,
                                 std::function<void(const EventPhaseClaimResponse*)> answered) {
    try {
      co_await EventService::Async_ClaimPhase(host, event, phaseId);
    } catch (const Abandoned&) {  // there is no answer then
    }
    // Reached after an abandoned request too, so the caller isn't left waiting; any other
    // exception skips it.
    answered(EventService::LastEventClaimResponse());
  }
};

}  // namespace game
