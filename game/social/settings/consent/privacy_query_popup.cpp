/*
 * Shows the first question and turns its three buttons into calls on ConsentManagement, which
 * holds the choices. Accepting sets them all and then reports them; denying reports without
 * choices.
 */
#include "game/social/settings/consent/privacy_query_popup.h"

#include "game/social/settings/consent/consent_management.h"

namespace game {

COMPONENT(PrivacyQueryPopup);

void PrivacyQueryPopup::Initialize(const PrivacyQueryParameters& parameters,
                                   const ConsentLocalizer& localize) {
  text->text = localize(parameters.bodyString);
  acceptText->text = localize(parameters.acceptString);
  denyText->text = localize(parameters.denyString);
  cookieSettingsText->text = localize(parameters.cookieSettingsString);
  object().SetActive(true);
}

void PrivacyQueryPopup::OnAcceptClicked() {
  // With this entry AllowAll just sets the choices; SettingsChanged sends them.
  ConsentManagement::Instance().AllowAll();
  SettingsChanged();
}

void PrivacyQueryPopup::OnDenyClicked() {
  object().SetActive(false);
  ConsentManagement::Instance().QueryDeclined();
}

void PrivacyQueryPopup::OnCookieSettingsClicked() {
  // The question stays open beneath the preferences. Merely closing those doesn't run the
  // callback, so the player can still answer here.
  ConsentManagement::Instance().ShowPrivacySettingsPopup([this] { SettingsChanged(); });
}

void PrivacyQueryPopup::SettingsChanged() {
  object().SetActive(false);
  ConsentManagement::Instance().QueryAccepted();
}

}  // namespace game
