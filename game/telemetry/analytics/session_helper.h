#pragma once

#include <optional>

#include "engine/core/routine.h"
#include "game/telemetry/analytics/session_data.h"

namespace game {

// Cuts the time in the game into sessions: one ends when the game goes to the background, and goes on when
// the player is back soon.
class SessionHelper : public engine::Component {
 public:
  FIELDS(SessionHelper)
  static constexpr float VARIABLE_TIMEOUT = 60;  // real seconds to wait for the server's idea of "soon"

  static void StartSession();
  static void EndSession();
  static int SessionCount();
  static int64_t LongestSessionLength();  // milliseconds

  void OnCreated() override { instance_ = this; }
  void OnAppPaused(bool paused) override;
  void OnAppQuit() override { EndSession(); }

 private:
  engine::Routine task_StartSession(int64_t startTime);
  static const SessionData* OpenSession();

  static inline Ref<SessionHelper> instance_;
  bool initialized_ = false;
  std::optional<SessionData> currentSession_;
  engine::Routine start_;
};

}  // namespace game
