/*
 * Plays two parts against a running server: the web view that signs people in, and the devices
 * that ride. Submit sends a form with a fresh key and decrypts the tokens out of the answer's
 * redirect. Link and Move then present such an id token under /access, which gives the device a
 * new refresh token, and the playerName read afterwards tells which rider it now opens. The
 * fixture's `now` is the server's clock in seconds; tests push it forward to let tokens and locks
 * run out.
 */
#include <gmock/gmock.h>
#include <httplib.h>

#include <deque>
#include <thread>

#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "engine/net/packet_link.h"
#include "game/data/goals/event_data.h"
#include "game/data/player/identity_token.h"
#include "game/data/player/line_ticket.h"
#include "game/data/text.h"
#include "server/logins/logins.h"
#include "tests/server/raw_connection.h"
#include "tests/server/running_server.h"

namespace {

using Fields = std::vector<std::pair<std::string, std::string>>;
using Tokens = server::LoginSessions::Tokens;
using testing::HasSubstr;
using testing::Not;

constexpr const char* kApplication = "q7wab3nxe";
// Sixteen characters, one AES block. BodyOf announces it as the iv and Submit decrypts with it, so
// both must use this same value.
constexpr const char* kVector = "0123456789abcdef";

class Logins : public RunningServer {
 protected:
  // What the web view of a game does: it sends forms, and gets the answer that was made for its key.
  struct Page {
    std::string text;
    // Empty when the answer was a page with a notice instead of a redirect; the tests read that as
    // a refusal.
    std::optional<Tokens> tokens;
  };
  // Starts the server on first use, so a test can begin with a form before it has made any player.
  // The language goes out as Accept-Language, which decides the language of the notices.
  Page Submit(const std::string& path, const Fields& form, const std::string& language = "en-US,en;q=0.8") {
    if (!server) Start();
    // Sixteen bytes because the form announces A128CBC. A new key for each form means that the
    // tokens can be read only if the server encrypted them for this very form.
    const std::string key = engine::RandomBytes(16), body = BodyOf(form, key);
    httplib::Client browser("127.0.0.1", server->port());
    browser.set_read_timeout(100);  // the slow hash of a password, on a busy machine
    httplib::Headers headers{{"Accept-Language", language}};
    // The social login is a GET with its form in the query; the other forms are posted as a body.
    // Both carry the same encoded text.
    auto answer = path == "social" ? browser.Get("/accounts/social?" + body, headers)
                                   : browser.Post("/accounts/" + path, headers, body, "text/plain");
    EXPECT_TRUE(answer);
    Page page{answer->body, {}};
    std::string location = answer->get_header_value("Location");
    // Without a Location there is nothing to decrypt: the page's text is the whole answer.
    if (location.empty()) return page;
    EXPECT_THAT(location, testing::StartsWith("vantoravale://login?kvUser="));
    std::string secret = location.substr(location.find('=') + 1);
    // Base64 has no percent sign, so finding one proves that the value is still URL-encoded.
    if (secret.find('%') != secret.npos) secret = engine::UrlDecode(secret);  // httplib may have done so
    page.tokens.emplace();
    EXPECT_TRUE(engine::FromJson(
        engine::AesCbcDecrypt(key, kVector, *engine::FromBase64(secret), engine::Padding::Pkcs7).value(),
        *page.tokens));
    return page;
  }
  // Takes the form by value because it adds the two fields that go with every form. Only the
  // values are URL-encoded, which the base64 of the key needs for its +, / and =; the names must
  // be plain already.
  static std::string BodyOf(Fields form, const std::string& key) {
    form.emplace_back("application", kApplication);
    // The key is base64url inside a small JSON, and that JSON as a whole is ordinary base64.
    form.emplace_back("encryptionKey",
                      engine::ToBase64(R"({"keyString":{"alg":"A128CBC","k":")" + engine::ToBase64Url(key) +
                                       R"("},"iv":")" + kVector + "\"}"));
    std::string body;
    for (const auto& [name, value] : form)
      body += (body.empty() ? "" : "&") + name + "=" + engine::UrlEncode(value);
    return body;
  }
  // The password is the one that later sign-ins repeat. If the server refuses, value() throws and
  // the test fails here instead of going on with empty tokens.
  Tokens Create(const std::string& email) {
    return Submit("create", {{"email", email}, {"name", "Ada"}, {"password", "long enough"}}).tokens.value();
  }
  Page SignIn(const std::string& email, const std::string& password) {
    return Submit("validate", {{"email", email}, {"password", password}});
  }

  // Reads the middle one of the token's three dotted parts, which holds the claims. The signature
  // isn't checked here; that is left to the server when Link presents the token.
  static game::IDToken Identity(const Tokens& tokens) {
    game::IDToken token;
    EXPECT_TRUE(engine::FromJson(*engine::FromBase64Url(game::Split(tokens.id_token, '.').at(1)), token));
    return token;
  }
  // Shows the account's id token to the server in the name of the device, which identifies itself
  // by its permanent token. An account that has no rider yet takes the device's own; otherwise the
  // device changes to the account's rider. An empty `rider` leaves open which one the device
  // believes it has.
  static int Link(PlayerClient& device, const std::string& idToken, const std::string& account,
                  const std::string& rider = "") {
    device.token = device.permanentToken;
    auto answer =
        device.Post("/access/connect", "{\"gameId\":\"" + rider + "\",\"networkAccountId\":\"" + account +
                                           "\",\"networkAuthToken\":\"" + idToken + "\"}");
    if (answer.status == 200)
      device.refreshToken = PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(answer)["token"];
    // This is done after a refusal too: the device then goes on with the refresh token it had
    // before, so a test can still ask who rides there.
    device.token = device.refreshToken;
    device.Refresh();
    return answer.status;
  }

  // What the game does at its next start, once somebody has signed out. Returns who rides there then.
  static std::string SignOut(PlayerClient& device) {
    // The permanent token is all that the device shows here, with no account named, so the server
    // alone decides which rider it gets.
    device.token = device.permanentToken;
    device.refreshToken = PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(
        device.Post("/access/create", R"({"metadata":""})"))["token"];
    device.Refresh();
    return device.Player().playerName;
  }
  // A new player who already has a name, since the tests tell riders apart by playerName.
  PlayerClient Rider(const std::string& name) {
    PlayerClient client = NewPlayer();
    client.Post("/api/game/player", "{\"name\":\"" + name + "\"}");
    return client;
  }

  // What a social provider's token looks like to the server. The name and address are the same for
  // every secret, so two logins can differ only by the secret.
  static std::string SocialToken(const std::string& secret) {
    return engine::ToBase64Url(R"({"name":"Ada","email":"ada@social.example","secret":")" + secret + "\"}");
  }
  // Returns just the status. The letter itself lands in the server's mail folder, where the test
  // of the upgrade reads it.
  int SendUpgradeLetter(const std::string& accessToken) {
    httplib::Client api("127.0.0.1", server->port());
    return api
        .Post("/accounts/zar/api/user/upgrade-native-request/", {{"Authorization", "Bearer " + accessToken}},
              "{}", "text/plain")
        ->status;
  }
  // Names both accounts but proves only the new one; for the old one the server has to go by the
  // device that asks.
  static int Move(PlayerClient& device, const Tokens& from, const Tokens& to) {
    device.token = device.permanentToken;
    auto answer = device.Post("/access/migrate", "{\"originalNetworkAccountId\":\"" + from.uid +
                                                     "\",\"newNetworkAccountId\":\"" + to.uid +
                                                     "\",\"networkAuthToken\":\"" + to.id_token + "\"}");
    // Unlike Link, a refusal leaves device.token at the permanent token. The test that is refused
    // here calls Link next, which sets it again.
    if (answer.status != 200) return answer.status;
    device.refreshToken = PlayerClient::Read<engine::OrderedMap<std::string, std::string>>(answer)["token"];
    device.Refresh();
    return answer.status;
  }

  // Asks through a client that has no player, so the token in the body is the only thing that
  // speaks for the caller. `name` is the field that carries it.
  PlayerClient::Answer Ask(const std::string& what, const std::string& name, const std::string& token) {
    PlayerClient game(server->port());
    return game.Post("/accounts/api/v1/zar-session/" + what, "{\"" + name + "\":\"" + token + "\"}");
  }
  // Looks for this exact text, so an error counts as not valid, just like an answer that says no.
  bool IsValid(const std::string& accessToken) {
    return Ask("validate", "access_token", accessToken).body.find("\"valid\":true") != std::string::npos;
  }
};

