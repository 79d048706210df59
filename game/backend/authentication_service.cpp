#include "game/backend/authentication_service.h"

#include "engine/core/log.h"
#include "game/backend/network_notices.h"
#include "game/foundation/build_info.h"
#include "game/foundation/consents.h"
#include "game/foundation/data_path_locator.h"
#include "game/foundation/localization_helper.h"

namespace game {

using namespace engine;

SERVICE(5, AuthenticationService);

namespace {

constexpr const char* kBrandNetwork = "zar";

struct RegisterParameterData {
  FIELDS(RegisterParameterData, deviceId)
  std::string deviceId;
};

struct TokenResponseData {
  FIELDS(TokenResponseData, token)
  std::string token;
};

struct AccessCreateParameterData {
  FIELDS(AccessCreateParameterData, metadata)
  std::string metadata;
};

struct AccessRefreshParameterData {
  FIELDS(AccessRefreshParameterData, metadata, platform)
  std::string metadata = "zzz", platform;
};

struct AccessConnectData {
  FIELDS(AccessConnectData, gameId, networkAccountId, networkAuthToken, networkId)
  std::string gameId, networkAccountId, networkAuthToken, networkId = kBrandNetwork;
};

struct MigrateAccountRequestData {
  FIELDS(MigrateAccountRequestData, originalNetworkId, originalNetworkAccountId, newNetworkId,
         newNetworkAccountId, networkAuthToken)
  std::string originalNetworkId = kBrandNetwork, originalNetworkAccountId;
  std::string newNetworkId = kBrandNetwork, newNetworkAccountId;
  std::string networkAuthToken;  // proves that the new account is the player's
};

}  // namespace

class Cookie& AuthenticationService::Cookie() {
  static class Cookie none;
  return Instance() ? Instance()->cookie_ : none;
}

void AuthenticationService::InitConnectivity() {
  static ServerTimeStampHandler timeStampHandler;
  Authenticated = false;
  Network().ErrorHandler = NetworkClient::Instance()->ErrorHandler();
  Network().Initialize();
  Network().TimeStampHandler = &timeStampHandler;
}

void AuthenticationService::LeaveSession() {
  Authenticated = false;
  if (NetworkManager::Instance()) Network().ErrorHandler = nullptr;
}

Routine AuthenticationService::Async_Authenticate(Component& host, bool isTester) {
  Cookie::localConfigPath = DataPathLocator::GetPath() / "conf";
  Cookie() = Cookie::Load();
  Instance()->registered_ = false;
  bool isNew = Cookie().Empty();
  if (!isNew) {
    Routine renewal = task_RenewDevice(host);
    co_await renewal;
    // A server that has lost its players would refuse this device for ever: it begins anew. A brand account
    // can be found again by logging in, so it stays.
    isNew = Instance()->tokenRefused_ && !Cookie().HasZARLogin();
    if (!isNew) co_return;
    Log::Warning("Authentication", "the server doesn't know this device any more, registering it again");
  }
  Consents::ClearConsents();
  Routine registration = task_RegisterDevice(host, isTester);
  co_await registration;
  if (!Instance()->registered_) co_return;  // the error popup is up
  Routine renewal = task_RenewDevice(host);
  co_await renewal;
}

Routine AuthenticationService::task_RegisterDevice(Component& host, bool isTester) {
  (void)host;
  std::string body = ToJson(RegisterParameterData{NetworkClient::DeviceId()});
  Request request = Network().SendPost(Url("/register"), body);
  co_await Ended(request);
  std::string permanentToken = ReadToken(*request, NetworkErrorCodes::RegistrationResponse);
  if (permanentToken.empty()) co_return;

  body = ToJson(AccessCreateParameterData{isTester ? "tester" : ""});
  request = Network().SendPost(Url("/access/create"), body, {}, {}, {}, permanentToken);
  co_await Ended(request);
  std::string refreshToken = ReadToken(*request, NetworkErrorCodes::AccessCreate);
  if (refreshToken.empty()) co_return;

  class Cookie& cookie = Cookie();
  cookie.permanentToken = permanentToken;
  cookie.refreshToken = refreshToken;
  cookie.zarLoginMethod = LoginMethod::None;
  cookie.isTester = isTester;
  cookie.Save();
  Instance()->registered_ = true;
}

Routine AuthenticationService::task_RenewDevice(Component& host) {
  Instance()->tokenRefused_ = false;
  if (Cookie().HasZARLogin() && checkBrandLogin) {
    auto loggedIn = std::make_shared<bool>(false);
    Routine check = checkBrandLogin(host, loggedIn);
    co_await check;
    if (!*loggedIn) co_return;  // a popup says why, and leads on by a reload
  }

  // An outdated game is told so, and can only go to the store.
  RequestEntry::Actions handled = {{442, &ShowUnsupportedClientError}, {342, &ShowUnsupportedClientError}};
  bool mayRegisterAgain = !Cookie().HasZARLogin() && !Instance()->registered_;
  if (mayRegisterAgain) handled[401] = [] { Instance()->tokenRefused_ = true; };
  std::string body = ToJson(AccessRefreshParameterData{"zzz", std::string(PlatformHelper::Name())});
  std::string url = Url("/access/refresh", {{"clientVersion", BuildInfo::Version()}});
  Request request = Network().SendPost(url, body, {}, handled, {}, Cookie().refreshToken);
  co_await Ended(request);
  std::string accessToken = ReadToken(*request, NetworkErrorCodes::RenewDevice);
  if (accessToken.empty()) co_return;
  Network().AccessToken = accessToken;
  Authenticated = true;
}

std::string AuthenticationService::ReadToken(const RequestEntry& request, long code) {
  if (!request.Succeeded()) return "";
  TokenResponseData answer;
  if (ReadAnswer(request.answer, answer, code) && answer.token.empty())
    HandleNetworkException(code, "no token");
  return answer.token;
}

void AuthenticationService::ShowUnsupportedClientError() {
  if (NetworkNotices::error)
    NetworkNotices::error(LocalizationHelper::Find("NETWORK_ERROR_UNSUPPORTED_CLIENT_HEADER"),
                          LocalizationHelper::Find("NETWORK_ERROR_UNSUPPORTED_CLIENT_CONTENT"), true);
}

Routine AuthenticationService::Async_Connect(Component& host, std::string gameId, BrandLogin login) {
  std::string body = ToJson(AccessConnectData{gameId, login.userId, login.idToken, kBrandNetwork});
  Routine link = task_Link(host, "/access/connect", body, login);
  co_await link;
}

Routine AuthenticationService::Async_Migrate(Component& host, std::string originalNetworkAccountId,
                                             BrandLogin login) {
  std::string body = ToJson(MigrateAccountRequestData{kBrandNetwork, originalNetworkAccountId, kBrandNetwork,
                                                      login.userId, login.idToken});
  Routine link = task_Link(host, "/access/migrate", body, login);
  co_await link;
}

Routine AuthenticationService::task_Link(Component& host, std::string path, std::string body,
                                         BrandLogin login) {
  (void)host;
  Request request = Network().SendPost(Url(path), body, {}, {}, {}, Cookie().permanentToken);
  co_await Ended(request);
  std::string token = ReadToken(*request, NetworkErrorCodes::ConnectDevice);
  if (token.empty()) co_return;

  class Cookie& cookie = Cookie();
  cookie.zarLoginMethod = login.method;
  cookie.zarAccessToken = login.accessToken;
  cookie.zarRefreshToken = login.refreshToken;
  cookie.zarIdToken = login.idToken;
  cookie.refreshToken = Network().AccessToken = token;
  cookie.Save();
}

}  // namespace game
