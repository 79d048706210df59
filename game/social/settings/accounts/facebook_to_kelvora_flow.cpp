/*
 * Leads a player from a Facebook login to a brand account through an explaining popup and then a
 * login call. Both entry points run SetUpMigration first, because later steps rely on the user id
 * and login method it records. Explain joins the steps: its OK handler goes on to the login, its
 * dismissal handler ends the flow. The state lives in the single instance, so one run at a time
 * can use it.
 */
#include "game/social/settings/accounts/facebook_to_kelvora_flow.h"

#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/foundation/routine_runner.h"
#include "game/ui/popups/popup_host.h"

namespace game {

namespace {
constexpr AnalyticsHit::LoginSource kSource = AnalyticsHit::LoginSource::SwitchAccount;
}

FacebookToKelvoraFlow& FacebookToKelvoraFlow::Instance() {
  static FacebookToKelvoraFlow flow;
  return flow;
}

std::string FacebookToKelvoraFlow::Email() { return ZARService::UserEmail(); }

void FacebookToKelvoraFlow::SetUpMigration() {
  originalNetworkAccountId_ = ZARService::UserId();
  isFacebookUserAtMigrationStart_ = AuthenticationService::Cookie().zarLoginMethod == LoginMethod::Facebook;
  // The runner is made once and kept for later runs.
  if (!runner_) runner_ = &RoutineRunner::Make("AccountMove");
  IsFlowCompleted = false;
}

void FacebookToKelvoraFlow::Begin() {
  SetUpMigration();
  // A player with another login has nothing to move, so the flow is complete at once.
  if (!isFacebookUserAtMigrationStart_) return Complete();
  if (ZARService::HasNative()) {
    ShowLoginView();
  } else {
    ShowGuidePopup();
  }
}

void FacebookToKelvoraFlow::BeginForceMigration(Callback onComplete) {
  SetUpMigration();
  ShowGuidePopupLogin(std::move(onComplete));
}

// Closing the explanation ends the flow too, so that it can't keep the player from the game.
void FacebookToKelvoraFlow::Explain(State state, Callback onOk, Callback onDismissed) {
  auto* popup = PopupHost::Show<SwitchToKelvoraAccountPopup>();
  // Without a popup no button could end the flow, so this counts as a dismissal.
  if (!popup) return onDismissed();
  // Shared by both handlers, since the OK click closes the popup too: it turns true before Close,
  // so that OnClose doesn't take the click for a dismissal.
  auto understood = std::make_shared<bool>(false);
  popup->Show(state, [understood, popup = Ref<Popup>(popup), onOk = std::move(onOk)] {
    *understood = true;
    if (popup) popup->Close();
    onOk();
  });
  popup->OnClose.push_back([understood, onDismissed = std::move(onDismissed)] {
    if (!*understood) onDismissed();
  });
}

void FacebookToKelvoraFlow::ShowGuidePopup() {
  Explain(
      State::StarterGuide,
      [this] {
        auto closed = [this] { Complete(); };
        auto answered = [this] {
          // Only a changed id means a new account: begun as "a" and now "b", the move is sent;
          // still "a", the flow just completes.
          bool newAccount = ZARService::LoggedIn() && ZARService::UserId() != originalNetworkAccountId_;
          newAccount ? SendMigrationToBackend() : Complete();
        };
        ZARService::OpenLoginView_KelvoraMigration(Email(), false, closed, answered);
      },
      [this] { Complete(); });
}

void FacebookToKelvoraFlow::SendMigrationToBackend() {
  ZARService::Async_HandleMigration(*runner_, originalNetworkAccountId_);
  isFacebookUserAtMigrationStart_ = false;
}

void FacebookToKelvoraFlow::ShowLoginView() {
  Explain(
      State::InformLoginKVNotFB,
      [this] {
        ZARService::Login login{.email = Email(), .onMessageReceived = [this] { Complete(); }};
        if (isFacebookUserAtMigrationStart_) login.moveFrom = originalNetworkAccountId_;
        ZARService::Async_LoginDefault(*runner_, kSource, login);
      },
      [this] { Complete(); });
}

void FacebookToKelvoraFlow::ShowGuidePopupLogin(Callback onComplete) {
  // Whoever has signed in sees the game load anew instead.
  auto stayed = [this, onComplete] {
    Complete();
    if (onComplete && !ZARService::LoggedIn()) onComplete();
  };
  Explain(
      State::StarterGuide,
      [this, stayed] { ZARService::Async_LoginDefaultMigration(*runner_, kSource, Email(), stayed, {}); },
      [this, onComplete] {
        Complete();
        if (onComplete) onComplete();
      });
}

}  // namespace game