TEST_F(Logins, TheSameAccountOpensTheSamePlayerOnEveryDevice) {
  PlayerClient phone = NewPlayer(), tablet = NewPlayer();
  phone.Post("/api/game/player", R"({"name":"Ada"})");
  Tokens first = Create("ada@dust.example");
  EXPECT_EQ(Link(phone, first.id_token, first.uid), 200);
  // Differs from the right password only in the case of its last letter.
  EXPECT_FALSE(SignIn("ada@dust.example", "long enougH").tokens);
  // Capitals and a trailing space in the address must still find the account, or the tablet would
  // get a rider of its own.
  Tokens second = SignIn("Ada@Dust.example ", "long enough").tokens.value();
  EXPECT_EQ(Link(tablet, second.id_token, second.uid), 200);
  EXPECT_EQ(tablet.Player().playerName, "Ada");

  game::IDToken identity = Identity(second);
  EXPECT_EQ(identity.uid(), first.uid);
  EXPECT_EQ(identity.displayname, "Ada");
  // The profile keeps the address as it was at sign-up, not as it was typed at the second login.
  EXPECT_EQ(identity.profile_fields.at(0).value, "ada@dust.example");
  EXPECT_TRUE(identity.user_accounts.hasNative);
}

TEST_F(Logins, WhatIsTypedWronglyIsToldAndChangesNothing) {
  Create("ada@dust.example");
  struct Case {
    const char *email, *name, *password, *notice;
  } cases[] = {{"ada@dust.example", "Eve", "long enough", "has an account already"},
               {"nowhere", "Eve", "long enough", "an e-mail address"},
               {"eve@dust.example", "<b>", "long enough", "another name"},
               {"eve@dust.example", "Eve", "short", "8 characters"}};
  // Each case has one thing wrong with it. The password must not come back in the page, whatever
  // the notice is about.
  for (const Case& each : cases) {
    Page page = Submit("create", {{"email", each.email}, {"name", each.name}, {"password", each.password}});
    EXPECT_FALSE(page.tokens);
    EXPECT_THAT(page.text, HasSubstr(each.notice));
    EXPECT_THAT(page.text, Not(HasSubstr(each.password)));
  }
  // Three of the forms above used this address or name and were refused, so there must be no such
  // account. An unknown address gets the same words as a wrong password and doesn't reveal which
  // it was.
  EXPECT_THAT(SignIn("eve@dust.example", "long enough").text, HasSubstr("E-mail or password is wrong"));
  // An empty form is enough to get a page, and its language follows the header.
  EXPECT_THAT(Submit("validate", {}, "de-DE,de;q=0.9").text, HasSubstr("Passwort"));
  EXPECT_THAT(Submit("validate", {}, "zh-TW").text, HasSubstr("密碼"));
}

