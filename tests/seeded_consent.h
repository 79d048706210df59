#pragma once

#include "game/backend/network_manager.h"
#include "game/foundation/routine_runner.h"
#include "game/telemetry/consents.h"

namespace game {

// The answer can't be stored beforehand, since registering a device forgets it.
inline Routine AnswerConsentInSession(Component&, bool allowed) {
  auto inSession = [] {
    return NetworkManager::Instance() && !NetworkManager::Instance()->AccessToken.empty();
  };
  co_await Until(inSession);
  if (Consents::ConsentAsked()) co_return;
  for (auto group : {Consents::FUNCTIONALITY_SDKS, Consents::PERFORMANCE_SDKS, Consents::MARKETING_SDKS})
    Consents::SetBool(group, allowed);
  Consents::OnConsentAsked();
}

// For a game that is about to boot and shouldn't stop at the consent question.
inline void SeedConsent(bool allowAll = false) {
  AnswerConsentInSession(RoutineRunner::Make("SeededConsent"), allowAll);
}

}  // namespace game
