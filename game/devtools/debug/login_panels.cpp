/*
 * Tries out the logins and the web view, and tells the outcome in the generic message box. Each
 * login routine awaits its service and then asks that service how things stand, instead of taking
 * a result from the await. The web view answers through two callbacks, which share a flag that
 * says whether a message came.
 */
#include "game/devtools/debug/login_panels.h"

#include "game/backend/logins/apple_sign_in_service.h"
#include "game/backend/logins/facebook_service.h"
#include "game/backend/logins/zar_service.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/busy_scope.h"
#include "game/ui/pages_stack.h"
#include "game/ui/popups/message_box.h"
#include "game/widgets/pictures/web_image.h"

namespace game {

COMPONENT(DebugAppleSignIn);
COMPONENT(DebugFacebook);
COMPONENT(DebugZAR);
COMPONENT(DebugDownloadWebImage);
COMPONENT(DebugWebView);

namespace {

// Stays silent when the stack has no such popup.
void Tell(const std::string& header, const std::string& text) {
  auto* box = PagesStack::Find<MessageBoxPopup>("POPUP_GENERIC");
  if (!box) return;
  box->SetContent(header, text, "Ok", "", MessageBoxPopup::Buttons::Ok);
  box->Show();
}

}  // namespace

Routine DebugAppleSignIn::task_Login() {
  constexpr const char* kTitle = "Apple Sign In Test";
  if (AppleSignInService::LoggedIn()) {
    Tell(kTitle, "You are already signed in with Apple Sign In!");
    co_return;
  }
  {
    // The block ends the busy state before a dialog can open.
    BusyScope busy;
    co_await AppleSignInService::Async_Login(*this);
  }
  // Only an error is told; a login that works ends without a dialog.
  if (AppleSignInService::IsLoginError())
    Tell(kTitle, "Apple Sign In Failed Failed.\nError code is: " + AppleSignInService::ErrorString());
}

void DebugFacebook::OnStarted() { SetFace(FacebookService::LoggedIn()); }

void DebugFacebook::SetFace(bool loggedIn) {
  // Exactly one of the two faces is shown.
  buttonFaceLogin->SetActive(!loggedIn);
  buttonFaceLogout->SetActive(loggedIn);
}

void DebugFacebook::OnClick() {
  if (!FacebookService::LoggedIn()) {
    task_Login();
    return;
  }
  FacebookService::LogOut();
  SetFace(false);
}

Routine DebugFacebook::task_Login() {
  {
    BusyScope busy;
    co_await FacebookService::Async_Login(*this);
  }
  // Cancelling is tested before failure, so a login that counts as both is told as cancelled.
  Tell("Facebook Test", FacebookService::LoginCanceled() ? "Login was cancelled by user"
                        : FacebookService::LoginFailed()
                            ? "Login Failed.\nError code is: " + FacebookService::LoginErrorText()
                            : "Login Succeeded.\nLogged in user Id: " + FacebookService::UserId());
  // Asks the service again, so after a cancelled or failed login the face still fits the real
  // state.
  SetFace(FacebookService::LoggedIn());
}

Routine DebugZAR::task_Login() {
  // Whoever is logged in already goes straight to the dialog. Otherwise an existing Facebook login
  // is used first, then one with Apple, and the default way only when there is neither.
  if (!ZARService::LoggedIn()) {
    if (FacebookService::LoggedIn()) {
      co_await ZARService::Async_LoginDirectFacebook(*this, loginSource);
    } else if (AppleSignInService::LoggedIn()) {
      co_await ZARService::Async_LoginDirectApple(*this, loginSource);
    } else {
      co_await ZARService::Async_LoginDefault(*this, loginSource);
    }
  }
  if (ZARService::LoggedIn()) {
    Tell("ZAR Login", "You are logged in to ZAR!\nZAR user id is: " + ZARService::UserId() +
                          "\nDisplay name is: " + ZARService::DisplayName());
  } else {
    Tell("ZAR Login Failed", "Something went wrong while trying to log-in to ZAR");
  }
}

Routine DebugDownloadWebImage::task_Download() {
  // The full address is made only after everything has loaded, even if the click came earlier.
  co_await Until(BootState::AllLoaded);
  webImage->DownloadImage(WebViewService::FullAddress(imageUrl));
}

void DebugWebView::OnClick_OpenDebugView() {
  // Reset before opening, or a message from the last time would keep OnWebViewClosed quiet.
  interceptedMessage = false;
  WebViewService::OpenWebView(
      "/storage/files/developer/web-view.html?name=developer&message=hello",
      [self = Ref<DebugWebView>(this)] {
        // The component may be gone when the web view calls back.
        if (self) self->OnWebViewClosed();
      },
      [self = Ref<DebugWebView>(this)](const WebViewService::WebViewMessage& message) {
        if (self) self->OnWebViewMessage(message);
      },
      true);
}

void DebugWebView::OnWebViewMessage(const WebViewService::WebViewMessage& message) {
  // Set even for a message without arguments, as that counts as an answer too.
  interceptedMessage = true;
  std::string text = "No Message";
  // The name developer with the message hello gives "Message from developer: hello"; without a
  // name it is "Message: hello".
  if (!message.arguments.empty()) {
    const std::string* name = message.arguments.Find("name");
    text = (name ? "Message from " + *name + ": " : std::string("Message: ")) +
           message.arguments.Get("message", std::string("No message parameter"));
  }
  Tell("Web View Test", text);
}

void DebugWebView::OnWebViewClosed() {
  if (!interceptedMessage) Tell("Web View Test", "Web view closed without arguments.");
}

}  // namespace game