TEST_F(Logins, NobodyCanGoOnGuessingAPassword) {
  Create("ada@dust.example");
  Create("bo@dust.example");
  // Ten wrong guesses are answered as usual. The eleventh try is turned away even though its
  // password is right.
  for (int guess = 0; guess < 10; ++guess)
    EXPECT_THAT(SignIn("ada@dust.example", "guess").text, HasSubstr("E-mail or password is wrong"));
  EXPECT_THAT(SignIn("ada@dust.example", "long enough").text, HasSubstr("Too many wrong passwords"));
  // The lock belongs to the address, not to the caller: Bo signs in from the same machine.
  EXPECT_TRUE(SignIn(" Bo@dust.example ", "long enough").tokens) << "as a phone's keyboard writes it";
  // One second more than a quarter of an hour. The wrong guess that follows must count as the
  // first of a new row, so the right password after it works at once.
  now += 901;
  EXPECT_FALSE(SignIn("ada@dust.example", "guess").tokens);
  EXPECT_TRUE(SignIn("ada@dust.example", "long enough").tokens);
}

TEST_F(Logins, ATokenThatIsForgedOldOrSomebodyElsesLinksNothing) {
  PlayerClient thief = NewPlayer(), owner = NewPlayer();
  owner.Post("/api/game/player", R"({"name":"Ada"})");
  Tokens ada = Create("ada@dust.example"), eve = Create("eve@dust.example");
  ASSERT_EQ(Link(owner, ada.id_token, ada.uid), 200);

  std::string forged = ada.id_token;
  // Changes a character of the signature, and always to a different one. The very last character
  // wouldn't do, as some of its bits may be mere padding and the decoded bytes could stay the
  // same.
  forged[forged.size() - 10] = forged[forged.size() - 10] == 'A' ? 'B' : 'A';
  EXPECT_EQ(Link(thief, forged, ada.uid), 403);
  // A genuine token, but it belongs to another account than the one named.
  EXPECT_EQ(Link(thief, eve.id_token, ada.uid), 403);
  // Eve can prove her own account, but this device was never linked to Ada's, so it can't take her
  // rider along.
  EXPECT_EQ(Move(thief, ada, eve), 403);
  // After two days even the owner's untouched token is too old to link anything.
  now += 2 * 86400;
  EXPECT_EQ(Link(thief, ada.id_token, ada.uid), 403);
  EXPECT_NE(thief.Player().playerName, "Ada");
  EXPECT_EQ(owner.Player().playerName, "Ada");
}

