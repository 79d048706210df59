#pragma once

#include <functional>

#include "game/social/settings/consent/consent_management.h"

namespace game {

// Opens the consent popups with the stored answers and stores the new ones. It starts and stops nothing:
// whoever lets the player change them reloads the game in the callback.
class ConsentManagementHelper {
 public:
  static void ShowConsentManagement(ConsentManagement::EntryPoint entry, std::function<void()> callbackAccept,
                                    std::function<void()> callbackDecline);

  static ConsentManagementParameters ReadBaseConfiguration();
  static ConsentManagementParameters GetConfiguration();  // with the stored answers

  static void AcceptAll();
  static void Accept(const ConsentChoices& choices);
  static void Decline();  // an answer too: nobody may take it for a question that is still open
  static void SaveConsentPreferences(const ConsentChoices& choices);

 private:
  static inline std::function<void()> onAcceptAction_, onDeclineAction_;
};

}  // namespace game
