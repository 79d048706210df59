#pragma once

#include <functional>

#include "game/foundation/consents.h"

namespace game {

struct ConsentManagement {
  enum class EntryPoint { Preferences = 1 };
};

// Asks what outside services may do. It has no screen yet, so the choices stay as they are.
struct ConsentManagementHelper {
  static void ShowConsentManagement(ConsentManagement::EntryPoint, std::function<void()> callbackAccept,
                                    std::function<void()> /*callbackDecline*/) {
    callbackAccept();
    Consents::SetConsentAsked();
  }
};

}  // namespace game
