#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/core/ordered_map.h"
#include "engine/core/routine.h"
#include "game/backend/requests/service_base.h"
#include "game/backend/web/web_view_service.h"
#include "game/data/player/identity_token.h"
#include "game/data/player/login_method.h"
#include "game/data/player/registration.h"
#include "game/telemetry/analytics_hit.h"

namespace game {

struct BrandSession {
  bool loggedIn = false, requireNewCredentials = false, wrongLogin = false;
  std::string accessToken, refreshToken, idTokenBase64;
  IDToken idToken;
};

struct LoginPageVisit {
  std::string encryptionKey, encryptionIv;  // for its one answer
  bool answered = false, canceled = false;
};

// The player's brand account. He signs in on the pages of the account's own service, which hand three tokens
// back to the game: one that opens the account, one that renews it, and one that proves to the game server
// who he is. With that the server links the account to the player, and the game loads anew.
class ZARService : public Service<ZARService> {
 public:
  using LoginSource = AnalyticsHit::LoginSource;
  using Callback = std::function<void()>;
  using Arguments = OrderedMap<std::string, std::string>;

  explicit ZARService(NetworkClient& client) : Service(client) {}

  static std::string HostUrl();    // the service's pages
  static std::string ZarApiUrl();  // and its interface
  static constexpr bool UseNativeAppleSignIn = true;

  // --- who is signed in; empty while nobody is
  static bool LoggedIn() { return session_.loggedIn; }
  static bool RequireNewCredentials() {
    return session_.requireNewCredentials;
  }                                                         // the stored ones are refused
  static bool WrongLogin() { return session_.wrongLogin; }  // somebody else has signed in
  static std::string UserId() { return Identity().silo_user_id; }
  static std::string DisplayName() { return Identity().displayname; }
  static std::string AccessToken() { return LoggedIn() ? session_.accessToken : ""; }
  static std::string RefreshToken() { return LoggedIn() ? session_.refreshToken : ""; }
  static const std::string& IdToken_Base64() { return session_.idTokenBase64; }
  static bool IdTokenHasExpired();  // the game has been open for long
  static const OrderedMap<std::string, std::string>& SocialProviderIds() {
    return Identity().socialProviderIds;
  }
  static bool IsUniqueAliasEmail() { return EmailField() != nullptr; }  // nothing calls it
  static std::string UserEmail() { return EmailField() ? EmailField()->value : ""; }
  static bool HasNative() { return Identity().user_accounts.hasNative; }
  static bool IsFacebookLoginUsed();  // only tests call it

  // --- signing in: each ends when the player has answered; success reloads the game
  struct Login {
    std::string email;           // fills the page's field
    Callback onMessageReceived;  // the page has answered or was closed
    // Move the player from this account to the new one, instead of linking him to it.
    std::optional<std::string> moveFrom;
  };
  static Routine Async_LoginDefault(Component& host, LoginSource source, Login login);
  // No default argument: routines that await it would copy its bytes, and free a string that isn't theirs.
  static Routine Async_LoginDefault(Component& host, LoginSource source) {
    return Async_LoginDefault(host, source, Login());
  }
  static Routine Async_LoginDefaultMigration(Component& host, LoginSource source, std::string email,
                                             Callback onMessageReceived, Callback onClosed);
  // Only while Facebook or Apple are logged in.
  static Routine Async_LoginDirectFacebook(Component& host, LoginSource source);
  static Routine Async_LoginDirectApple(Component& host, LoginSource source);
  static Routine Async_HandleMigration(Component& host, std::string originalNetworkAccountId);

  static void OpenLoginView_KelvoraMigration(const std::string& email, bool useReturningUserToken,
                                             Callback onClosed, Callback onMessageReceived);

  // --- the session: zar_session.cpp
  static Routine Async_RefreshZAR(Component& host);        // with the stored tokens
  static Routine Async_RequestNewTokens(Component& host);  // the same user signs in once more
  static Routine Async_Logout(Component& host, LoginSource source);
  static void ClearState();  // forgets the login on this device
  static void ForgetSession() { session_ = {}; }
  static Routine task_SendEmailToSwitchAccounts(Component& host, Callback callback);

  // What a login page has answered; what is no login changes nothing. Only the pages that move an account may
  // answer in the clear.
  static void HandleLoginArguments(const Arguments& arguments, bool mayBeClear);

 private:
  using Session = BrandSession;
  using Page = LoginPageVisit;
  using Tokens = LoginTokens;

  static bool Take(const Tokens& tokens);  // false when they don't make a login
  static void SaveTokens();
  static const IDToken& Identity();
  static const ProfileField* EmailField();
  static void NotLoggedIn();

  static std::string NewKey();
  static void OpenEncrypted(const std::string& address);
  static void OpenLoginView_Kelvora(const std::string& email);
  static void OpenLoginView_Facebook();
  static void OpenLoginView_Apple();
  static void PageClosed();
  static void PageAnswered(const WebViewService::WebViewMessage& message, bool mayBeClear);
  static std::optional<Tokens> Decrypt(const std::string& kvUser);

  static Routine task_Finish(Component& host, LoginMethod method, LoginSource source, Login login);
  static Routine task_Connect(Component& host, LoginMethod method);
  static AnalyticsHit::LoginProvider ProviderOf(LoginMethod method);

  static void BeginLogin();

  static inline Session session_, before_;  // before the login that runs
  static inline Page page_;
};

}  // namespace game
