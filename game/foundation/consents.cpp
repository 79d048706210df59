/*
 * Stores the player's consent answers as integers in the device's preferences, with one key for
 * the question itself and one for each group.
 */
#include "game/foundation/consents.h"

#include <string_view>

#include "engine/core/preferences.h"

namespace game {
namespace {

using engine::Preferences;

constexpr std::string_view kAsked = "sdk_consent_asked";
// KeyOf takes the enum's value as index, so these must stay in the order of Consents::Group:
// Performance is 2 and finds "sdk_consent_performance".
constexpr std::string_view kGroups[] = {"sdk_consent_strictlynecessary", "sdk_consent_functionality",
                                        "sdk_consent_performance", "sdk_consent_marketing"};

std::string_view KeyOf(Consents::Group group) { return kGroups[static_cast<int>(group)]; }

}  // namespace

bool Consents::ConsentAsked() { return Preferences::GetInt(kAsked, 1) > 0; }

bool Consents::IsAllowed(Group group) { return Preferences::GetInt(KeyOf(group)) > 0; }

void Consents::SetConsentAsked() { Preferences::SetInt(kAsked, 1); }

void Consents::Allow(Group group, bool allowed) { Preferences::SetInt(KeyOf(group), allowed); }

void Consents::ClearConsents() {
  Preferences::Delete(kAsked);
  for (std::string_view key : kGroups) Preferences::Delete(key);
}

}  // namespace game
