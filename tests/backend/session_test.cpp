/*
 * Runs the login code, the cookie file, the cipher beneath it and the download cache against
 * scripted HTTP answers and files damaged on purpose. The login cases script a status and body per
 * path, start Async_Authenticate, run frames until a condition holds, and then compare the
 * requests seen, the popups and the stored cookie. The services and Cookie::localConfigPath are
 * static, so InitConnectivity comes before each further login within a case. What the stored
 * cookie holds decides whether a login starts with register, create or refresh.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/resources.h"
#include "engine/net/encoding.h"
#include "game/backend/cookie.h"
#include "game/backend/data_asset_service.h"
#include "game/backend/database_util.h"
#include "game/backend/logins/social_calls.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/web/url_cache.h"
#include "game/data/shipped/localization_database.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/text/localization_helper.h"
#include "game/telemetry/consents.h"
#include "tests/backend/backend_fixture.h"

using namespace game;
using Seen = ScriptedServer::Seen;

// Each answer's token authorises the next request: register sends none, create sends "permanent",
// refresh sends "refresh", and "access" ends up in the manager.
TEST_F(Backend, ANewDeviceRegistersOnce) {
  server.On("/register", 200, R"({"token":"permanent"})");
  server.On("/access/create", 200, R"({"token":"refresh"})");
  server.On("/access/refresh", 200, R"({"token":"access"})");
  // Set beforehand so that the check below proves a new registration takes the consent back.
  Consents::SetBool(Consents::MARKETING_SDKS, true);
  AuthenticationService::Async_Authenticate(*client, false);
  ASSERT_TRUE(RunUntil([] { return AuthenticationService::Authenticated; }));
  EXPECT_FALSE(Consents::MarketingSdksEnabled());
  std::vector<Seen> seen = server.TakeSeen();
  ASSERT_EQ(seen.size(), 3u);
  EXPECT_EQ(seen[0].target, "/register");
  EXPECT_EQ(seen[0].headers.count("authorization"), 0u);
  EXPECT_EQ(seen[1].target, "/access/create");
  EXPECT_EQ(seen[1].headers["authorization"], "Bearer permanent");
  EXPECT_EQ(seen[2].target, "/access/refresh?clientVersion=8.0.0");
  EXPECT_EQ(seen[2].headers["authorization"], "Bearer refresh");
  EXPECT_EQ(seen[2].body, R"({"metadata":"zzz","platform":"Linux"})");
  EXPECT_EQ(manager->AccessToken, "access");

  std::string file = *engine::ReadFile(engine.options().data / "conf" / "cookie");
  // The raw file must not show the token as plain text; only Decrypt brings the lines back.
  EXPECT_EQ(file.find("refresh"), file.npos);
  EXPECT_EQ(DatabaseUtil::Decrypt(file),
            "PERMANENT_TOKEN,permanent\nREFRESH_TOKEN,refresh\nLOGIN_METHOD,NONE");
  namespace fs = std::filesystem;
  EXPECT_EQ(fs::status(engine.options().data / "conf" / "cookie").permissions(),
            fs::perms::owner_read | fs::perms::owner_write);

  // Authenticated is dropped but the cookie file stays, so its refresh token spares register and
  // create and one request is enough.
  AuthenticationService::InitConnectivity();
  EXPECT_FALSE(AuthenticationService::Authenticated);
  AuthenticationService::Async_Authenticate(*client, false);
  ASSERT_TRUE(RunUntil([] { return AuthenticationService::Authenticated; }));
  EXPECT_EQ(server.TakeSeen().size(), 1u);
}

// The server no longer knows the stored tokens: create accepts nothing but "Bearer permanent",
// which only a new registration hands out, and refresh refuses everybody. Without the player's
// word a start must stop after one request and leave cookie and consents as they were.
TEST_F(Backend, ARefusedDeviceRegistersAgainOnlyWhenThePlayerSaysSo) {
  Cookie::localConfigPath = engine.options().data / "conf";
  Cookie{.permanentToken = "forgotten", .refreshToken = "forgotten"}.Save();
  Consents::SetBool(Consents::MARKETING_SDKS, true);
  server.On("/register", 200, R"({"token":"permanent"})");
  server.On("/access/create", [](const Seen& request, httplib::Response& response) {
    response.status = request.headers.at("authorization") == "Bearer permanent" ? 200 : 401;
    response.body = R"({"token":"refresh"})";
  });
  server.On("/access/refresh", 401, "");
  auto start = [&] {
    errors.clear();
    AuthenticationService::InitConnectivity();
    engine::Routine login = AuthenticationService::Async_Authenticate(*client, false);
    // Waiting for the idle manager as well makes the request count final, since a finished routine
    // alone could leave a request under way.
    EXPECT_TRUE(RunUntil([&] { return login.Done() && manager->Idle(); }));
    EXPECT_EQ(errors.size(), 1u);
    return server.TakeSeen().size();
  };
  // The second round shows that the first refusal changed nothing on disk that would make the next
  // start behave differently.
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_EQ(start(), 1u);
    EXPECT_EQ(errors.at(0), "login refused");
    EXPECT_EQ(Cookie::Load().refreshToken, "forgotten");
    EXPECT_TRUE(Consents::MarketingSdksEnabled());
  }

  giveUpLogin();
  // The four requests are create with "forgotten" (401), register, create with "permanent" (200)
  // and refresh (401).
  EXPECT_EQ(start(), 4u) << "the device's own token is tried first";
  EXPECT_TRUE(errors.at(0).ends_with(" 401")) << "a new login that is refused is the server's fault";
  // The replaced cookie is put aside and not lost, so the old device token can still be found.
  EXPECT_EQ(Cookie::LoadSetAside().at(0).permanentToken, "forgotten");
}

TEST_F(Backend, AfterALogoutTheDeviceAsksForItsGuest) {
  Cookie::localConfigPath = engine.options().data / "conf";
  Cookie cookie{.permanentToken = "permanent",
                .refreshToken = "friend",
                .zarLoginMethod = LoginMethod::Kelvora,
                .zarAccessToken = "friend"};
  cookie.Save();
  // Clear keeps the permanent token, which stands for the device, and drops the refresh token and
  // the brand login.
  cookie.Clear();
  // The spare has to be cleared too, or a damaged main file would bring the friend's login back.
  for (const char* file : {"cookie", "cookie.spare"})
    EXPECT_EQ(DatabaseUtil::Decrypt(*engine::ReadFile(Cookie::localConfigPath / file)),
              "PERMANENT_TOKEN,permanent\nREFRESH_TOKEN,\nLOGIN_METHOD,NONE");
  server.On("/access/create", 200, R"({"token":"guest"})");
  server.On("/access/refresh", 200, R"({"token":"access"})");
  AuthenticationService::Async_Authenticate(*client, false);
  ASSERT_TRUE(RunUntil([] { return AuthenticationService::Authenticated; }));
  std::vector<Seen> seen = server.TakeSeen();
  ASSERT_EQ(seen.size(), 2u);
  EXPECT_EQ(seen[0].headers["authorization"], "Bearer permanent");
  EXPECT_EQ(seen[1].headers["authorization"], "Bearer guest");
}

// A 200 without a usable token counts as a failure with its own code, 5030, whether the body is
// valid JSON or not; an HTTP error shows its status instead.
TEST_F(Backend, NoSessionWithoutAToken) {
  struct Case {
    int status;
    const char* answer;
    const char* code;  // at the end of the popup's text
  } cases[] = {{200, "{}", " 5030"}, {200, "no json", " 5030"}, {401, "", " 401"}};
  for (const Case& each : cases) {
    server.On("/register", each.status, each.answer);
    AuthenticationService::InitConnectivity();
    AuthenticationService::Async_Authenticate(*client, false);
    ASSERT_TRUE(RunUntil([&] { return !errors.empty(); }));
    EXPECT_TRUE(errors[0].ends_with(each.code)) << errors[0];
    errors.clear();
    // The condition never holds, so this runs for the full limit and gives a wrong second request
    // or a late login time to show up.
    RunUntil([] { return false; }, 1);
    EXPECT_EQ(server.TakeSeen().size(), 1u);
    EXPECT_FALSE(AuthenticationService::Authenticated);
    EXPECT_TRUE(Cookie::Load().Empty());
  }
}

TEST_F(Backend, AnOutdatedGameIsSentToTheStore) {
  server.On("/register", 200, R"({"token":"permanent"})");
  server.On("/access/create", 200, R"({"token":"refresh"})");
  // Status 442 on the last step leads to the store, even though register and create have already
  // succeeded.
  server.On("/access/refresh", 442, "");
  AuthenticationService::Async_Authenticate(*client, false);
  ASSERT_TRUE(RunUntil([&] { return toStore; }));
  RunUntil([] { return false; }, 1);
  EXPECT_FALSE(AuthenticationService::Authenticated);
}

TEST_F(Backend, AVisitToAnotherServerLeavesTheOwnLoginAlone) {
  Cookie::localConfigPath = engine.options().data / "conf";
  Cookie own{.permanentToken = "own", .refreshToken = "own"};
  own.Save();
  for (const char* path : {"/register", "/access/create", "/access/refresh"})
    server.On(path, 200, R"({"token":"guest"})");
  // The visit comes first, so the second round proves that the guest tokens did not overwrite the
  // stored cookie. Ending on false also leaves the static flag down for later tests.
  for (bool visiting : {true, false}) {
    AuthenticationService::visiting = visiting;
    AuthenticationService::InitConnectivity();
    AuthenticationService::Async_Authenticate(*client, false);
    ASSERT_TRUE(RunUntil([] { return AuthenticationService::Authenticated; }));
    // While visiting, no request may carry the own token; at home each one must. A missing header
    // reads as an empty string here and so counts as not the own one.
    for (Seen& seen : server.TakeSeen())
      EXPECT_EQ(seen.headers["authorization"] == "Bearer own", !visiting) << seen.target;
  }
}

// As the page of the login service hands it over.
std::string IdentityToken(const std::string& account) {
  // Three parts joined by dots, as in a JWT. Only the middle one is real base64url JSON; the
  // account goes in unescaped, so it must not contain quotes.
  return "head." + engine::ToBase64Url("{\"silo_user_id\":\"" + account + "\",\"displayname\":\"Ada\"}") +
         ".sign";
}

void SignIn(const std::string& account, const std::string& accessToken) {
  ZARService::HandleLoginArguments({{"uid", account},
                                    {"access_token", accessToken},
                                    {"refresh_token", "r"},
                                    {"id_token", IdentityToken(account)}},
                                   true);
}

// A valid brand token reaches the session although a renewal would answer 500. An expired one
// needs the renewal: 200 leads to the session, 401 to a refusal. Facebook stops at the consent
// popup even with a valid token.
TEST_F(Backend, ABrandLoginIsCheckedBeforeTheSession) {
  const std::string valid = R"({"valid":true})", expired = R"({"valid":false,"state":"EXPIRED"})";
  struct Case {
    LoginMethod method;
    std::string validity;
    int renewal;  // its status
    const char* outcome;
  } cases[] = {{LoginMethod::Kelvora, valid, 500, "session"},
               {LoginMethod::Kelvora, expired, 200, "session"},
               {LoginMethod::Apple, expired, 401, "login refused"},
               {LoginMethod::Facebook, valid, 500, "consent"}};
  // A reference to the fixture's lastTitle: the loop sets it to "session", and that value is left
  // only if no popup puts its title there.
  std::string& outcome = lastTitle;
  // Turns the consent popup into a network error titled "consent", so that it can be read from the
  // outcome like the other cases.
  struct Login : SocialCalls {
    void ShowFacebookConsentPopup(bool) override {
      Upstairs<UiCalls>().ShowNetworkError("consent", "", false);
    }
  };
  Connected<SocialCalls, Login> loginScreens;
  LocalizationDatabase noTexts;
  LocalizationHelper::database = &noTexts;
  server.On("/access/refresh", 200, R"({"token":"access"})");
  server.On("/download/assets", 200, "[]");
  Cookie::localConfigPath = engine.options().data / "conf";
  for (const Case& each : cases) {
    Cookie{.permanentToken = "p",
           .refreshToken = "r",
           .zarLoginMethod = each.method,
           .zarAccessToken = "a0",
           .zarRefreshToken = "r0",
           .zarIdToken = IdentityToken("u1")}
        .Save();
    server.On("/accounts/api/v1/zar-session/validate", 200, each.validity);
    server.On(
        "/accounts/api/v1/zar-session/refresh", each.renewal,
        R"({"uid":"u1","access_token":"a1","refresh_token":"r1","id_token":")" + IdentityToken("u1") + "\"}");
    outcome = "session";
    AuthenticationService::InitConnectivity();
    // Started ahead of the login, so the expectations have to hold with these downloads in the
    // same queue of work.
    DataAssetService::Async_GetDownloadAssetList(*client);
    DataAssetService::Async_DownloadAndProcessLocalization(*client);
    engine::Routine login = AuthenticationService::Async_Authenticate(*client, false);
    ASSERT_TRUE(RunUntil([&] { return login.Done() && manager->Idle(); }));
    // A refusal is recognised by the popup's text and not by its title, so it is copied into the
    // outcome by hand.
    if (!errors.empty() && errors.back() == "login refused") outcome = errors.back();
    errors.clear();
    EXPECT_NE(outcome.find(each.outcome), outcome.npos) << outcome;
    EXPECT_EQ(AuthenticationService::Authenticated, outcome == "session") << outcome;
    EXPECT_EQ(ZARService::UserId(), outcome == "session" ? "u1" : "");
    // Only the second case stores the renewed "r1". The failed renewal of the third leaves "r0" in
    // place, so a refusal does not cost the player the stored login.
    EXPECT_EQ(Cookie::Load().zarRefreshToken, each.renewal == 200 ? "r1" : "r0");
  }
  // The static pointer must not outlive noTexts, which ends with this scope.
  LocalizationHelper::database = nullptr;
}

// Refresh answers 401 to "ended", but the cookie holds a brand login that is still valid. Connect
// then yields "new", refresh accepts it, and it replaces the old token on disk. A cookie without a
// brand login ends in "login refused" at this point.
TEST_F(Backend, WhoKnowsANewPasswordIsLinkedAgain) {
  Cookie::localConfigPath = engine.options().data / "conf";
  Cookie{.permanentToken = "permanent",
         .refreshToken = "ended",
         .zarLoginMethod = LoginMethod::Kelvora,
         .zarAccessToken = "a",
         .zarRefreshToken = "r",
         .zarIdToken = IdentityToken("u1")}
      .Save();
  server.On("/accounts/api/v1/zar-session/validate", 200, R"({"valid":true})");
  server.On("/access/connect", 200, R"({"token":"new"})");
  server.On("/access/refresh", [](const Seen& request, httplib::Response& response) {
    response.status = request.headers.at("authorization") == "Bearer new" ? 200 : 401;
    response.body = R"({"token":"access"})";
  });
  AuthenticationService::Async_Authenticate(*client, false);
  ASSERT_TRUE(RunUntil([] { return AuthenticationService::Authenticated; }));
  EXPECT_EQ(Cookie::Load().refreshToken, "new");
}

TEST_F(Backend, ALinkToABrandAccountIsKeptOnceTheServerAgrees) {
  Cookie::localConfigPath = engine.options().data / "conf";
  // Memory and file are set alike, because the link works on the cookie in memory while the checks
  // read the file.
  AuthenticationService::Cookie() = {.permanentToken = "permanent", .refreshToken = "old"};
  AuthenticationService::Cookie().Save();
  SignIn("u1", "brand");
  // Success without a token: the link fails with 5020, and the brand login from SignIn must not
  // reach the cookie.
  server.On("/access/migrate", 200, "{}");
  engine::Routine link =
      AuthenticationService::Async_Migrate(*client, "u0", "u1", "jwt", LoginMethod::Kelvora);
  ASSERT_TRUE(RunUntil([&] { return link.Done(); }));
  EXPECT_TRUE(errors.at(0).ends_with(" 5020"));
  EXPECT_FALSE(Cookie::Load().HasZARLogin());
  // Drops the requests of the failed migration so that the first one seen below is the connect.
  server.TakeSeen();

  server.On("/access/connect", 200, R"({"token":"new"})");
  link = AuthenticationService::Async_Connect(*client, "u1", "jwt", LoginMethod::Apple);
  ASSERT_TRUE(RunUntil([&] { return link.Done(); }));
  Seen seen = server.TakeSeen().at(0);
  // Linking is authorised by the permanent token, not by the refresh token "old".
  EXPECT_EQ(seen.headers["authorization"], "Bearer permanent");
  // Compared as text, so the order of the keys and the empty gameId matter as well.
  EXPECT_EQ(seen.body, R"({"gameId":"","networkAccountId":"u1","networkAuthToken":"jwt","networkId":"zar"})");
  Cookie stored = Cookie::Load();
  // The parts come from three places: "new" from the server's answer, "brand" from SignIn, and
  // "jwt" from the argument of Async_Connect, which wins over SignIn's identity token.
  EXPECT_EQ(stored.refreshToken + " " + stored.zarAccessToken + " " + stored.zarIdToken, "new brand jwt");
  EXPECT_EQ(manager->AccessToken, "new");
}

TEST(DatabaseUtil, CiphersWithZeroPadding) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  for (std::string text : {"", "Grüße, 日本", "exactly 16 bytes", "one more than 16."}) {
    std::optional<std::string> ciphered = DatabaseUtil::Encrypt(text);
    ASSERT_TRUE(ciphered);
    // The text is filled up to whole blocks of 16 and then written as base64. 16 bytes stay one
    // block and give 24 characters, 17 bytes take two blocks and give 44, and an empty text stays
    // empty.
    EXPECT_EQ(ciphered->size(),
              (text.size() + 15) / 16 * 16 == 0 ? 0u : ((text.size() + 15) / 16 * 16 + 2) / 3 * 4);
    EXPECT_EQ(DatabaseUtil::Decrypt(*ciphered), text);
  }
  // Files of earlier builds must stay readable.
  EXPECT_EQ(DatabaseUtil::Encrypt("REFRESH_TOKEN,abc"), "uL89uJvJVwU/09oRaldX1L6+PclZ5x1mPapsI90d8s0=");
  EXPECT_FALSE(DatabaseUtil::Decrypt("not base64!"));
  // Valid base64, but its 3 bytes are no whole block.
  EXPECT_FALSE(DatabaseUtil::Decrypt("Zm9v"));
}

TEST(Cookie, SurvivesDamageAndOddValues) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  Cookie::localConfigPath = engine.options().data / "conf";
  Cookie cookie;
  cookie.refreshToken = "a,b";
  // A line break inside a value would start a line of its own and replace the refresh token on
  // reading, so Save removes it. The comma in "a,b" may stay, as only the first one on a line
  // separates name and value.
  cookie.playerName = "Ann\nREFRESH_TOKEN,stolen";
  cookie.isTester = true;
  cookie.zarIdToken = "not written without a login";
  cookie.Save();
  Cookie read = Cookie::Load();
  EXPECT_EQ(read.refreshToken, "a,b");
  EXPECT_EQ(read.playerName, "AnnREFRESH_TOKEN,stolen");
  EXPECT_TRUE(read.isTester);
  EXPECT_EQ(read.zarIdToken, "");

  // The new value tells the two saves apart: after the main file is damaged, "newer" proves that
  // the spare holds the latest save and not the one before.
  cookie.refreshToken = "newer";
  cookie.zarLoginMethod = LoginMethod::Kelvora;
  cookie.Save();
  EXPECT_EQ(Cookie::Load().zarLoginMethod, LoginMethod::Kelvora);
  EXPECT_EQ(Cookie::Load().zarIdToken, "not written without a login");
  engine::WriteFileSafely(Cookie::localConfigPath / "cookie", "damaged");
  EXPECT_EQ(Cookie::Load().refreshToken, "newer");
  cookie.Clear();
  EXPECT_TRUE(Cookie::Load().Empty());
}

// It is written once, at the first start, and the player is lost with it.
TEST(Cookie, SurvivesDamageAnywhereInItsFirstFile) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  Cookie::localConfigPath = engine.options().data / "conf";
  Cookie cookie;
  // Long enough for the tokens to spread over several cipher blocks, so the damage below hits
  // names, values and both tokens in turn.
  cookie.permanentToken = std::string(43, 'p');
  cookie.refreshToken = std::string(43, 'r');
  cookie.Save();
  const std::filesystem::path file = Cookie::localConfigPath / "cookie";
  const std::string sound = *engine::ReadFile(file);
  for (size_t at = 0; at < sound.size(); at += 16) {
    // Two kinds of damage at every 16th character: two characters overwritten, or the file cut off
    // there, which at 0 leaves it empty. Each starts from the sound text, so damages do not add
    // up.
    for (const std::string& damaged : {std::string(sound).replace(at, 2, "zz"), sound.substr(0, at)}) {
      engine::WriteFileSafely(file, damaged);
      Cookie read = Cookie::Load();
      // Both tokens are compared together, since a cookie that is only half readable must not be
      // accepted either.
      EXPECT_EQ(read.permanentToken + read.refreshToken, cookie.permanentToken + cookie.refreshToken) << at;
    }
  }
}

TEST(URLCache, KeepsReplacesAndForgets) {
  engine::Engine engine({.headless = true, .content = CONTENT_DIR});
  std::filesystem::path folder = engine.options().data / "downloads";
  {
    URLCache cache(folder);
    URLCache::Add("http://a/x", "first");
    URLCache::Add("http://a/x", "second");
    // The explicit length keeps the zero byte, at which a plain literal would end; contents are
    // bytes, not text.
    URLCache::Add("http://a/y", std::string("\0\xff", 2));
    // The comma separates the fields of the meta file, so an address containing one is refused.
    URLCache::Add("with,comma", "never kept");
    EXPECT_FALSE(URLCache::Contains("with,comma"));
    // 240 frames of 1/60 make four seconds of game time, after which nothing has been written yet;
    // a Fetch does not trigger a save either.
    for (int i = 0; i < 4 * 60; ++i) {
      engine.Frame(1.0f / 60);
      cache.Tick();
    }
    EXPECT_FALSE(std::filesystem::exists(folder / "meta"));
    URLCache::Fetch("http://a/y");
    EXPECT_FALSE(std::filesystem::exists(folder / "meta"));
  }  // the end of the game saves too
  {
    URLCache cache(folder);
    EXPECT_EQ(URLCache::Fetch("http://a/x"), "second");
    EXPECT_EQ(URLCache::Fetch("http://a/y"), std::string("\0\xff", 2));
    EXPECT_FALSE(URLCache::Fetch("http://a/z"));
  }
  std::string meta = *engine::ReadFile(folder / "meta");
  // The time follows the first comma. It is replaced by the same number of digits, so the rest of
  // the entry and the other entry stay intact.
  size_t time = meta.find(',') + 1;
  std::string old = meta;
  old.replace(time, 18, "637000000000000000");  // some years ago
  engine::WriteFileSafely(folder / "meta", old);
  {
    URLCache cache(folder);
    // Only the first entry was made old, so "x" has expired while "y" is still there.
    EXPECT_FALSE(URLCache::Contains("http://a/x"));
    EXPECT_TRUE(URLCache::Contains("http://a/y"));
    URLCache::ClearAll();
  }
  // Checked after the scope has ended, so the save at the end must not bring the cleared file
  // back.
  EXPECT_FALSE(std::filesystem::exists(folder / "meta"));
  // A line that makes no proper entry must neither stop the cache from starting nor appear in it.
  engine::WriteFileSafely(folder / "meta", "a,1,b");
  URLCache cache(folder);
  EXPECT_FALSE(URLCache::Contains("a"));
}
