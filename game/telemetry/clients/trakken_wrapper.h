#pragma once

#include <array>
#include <deque>
#include <string_view>

#include "engine/core/routine.h"
#include "game/telemetry/clients/client_wrapper.h"

namespace game {

// The web analytics: every screen that the player opens goes to two properties, as a request each to the game
// server's "/collect". One that isn't confirmed is sent again. Performance group.
class TrakkenWrapper : public ClientWrapper<TrakkenWrapper> {
 public:
  static constexpr float REQUEST_TIMEOUT = 5;  // real seconds
  static constexpr float kPause = 0.2f;        // real seconds from one request to the next
  static constexpr size_t kLongestQueue = 1000;

  explicit TrakkenWrapper(engine::Component& host) : host_(host) {}
  ~TrakkenWrapper();
  engine::Component& RoutineHost() const { return host_; }

  // After a reload they carry on with the views that are still waiting.
  static void InitializeSdk();
  static void StartTracking();
  static void Event_ScreenView(std::string_view screenName);

 private:
  struct Event {
    std::string screenName;
    double queueTime = 0;  // real seconds
  };
  struct EventEndpoint {
    std::string id;
    engine::Routine sending;
    std::deque<Event> eventList;
  };

  void CreateBaseQuery();
  engine::Routine task_SendAnalytics();
  engine::Routine task_SendOneEvent(EventEndpoint* endpoint);

  engine::Component& host_;
  std::string baseQuery_;  // empty until it is initialised
  std::array<EventEndpoint, 2> endPoints_;
  engine::Routine running_;
};

}  // namespace game
