#include "game/social/settings/privacy_settings.h"

#include "engine/core/object.h"
#include "game/foundation/boot_calls.h"
#include "game/foundation/localization_helper.h"
#include "game/social/settings/accounts/gdpr_service.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/ui/message_box.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(PrivacySettings);

void PrivacySettings::SetVisibility(bool visible) { object().SetActive(visible); }
bool PrivacySettings::Visible() const { return object().IsActive(); }

void PrivacySettings::OnClick_PrivacyPolicy() { GdprService::OpenPrivacyPolicy(); }

void PrivacySettings::OnClick_DeleteData() {
  auto* question = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!question) return;
  question->SetContent(LocalizationHelper::Find("POPUP_CONFIRM_EMAIL_HEADER_DELETE_DATA"),
                       LocalizationHelper::Find("POPUP_CONFIRM_DELETE_DATA_DESCRIPTION"),
                       LocalizationHelper::Find("SETTINGS_PRIVACY_DELETE"),
                       LocalizationHelper::Find("POPUP_CONFIRM_EMAIL_CANCEL"),
                       MessageBoxPopup::Buttons::OkCancel, &GdprService::Async_SendDeletionRequest);
  question->Show();
}

void PrivacySettings::OnClick_ConsentManagement() {
  auto reload = [] { Upstairs<BootCalls>().ReloadGame(true); };
  ConsentManagementHelper::ShowConsentManagement(ConsentManagement::EntryPoint::Preferences, reload, nullptr);
}

}  // namespace game
