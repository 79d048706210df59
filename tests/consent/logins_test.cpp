/*
 * Runs logins against a scripted server that plays the login page, and checks whether the player
 * ends up logged in. PageAnswers redirects the request to the game's own scheme, with an answer
 * built from the key that the request carried. Encrypted and Tokens build a proper answer, and
 * LogsIn plays one whole attempt. The rest covers the parsing of token payloads and the messages
 * of the developers' login panels.
 */
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/backend/logins/apple_sign_in_service.h"
#include "game/backend/logins/authentication_service.h"
#include "game/backend/logins/jwt_parser.h"
#include "game/backend/logins/zar_service.h"
#include "game/telemetry/consents.h"
#include "game/ui/page_manager.h"
#include "tests/consent/screens_fixture.h"

namespace game {
namespace {

using Source = AnalyticsHit::LoginSource;

class LoginScreens : public Screens {
 protected:
  // What a login page answers, given the key that it was opened with.
  using Answering = std::function<std::string(const std::string& encryptionKey)>;
  void PageAnswers(Answering answering) {
    server.On("/accounts/validate",
              [answering](const ScriptedServer::Seen& seen, httplib::Response& response) {
                constexpr std::string_view kName = "encryptionKey=";
                // Takes the rest of the address as the key, so the key has to be the last
                // parameter.
                std::string key = UrlDecode(seen.target.substr(seen.target.find(kName) + kName.size()));
                response.set_redirect("vantoravale://login?" + answering(key));
              });
  }
  // The key arrives as Base64 around a JSON text: "k" is Base64Url and gets decoded, "iv" is used
  // as it stands. The result is Base64 again, and its "+", "/" and "=" need the URL encoding to
  // survive in a query.
  static std::string Encrypted(const std::string& encryptionKey, const std::string& json) {
    std::string text = *FromBase64(encryptionKey);
    auto part = [&text](std::string_view name) {
      // The 4 stands for the two quotes around the name, the colon and the quote that opens the
      // value. For "iv" the match is 2 + 4 = 6 characters long, so at lands on the first character
      // of the value.
      size_t at = text.find("\"" + std::string(name) + "\":\"") + name.size() + 4;
      return text.substr(at, text.find('"', at) - at);
    };
    std::string secret = *AesCbcEncrypt(*FromBase64Url(part("k")), part("iv"), json, Padding::Pkcs7);
    return "kvUser=" + UrlEncode(ToBase64(secret));
  }
  // The id token has three parts divided by dots, and the account sits in the middle one. A login
  // reports this account as its user id, not the "u" beside it.
  static std::string Tokens(const std::string& account) {
    return R"({"uid":"u","access_token":"a","refresh_token":"r","id_token":"h.)" +
           ToBase64Url("{\"silo_user_id\":\"" + account + "\"}") + ".s\"}";
  }
  static Routine SignIn(Component& host) { co_await ZARService::Async_LoginDefault(host, Source::Debug); }
  bool LogsIn() {
    Routine login = SignIn(*NetworkClient::Instance());
    // A refused answer ends the routine without a login, while a good one may log in before the
    // routine is done, so either ends the wait.
    EXPECT_TRUE(player.StepUntil([&] { return login.Done() || ZARService::LoggedIn(); }));
    player.Step(30);
    login.Stop();
    // A connect request must have been sent exactly when the player is logged in.
    bool connected = false;
    for (const auto& seen : server.TakeSeen()) connected |= seen.target == "/access/connect";
    EXPECT_EQ(connected, ZARService::LoggedIn());
    return connected;
  }
};

TEST_F(LoginScreens, OnlyAnAnswerForTheLastKeyLogsIn) {
  AuthenticationService::InitConnectivity();
  // Linking fails throughout this test. The good login at the end counts all the same, but the
  // next start drops it.
  server.On("/access/connect", 500, "");
  std::string earlier;
  PageAnswers([&](const std::string& key) {
    // The cancelled attempt leaves its key behind, so that the next one can be answered with a
    // message encrypted for a key that is no longer current.
    earlier = key;
    return std::string("cancelled=1");
  });
  EXPECT_FALSE(LogsIn());
  // In turn: the right form for the old key, tokens without encryption, characters outside the
  // Base64 alphabet, and four Base64 characters, whose three bytes are less than one 16-byte AES
  // block.
  for (const std::string& answer :
       {Encrypted(earlier, Tokens("eve")), std::string("uid=u&access_token=a&refresh_token=r&id_token=e30"),
        std::string("kvUser=%21%21"), std::string("kvUser=Zm9v")}) {
    PageAnswers([&](const std::string&) { return answer; });
    EXPECT_FALSE(LogsIn()) << answer;
  }
  // These are encrypted with the current key but lack the tokens, or have an id token without a
  // payload part.
  for (const char* json :
       {R"({"uid":"u"})", R"({"uid":"u","access_token":"a","refresh_token":"r","id_token":"x"})"}) {
    PageAnswers([&](const std::string& key) { return Encrypted(key, json); });
    EXPECT_FALSE(LogsIn()) << json;
  }
  PageAnswers([&](const std::string& key) { return Encrypted(key, Tokens("ada")); });
  EXPECT_TRUE(LogsIn());
  EXPECT_EQ(ZARService::UserId(), "ada");
  Routine nextStart = AuthenticationService::Async_Authenticate(*NetworkClient::Instance(), false);
  // No step runs in between, so the login has to be dropped before the routine first waits.
  EXPECT_FALSE(ZARService::LoggedIn()) << "the server has never linked her";
}

TEST(JwtParser, ReadsThePayloadWhateverStandsAroundIt) {
  EXPECT_EQ(JwtParser::ExtractJwtData("x." + ToBase64Url(R"({"a":"ü"})") + ".y"), R"({"a":"ü"})");
  EXPECT_EQ(JwtParser::ExtractJwtData(""), "");
  // Plain Base64 would give "+/8=". The URL form swaps both signs and leaves out the padding.
  EXPECT_EQ(JwtParser::Base64UrlEncode("\xfb\xff"), "-_8");
  // Five characters can't be Base64, since the fifth carries only 6 bits. ExtractJwtData throws on
  // this, whereas ReadIdentity comes back empty.
  EXPECT_THROW(JwtParser::ExtractJwtData("x.abcde.y"), std::invalid_argument);
  EXPECT_FALSE(JwtParser::ReadIdentity("x.abcde.y"));
}

// The developers' panel, which no page opens yet.
TEST_F(LoginScreens, EachPanelTellsWhatCameOfIt) {
  Object::Make("Pages").Add<PageManager>();
  Object::Instantiate("pages/message-box");
  Object& canvas = Object::Make("Debug");
  canvas.Add<Canvas>();
  Object::Instantiate("debug/login-panels", &canvas);
  player.Step(30);
  // Waits until the box is gone, so that the next call can't read the message of the previous
  // panel.
  auto told = [&](const char* button) {
    player.Press(button);
    player.WaitFor("MessageBox/Text");
    std::string text = TestDriver::TextOf("MessageBox/Text");
    player.Press("MessageBox/Ok");
    player.WaitUntilGone("MessageBox/Text");
    return text;
  };
  EXPECT_EQ(told("LoginPanels/Apple"), "Apple Sign In Failed Failed.\nError code is: NOT SUPPORTED");
  EXPECT_EQ(told("Facebook/Login"), "Login was cancelled by user") << "he hasn't allowed it";

  server.On("/storage/files/developer/web-view.html", 200,
            *Resources::ReadText("server/storage/developer/web-view.html"));
  player.Press("LoginPanels/Page");
  player.Press("Web/Close");
  player.WaitFor("MessageBox/Text");
  EXPECT_EQ(TestDriver::TextOf("MessageBox/Text"), "Web view closed without arguments.");
  player.Press("MessageBox/Ok");
  player.WaitUntilGone("MessageBox/Text");
  // The same page is opened twice: closed by hand it reports no arguments, and its own button
  // sends a message.
  player.Press("LoginPanels/Page");
  player.Press("Content/send");
  player.WaitFor("MessageBox/Text");
  EXPECT_EQ(TestDriver::TextOf("MessageBox/Text"), "Message from developer: hello");
}

}  // namespace
}  // namespace game
