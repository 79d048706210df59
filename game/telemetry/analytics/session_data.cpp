/*
 * Measures one session by the device's clock and stores it when it ends. End fixes the length, and
 * a later Start reopens the same session, so that the next End measures from the first start
 * again.
 */
#include "game/telemetry/analytics/session_data.h"

#include <utility>

#include "game/telemetry/analytics/analytics_cache.h"
#include "platform/analytics/analytics_parameters.h"
#include "platform/device.h"

namespace game {

using platform::Device;

int64_t NowMillis() { return Device::Now().time_since_epoch().count(); }

void SessionData::Start(int64_t startTime) {
  // The exchange clears the flag and yields its old value: only a session that wasn't ended takes
  // the new start time.
  if (!std::exchange(sessionEnded, false)) SessionStartTime = startTime;
}

void SessionData::End() {
  sessionEnded = true;
  sessionEndTime = NowMillis();
  sessionLength = sessionEndTime - SessionStartTime;
  Save();
}

void SessionData::Save() const { AnalyticsHelper::SaveSession(*this); }

std::string SessionData::ToString() const {
  auto text = [](int64_t time) {
    return Device::LocalTimeText(Device::Time(std::chrono::milliseconds(time)));
  };
  return "Started: " + text(SessionStartTime) + ", ended: " + text(sessionEndTime) +
         ", length: " + platform::TextOf(static_cast<double>(SessionLength()) / 1000) + " seconds";
}

}  // namespace game
