/*
 * Connects the buttons of the privacy panel with the services and dialogs that do the work. A
 * request for a copy of the data goes through the e-mail dialog and is sent only when the address
 * passes the check; deletion goes through a question first. The panel holds no state but whether
 * its object is active.
 */
#include "game/social/settings/privacy_settings.h"

#include "game/data/player/names.h"
#include "game/foundation/text/localization_helper.h"
#include "game/social/settings/accounts/gdpr_service.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/social/settings/email_input_popup.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(PrivacySettings);

void PrivacySettings::SetVisibility(bool visible) { object().SetActive(visible); }
bool PrivacySettings::Visible() const { return object().IsActive(); }

void PrivacySettings::OnClick_PrivacyPolicy() { GdprService::OpenPrivacyPolicy(); }

void PrivacySettings::OnClick_RequestData() {
  auto* popup = PagesStack::Find<EmailInputPopup>("EMAIL_INPUT");
  if (!popup) return;
  // The lambda holds its own Ref to the dialog, because it runs long after this method has
  // returned.
  auto send = [popup = Ref(popup)] {
    const std::string email(Trimmed(popup->Email()));
    // Checked here because the dialog hands over whatever was typed. The trimmed text is what gets
    // checked and sent, so blanks around an address do no harm.
    if (IsEmailAddress(email)) return GdprService::Async_SendDataRequest(email);
    // Show is used here and not SetContent, which would empty the field. Both callbacks stay in
    // place, so a second wrong address leads back to this message.
    MessageBoxPopup::Tell(LocalizationHelper::Find("SETTINGS_PRIVACY_COPY"),
                          LocalizationHelper::Find("POPUP_INPUT_EMAIL_HINT"), "BUTTON_CONTINUE",
                          [popup] { popup->Show(); });  // with what he has written
  };
  // The empty last argument is the cancel callback; Close skips it, so cancelling just closes the
  // dialog.
  popup->SetContent(LocalizationHelper::Find("SETTINGS_PRIVACY_COPY"),
                    LocalizationHelper::Find("SETTINGS_PRIVACY_COPY_TEXT"),
                    LocalizationHelper::Find("SETTINGS_PRIVACY_COPY_SEND"),
                    LocalizationHelper::Find("POPUP_CONFIRM_EMAIL_CANCEL"), send, {});
  popup->Show();
}

void PrivacySettings::OnClick_DeleteData() {
  MessageBoxPopup::Ask(LocalizationHelper::Find("POPUP_CONFIRM_EMAIL_HEADER_DELETE_DATA"),
                       LocalizationHelper::Find("POPUP_CONFIRM_DELETE_DATA_DESCRIPTION"),
                       "SETTINGS_PRIVACY_DELETE", "POPUP_CONFIRM_EMAIL_CANCEL",
                       &GdprService::Async_SendDeletionRequest);
}

void PrivacySettings::OnClick_ConsentManagement() { ConsentManagementHelper::ReviewAndReload(); }

}  // namespace game
