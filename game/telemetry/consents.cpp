#include "game/telemetry/consents.h"

#include "engine/core/preferences.h"

namespace game {

bool Consents::HasKey(std::string_view key) { return Preferences::Has(key); }
bool Consents::GetBool(std::string_view key) { return Preferences::GetInt(key) == 1; }
void Consents::SetBool(std::string_view key, bool value) { Preferences::SetInt(key, value); }
void Consents::DeleteKey(std::string_view key) { Preferences::Delete(key); }

// Written at once: a crash must not bring back an answer that the player has taken back.
void Consents::OnConsentAsked() {
  SetBool(CONSENT_ASKED, true);
  Preferences::Save();
}

void Consents::ClearConsents() {
  for (std::string_view key :
       {CONSENT_ASKED, STRICTLY_NECESSARY_SDKS, FUNCTIONALITY_SDKS, PERFORMANCE_SDKS, MARKETING_SDKS})
    DeleteKey(key);
  Preferences::Save();
}

}  // namespace game