TEST_F(Logins, AMoveTakesThePlayerAlongUnlessTheNewAccountHasOne) {
  PlayerClient device = NewPlayer(), other = NewPlayer();
  device.Post("/api/game/player", R"({"name":"Ada"})");
  other.Post("/api/game/player", R"({"name":"Bo"})");
  Tokens first = Create("a@dust.example"), second = Create("b@dust.example"),
         taken = Create("c@dust.example");
  ASSERT_EQ(Link(device, first.id_token, first.uid), 200);
  ASSERT_EQ(Link(other, taken.id_token, taken.uid), 200);
  // Moves the same device each time and returns who rides there afterwards.
  auto move = [&](const Tokens& from, const Tokens& to) {
    EXPECT_EQ(Move(device, from, to), 200);
    return device.Player().playerName;
  };
  // Looks from a new tablet, so `device` stays as it is. Asking isn't free of effects: an account
  // without a rider takes the tablet's new one.
  auto whoseIs = [&](const Tokens& account) {
    PlayerClient tablet = NewPlayer();
    Link(tablet, account.id_token, account.uid);
    return tablet.Player().playerName;
  };
  // The second account is free, so Ada goes with the device and the first account no longer leads
  // to her.
  EXPECT_EQ(move(first, second), "Ada");
  EXPECT_NE(whoseIs(first), "Ada");
  // This account already has Bo. The device becomes his, while Ada has to stay with the account it
  // came from.
  EXPECT_EQ(move(second, taken), "Bo");
  EXPECT_EQ(whoseIs(second), "Ada") << "or nobody could reach her any more";
}

TEST_F(Logins, AGuestIsBackWhenWhoeverSignedInHasGone) {
  PlayerClient adas = Rider("Ada"), eves = Rider("Eve"), lent = Rider("Bo");
  Tokens ada = Create("ada@dust.example"), eve = Create("eve@dust.example");
  ASSERT_EQ(Link(adas, ada.id_token, ada.uid), 200);
  ASSERT_EQ(Link(eves, eve.id_token, eve.uid), 200);
  // Ada signs in on a tablet whose own rider, Bo, has no account. He is the guest whom the server
  // must remember.
  auto signIn = [&] {
    EXPECT_EQ(Link(lent, ada.id_token, ada.uid), 200);
    EXPECT_EQ(lent.Player().playerName, "Ada");
  };
  signIn();
  EXPECT_EQ(SignOut(lent), "Bo");
  signIn();
  // Signing in twice must not make Ada the guest to return to.
  signIn();  // the answer got lost
  ASSERT_EQ(Move(lent, ada, eve), 200);
  EXPECT_EQ(lent.Player().playerName, "Eve");
  // The clients keep the port they were made with, so the restarted server has to listen on the
  // same one.
  options.port = server->port();
  Start();
  EXPECT_EQ(SignOut(lent), "Bo") << "neither another rider nor a restart sends him away";
  signIn();
  ++now;  // so many logins have ended her first one
  PlayerClient tablet = NewPlayer();
  ASSERT_EQ(Link(tablet, ada.id_token, ada.uid), 200);
  // Ada deletes her data from another device while the lent tablet is still signed in as her. Its
  // guest must survive that.
  EXPECT_EQ(tablet.Post("/api/gdpr/deleteData", R"({"email":"","force":true})").status, 200);
  EXPECT_EQ(SignOut(lent), "Bo");

  // Linked on purpose, he comes back only by signing in.
  EXPECT_NE(SignOut(eves), "Eve");
  Tokens bos = Create("bo@dust.example");
  // Now Bo has an account of his own, so he stops being a guest: signing out leaves the tablet
  // with somebody else, and only his login brings him back.
  ASSERT_EQ(Link(lent, bos.id_token, bos.uid), 200);
  EXPECT_NE(SignOut(lent), "Bo");
  bos = SignIn("bo@dust.example", "long enough").tokens.value();
  ASSERT_EQ(Link(lent, bos.id_token, bos.uid), 200);
  EXPECT_EQ(lent.Player().playerName, "Bo");
}

