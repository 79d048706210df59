#pragma once

#include "game/telemetry/clients/client_wrapper.h"
#include "game/telemetry/consents.h"
#include "platform/analytics/social_app_events.h"

namespace game {

// The social login's own statistics. It gets none of the catalogue's events. Functionality group.
class FacebookWrapper : public ClientWrapper<FacebookWrapper> {
 public:
  static void StartTracking() {
    if (Instance()) Instance()->events_.Activate();
  }
  static void TrackEvent(const std::string& name, std::optional<double> value = {}) {
    if (Instance() && Consents::FacebookEnabled()) Instance()->events_.LogAppEvent(name, value);
  }

 private:
  platform::SocialAppEvents events_;
};

}  // namespace game
