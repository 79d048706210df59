/*
 * Runs the consent dialogue from opening to answer. Initialize takes the texts, groups and
 * callbacks, seeds the choices from the groups and opens either the short question or the
 * preferences. The popups report back here, and the choices leave through QueryAccepted, while
 * QueryDeclined passes none. With the entry PrivacyQuery the question popup sends the final answer
 * itself; with Preferences this class does so as soon as the choices are set.
 */
#include "game/social/settings/consent/consent_management.h"

#include "engine/ui/tap_guard.h"

namespace game {

COMPONENT(ConsentManagement);

ConsentManagement& ConsentManagement::Instance() {
  // The new object must have registered itself as instance_ by the time Instantiate returns, as
  // the next line dereferences it.
  if (!instance_) Object::Instantiate("consent/consent-management");
  return *instance_;
}

void ConsentManagement::OnCreated() {
  Only::OnCreated();
  HideScreens();
  background->SetActive(false);
}

void ConsentManagement::OnDisabled() {
  // Pairs with AddListener in Initialize. Both answers hide the object before they call back, so
  // an answered dialogue no longer listens for the back key.
  AndroidBackListener::RemoveListener(this);
  TapGuard::Raise();
}

void ConsentManagement::HideScreens() {
  privacyQueryPopup->object().SetActive(false);
  privacyPreferencesPopup->object().SetActive(false);
  sdkListPopup->object().SetActive(false);
  sdkInfoPopup->object().SetActive(false);
}

void ConsentManagement::Initialize(EntryPoint entryPoint, ConsentManagementParameters parameters,
                                   std::function<void(const ConsentChoices&)> onAcceptAction,
                                   std::function<void()> onDeclineAction,
                                   ConsentLocalizer localizationFunction) {
  entryPoint_ = entryPoint;
  parameters_ = std::move(parameters);
  // Without a localizer the keys themselves are shown.
  localize_ = localizationFunction ? localizationFunction : [](const std::string& key) { return key; };
  for (const ContentDefinition& group : parameters_.contentDefinitions)
    if (group.hasToggle) consentChoices_[group.id] = group.isSelected;
  onAccept_ = std::move(onAcceptAction);
  onDecline_ = std::move(onDeclineAction);

  object().SetActive(true);
  background->SetActive(true);
  AndroidBackListener::AddListener(this);
  HideScreens();
  // There is no question underneath that waits for the choices, hence no callback.
  if (entryPoint == EntryPoint::Preferences) return ShowPrivacySettingsPopup(nullptr);
  privacyQueryPopup->Initialize(parameters_.privacyQueryParameters, localize_);
}

void ConsentManagement::ShowPrivacySettingsPopup(std::function<void()> onChoicesMadeCallback) {
  // Writes the current choices back into the groups, so preferences that are closed and opened
  // again show what was last confirmed. A group without an entry keeps its own value.
  for (ContentDefinition& group : parameters_.contentDefinitions)
    group.isSelected = consentChoices_.Get(group.id, group.isSelected);
  privacyPreferencesPopup->Initialize(parameters_.privacyPreferencesParameters,
                                      parameters_.contentDefinitions, localize_,
                                      std::move(onChoicesMadeCallback));
  TapGuard::Raise();
}

void ConsentManagement::ShowListPopup(const ContentDefinition& content) {
  sdkListPopup->Initialize(content, localize_);
}

void ConsentManagement::ShowInfoPopup(const SDKInfo& sdk) { sdkInfoPopup->Initialize(sdk, localize_); }

void ConsentManagement::QueryAccepted() {
  // Hidden before the callback runs: if that opens the dialogue again, hiding afterwards would
  // close the new one.
  object().SetActive(false);
  // Calls a copy and passes a copy, because a callback that leads to Initialize would replace both
  // members while they are in use.
  if (auto accept = onAccept_) accept(ConsentChoices(consentChoices_));
}

void ConsentManagement::QueryDeclined() {
  object().SetActive(false);
  if (auto decline = onDecline_) decline();
}

void ConsentManagement::AllowAll() {
  for (auto& [group, allowed] : consentChoices_) allowed = true;
  // With PrivacyQuery the question popup calls QueryAccepted next; accepting here as well would
  // answer twice.
  if (entryPoint_ == EntryPoint::Preferences) QueryAccepted();
}

void ConsentManagement::UpdateConsentSettings(ConsentChoices settings) {
  // Replaces the whole map, so the caller has to hand over all groups with a switch and not just
  // the changed ones.
  consentChoices_ = std::move(settings);
  if (entryPoint_ == EntryPoint::Preferences) QueryAccepted();
}

// It closes what lies over the first question, but not that question: it needs an answer.
void ConsentManagement::OnBackKeyPressed() {
  // Goes from the top layer down: the info opens from the list and the list from the preferences,
  // so one press takes off one layer.
  if (sdkInfoPopup->IsActive()) return sdkInfoPopup->Close();
  if (sdkListPopup->IsActive()) return sdkListPopup->Close();
  if (privacyPreferencesPopup->IsActive()) privacyPreferencesPopup->CloseClicked();
}

}  // namespace game
