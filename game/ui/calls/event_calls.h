#pragma once

#include <functional>
#include <string>

#include "game/foundation/calls/upstairs.h"

namespace game {

struct EventData;
struct EventPhaseClaimResponse;

// What pages and races ask of the screens of events.
// EventAnswers answers, in events/event_answers.h.
struct EventCalls {
  virtual ~EventCalls() = default;
  virtual void ShowTimeUp(std::function<void()> onContinue) { onContinue(); }
  // The player has accepted an invitation to a hosted event: joins it, unless he is in, and shows its page.
  virtual void EnterHostedEvent(const std::string& /*eventId*/) {}
  // A view of an event opens by itself, so nothing else should.
  virtual bool HasAutomaticOpen() { return false; }
  virtual void OnMenuLoaded(const EventData* /*primary*/) {}
  virtual void OnEventButton(const EventData&) {}
  // Asks the server for the prizes of a phase that is over. Without an answer there are none.
  virtual void ClaimPhase(const EventData&, const std::string& /*phaseId*/,
                          std::function<void(const EventPhaseClaimResponse*)> answered) {
    answered(nullptr);
  }
  // The points that a promotion code has brought.
  virtual void ShowCodeRewards(const EventData&, int /*points*/, std::function<void()> onClose) { onClose(); }
  virtual void RefreshRewardPoints() {}  // on the event's own page
};

}  // namespace game
