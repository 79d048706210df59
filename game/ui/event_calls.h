#pragma once

#include <functional>

#include "game/foundation/upstairs.h"

namespace game {

struct EventData;

// What pages and races ask of the screens of events.
struct EventCalls {
  virtual ~EventCalls() = default;
  virtual void ShowTimeUp(std::function<void()> onContinue) { onContinue(); }
  virtual void HideEventLandingPage() {}
  // A view of an event opens by itself, so nothing else should.
  virtual bool HasAutomaticOpen() { return false; }
  virtual void OnMenuLoaded(const EventData* /*primary*/) {}
  virtual void OnEventButton(const EventData&) {}
};

}  // namespace game
