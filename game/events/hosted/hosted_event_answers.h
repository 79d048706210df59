/*
 * Answers the calls declared in HostedEventCalls by passing ticket purchases to
 * CustomEventsService and race entry to EventRaceSetup.
 */
#pragma once

#include "game/events/timed/hosted_event_calls.h"
#include "game/race/event_race_setup.h"
#include "game/services/custom_events_service.h"

namespace game {

struct HostedEventAnswers : HostedEventCalls {
  Routine Async_PurchaseTicket(RunsOn host, const CustomEventData& event, int ticketCount,
                               const std::string& currencyId, int price) override {
    return CustomEventsService::Async_PurchaseTicket(host, event, ticketCount, currencyId, price);
  }
  void EnterRace(const CustomEventData& event) override {
    // The shared pointer owns a copy, so it stays valid after the caller's event is gone.
    EventRaceSetup::Enter(std::make_shared<const CustomEventData>(event), event.phase);
  }
};

}  // namespace game
