// The brand account's session after the login: each start checks the stored tokens and renews them.
#include "engine/core/build_settings.h"
#include "game/backend/logins/apple_sign_in_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/facebook_service.h"
#include "game/backend/logins/jwt_parser.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/boot_calls.h"
#include "game/telemetry/analytics/analytics_cache.h"

namespace game {

namespace {

// The only status of a renewal that is read as a verdict on the refresh token itself.
constexpr long kRefused = 401;

// The body both for checking a token and for ending it, so a change here touches the start and the
// logout alike.
struct AccessTokenRequest {
  FIELDS(AccessTokenRequest, access_token)
  std::string access_token;
};

struct RefreshRequest {
  FIELDS(RefreshRequest, refresh_token)
  std::string refresh_token;
};

struct UpgradeRequest {
  FIELDS(UpgradeRequest, targetUrl)
  std::string targetUrl;  // the site to which the mailed link leads
};

}  // namespace

// A token without an expiry counts as not expired, and so does a session without an identity. The
// limit itself is already too late: with `exp` "1000" the answer is true from server time 1000 on
// and false at 999.
bool ZARService::IdTokenHasExpired() {
  const std::string& until = Identity().exp;
  return !until.empty() && std::atoll(until.c_str()) <= NetworkClient::ServerTimeStamp();
}

// Tries the stored access token first and spends the refresh token only if that fails. The outcome
// is left in LoggedIn() and `session_.requireNewCredentials`.
Routine ZARService::Async_RefreshZAR(RunsOn) {
  NotLoggedIn();
  session_.requireNewCredentials = false;
  class Cookie& cookie = AuthenticationService::Cookie();
  Request validation = Network().SendPost(HostUrl() + "/api/v1/zar-session/validate",
                                          ToJson(AccessTokenRequest{cookie.zarAccessToken}));
  // This request has to succeed before its answer is read. The renewal below is awaited with
  // Completed() instead, because its failure is an outcome that this routine handles itself.
  co_await Succeeded(validation);
  auto answer = AnswerOf<ValidateTokenResponse>(validation, NetworkErrorCodes::ZarValidate);
  Tokens stored{"stored", cookie.zarAccessToken, cookie.zarRefreshToken, cookie.zarIdToken};
  // Valid tokens that Take() doesn't accept are renewed as well. Nothing is saved on this path,
  // since the tokens came from the cookie.
  if (answer.valid && Take(stored)) {
    AnalyticsHit::LoginRefreshSuccess();
    co_return;
  }
  if (!answer.valid) AnalyticsHit::ZarTokenNotValid(answer.state);

  // A copy, because SaveTokens() overwrites the cookie's token before the comparison below, which
  // would then test the new token against itself.
  const std::string sent = cookie.zarRefreshToken;
  // Any other failure leaves the flag down: the player isn't logged in, but his credentials aren't
  // declared useless.
  RequestEntry::Actions refusals = {{kRefused, [] { session_.requireNewCredentials = true; }}};
  Request renewal = Network().SendPost(HostUrl() + "/api/v1/zar-session/refresh",
                                       ToJson(RefreshRequest{sent}), {}, refusals);
  co_await Completed(renewal);
  if (renewal->Succeeded()) {
    auto tokens = AnswerOf<Tokens>(renewal, NetworkErrorCodes::ZarRefresh);
    if (Take(tokens)) SaveTokens();
    // If "r1" was sent and "r1" comes back, the login is dropped and counted as failed below; "r2"
    // lets it stand. Without the check for empty, a missing token on both sides would pass for a
    // duplicate.
    if (!sent.empty() && tokens.refresh_token == sent) {  // as good as a refusal
      AnalyticsHit::LoginDuplicateRefreshTokenRetrieved();
      session_.requireNewCredentials = true;
      NotLoggedIn();
    }
  }
  if (LoggedIn()) {
    AnalyticsHit::LoginRefreshSuccess();
  } else {
    AnalyticsHit::LoginRefreshFailed();
  }
}

// Copies from the session to the cookie, so the session must hold the new tokens before this is
// called. The login method in the cookie stays as it was.
void ZARService::SaveTokens() {
  class Cookie& cookie = AuthenticationService::Cookie();
  cookie.zarAccessToken = session_.accessToken;
  cookie.zarRefreshToken = session_.refreshToken;
  cookie.zarIdToken = session_.idTokenBase64;
  cookie.Save();
}

// Lets the player log in again by the method he used before, and accepts the result only if it is
// the same account.
Routine ZARService::Async_RequestNewTokens(Component& host) {
  constexpr LoginSource kSource = LoginSource::RequestNewTokens;
  NotLoggedIn();
  session_.wrongLogin = false;
  // An answer left from an earlier page would end the wait below at once.
  page_ = {};
  const LoginMethod method = AuthenticationService::Cookie().zarLoginMethod;
  // Read before the login, as SaveTokens() replaces this token. If it can't be read, there is
  // nothing to compare and any account is accepted.
  std::optional<IDToken> before = JwtParser::ReadIdentity(AuthenticationService::Cookie().zarIdToken);
  if (method == LoginMethod::Facebook) {
    co_await FacebookService::Async_Login(host);
    OpenLoginView_Facebook();
  } else if (method == LoginMethod::Apple) {
    co_await AppleSignInService::Async_Login(host);
    OpenLoginView_Apple();
  } else {
    OpenLoginView_Kelvora("");
  }
  if (!page_.canceled) AnalyticsHit::LoginStart(ProviderOf(method), kSource);
  auto answered = [] { return page_.answered; };
  co_await Until(answered);

  // Cancel is tested first, or a closed page without a login would be counted as a failed one.
  if (page_.canceled) {
    AnalyticsHit::LoginCancel(kSource);
  } else if (!LoggedIn()) {
    AnalyticsHit::LoginFail(ProviderOf(method), kSource, "UNKNOWN");
  } else if (before && before->uid() != UserId()) {
    AnalyticsHit::LoginFail(ProviderOf(method), kSource, "WRONG USERNAME");
    // The new tokens aren't saved, so the cookie still belongs to the first account. LoggedIn() is
    // true here; only this flag tells the difference.
    session_.wrongLogin = true;
  } else {
    AnalyticsHit::LoginSuccess(ProviderOf(method), kSource);
    SaveTokens();
  }
}

Routine ZARService::Async_Logout(RunsOn, LoginSource source) {
  class Cookie& cookie = AuthenticationService::Cookie();
  // Kept for the analytics hit, which is sent after the cookie may have been cleared.
  const LoginMethod method = cookie.zarLoginMethod;
  if (method == LoginMethod::Facebook) FacebookService::LogOut();
  Request request = Network().SendPost(HostUrl() + "/api/v1/zar-session/invalidate",
                                       ToJson(AccessTokenRequest{cookie.zarAccessToken}));
  co_await Succeeded(request);
  // Here "not valid" is the wanted answer: the server no longer accepts the token. Otherwise the
  // cookie stays, but the game reloads in both cases.
  if (!AnswerOf<ValidateTokenResponse>(request, NetworkErrorCodes::ZarInvalidate).valid) ClearState();
  AnalyticsCache::ClearDatas();
  AnalyticsHit::LoginLogout(method, source);
  Upstairs<BootCalls>().ReloadGame(true);
}

// Both must go: the next start reads its tokens from the cookie, not from the session.
void ZARService::ClearState() {
  ForgetSession();
  AuthenticationService::Cookie().Clear();
}

Routine ZARService::task_SendEmailToSwitchAccounts(RunsOn, Callback callback) {
  // Either may not be loaded yet; the headers then fall back to "ZZ" and "en".
  const RegionData* region = PlayerDataService::RegionData();
  const game::PlayerData* player = PlayerDataService::PlayerData();
  std::vector<std::pair<std::string, std::string>> headers = {
      {"Accept", "application/vnd.kv.zar-v16+json"},
      {"Content-Type", "application/json"},
      {"ZAR-Country", region ? region->isoCountryCode : "ZZ"},
      {"ZAR-Language", player ? player->language : "en"},
      {"ZAR-Fallback-Language", "en"},
      {"Application-Id", Identity().application_id},
      {"Authorization", "Bearer " + AuthenticationService::Cookie().zarAccessToken}};
  Request request = Network().SendPostUrlWithCustomHeaders(
      ZarApiUrl() + "/user/upgrade-native-request/", headers, ToJson(UpgradeRequest{HostUrl()}),
      [callback = std::move(callback)](const std::string&) { callback(); });
  co_await Succeeded(request);
}

}  // namespace game
