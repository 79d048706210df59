/*
 * Runs the sign-in to a brand account on web pages and passes the result to the game server. A
 * login clears page_, keeps the present session in before_ and opens a page; task_Finish then
 * waits for page_.answered. The page's callbacks set that flag, after an answer has gone through
 * HandleLoginArguments and Take into session_. Without a login before_ is put back; with one,
 * AuthenticationService links or moves the account and the game reloads. This state is static and
 * shared, so two logins must not run at once.
 */
#include "game/backend/logins/zar_service.h"

#include <algorithm>

#include "engine/core/build_settings.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/backend/logins/apple_sign_in_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/facebook_service.h"
#include "game/backend/logins/jwt_parser.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/boot_calls.h"

namespace game {

SERVICE(21, ZARService);

std::string ZARService::HostUrl() {
  return WebViewService::FullAddress(engine::BuildSettings::Get("accountSite"));
}

std::string ZARService::ZarApiUrl() {
  return WebViewService::FullAddress(engine::BuildSettings::Get("accountInterface"));
}

const IDToken& ZARService::Identity() {
  static const IDToken nobody;
  return session_.loggedIn ? session_.idToken : nobody;
}

const ProfileField* ZARService::EmailField() {
  const std::vector<ProfileField>& fields = Identity().profile_fields;
  auto found = std::ranges::find(fields, "email", &ProfileField::uniqueAlias);
  // Points into the session's identity, so it is good only until the session changes.
  return found == fields.end() ? nullptr : &*found;
}

bool ZARService::IsFacebookLoginUsed() {
  const UserAccounts& accounts = Identity().user_accounts;
  return !accounts.hasNative && std::ranges::count(accounts.providers, "Facebook") > 0;
}

void ZARService::NotLoggedIn() {
  session_.loggedIn = false;
  session_.accessToken.clear();
  session_.refreshToken.clear();
  session_.idToken = {};
}

// A new one for each page, so that an answer can be read only by whoever has asked for it.
std::string ZARService::NewKey() {
  page_.encryptionKey = JwtParser::Base64UrlEncode(engine::RandomBytes(16));
  // The 16 random bytes give at least 22 characters, cut to 16 because the text itself, not its
  // decoded bytes, is the 16-byte vector AES-CBC needs. The key, in contrast, is decoded before
  // use; Decrypt relies on both.
  page_.encryptionIv = JwtParser::Base64UrlEncode(engine::RandomBytes(16)).substr(0, 16);
  return JwtParser::CreateA128CbcToken(page_.encryptionKey, page_.encryptionIv);
}

void ZARService::OpenEncrypted(const std::string& address) {
  // The address must end in ? or &, because application= follows at once: the email ann makes
  // /validate?email=ann&application= and so on.
  std::string url = HostUrl() + address + "application=" + engine::BuildSettings::Get("accountApplication") +
                    "&encryptionKey=" + engine::UrlEncode(NewKey());
  WebViewService::OpenWebView(
      url, PageClosed, [](const WebViewService::WebViewMessage& message) { PageAnswered(message, false); },
      true);
}

void ZARService::OpenLoginView_Kelvora(const std::string& email) {
  OpenEncrypted("/validate?" + (email.empty() ? "" : "email=" + engine::UrlEncode(email) + "&"));
}

void ZARService::OpenLoginView_Facebook() {
  // Counts as a closed page, so that task_Finish, which the caller starts next, doesn't wait for
  // an answer that can't come.
  if (!FacebookService::LoggedIn()) return PageClosed();
  OpenEncrypted(
      "/social?provider=facebook&access_token=" + engine::UrlEncode(FacebookService::AccessToken()) + "&");
}

void ZARService::OpenLoginView_Apple() {
  if (!AppleSignInService::LoggedIn()) return PageClosed();
  OpenEncrypted("/social?provider=apple-id&access_token=" + engine::UrlEncode(AppleSignInService::IdToken()) +
                "&");
}

void ZARService::OpenLoginView_KelvoraMigration(const std::string& email, bool useReturningUserToken,
                                                Callback onClosed, Callback onMessageReceived) {
  const char* application = useReturningUserToken ? "accountReturnApplication" : "accountMoveApplication";
  auto closed = [onClosed = std::move(onClosed)] {
    PageClosed();
    if (onClosed) onClosed();
  };
  auto answered = [onMessageReceived =
                       std::move(onMessageReceived)](const WebViewService::WebViewMessage& message) {
    // This page's address carries no encryption key, so the tokens may come unencrypted.
    PageAnswered(message, true);
    if (onMessageReceived) onMessageReceived();
  };
  WebViewService::OpenWebView(HostUrl() + "/validate?" +
                                  (email.empty() ? "" : "email=" + engine::UrlEncode(email) + "&") +
                                  "application=" + engine::BuildSettings::Get(application),
                              closed, answered, true);
}

// A close that follows a good answer still counts as a login: task_Finish looks at canceled only
// when nobody is logged in.
void ZARService::PageClosed() { page_.answered = page_.canceled = true; }

void ZARService::PageAnswered(const WebViewService::WebViewMessage& message, bool mayBeClear) {
  page_.canceled = false;
  HandleLoginArguments(message.arguments, mayBeClear);
  // Set last, because task_Finish goes on when it sees this, and session_ must be settled by then.
  page_.answered = true;
}

// None when it was made for another page's key.
std::optional<ZARService::Tokens> ZARService::Decrypt(const std::string& kvUser) {
  std::optional<std::string> secret = engine::FromBase64(kvUser);
  std::optional<std::string> key = engine::FromBase64Url(page_.encryptionKey);
  if (!secret || !key) return {};
  std::optional<std::string> text =
      engine::AesCbcDecrypt(*key, page_.encryptionIv, *secret, engine::Padding::Pkcs7);
  Tokens tokens;
  if (!text || !engine::FromJson(*text, tokens)) return {};
  return tokens;
}

void ZARService::HandleLoginArguments(const Arguments& arguments, bool mayBeClear) {
  std::optional<Tokens> tokens;
  // An encrypted answer goes first, and one that can't be decrypted isn't replaced by the plain
  // fields, even where those are allowed.
  if (const std::string* secret = arguments.Find("kvUser")) {
    tokens = Decrypt(*secret);
  } else if (mayBeClear) {
    tokens = {arguments.Get("uid"), arguments.Get("access_token"), arguments.Get("refresh_token"),
              arguments.Get("id_token")};
  }
  if (tokens) Take(*tokens);
}

bool ZARService::Take(const Tokens& tokens) {
  std::optional<IDToken> identity = JwtParser::ReadIdentity(tokens.id_token);
  // Everything is checked before the first assignment, so an incomplete answer leaves session_ as
  // it was.
  if (tokens.uid.empty() || tokens.access_token.empty() || tokens.refresh_token.empty() || !identity ||
      identity->silo_user_id.empty())
    return false;
  session_.accessToken = tokens.access_token;
  session_.refreshToken = tokens.refresh_token;
  session_.idTokenBase64 = tokens.id_token;
  session_.idToken = *identity;
  return session_.loggedIn = true;
}

AnalyticsHit::LoginProvider ZARService::ProviderOf(LoginMethod method) {
  using enum AnalyticsHit::LoginProvider;
  return method == LoginMethod::Facebook  ? Facebook
         : method == LoginMethod::Apple   ? Apple
         : method == LoginMethod::Kelvora ? Kelvora
                                          : Undefined;
}

void ZARService::BeginLogin() {
  // The page is cleared before it opens, as NewKey stores the key there and PageClosed may answer
  // at once. The copy of the session has to be made before NotLoggedIn empties it.
  page_ = {};
  before_ = session_;
  NotLoggedIn();
}

Routine ZARService::Async_LoginDefault(Component& host, LoginSource source, Login login) {
  // Runs at the call, since this method is no coroutine; just the waiting is left to the routine
  // it returns.
  BeginLogin();
  AnalyticsHit::LoginStart(AnalyticsHit::LoginProvider::Kelvora, source);
  OpenLoginView_Kelvora(login.email);
  return task_Finish(host, LoginMethod::Kelvora, source, std::move(login));
}

Routine ZARService::Async_LoginDefaultMigration(Component& host, LoginSource source, std::string email,
                                                Callback onMessageReceived, Callback onClosed) {
  BeginLogin();
  AnalyticsHit::LoginStart(AnalyticsHit::LoginProvider::Kelvora, source);
  OpenLoginView_KelvoraMigration(email, true, std::move(onClosed), {});
  // The page gets no callback for its answer, since task_Finish calls onMessageReceived, and does
  // so after a close as well.
  return task_Finish(host, LoginMethod::Kelvora, source, {.onMessageReceived = std::move(onMessageReceived)});
}

Routine ZARService::Async_LoginDirectFacebook(Component& host, LoginSource source) {
  BeginLogin();
  OpenLoginView_Facebook();
  return task_Finish(host, LoginMethod::Facebook, source, {});
}

Routine ZARService::Async_LoginDirectApple(Component& host, LoginSource source) {
  BeginLogin();
  OpenLoginView_Apple();
  return task_Finish(host, LoginMethod::Apple, source, {});
}

Routine ZARService::task_Finish(Component& host, LoginMethod method, LoginSource source, Login login) {
  auto answered = [] { return page_.answered; };
  co_await Until(answered);
  if (login.onMessageReceived) login.onMessageReceived();
  if (!LoggedIn()) {
    session_ = before_;  // whoever was signed in still is
    // Nobody logged in and not canceled means that the page answered with something that made no
    // login.
    if (page_.canceled) {
      AnalyticsHit::LoginCancel(source);
    } else {
      AnalyticsHit::LoginFail(ProviderOf(method), source, "UNKNOWN");
    }
  } else {
    AnalyticsHit::LoginSuccess(ProviderOf(method), source);  // the reload may end this routine
    // If moveFrom is A and B has signed in, the server is asked to move A's player to B; without
    // moveFrom the present player is linked to B.
    if (login.moveFrom) {
      co_await Async_HandleMigration(host, *login.moveFrom);
    } else {
      co_await task_Connect(host, method);
    }
  }
}

Routine ZARService::task_Connect(Component& host, LoginMethod method) {
  {
    // The inner block ends the busy state before the reload begins.
    BusyScope busy;
    co_await AuthenticationService::Async_Connect(host, UserId(), IdToken_Base64(), method);
  }
  // Also reached when the server refuses the link: Async_Connect then returns quietly with the
  // cookie unchanged, and the reload starts from the old login.
  Upstairs<BootCalls>().ReloadGame(true);
}

Routine ZARService::Async_HandleMigration(Component& host, std::string originalNetworkAccountId) {
  {
    BusyScope busy;
    co_await AuthenticationService::Async_Migrate(host, originalNetworkAccountId, UserId(), IdToken_Base64(),
                                                  LoginMethod::Kelvora);
  }
  Upstairs<BootCalls>().ReloadGame(true);
}

}  // namespace game
