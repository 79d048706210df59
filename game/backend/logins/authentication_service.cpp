/*
 * Turns the device's stored cookie into an access token when the game starts. Async_Authenticate
 * loads the cookie, registers the device if it is empty, and then renews. The renewal settles a
 * brand login first and then sends the refresh token; on a 401 it tries to link the brand account
 * anew, then the logins set aside earlier, and at last leaves the choice to the player. Dead ends
 * are left by throwing Abandoned. Linking and moving an account share task_Link, which writes the
 * new tokens to the same cookie.
 */
#include "game/backend/logins/authentication_service.h"

#include "game/backend/data_asset_service.h"
#include "game/backend/logins/social_calls.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/backend/web/url_cache.h"
#include "game/data/player/player_data.h"
#include "game/foundation/build_info.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/data_path_locator.h"
#include "game/foundation/log.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/consents.h"

namespace game {

SERVICE(5, AuthenticationService);

namespace {

constexpr long kUnknownLogin = 401;

// With `mayBeUnknown` a refused token shows no error popup: the caller looks at the status.
RequestEntry::Actions Unknown(bool mayBeUnknown) {
  if (!mayBeUnknown) return {};
  return {{kUnknownLogin, [] {}}};
}

void ShowPopup(const std::string& title, const std::string& details, bool redirectToAppStore) {
  Upstairs<UiCalls>().ShowNetworkError(title, details, redirectToAppStore);
}

}  // namespace

class Cookie& AuthenticationService::Cookie() {
  static class Cookie none;
  return Instance() ? Instance()->cookie_ : none;
}

void AuthenticationService::InitConnectivity() {
  // Static because the network keeps its address after this function has returned.
  static ServerTimeStampHandler timeStampHandler;
  Authenticated = false;
  Network().ErrorHandler = NetworkClient::Instance()->ErrorHandler();
  Network().AccessToken.clear();
  Network().Initialize();
  Network().TimeStampHandler = &timeStampHandler;
}

void AuthenticationService::LeaveSession() {
  Authenticated = false;
  if (NetworkManager::Instance()) Network().ErrorHandler = nullptr;
}

Routine AuthenticationService::Async_Authenticate(Component& host, bool isTester) {
  // Set before Load, which is given no path of its own. A visited server gets a path below this
  // one: a hash of 77 makes it end in conf/77.
  Cookie::localConfigPath = DataPathLocator::GetPath() / "conf";
  if (visiting) Cookie::localConfigPath /= std::to_string(URLHash::GetHash(NetworkClient::SERVER_ADDRESS));
  Cookie() = Cookie::Load();
  // A login that the server didn't link, or another server's, must not outlive the reload.
  if (!Cookie().HasZARLogin()) ZARService::ForgetSession();
  // Read before the registration, which fills the cookie; asked later, a new device would look
  // like a known one.
  const bool isNew = Cookie().Empty();
  if (isNew) {
    Consents::ClearConsents();
    co_await task_RegisterDevice(host, isTester);
  }
  // A server that refuses the token it has just given out has more wrong with it than a lost file.
  co_await task_RenewDevice(host, !isNew);
}

Routine AuthenticationService::task_RegisterDevice(Component& host, bool isTester) {
  if (!Cookie().permanentToken.empty()) {  // somebody has signed out, and a guest may wait behind him
    co_await task_AccessCreate(host, Cookie().permanentToken, isTester, true);
    // task_AccessCreate writes the cookie on success only, so a cookie that is still empty means
    // the old token bought nothing and the device registers afresh.
    if (!Cookie().Empty()) co_return;
  }
  Log::log("a new device registers", Log::LogType::Login);
  Request request = Network().SendPost(Url("/register"), ToJson(RegistrationData()));
  co_await Succeeded(request);
  // The permanent token isn't stored here but together with the refresh token in
  // task_AccessCreate, so a failure between the two requests leaves no half-filled cookie behind.
  std::string permanentToken = TokenOf(request, NetworkErrorCodes::RegistrationResponse);
  co_await task_AccessCreate(host, permanentToken, isTester, false);
}

Routine AuthenticationService::task_AccessCreate(RunsOn, std::string permanentToken, bool isTester,
                                                 bool mayBeUnknown) {
  std::string body = ToJson(Registration::AccessCreateParameterData{isTester ? "tester" : ""});
  Request request =
      Network().SendPost(Url("/access/create"), body, {}, Unknown(mayBeUnknown), {}, permanentToken);
  co_await Completed(request);
  if (!request->Succeeded()) co_return;

  // The word class is needed, since plain Cookie names the method here. The refresh token comes
  // first: TokenOf throws when the answer has none, before any field has changed.
  class Cookie& cookie = Cookie();
  cookie.refreshToken = TokenOf(request, NetworkErrorCodes::AccessCreate);
  cookie.permanentToken = permanentToken;
  cookie.zarLoginMethod = LoginMethod::None;
  cookie.isTester = isTester;
  cookie.Save();
}

Routine AuthenticationService::task_RenewDevice(Component& host, bool mayBeUnknown) {
  if (Cookie().zarLoginMethod == LoginMethod::Facebook && !Consents::FacebookEnabled()) {
    co_await Until(DataAssetService::LocalizationsReady);
    Upstairs<UiCalls>().HideLoadingScreen();
    Upstairs<SocialCalls>().ShowFacebookConsentPopup(true);  // every answer reloads the game
    throw Abandoned();
  }
  // Returns with a brand login or throws, so the user id and token that the 401 branch below sends
  // are there.
  if (Cookie().HasZARLogin()) co_await task_CheckBrandLogin(host);

  Request request = SendRefresh(Cookie(), mayBeUnknown);
  co_await Completed(request);
  if (request->status == kUnknownLogin && Cookie().HasZARLogin()) {
    // A new password has ended what this device had. He has just proven that he knows it.
    co_await Async_Connect(host, ZARService::UserId(), ZARService::IdToken_Base64(), Cookie().zarLoginMethod,
                           true);
    // After a successful link the cookie holds a new refresh token. After a failed one the old
    // token goes out again, and a second 401 leads on to the earlier logins.
    request = SendRefresh(Cookie(), true);
    co_await Completed(request);
  }
  if (request->status == kUnknownLogin) {
    co_await task_FindKnownLogin(host);
    co_return;
  }
  co_await Succeeded(request);
  Network().AccessToken = TokenOf(request, NetworkErrorCodes::RenewDevice);
  Authenticated = true;
  Log::log("the server knows this device", Log::LogType::Login);
}

// The server may have the player of an earlier login back. If not, it may have this one's again tomorrow, so
// only the player gives it up.
Routine AuthenticationService::task_FindKnownLogin(Component& host) {
  // Asks with each login's own refresh token until one is accepted. If the first of three gets a
  // 401 and the second is accepted, the second becomes the cookie and the third isn't asked.
  std::vector<class Cookie> earlier = Cookie::LoadSetAside();
  for (const class Cookie& login : earlier) {
    Request request = SendRefresh(login, true);
    co_await Completed(request);
    if (request->status == kUnknownLogin) continue;
    co_await Succeeded(request);
    // If the present login can't be put aside, it must not be overwritten, so the search ends and
    // the player decides.
    if (!Cookie().SetAside()) break;
    Cookie() = login;
    Cookie().TakeBack();
    // Starts over with the login now in the cookie instead of using the answer at hand, because
    // the Facebook consent and the brand login have to be checked for it too.
    co_await task_RenewDevice(host, false);
    co_return;
  }
  Log::Warning("Authentication", "the server doesn't know this device");
  RefuseLogin();
}

Request AuthenticationService::SendRefresh(const class Cookie& login, bool mayBeUnknown) {
  // An outdated game is told so, and can only go to the store.
  RequestEntry::Actions handled = Unknown(mayBeUnknown);
  handled[442] = handled[342] = &ShowUnsupportedClientError;
  std::string body =
      ToJson(Registration::AccessRefreshParameterData{"zzz", std::string(PlatformHelper::Name())});
  std::string url = Url("/access/refresh", {{"clientVersion", BuildInfo::Version()}});
  // The token comes from the given login, not from Cookie(), so that an earlier login can be tried
  // without becoming the current one.
  return Network().SendPost(url, body, {}, handled, {}, login.refreshToken);
}

Routine AuthenticationService::task_CheckBrandLogin(Component& host) {
  co_await ZARService::Async_RefreshZAR(host);
  if (!ZARService::LoggedIn() && ZARService::RequireNewCredentials()) {
    co_await ZARService::Async_RequestNewTokens(host);
    if (ZARService::WrongLogin()) {
      ZARService::ClearState();
      ShowPopup(LocalizationHelper::Find("ZAR_WRONG_ACCOUNT_HEADER"),
                LocalizationHelper::Find("ZAR_WRONG_ACCOUNT"), false);
      throw Abandoned();
    }
    if (!ZARService::LoggedIn()) RefuseLogin();  // he may have lost his password for good
  }
  if (ZARService::LoggedIn()) co_return;
  ShowPopup(LocalizationHelper::Find("ZAR_GENERIC_LOGIN_ERROR_HEADER"),
            LocalizationHelper::Find("ZAR_GENERIC_LOGIN_ERROR"), false);
  throw Abandoned();
}

// The player chooses between another try and a new rider.
void AuthenticationService::RefuseLogin() {
  Upstairs<UiCalls>().ShowLoginRefused([] {
    // Cleared only once the login has been put aside, where task_FindKnownLogin can find it again
    // at a later start.
    if (Cookie().SetAside()) Cookie().Clear();
  });
  throw Abandoned();
}

std::string AuthenticationService::TokenOf(const Request& request, long code) {
  std::string token = AnswerOf<Registration::TokenResponse>(request, code).token;
  if (!token.empty()) return token;
  HandleNetworkException(code, "no token", request->url);
  throw Abandoned();
}

void AuthenticationService::ShowUnsupportedClientError() {
  ShowPopup(LocalizationHelper::Find("NETWORK_ERROR_UNSUPPORTED_CLIENT_HEADER"),
            LocalizationHelper::Find("NETWORK_ERROR_UNSUPPORTED_CLIENT_CONTENT"), true);
}

Routine AuthenticationService::Async_Connect(Component& host, std::string zarUserId,
                                             std::string zarTokenBase64, LoginMethod loginMethod,
                                             bool mayBeUnknown) {
  const PlayerData* player = PlayerDataService::PlayerData();
  Registration::AccessConnectData body{player ? player->id : "", zarUserId, zarTokenBase64};
  return task_Link(host, "/access/connect", ToJson(body), zarTokenBase64, loginMethod, mayBeUnknown);
}

Routine AuthenticationService::Async_Migrate(Component& host, std::string originalNetworkAccountId,
                                             std::string newNetworkAccountId, std::string zarTokenBase64,
                                             LoginMethod loginMethod) {
  Migration::MigrateAccountRequestData body{.originalNetworkAccountId = originalNetworkAccountId,
                                            .newNetworkAccountId = newNetworkAccountId,
                                            .networkAuthToken = zarTokenBase64};
  return task_Link(host, "/access/migrate", ToJson(body), zarTokenBase64, loginMethod, false);
}

Routine AuthenticationService::task_Link(RunsOn, std::string path, std::string body,
                                         std::string zarTokenBase64, LoginMethod loginMethod,
                                         bool mayBeUnknown) {
  // Sent with the permanent token, so it also works during the start, before the renewal has set
  // an access token.
  Request request =
      Network().SendPost(Url(path), body, {}, Unknown(mayBeUnknown), {}, Cookie().permanentToken);
  co_await Completed(request);
  if (!request->Succeeded()) co_return;
  std::string token = TokenOf(request, NetworkErrorCodes::ConnectDevice);

  class Cookie& cookie = Cookie();
  cookie.zarLoginMethod = loginMethod;
  // Read from the live brand session, which must therefore still be logged in: otherwise both
  // texts are empty.
  cookie.zarAccessToken = ZARService::AccessToken();
  cookie.zarRefreshToken = ZARService::RefreshToken();
  cookie.zarIdToken = zarTokenBase64;
  // The one token from the answer serves as the next refresh token and at once as the access
  // token.
  cookie.refreshToken = Network().AccessToken = token;
  cookie.Save();
  Log::log("the rider is linked to " + TextOf(TypeOf<LoginMethod>(), &loginMethod), Log::LogType::Login);
}

}  // namespace game
