/*
 * Keeps the player's answers as preferences and ties each outside service to one group of them.
 * Callers ask by service, so moving a service to another group means changing one line here.
 * Nothing is cached in this class: each question reads the preference again, and a changed answer
 * counts from the next call.
 */
#pragma once

#include <string_view>

namespace game {

// What the player allows outside services to do, by group. Kept on the device; what isn't stored is off.
class Consents {
 public:
  // These names are the storage keys on the device; changing one would lose the answers already
  // stored under it.
  static constexpr std::string_view CONSENT_ASKED = "sdk_consent_asked";
  static constexpr std::string_view STRICTLY_NECESSARY_SDKS = "sdk_consent_strictlynecessary";
  static constexpr std::string_view FUNCTIONALITY_SDKS = "sdk_consent_functionality";
  static constexpr std::string_view PERFORMANCE_SDKS = "sdk_consent_performance";
  static constexpr std::string_view MARKETING_SDKS = "sdk_consent_marketing";

  static bool HasKey(std::string_view key);
  // False for a refusal and for a missing answer alike; HasKey tells the two apart.
  static bool GetBool(std::string_view key);
  // Doesn't call Save itself. Set the groups first and then call OnConsentAsked, which does.
  static void SetBool(std::string_view key, bool value);
  static void DeleteKey(std::string_view key);

  static bool ConsentAsked() { return GetBool(CONSENT_ASKED); }  // and answered
  static void OnConsentAsked();
  // Deletes the keys instead of storing false, so HasKey is false again too.
  static void ClearConsents();  // a new player is asked anew

  static bool FunctionalitySdksEnabled() { return GetBool(FUNCTIONALITY_SDKS); }
  static bool PerformanceSdksEnabled() { return GetBool(PERFORMANCE_SDKS); }
  static bool MarketingSdksEnabled() { return GetBool(MARKETING_SDKS); }

  static bool FacebookEnabled() { return FunctionalitySdksEnabled(); }
  static bool IronsourceEnabled() { return FunctionalitySdksEnabled(); }
  static bool PhotonEnabled() { return FunctionalitySdksEnabled(); }
  static bool FirebaseEnabled() { return PerformanceSdksEnabled(); }
  static bool TrackenAnalyticsEnabled() { return PerformanceSdksEnabled(); }
  static bool AppsflyerEnabled() { return MarketingSdksEnabled(); }
  static bool AdjustEnabled() { return MarketingSdksEnabled(); }
  static bool PersonalizedAdsEnabled() { return MarketingSdksEnabled(); }
  static bool LeanplumPushEnabled() { return MarketingSdksEnabled(); }
  static bool LeanplumAnalyticsEnabled() { return true; }  // nothing calls it
};

}  // namespace game
