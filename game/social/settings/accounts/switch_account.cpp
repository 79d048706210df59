/*
 * Offers Facebook users a change to a brand account, first by a settings row and then by popups.
 * In SwitchToKvAccountPopup the mail comes first; its callback turns the popup to the logout
 * state, and Logout then clears the local flag that the row has set. SwitchToKelvoraAccountPopup
 * only shows texts and passes its OK click to a handler from the caller.
 */
#include "game/social/settings/accounts/switch_account.h"

#include "engine/ui/tap_guard.h"
#include "game/audio/music_player.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/device/background_helper.h"
#include "game/foundation/flags.h"
#include "game/foundation/text/localization_helper.h"
#include "game/ui/popups/popup_host.h"

namespace game {

COMPONENT(SwitchToKvButton);
COMPONENT(SwitchToKvAccountPopup);
COMPONENT(SwitchToKelvoraAccountPopup);

namespace {

Routine LogOut(Component& host, AnalyticsHit::LoginSource source) {
  // Lives in the routine's frame, so the busy state lasts until the logout is done.
  BusyScope busy;
  co_await ZARService::Async_Logout(host, source);
}

}  // namespace

void SwitchToKvButton::SetSwitchButtonState() {
  // Needs both the flag and a Facebook login; otherwise the row hides itself.
  bool offered = Flags::IsFlagEnabled(Flags::SwitchToKvAccountFeature) &&
                 AuthenticationService::Cookie().zarLoginMethod == LoginMethod::Facebook;
  if (offered) {
    Flags::SetLocalFlag(Flags::SwitchToKvAccount, true);  // "look here"
  } else {
    object().SetActive(false);
  }
}

void SwitchToKvButton::OnClick_SwitchToKv() { PopupHost::Show<SwitchToKvAccountPopup>(); }

void SwitchToKvAccountPopup::Init(PopupHost& host, const std::any& content) {
  Popup::Init(host, content);
  ShowState(false);
  // The player leaves the game to read his mail. It must not load anew when he comes back.
  BackgroundHelper::OnIgnoreBackgroundCheck.Add(this, [] { return true; });
}

void SwitchToKvAccountPopup::ShowState(bool sent) {
  sendEmailButton->SetActive(!sent);
  logoutButton->SetActive(sent);
  TapGuard::Raise(*logoutButton);  // it takes the other's place
  infoLabel->text = LocalizationHelper::Find(sent ? "SETTINGS_LOG_OUT_NAG_AFTER_SWITCH"
                                                  : "SETTINGS_SEND_MAIL_TO_SWITCH_ACCOUNT");
}

void SwitchToKvAccountPopup::SendMailAndSuggestLogout() {
  // A second tap while the mail is on its way sends no second one.
  if (sending_.Running()) return;
  // The callback holds the busy scope, and tests self because the popup may be gone when the mail
  // is sent.
  sending_ = ZARService::task_SendEmailToSwitchAccounts(
      *this, [self = Ref<SwitchToKvAccountPopup>(this), busy = BusyScope()] {
        if (self) self->ShowState(true);
        AnalyticsHit::SentEmailFromKvSwitch();
      });
}

// On the network client, so that it outlives the popup.
void SwitchToKvAccountPopup::Logout() {
  Flags::SetLocalFlag(Flags::SwitchToKvAccount, false);
  MusicPlayer::Stop();
  LogOut(*NetworkClient::Instance(), loginSource);
  Close();
  AnalyticsHit::LogoutFromSwitchPopup();
}

void SwitchToKvAccountPopup::Close() {
  // Once closed, the popup must no longer hold off the background check; OnDestroyed does the same
  // for a popup that goes without Close.
  BackgroundHelper::OnIgnoreBackgroundCheck.Remove(this);
  Popup::Close();
}

void SwitchToKvAccountPopup::OnDestroyed() {
  BackgroundHelper::OnIgnoreBackgroundCheck.Remove(this);
  Popup::OnDestroyed();
}

void SwitchToKelvoraAccountPopup::Show(State state, std::function<void()> handleOkClick) {
  HandleOkClick = std::move(handleOkClick);
  bool guide = state == State::StarterGuide;
  title->text =
      LocalizationHelper::Find(guide ? "LOGIN_GUIDE_SET_PASSWORD_TITLE" : "LOGIN_USE_KV_NOT_FB_TITLE");
  content->text =
      LocalizationHelper::Find(guide ? "LOGIN_GUIDE_SET_PASSWORD_CONTENT" : "LOGIN_USE_KV_NOT_FB_CONTENT");
}

void SwitchToKelvoraAccountPopup::ClickedOk() {
  // The popup stays open here; closing it is left to the handler.
  if (HandleOkClick) HandleOkClick();
}

}  // namespace game
