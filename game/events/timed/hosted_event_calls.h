#pragma once

#include <string>

#include "game/backend/requests/service_base.h"
#include "game/foundation/calls/upstairs.h"

namespace game {

struct CustomEventData;

// What the button of all events asks of those that players host.
// HostedEventAnswers answers, in events/hosted/hosted_event_answers.h.
struct HostedEventCalls {
  virtual ~HostedEventCalls() = default;
  // The player's record has the ticket afterwards, or still none.
  virtual Routine Async_PurchaseTicket(RunsOn, const CustomEventData&, int /*ticketCount*/,
                                       const std::string& /*currencyId*/, int /*price*/) {
    return {};
  }
  virtual void EnterRace(const CustomEventData&) {}
};

}  // namespace game