// The game is killed before it hears that the friend is signed in, and its guest rides on.
TEST_F(Logins, AGuestWhoseFriendNeverArrivedLinksHisOwnRider) {
  PlayerClient adas = Rider("Ada"), lent = Rider("Bo");
  Tokens ada = Create("ada@dust.example"), bo = Create("bo@dust.example");
  ASSERT_EQ(Link(adas, ada.id_token, ada.uid), 200);
  // Both are read before the friend signs in; afterwards the client holds her tokens.
  const std::string rider = lent.Player().id, asGuest = lent.refreshToken;
  ASSERT_EQ(Link(lent, ada.id_token, ada.uid, rider), 200);

  // Putting the old refresh token back stands for the killed game, which never stored the answer
  // to its Link.
  lent.refreshToken = asGuest;
  lent.Refresh();
  ASSERT_EQ(lent.Player().playerName, "Bo");
  // The server last saw Ada on this tablet, but the request names Bo's rider. Bo's account must
  // get the rider who is named.
  ASSERT_EQ(Link(lent, bo.id_token, bo.uid, rider), 200);
  EXPECT_EQ(lent.Player().playerName, "Bo") << "and not as his friend, for good";
  EXPECT_EQ(adas.Player().playerName, "Ada");
}

TEST_F(Logins, ANewPasswordShutsOutWhoeverHasTheLostPhone) {
  PlayerClient lost = Rider("Ada"), tablet = Rider("Bo");
  Tokens old = Create("ada@dust.example"), thiefs = Create("thief@dust.example");
  // From before the login, yet it opens the same rider, so the new password has to end this one as
  // well.
  const std::string asGuest = lost.refreshToken;
  ASSERT_EQ(Link(lost, old.id_token, old.uid), 200);
  // The phone rides as Ada at this moment, so the thief's account becomes a second way to her.
  ASSERT_EQ(Link(lost, thiefs.id_token, thiefs.uid), 200) << "so he can ride with her from anywhere";
  ASSERT_EQ(lost.Player().playerName, "Ada");

  auto change = [&](const char* password, const char* newPassword) {
    return Submit("password",
                  {{"email", "ada@dust.example"}, {"password", password}, {"newPassword", newPassword}});
  };
  EXPECT_THAT(change("wrong", "quite another").text, HasSubstr("E-mail or password is wrong"));
  EXPECT_THAT(change("long enough", "short").text, HasSubstr("8 characters"));
  // The two refused changes must not have ended anything.
  EXPECT_EQ(lost.Get("/api/game/data").status, 200);
  // Keeps the new login a second apart from those that the change is to end.
  ++now;
  Tokens fresh = change("long enough", "quite another").tokens.value();
  ASSERT_EQ(Link(tablet, fresh.id_token, fresh.uid), 200);
  EXPECT_EQ(tablet.Player().playerName, "Ada");

  EXPECT_EQ(lost.Get("/api/game/data").status, 401);
  // Neither the refresh token from the login nor the older one from the guest may be renewed.
  for (const std::string& token : {lost.refreshToken, asGuest}) {
    lost.token = token;
    EXPECT_EQ(lost.Post("/access/refresh?clientVersion=8.0.0").status, 401);
  }
  EXPECT_EQ(Ask("refresh", "refresh_token", old.refresh_token).status, 401);
  EXPECT_FALSE(IsValid(old.access_token));
  EXPECT_NE(SignOut(lost), "Ada");
  // The thief's own account still works, but the change has cut it off from Ada.
  ASSERT_EQ(Link(lost, thiefs.id_token, thiefs.uid), 200);
  EXPECT_NE(lost.Player().playerName, "Ada");
  // Only a second has passed, so the token isn't refused for its age but because the password has
  // changed since.
  EXPECT_EQ(Link(lost, old.id_token, old.uid), 403) << "what the phone could prove yesterday";
  EXPECT_FALSE(SignIn("ada@dust.example", "long enough").tokens);

  Tokens found = SignIn("ada@dust.example", "quite another").tokens.value();
  // The phone itself isn't banned: whoever knows the new password may ride on it again, and that
  // doesn't end the tablet's session.
  ASSERT_EQ(Link(lost, found.id_token, found.uid), 200);
  EXPECT_EQ(lost.Player().playerName, "Ada");
  EXPECT_TRUE(IsValid(fresh.access_token));
}

