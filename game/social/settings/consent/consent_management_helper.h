#pragma once

#include <functional>

#include "game/social/settings/consent/consent_management.h"

namespace game {

// Opens the consent popups with the stored answers and stores the new ones. Services start and stop only when
// the game loads anew.
class ConsentManagementHelper {
 public:
  static void ShowConsentManagement(ConsentManagement::EntryPoint entry, std::function<void()> callbackAccept,
                                    std::function<void()> callbackDecline);
  // Lets the player change his answers. The game then loads anew with them.
  static void ReviewAndReload(std::function<void()> callbackDecline = nullptr);

  static ConsentManagementParameters ReadBaseConfiguration();
  static ConsentManagementParameters GetConfiguration();  // with the stored answers

  static void AcceptAll();
  static void Accept(const ConsentChoices& choices);
  static void Decline();  // counts as an answer: the player isn't asked again
  static void SaveConsentPreferences(const ConsentChoices& choices);

 private:
  static inline std::function<void()> onAcceptAction_, onDeclineAction_;
};

}  // namespace game
