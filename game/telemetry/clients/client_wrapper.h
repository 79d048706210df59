#pragma once

#include "game/telemetry/analytics/analytics_event.h"

namespace game {

// A wrapper turns the game's events into the calls of one outside client. AnalyticsService keeps one of each;
// their static functions work on that one and do nothing without it. A wrapper whose client has a consent
// group asks for it at every call, so that a "no" holds from that moment on.
template <class Wrapper>
class ClientWrapper {
 public:
  ClientWrapper(const ClientWrapper&) = delete;

 protected:
  ClientWrapper() {
    if (!first_) first_ = this;
  }
  ~ClientWrapper() {
    if (first_ == this) first_ = nullptr;
  }
  static Wrapper* Instance() { return static_cast<Wrapper*>(first_); }

 private:
  static inline ClientWrapper* first_ = nullptr;
};

}  // namespace game