TEST_F(Logins, ANewPasswordEndsTheLinesOfTheLostPhone) {
  using engine::PacketLink;
  PlayerClient lost = Rider("Ada"), friends = Rider("Bo");
  const Tokens ada = Create("ada@dust.example");
  ASSERT_EQ(Link(lost, ada.id_token, ada.uid), 200);
  auto ticketFor = [](const char* service, PlayerClient& client) {
    return PlayerClient::Read<game::LineTicket>(client.Get("/api/lines/ticket?for=" + std::string(service)));
  };
  // Polls for five seconds at least before it gives up. Receive comes before the state, so a
  // greeting that arrived just before the line closed still counts. Each call uses up what it
  // receives, so a later call reports what came since.
  auto hear = [](PacketLink& link) -> std::string {
    for (int i = 0; i < 5000; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
      if (!link.Receive().empty()) return "welcome";
      if (link.state() == PacketLink::State::Closed) return "closed";
    }
    return "nothing";
  };
  // A deque builds each link in its place and doesn't move it when more are added.
  std::deque<PacketLink> lines;
  for (const auto& [ticket, port] :
       {ticketFor("chat", lost), ticketFor("rooms", lost), ticketFor("chat", friends)})
    EXPECT_EQ(hear(lines.emplace_back("127.0.0.1", port, ticket)), "welcome");
  // Fetched before the change but used only after it: a ticket in hand must not open a line any
  // more.
  const game::LineTicket unused = ticketFor("chat", lost);

  Submit("password",
         {{"email", "ada@dust.example"}, {"password", "long enough"}, {"newPassword", "quite another"}});
  EXPECT_EQ(hear(lines[0]), "closed");
  EXPECT_EQ(hear(lines[1]), "closed");
  PacketLink late("127.0.0.1", unused.port, unused.ticket);
  EXPECT_EQ(hear(late), "closed");
  // Shows that the change closes only the lines of its own account.
  EXPECT_EQ(lines[2].state(), PacketLink::State::Open);
}

TEST_F(Logins, FormsThatComeTogetherAreAllAnswered) {
  PlayerClient player = NewPlayer();
  std::deque<RawConnection> strangers;
  for (int form = 0; form < 16; ++form) {
    // Dividing by two gives each address to two forms: 0 and 1 are eve0, 14 and 15 are eve7. The
    // key is fixed, as nobody decrypts these answers.
    const std::string email = "eve" + std::to_string(form / 2) + "@dust.example",
                      body = BodyOf({{"email", email}, {"name", "Eve"}, {"password", "long enough"}},
                                    std::string(16, 'k'));
    // Send doesn't read the answer, so all sixteen forms are under way before the first Status is
    // asked for.
    strangers.emplace_back(server->port())
        .Send("POST /accounts/create HTTP/1.1\r\nHost: a\r\nContent-Length: " + std::to_string(body.size()) +
              "\r\n\r\n" + body);
  }
  // An ordinary request must get through while the passwords are being hashed.
  EXPECT_EQ(player.Post("/api/game/player", R"({"name":"Ada"})").status, 200);
  std::map<int, int> answers;
  for (const RawConnection& stranger : strangers) ++answers[stranger.Status()];
  // Of each pair one form is redirected with its tokens (303) and the other gets the page with the
  // notice (200), whichever comes first.
  EXPECT_THAT(answers, testing::ElementsAre(testing::Pair(200, 8), testing::Pair(303, 8)))
      << "an address gets one account";
  EXPECT_EQ(player.Player().playerName, "Ada");
}

// He came by a social login, moved to an account of his own, and signed in on a friend's tablet.
TEST_F(Logins, ADeletionFindsOldLoginsAndLettersButNoGuest) {
  PlayerClient phone = Rider("Ada Dust"), tablet = Rider("Bo");
  Tokens social =
      Submit("social", {{"provider", "facebook"}, {"access_token", SocialToken(std::string(32, 's'))}})
          .tokens.value();
  ASSERT_EQ(Link(phone, social.id_token, social.uid), 200);
  ASSERT_EQ(SendUpgradeLetter(social.access_token), 200);
  Tokens own = Create("ada@dust.example");
  ASSERT_EQ(Move(phone, social, own), 200);
  // Collected before the deletion, since the phone can't ask for its publicId afterwards.
  std::vector<std::string> traces = {"Ada Dust", "ada@dust.example", "ada@social.example",
                                     own.uid,    social.uid,         phone.Player().publicId};
  ASSERT_EQ(Link(tablet, own.id_token, own.uid), 200);
  // Each trace has to be on the disk now, or not finding it later would prove nothing.
  for (const std::string& trace : traces) EXPECT_NE(FilesWith(trace), "") << trace;

  ASSERT_EQ(tablet.Post("/api/gdpr/deleteData", R"({"email":"","force":true})").status, 200);
  // The phone is told that its player is gone (410), which is not the 401 of an ended login.
  EXPECT_EQ(phone.Get("/api/game/data").status, 410);
  EXPECT_EQ(SignOut(tablet), "Bo");
  // Once the server is gone it writes nothing more, so the files are final when they are searched.
  server.reset();
  for (const std::string& trace : traces) EXPECT_EQ(FilesWith(trace), "") << trace;
}

