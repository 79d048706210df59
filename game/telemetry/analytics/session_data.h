#pragma once

#include <cstdint>
#include <string>

#include "engine/core/type.h"

namespace game {

int64_t NowMillis();  // Unix milliseconds by the device's clock

// One stretch of play, known by its start. A short break doesn't end it for good: it is resumed, and the
// break counts into its length. All times are milliseconds.
struct SessionData {
  FIELDS(SessionData, SessionStartTime, sessionEndTime, sessionLength, sessionEnded)
  int64_t SessionStartTime = 0, sessionEndTime = 0, sessionLength = 0;
  bool sessionEnded = false;

  bool Ended() const { return sessionEnded; }
  int64_t TimeSinceEnd() const { return sessionEnded ? NowMillis() - sessionEndTime : 0; }
  int64_t SessionLength() const { return sessionEnded ? sessionLength : NowMillis() - SessionStartTime; }

  void Start(int64_t startTime);  // an ended one goes on and keeps its own
  void End();                     // and stores it
  void Save() const;
  std::string ToString() const;
};

}  // namespace game
