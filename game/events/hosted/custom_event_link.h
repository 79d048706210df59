#pragma once

#include <functional>
#include <string>

#include "game/data/goals/custom_event.h"
#include "game/data/rewards/claim_answers.h"

namespace game {

// A link that a friend has sent: it leads to his event on the map, by way of joining it when the player
// hasn't.
struct CustomEventLink {
  // `onComplete` runs once, when the next scene may be chosen. It gets false when no such event is on; the
  // player has been told then.
  static void HandleDeepLinkRedirect(const std::string& eventCode, std::function<void(bool)> onComplete);
  // An invitation in the team's chat. Nothing but the event's id is taken from there.
  static void EnterEventFromMain(const std::string& eventId);
  static void RedirectToMapPageAndShowEventLandingPage(const CustomEventData& event);

 private:
  static bool HandleJoinedEvent(const CustomEventJoinByCodeResponse& response);
  // Now, or as soon as the main menu or the map is there.
  static void SetUpInfoPopupTrigger(const char* titleKey, const char* messageKey);
};

}  // namespace game
