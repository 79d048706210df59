/*
 * Opens the device's session at the game server from the tokens in the cookie. Async_Authenticate
 * renews with the stored refresh token, and registers the device when there is none or the server
 * answers 401; a registration saves a new cookie, and a second renewal turns that into the access
 * token for Network(). The steps tell each other their outcome through registered_, tokenRefused_
 * and Authenticated, not through return values. InitConnectivity belongs before all this, since it
 * clears the access token and Authenticated.
 */
#include "game/backend/authentication_service.h"

#include "engine/core/log.h"
#include "game/backend/account_services.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/social_calls.h"
#include "game/backend/url_cache.h"
#include "game/data/player_data.h"
#include "game/foundation/build_info.h"
#include "game/foundation/consents.h"
#include "game/foundation/data_path_locator.h"
#include "game/foundation/localization_helper.h"
#include "game/foundation/ui_calls.h"

namespace game {

SERVICE(5, AuthenticationService);

namespace {

// Goes through UiCalls, so this code needs no page class. Only the error about an outdated client
// passes true for the redirect.
void ShowPopup(const std::string& title, const std::string& details, bool redirectToAppStore) {
  Upstairs<UiCalls>().ShowNetworkError(title, details, redirectToAppStore);
}

}  // namespace

// Handed out by reference, so callers change the service's own cookie in place. Without an
// instance they share one static cookie, whose changes don't reach cookie_. The word class is
// needed because this method hides the type's name.
class Cookie& AuthenticationService::Cookie() {
  static class Cookie none;
  return Instance() ? Instance()->cookie_ : none;
}

void AuthenticationService::InitConnectivity() {
  // Static because the transport is given its address, which has to outlive this call.
  static ServerTimeStampHandler timeStampHandler;
  Authenticated = false;
  Network().ErrorHandler = NetworkClient::Instance()->ErrorHandler();
  Network().AccessToken.clear();
  Network().Initialize();
  Network().TimeStampHandler = &timeStampHandler;
}

// The access token stays in the transport until InitConnectivity clears it; here only the flag and
// the error handler go, the latter only while there is a NetworkManager.
void AuthenticationService::LeaveSession() {
  Authenticated = false;
  if (NetworkManager::Instance()) Network().ErrorHandler = nullptr;
}

Routine AuthenticationService::Async_Authenticate(Component& host, bool isTester) {
  // The folder must be set before Load, which builds its file name from it. When visiting is set,
  // a subfolder named by the hash of the server's address keeps that server's login apart from the
  // usual one.
  Cookie::localConfigPath = DataPathLocator::GetPath() / "conf";
  if (visiting) Cookie::localConfigPath /= std::to_string(URLHash::GetHash(NetworkClient::SERVER_ADDRESS));
  Cookie() = Cookie::Load();
  // The instance may have been through an authentication before, and its outcome must not decide
  // this one.
  Instance()->registered_ = Instance()->tokenRefused_ = false;
  if (!Cookie().Empty()) {
    // Success and failures such as a lost connection both end the authentication after this step
    // and leave the device registered as it was. Only a 401, noted in tokenRefused_, leads on to a
    // new registration.
    Routine renewal = task_RenewDevice(host);
    co_await renewal;
    // A server that has lost its players would refuse this device for ever: it begins anew.
    if (!Instance()->tokenRefused_) co_return;
    Log::Warning("Authentication", "the server doesn't know this device any more, registering it again");
  }
  Consents::ClearConsents();
  Routine registration = task_RegisterDevice(host, isTester);
  co_await registration;
  if (!Instance()->registered_) co_return;  // the error popup is up
  // Registration yields just the permanent and the refresh token. This renewal reads the latter
  // from the cookie that task_AccessCreate has filled, and gets the access token.
  Routine renewal = task_RenewDevice(host);
  co_await renewal;
}

// The permanent token is passed on but not saved yet. If the second request fails, the cookie
// still counts as empty at the next start and the device registers again.
Routine AuthenticationService::task_RegisterDevice(Component& host, bool isTester) {
  Request request = Network().SendPost(Url("/register"), ToJson(RegistrationData()));
  co_await Ended(request);
  std::string permanentToken = ReadToken(*request, NetworkErrorCodes::RegistrationResponse);
  if (permanentToken.empty()) co_return;
  Routine access = task_AccessCreate(host, permanentToken, isTester);
  co_await access;
}

// The permanent token authorizes this request, as there is no access token yet. The strings are
// taken by value because the coroutine still uses them after its first wait.
Routine AuthenticationService::task_AccessCreate(Component& host, std::string permanentToken, bool isTester) {
  (void)host;
  std::string body = ToJson(Registration::AccessCreateParameterData{isTester ? "tester" : ""});
  Request request = Network().SendPost(Url("/access/create"), body, {}, {}, {}, permanentToken);
  co_await Ended(request);
  std::string refreshToken = ReadToken(*request, NetworkErrorCodes::AccessCreate);
  if (refreshToken.empty()) co_return;

  // The cookie is touched only now that both tokens are there, so a failed request leaves it
  // unchanged. Save merely logs a failed write, so this session goes on from memory with
  // registered_ set.
  class Cookie& cookie = Cookie();
  cookie.permanentToken = permanentToken;
  cookie.refreshToken = refreshToken;
  cookie.zarLoginMethod = LoginMethod::None;
  cookie.isTester = isTester;
  cookie.Save();
  Instance()->registered_ = true;
}

// Needs a refresh token in the cookie. Consent and brand login come first, and if either fails the
// server isn't asked and Authenticated stays as it was.
Routine AuthenticationService::task_RenewDevice(Component& host) {
  if (Cookie().zarLoginMethod == LoginMethod::Facebook && !Consents::FacebookEnabled()) {
    // The popup shows localized texts, so they have to be ready before it opens.
    co_await Until(DataAssetService::LocalizationsReady);
    Upstairs<UiCalls>().HideLoadingScreen();
    Upstairs<SocialCalls>().ShowFacebookConsentPopup(true);  // every answer reloads the game
    co_return;
  }
  if (Cookie().HasZARLogin()) {
    Routine check = task_CheckBrandLogin(host);
    co_await check;
    if (!ZARService::LoggedIn) co_return;
  }

  // An outdated game is told so, and can only go to the store.
  RequestEntry::Actions handled = {{442, &ShowUnsupportedClientError}, {342, &ShowUnsupportedClientError}};
  // A brand account can be found again by logging in, so its device is not given up.
  bool mayRegisterAgain = !Cookie().HasZARLogin() && !Instance()->registered_;
  // During the renewal that follows a registration, registered_ is already true, so a 401 there
  // doesn't ask for yet another registration.
  if (mayRegisterAgain) handled[401] = [] { Instance()->tokenRefused_ = true; };
  std::string body =
      ToJson(Registration::AccessRefreshParameterData{"zzz", std::string(PlatformHelper::Name())});
  std::string url = Url("/access/refresh", {{"clientVersion", BuildInfo::Version()}});
  Request request = Network().SendPost(url, body, {}, handled, {}, Cookie().refreshToken);
  co_await Ended(request);
  std::string accessToken = ReadToken(*request, NetworkErrorCodes::RenewDevice);
  if (accessToken.empty()) co_return;
  // The token goes in before the flag, because Authenticated promises that requests can be sent
  // with it.
  Network().AccessToken = accessToken;
  Authenticated = true;
}

// Tries the stored tokens first and asks for new ones only if they have run out. The outcome is
// left in ZARService::LoggedIn, which task_RenewDevice reads.
Routine AuthenticationService::task_CheckBrandLogin(Component& host) {
  co_await ZARService::Async_RefreshZAR(host);
  if (!ZARService::LoggedIn && ZARService::RequireNewCredentials) {
    co_await ZARService::Async_RequestNewTokens(host);
    if (ZARService::WrongLogin) {
      // Clears the brand login from the cookie but keeps the permanent token. The early return
      // keeps the general error below from following this popup.
      ZARService::ClearState();
      ShowPopup(LocalizationHelper::Find("ZAR_WRONG_ACCOUNT_HEADER"),
                LocalizationHelper::Find("ZAR_WRONG_ACCOUNT"), false);
      co_return;
    }
  }
  if (!ZARService::LoggedIn)
    ShowPopup(LocalizationHelper::Find("ZAR_GENERIC_LOGIN_ERROR_HEADER"),
              LocalizationHelper::Find("ZAR_GENERIC_LOGIN_ERROR"), false);
}

// Callers need to test only for an empty string, which stands for a failed request, an unreadable
// answer and an answer without a token. The last is well-formed, so it has to be reported here.
std::string AuthenticationService::ReadToken(const RequestEntry& request, long code) {
  Registration::TokenResponse answer;
  if (!request.Succeeded() || !ReadAnswer(request.answer, answer, code, request.url)) return "";
  if (answer.token.empty()) HandleNetworkException(code, "no token", request.url);
  return answer.token;
}

void AuthenticationService::ShowUnsupportedClientError() {
  ShowPopup(LocalizationHelper::Find("NETWORK_ERROR_UNSUPPORTED_CLIENT_HEADER"),
            LocalizationHelper::Find("NETWORK_ERROR_UNSUPPORTED_CLIENT_CONTENT"), true);
}

// No coroutine itself: it builds the body and returns task_Link's routine, which holds its
// arguments by value, so these locals may end first. Without player data the player id is sent
// empty.
Routine AuthenticationService::Async_Connect(Component& host, std::string zarUserId,
                                             std::string zarTokenBase64, LoginMethod loginMethod) {
  const PlayerData* player = PlayerDataService::PlayerData();
  Registration::AccessConnectData body{player ? player->id : "", zarUserId, zarTokenBase64};
  return task_Link(host, "/access/connect", ToJson(body), zarTokenBase64, loginMethod);
}

Routine AuthenticationService::Async_Migrate(Component& host, std::string originalNetworkAccountId,
                                             std::string newNetworkAccountId, std::string zarTokenBase64,
                                             LoginMethod loginMethod) {
  Migration::MigrateAccountRequestData body{.originalNetworkAccountId = originalNetworkAccountId,
                                            .newNetworkAccountId = newNetworkAccountId,
                                            .networkAuthToken = zarTokenBase64};
  return task_Link(host, "/access/migrate", ToJson(body), zarTokenBase64, loginMethod);
}

// Shared by connecting and migrating, which differ in path and body. A failure leaves the cookie
// as it was, so the device keeps its former login.
Routine AuthenticationService::task_Link(Component& host, std::string path, std::string body,
                                         std::string zarTokenBase64, LoginMethod loginMethod) {
  (void)host;
  Request request = Network().SendPost(Url(path), body, {}, {}, {}, Cookie().permanentToken);
  co_await Ended(request);
  std::string token = ReadToken(*request, NetworkErrorCodes::ConnectDevice);
  if (token.empty()) co_return;

  class Cookie& cookie = Cookie();
  cookie.zarLoginMethod = loginMethod;
  // Read after the wait, so ZARService must still hold the tokens of this login when the answer
  // arrives.
  cookie.zarAccessToken = ZARService::AccessToken;
  cookie.zarRefreshToken = ZARService::RefreshToken;
  cookie.zarIdToken = zarTokenBase64;
  // The one token serves twice: at once as the access token, and from the cookie as the refresh
  // token of the next start.
  cookie.refreshToken = Network().AccessToken = token;
  cookie.Save();
}

}  // namespace game
