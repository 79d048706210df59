#pragma once

#include "engine/core/object.h"
#include "engine/core/only.h"
#include "game/foundation/device/back_key.h"
#include "game/social/settings/consent/privacy_preferences_popup.h"
#include "game/social/settings/consent/privacy_query_popup.h"
#include "game/social/settings/consent/sdk_popups.h"

namespace game {

// The four popups that ask what outside services may do, and the answer as it stands. They know nothing of
// where it is kept: ConsentManagementHelper does.
class ConsentManagement : public Only<ConsentManagement>, public IAndroidBackButtonListener {
 public:
  enum class EntryPoint { PrivacyQuery, Preferences };
  FIELDS(ConsentManagement, background, privacyQueryPopup, privacyPreferencesPopup, sdkListPopup,
         sdkInfoPopup)
  Ref<Object> background;
  Ref<PrivacyQueryPopup> privacyQueryPopup;
  Ref<PrivacyPreferencesPopup> privacyPreferencesPopup;
  Ref<SdkListPopup> sdkListPopup;
  Ref<SdkInfoPopup> sdkInfoPopup;

  // A scene that has none gets one.
  static ConsentManagement& Instance();

  // With the entry Preferences every way out accepts; closing them accepts what was there before.
  void Initialize(EntryPoint entryPoint, ConsentManagementParameters parameters,
                  std::function<void(const ConsentChoices&)> onAcceptAction,
                  std::function<void()> onDeclineAction, ConsentLocalizer localizationFunction);
  EntryPoint entryPoint() const { return entryPoint_; }

  void ShowPrivacySettingsPopup(std::function<void()> onChoicesMadeCallback);
  void ShowListPopup(const ContentDefinition& content);
  void ShowInfoPopup(const SDKInfo& sdk);
  void QueryAccepted();
  void QueryDeclined();
  void AllowAll();
  void UpdateConsentSettings(ConsentChoices settings);

  void OnCreated() override;
  void OnDisabled() override;
  std::string ListenerName() const override { return "ConsentManagement"; }
  void OnBackKeyPressed() override;

 private:
  void HideScreens();

  EntryPoint entryPoint_ = EntryPoint::PrivacyQuery;
  ConsentManagementParameters parameters_;
  ConsentLocalizer localize_;
  ConsentChoices consentChoices_;
  std::function<void(const ConsentChoices&)> onAccept_;
  std::function<void()> onDecline_;
};

}  // namespace game
