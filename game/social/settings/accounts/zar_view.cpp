/*
 * Runs the login view as a few layouts of which one shows at a time: choice of user type, login,
 * logout or error. ActivateView picks the first by whether someone is logged in, and the SetLayout
 * methods switch through ShowOnly. The Facebook and Apple routines sign in at the provider and
 * then at ZARService; a failure at the provider leads to ShowError. login_ keeps the running
 * routine, so that the buttons which test it ignore a new click until it is done.
 */
#include "game/social/settings/accounts/zar_view.h"

#include "game/audio/music_player.h"
#include "game/audio/ui_sounds.h"
#include "game/backend/logins/apple_sign_in_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/facebook_service.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/social/settings/accounts/facebook_to_kelvora_flow.h"
#include "game/social/settings/consent/consent_management_helper.h"
#include "game/telemetry/consents.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(ZARView);

using Provider = AnalyticsHit::LoginProvider;

namespace {

std::string Reason(const std::string& told) { return LocalizationHelper::TextOr(told, "GENERIC_UNDEFINED"); }

void Reload() { Upstairs<BootCalls>().ReloadGame(true); }

}  // namespace

void ZARView::ErrorLayout::Show(const std::string& headerText, const std::string& explanationText) {
  header->text = headerText;
  explanation->text = explanationText;
  root->SetActive(true);
}

bool ZARView::IsFacebookButtonEnabled() const {
  // New users don't get this button, even with the flag on; since IsNewUserSelected starts as
  // true, it stays off until an old user is chosen.
  return Flags::IsFlagEnabled(Flags::IsFacebookLoginButtonEnabled) && !IsNewUserSelected;
}

void ZARView::ActivateView() { ZARService::LoggedIn() ? SetLayout_Logout() : SetLayout_UserTypeSelection(); }

void ZARView::ShowOnly(const Ref<Object>& layout, const char* header) {
  // The error layout isn't in the loop below, so it is hidden by itself.
  layoutError.Hide();
  for (const Ref<Object>& each : {layoutUserTypeSelection, layoutLogin, layoutLogout})
    each->SetActive(each == layout);
  windowHeader->text = LocalizationHelper::Find(header);
}

void ZARView::SetLayout_UserTypeSelection() { ShowOnly(layoutUserTypeSelection, "ZAR_HEADER_NOT_SIGNED_IN"); }

void ZARView::SetLayout_Login() {
  ShowOnly(layoutLogin, "ZAR_HEADER_NOT_SIGNED_IN");
  buttonApple->SetActive(ShowAppleLogin);
  buttonFacebookMigration->SetActive(false);
  buttonFacebook->SetActive(IsFacebookButtonEnabled());
}

void ZARView::SetLayout_Logout() {
  ShowOnly(layoutLogout, "ZAR_HEADER_SIGNED_IN");
  logoutIconSwitcher->SetLoginIcon(AuthenticationService::Cookie().zarLoginMethod);
  zarUserName->text = LocalizationHelper::Format("SETTINGS_SIGNED_IN", {ZARService::DisplayName()});
  zarUserInfo->object().SetActive(ShowUserInfo);
}

void ZARView::SelectUser(bool isNew) {
  // Set before the layout, which reads it to decide on the Facebook button.
  IsNewUserSelected = isNew;
  SetLayout_Login();
}

void ZARView::OnClick_LoginKelvora() {
  if (login_.Done()) login_ = ZARService::Async_LoginDefault(*this, loginSource);
}

void ZARView::OnClickFacebookFallbackLogin() {
  // Without consent no login starts; the player is asked, and a No leaves the view as it is.
  if (!Consents::FacebookEnabled()) return ShowFacebookConsentPopup(false);
  if (login_.Done()) login_ = task_LoginFacebook();
}

Routine ZARView::task_LoginFacebook() {
  AnalyticsHit::LoginStart(Provider::Facebook, loginSource);
  co_await FacebookService::Async_Login(*this);
  if (FacebookService::LoggedIn()) {
    co_await ZARService::Async_LoginDirectFacebook(*this, loginSource);
    co_return;
  }
  // Reached only when the provider gave no login. Cancelling has its own text; other errors are
  // put into a general one.
  ShowError(Provider::Facebook, "FACEBOOK_LOGIN_FAILED",
            FacebookService::LoginCanceled()
                ? LocalizationHelper::Find("FACEBOOK_USER_CANCELED")
                : LocalizationHelper::Format("FACEBOOK_ERROR", {Reason(FacebookService::LoginErrorText())}));
}

Routine ZARView::task_LoginApple() {
  AnalyticsHit::LoginStart(Provider::Apple, loginSource);
  co_await AppleSignInService::Async_Login(*this);
  if (AppleSignInService::LoggedIn()) {
    co_await ZARService::Async_LoginDirectApple(*this, loginSource);
    co_return;
  }
  ShowError(Provider::Apple, "APPLE_SIGN_IN_FAILED_HEADER",
            LocalizationHelper::Format("APPLE_SIGN_IN_ERROR", {Reason(AppleSignInService::ErrorString())}));
}

void ZARView::ShowError(Provider provider, const char* header, const std::string& explanation) {
  // Only the login layout is hidden, as ShowError follows a login step; OnClick_DismissError
  // brings it back.
  layoutLogin->SetActive(false);
  layoutError.Show(LocalizationHelper::Find(header), explanation);
  AnalyticsHit::LoginFail(provider, loginSource, explanation);
}

void ZARView::OnClick_DismissError() {
  SetLayout_Login();
  UISounds::Play(AudioEnum::PopupClose);
}

bool ZARView::StepBack() {
  // The error stands in place of the login step, so from an error the first step back leads to the
  // login, and the next to the user types.
  if (layoutError.root->activeSelf()) {
    OnClick_DismissError();
  } else if (layoutLogin->activeSelf()) {
    SetLayout_UserTypeSelection();
  } else {
    return false;
  }
  return true;
}

void ZARView::OnClick_MigrateFacebookToKelvora() {
  layoutLogin->SetActive(false);
  Ref<ZARView> self(this);
  // The callback comes when the popup is dismissed or the login ends with nobody signed in; it
  // tests self, as the view may be gone by then.
  FacebookToKelvoraFlow::Instance().BeginForceMigration([self] {
    if (self) self->layoutLogin->SetActive(true);
  });
}

void ZARView::OnClick_Logout() {
  auto logOut = [self = Ref<ZARView>(this)] {
    if (self) self->login_ = self->task_Logout();
  };
  MessageBoxPopup::Ask(LocalizationHelper::Find("ZAR_LOGOUT_WARNING_HEADER"),
                       LocalizationHelper::Find("ZAR_LOGOUT_WARNING"), "BUTTON_YES", "BUTTON_NO", logOut);
}

Routine ZARView::task_Logout() {
  BusyScope busy;
  MusicPlayer::Stop();
  co_await ZARService::Async_Logout(*this, loginSource);
}

void ZARView::ShowFacebookConsentPopup(bool forceReload) {
  auto review = [forceReload] { ConsentManagementHelper::ReviewAndReload(forceReload ? Reload : nullptr); };
  // A No counts only when forced: the login state is cleared before the reload, so that the game
  // doesn't start with it again.
  auto giveUp = [forceReload] {
    if (!forceReload) return;
    ZARService::ClearState();
    Reload();
  };
  MessageBoxPopup::Ask("", LocalizationHelper::Find("CONSENT_MANAGEMENT_FACEBOOK_POPUP"), "BUTTON_YES",
                       "BUTTON_NO", review, giveUp);
}

}  // namespace game
