#pragma once

#include <functional>
#include <string>

#include "engine/core/component.h"

namespace game {

// Sends an invitation to a hosted event into the team's chat, from wherever the event is looked at: over the
// chat's own connection, or over one that lasts until the team has the invitation. It arrives also when the
// page has been closed in the meantime.
class ChatInstance : public engine::Component {
 public:
  FIELDS(ChatInstance)
  // One of the two is called. `onFailure` may be left out.
  static void SendCustomEventInvite(std::string customEventDataJson, std::function<void()> onSuccess,
                                    std::function<void()> onFailure = {});
};

}  // namespace game
