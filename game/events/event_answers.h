#pragma once

#include "game/backend/requests/network_client.h"
#include "game/events/hosted/custom_event_link.h"
#include "game/events/timed/event_controller.h"
#include "game/events/timed/event_message_box.h"
#include "game/ui/calls/event_calls.h"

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
    task_ClaimPhase(*NetworkClient::Instance(), event, phaseId, std::move(answered));
  }

 private:
  static Routine task_ClaimPhase(RunsOn host, EventData event, std::string phaseId,
                                 std::function<void(const EventPhaseClaimResponse*)> answered) {
    try {
      co_await EventService::Async_ClaimPhase(host, event, phaseId);
    } catch (const Abandoned&) {  // there is no answer then
    }
    answered(EventService::LastEventClaimResponse());
  }
};

}  // namespace game