TEST_F(Logins, ASessionIsRenewedUntilItIsEnded) {
  Tokens first = Create("ada@dust.example");
  EXPECT_TRUE(IsValid(first.access_token));
  // Two days end the access token, but the refresh token outlives it.
  now += 2 * 86400;
  EXPECT_FALSE(IsValid(first.access_token));
  auto second = PlayerClient::Read<Tokens>(Ask("refresh", "refresh_token", first.refresh_token));
  EXPECT_EQ(second.uid, first.uid);
  EXPECT_NE(second.refresh_token, first.refresh_token);
  EXPECT_EQ(Ask("refresh", "refresh_token", first.refresh_token).status, 200)
      << "the answer may have got lost";
  // The replaced refresh token works again at once but no longer after 100 seconds. Its late use
  // is refused without ending the session that replaced it.
  now += 100;
  EXPECT_EQ(Ask("refresh", "refresh_token", first.refresh_token).status, 401);
  EXPECT_TRUE(IsValid(second.access_token));
  // Given the access token alone, this must end the refresh token that belongs to it too.
  Ask("invalidate", "access_token", second.access_token);
  EXPECT_FALSE(IsValid(second.access_token));
  EXPECT_EQ(Ask("refresh", "refresh_token", second.refresh_token).status, 401);
}

TEST_F(Logins, ASocialUserGetsAPasswordByALetter) {
  auto login = [&](const std::string& provider, const std::string& secret) {
    return Submit("social", {{"provider", provider}, {"access_token", SocialToken(secret)}}).tokens;
  };
  const std::string secret(32, 's');
  Tokens social = login("facebook", secret).value();
  EXPECT_EQ(login("facebook", secret)->uid, social.uid);
  // The address is the same, but another secret is another user.
  EXPECT_NE(login("facebook", std::string(32, 't'))->uid, social.uid);
  EXPECT_FALSE(login("facebook", "short"));
  EXPECT_FALSE(login("apple-id", secret));
  EXPECT_EQ(Identity(social).socialProviderIds.size(), 1u);
  EXPECT_FALSE(Identity(social).user_accounts.hasNative);

  EXPECT_EQ(SendUpgradeLetter("nobody"), 401);
  EXPECT_EQ(SendUpgradeLetter(social.access_token), 200);
  // Only one request for a letter has succeeded, so the folder holds the one that is wanted.
  std::string letter;
  for (const auto& entry : std::filesystem::directory_iterator(options.data / "mail"))
    letter = engine::ReadFile(entry.path()).value_or("");
  // Five is the length of "link="; the link runs from there to the end of its line.
  std::string link = letter.substr(letter.find("link=") + 5);
  link.resize(link.find('\n'));
  // A refused password must not use up the link. The next try saves, and only then is the link
  // spent.
  EXPECT_THAT(Submit("upgrade", {{"link", link}, {"password", "short"}}).text, HasSubstr("8 characters"));
  EXPECT_THAT(Submit("upgrade", {{"link", link}, {"password", "long enough"}}).text, HasSubstr("Saved!"));
  EXPECT_THAT(Submit("upgrade", {{"link", link}, {"password", "quite another"}}).text, HasSubstr("too old"));
  // The password opens the account that the social login had made, under the address the provider
  // gave.
  EXPECT_EQ(SignIn("ada@social.example", "long enough").tokens.value().uid, social.uid);
  EXPECT_FALSE(login("facebook", secret)) << "a lost phone has it too";
}

TEST_F(Logins, NoPasswordAndNoTokenIsStored) {
  Tokens tokens = Create("ada@dust.example");
  // Closes the database first, so that the file holds all there is to find. It is then searched as
  // plain bytes, whatever table a secret might be in.
  server.reset();
  std::string file = engine::ReadFile(options.data / "players.sqlite").value();
  for (const std::string& secret : {std::string("long enough"), tokens.access_token, tokens.refresh_token})
    EXPECT_EQ(file.find(secret), file.npos);
  EXPECT_EQ(std::filesystem::status(options.data / "players.sqlite").permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(Logins, APromotionCodeCountsOnceForAnAccount) {
  Tokens ada = Create("ada@dust.example");
  PlayerClient game(server->port());
  EXPECT_EQ(game.Get("/accounts/api/campaign/first-dust").body,
            R"({"active":{"key":"first-dust-1","state":"RUNNING"}})");
  auto redeem = [&](const std::string& code) {
    return game
        .Post("/accounts/api/code/redemption",
              "{\"canCode\":\"" + code + "\",\"promotionKey\":\"first-dust-1\"}")
        .status;
  };
  EXPECT_EQ(redeem("DUSTY"), 401);
  game.token = ada.id_token;
  EXPECT_EQ(redeem("WRONG"), 404);
  EXPECT_EQ(redeem("DUSTY"), 200);
  EXPECT_EQ(redeem("DUSTY"), 200) << "it has brought nothing yet";
  // A second code is still accepted. After two different ones the next gets 400, and the allowance
  // says the same.
  EXPECT_EQ(redeem("HOLESHOT"), 200);
  EXPECT_EQ(redeem("BERMLINE"), 400);
  const std::string allowance = "/accounts/api/code/redemption/first-dust-1";
  EXPECT_THAT(game.Get(allowance).body, HasSubstr("\"canRedeemCode\":false"));

  now += 7 * 86'400;  // the next event has a right to codes of its own
  // A week later the old id token has run out, so a new sign-in is needed before the server can
  // count for the account.
  game.token = SignIn("ada@dust.example", "long enough").tokens->id_token;
  EXPECT_THAT(game.Get(allowance).body, HasSubstr("\"canRedeemCode\":true"));
  EXPECT_EQ(redeem("DUSTY"), 200);
}

// What /api/event/verifycode answers, as far as the test below reads it.
struct Verified {
  FIELDS(Verified, accepted)
  bool accepted = false;
};

// What a redemption answers: its idToken is the codeToken that /api/event/verifycode takes.
struct Redeemed {
  FIELDS(Redeemed, idToken)
  std::string idToken;
};

TEST_F(Logins, ACodeBringsItsOwnerPointsOnce) {
  PlayerClient rider = NewPlayer(), thief = NewPlayer();
  const Tokens ada = Create("ada@dust.example");
  ASSERT_EQ(Link(rider, ada.id_token, ada.uid), 200);
  game::EventData event;
  // Goes on week by week until the current event has a campaign, without relying on where the
  // plans start.
  while (!event.HasCampaign()) {  // plans take turns
    now += 7 * 86'400;
    event = PlayerClient::Read<std::vector<game::EventData>>(rider.Get("/api/events/")).at(0);
  }
  // Redeeming needs the account's id token where riding needs the session's, so the two are
  // swapped for one request and swapped back. Returns an empty string when the code is refused.
  auto redeem = [&](const std::string& code) {
    const std::string session =
        std::exchange(rider.token, SignIn("ada@dust.example", "long enough").tokens->id_token);
    auto answer = rider.Post("/accounts/api/code/redemption",
                             "{\"canCode\":\"" + code + "\",\"promotionKey\":\"kelvora-open-1\"}");
    rider.token = session;
    return answer.status == 200 ? PlayerClient::Read<Redeemed>(answer).idToken : "";
  };
  auto verify = [&](PlayerClient& player, const std::string& token) {
    return PlayerClient::Read<Verified>(
               player.Post("/api/event/verifycode",
                           "{\"codeToken\":\"" + token + "\",\"eventId\":\"" + event.id + "\"}"))
        .accepted;
  };
  auto points = [&] { return rider.Player().GetPlayerEventData(event.id).rewardPoints; };

  std::string code = redeem("KELVORA");
  EXPECT_FALSE(verify(rider, code)) << "he hasn't joined";
  // The thief joins too, so that his refusal can only come from the token being somebody else's.
  for (PlayerClient* player : {&rider, &thief}) player->Post("/api/event/register?eventId=" + event.id);
  EXPECT_FALSE(verify(thief, code));
  code = redeem("KELVORA");  // the answer with the first token got lost
  // The second token pays because the first never did. From then on neither the token nor the code
  // brings anything, and the points stay at one reward.
  EXPECT_TRUE(verify(rider, code));
  EXPECT_EQ(points(), event.parameters->redeemRewardPoints);
  EXPECT_FALSE(verify(rider, code));
  EXPECT_EQ(redeem("KELVORA"), "");
  EXPECT_FALSE(verify(rider, "a.b.c"));
  EXPECT_EQ(points(), event.parameters->redeemRewardPoints);
}

TEST_F(Logins, AnEventsConsentFormNamesItsRules) {
  PlayerClient game = NewPlayer();
  // The custom policy in the query adds an entry of its own behind the general terms, with the
  // path after the colon as its url.
  auto rules = PlayerClient::Read<std::vector<game::ZarPolicyResponse>>(
      game.Get("/accounts/zar/api/consent/form/cup/policies?customPolicy=participation:/"
               "rules&country=DE&language=de"));
  ASSERT_EQ(rules.size(), 2u);
  EXPECT_EQ(rules[0].policies.at(0).title, "Nutzungsbedingungen");
  EXPECT_EQ(rules[1].policies.at(0).url, "/rules");
  EXPECT_THAT(rules[1].text, HasSubstr("/rules\">"));
}

}  // namespace
