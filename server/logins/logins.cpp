/*
 * Keeps the accounts of the login service and their sessions in the database. Logins finds an
 * account by id, by e-mail and password or by social token, counts wrong passwords, and adds
 * accounts or changes their passwords. LoginSessions turns a found login into a pair of tokens
 * plus a signed identity, and later renews, resolves or ends the pair. Both take the time once
 * from the request, so the limits within one object agree, and both hold references to the
 * request, which has to outlive them.
 */
#include "server/logins/logins.h"

#include "engine/core/build_settings.h"
#include "engine/core/json.h"
#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "game/data/player/identity_token.h"
#include "game/data/player/names.h"
#include "server/access/identity_key.h"
#include "server/access/sessions.h"
#include "server/calendar/calendar.h"
#include "server/lines/lines.h"
#include "server/logins/password.h"
#include "server/requests/errands.h"
#include "server/requests/request.h"
#include "server/storage/database.h"

namespace server {

namespace {

constexpr int kMostWrong = 10;
constexpr int64_t kWait = 900;  // seconds
// The access time is also the lifetime of an identity token, and SetPassword relies on the two
// being equal.
constexpr int64_t kAccessLasts = kDay, kRefreshLasts = 180 * kDay;

// The stand-in for a social network knows its users by a secret on their devices; its hash is the user's id.
struct SocialUser {
  FIELDS(SocialUser, secret, name, email)
  std::string secret, name, email;
};

}  // namespace

Logins::Logins(const Request& request) : request_(request), database_(*request.database), now_(request.now) {}

// Columns are read by position, so a query has to select login, email, name, password and socialId
// in this order. The stored password is reduced to a flag and doesn't leave with the login.
std::optional<Login> Logins::FindBy(const char* sql, const std::string& value) const {
  auto rows = database_.Query(sql, value);
  if (!rows.Next()) return {};
  return Login{rows.Text(0), rows.Text(1), rows.Text(2), !rows.Text(3).empty(), rows.Text(4)};
}

std::optional<Login> Logins::Find(const std::string& id) const {
  return FindBy("SELECT login, email, name, password, socialId FROM logins WHERE login = ?", id);
}

// An account without a password doesn't occupy its e-mail, so a social login can't keep others
// from registering with it.
bool Logins::IsTaken(const std::string& email) const {
  return database_.Number("SELECT count(*) FROM logins WHERE email = ? AND password != ''", email) > 0;
}

std::optional<Login> Logins::WithPassword(const std::string& email, const std::string& password) const {
  std::string hash;
  std::string id;
  // The row is copied out and the query ends with this block, before the slow check and the writes
  // that follow.
  if (auto rows =
          database_.Query("SELECT login, password FROM logins WHERE email = ? AND password != ''", email);
      rows.Next()) {
    id = rows.Text(0);
    hash = rows.Text(1);
  }
  if (id.empty()) return {};
  // A wrong try adds to the count if the last one is less than kWait old, else the count starts
  // again at 1. With the last one at 1000, a try at 1500 adds to it and one at 1900 starts anew.
  if (!Password::Matches(*request_.errands, password, hash)) {
    database_.Run(
        "INSERT INTO wrongPasswords (login, count, lastAt) VALUES (?1, 1, ?2) ON CONFLICT (login) "
        "DO UPDATE SET count = iif(lastAt > ?3, count + 1, 1), lastAt = ?2",
        id, now_, now_ - kWait);
    return {};
  }
  // The right password wipes the count, so only wrong ones in a row add up.
  database_.Run("DELETE FROM wrongPasswords WHERE login = ?", id);
  return Find(id);
}

// With the tenth wrong try at 1000, the login is closed up to 1899 and open again at 1900. An
// e-mail without an account has no count and never waits.
bool Logins::MustWait(const std::string& email) const {
  return database_.Number(
             "SELECT count(*) FROM wrongPasswords JOIN logins USING (login) WHERE email = ? AND "
             "logins.password != '' AND count >= ? AND lastAt > ?",
             email, kMostWrong, now_ - kWait) > 0;
}

std::optional<Login> Logins::OfSocialUser(const std::string& provider, const std::string& token) const {
  constexpr size_t kShortestSecret = 32;
  SocialUser user;
  std::optional<std::string> text = engine::FromBase64Url(token);
  // The token is JSON in base64url. A short secret or an invalid name is refused before anything
  // is stored.
  if (!text || !engine::FromJson(*text, user) || user.secret.size() < kShortestSecret ||
      !game::IsValidName(user.name, kLongestName))
    return {};
  // The provider and the first 16 hex digits of the hash, as in "Facebook:" and the digits.
  // IdentityOf splits it at the colon again.
  const std::string socialId = provider + ":" + engine::Sha256Hex(user.secret).substr(0, 16);
  constexpr const char* kBySocialId =
      "SELECT login, email, name, password, socialId FROM logins WHERE socialId = ?";
  // A known user gets his account as it stands; the name and e-mail of the token count only when
  // the account is made.
  if (std::optional<Login> known = FindBy(kBySocialId, socialId)) return known;
  database_.Run(
      "INSERT INTO logins (login, email, name, password, socialId, createdAt) VALUES (?, ?, ?, '', ?, ?)",
      engine::NewGuid(), user.email, user.name, socialId, now_);
  return FindBy(kBySocialId, socialId);
}

// Checks nothing itself: the caller has to make sure that the e-mail is free and that the name and
// password are valid.
Login Logins::Add(const std::string& email, const std::string& name, const std::string& password) const {
  std::string id = engine::NewGuid();
  request_.errands->forNewAccount = true;
  database_.Run("INSERT INTO logins (login, email, name, password, createdAt) VALUES (?, ?, ?, ?, ?)", id,
                email, name, Password::Hash(*request_.errands, password), now_);
  return *Find(id);
}

// The limit is one second short of a full lifetime. With now_ at 1000, a token made at 999 ends
// exactly at the limit and is covered, while one made at 1000 ends a second later and stays good.
void Logins::SetPassword(const Login& login, const std::string& password) const {
  // Identity tokens can't be called back: those that end by then were made before this one.
  database_.Run("UPDATE logins SET password = ?, proofsEndedAt = ? WHERE login = ?",
                Password::Hash(*request_.errands, password), now_ + kAccessLasts - 1, login.id);
  database_.Run("DELETE FROM loginSessions WHERE login = ?", login.id);
  int64_t rider = database_.Number("SELECT player FROM brandAccounts WHERE id = ?", login.id);
  // No player is linked to this login, so there is no one to shut out of the game.
  if (!rider) return;
  // Whoever has the lost phone may have linked the rider to an account of his own.
  database_.Run(
      "INSERT OR REPLACE INTO formerLogins SELECT id, player FROM brandAccounts WHERE player = ? AND id != ?",
      rider, login.id);
  // Has to follow the copy into formerLogins, which reads the same rows. Afterwards this login is
  // the only one linked to the rider.
  database_.Run("DELETE FROM brandAccounts WHERE player = ? AND id != ?", rider, login.id);
  Sessions(database_).ShutOut(rider, now_);
  request_.lines->ShutOut(request_, rider);
}

LoginSessions::LoginSessions(const Request& request)
    : request_(request), database_(*request.database), now_(request.now) {}

LoginSessions::Tokens LoginSessions::Open(const Login& login, const std::string& application) const {
  Tokens tokens{login.id, engine::ToBase64Url(engine::RandomBytes(32)),
                engine::ToBase64Url(engine::RandomBytes(32)), IdentityOf(login, application)};
  // Sessions that have run out, whoever they belong to, are cleared whenever a new one is opened.
  database_.Run("DELETE FROM loginSessions WHERE refreshUntil < ?", now_);
  database_.Run(
      "INSERT INTO loginSessions (refresh, access, login, accessUntil, refreshUntil) VALUES (?, ?, ?, ?, ?)",
      engine::Sha256Hex(tokens.refresh_token), engine::Sha256Hex(tokens.access_token), login.id,
      now_ + kAccessLasts, now_ + kRefreshLasts);
  return tokens;
}

std::optional<LoginSessions::Tokens> LoginSessions::Refresh(const std::string& refreshToken) const {
  constexpr int64_t kAnswerMayGetLost = 60;  // seconds in which the game may ask again
  const std::string hash = engine::Sha256Hex(refreshToken);
  std::string id;
  if (auto rows = database_.Query("SELECT login FROM loginSessions WHERE refresh = ? AND refreshUntil > ?",
                                  hash, now_);
      rows.Next())
    id = rows.Text(0);
  std::optional<Login> login = Logins(request_).Find(id);
  if (!login) return {};
  // The old token isn't deleted but cut to a last minute. Used at 1000 it ends at 1060, and a
  // repeat at 1030 leaves it there, because min keeps the earlier end. Within that minute each
  // repeat opens another pair.
  database_.Run("UPDATE loginSessions SET refreshUntil = min(refreshUntil, ?) WHERE refresh = ?",
                now_ + kAnswerMayGetLost, hash);
  return Open(*login, engine::BuildSettings::Get("accountApplication"));
}

std::string LoginSessions::LoginOf(const std::string& accessToken) const {
  auto rows = database_.Query("SELECT login FROM loginSessions WHERE access = ? AND accessUntil > ?",
                              engine::Sha256Hex(accessToken), now_);
  return rows.Next() ? rows.Text(0) : "";
}

void LoginSessions::End(const std::string& accessToken) const {
  // Both tokens of a pair share a row, so the refresh token ends along with the access token.
  database_.Run("DELETE FROM loginSessions WHERE access = ?", engine::Sha256Hex(accessToken));
}

std::string LoginSessions::IdentityOf(const Login& login, const std::string& application) const {
  game::IDToken token{.exp = std::to_string(now_ + kAccessLasts),
                      .application_id = application,
                      .version = "1",
                      .displayname = login.name,
                      .verification_status = "UNVERIFIED",
                      .initial_policies_accepted = true,
                      .user_id = login.id,
                      .silo_user_id = login.id};
  if (!login.email.empty()) token.profile_fields.push_back({"1", "email", login.email, "", true});
  token.user_accounts.hasNative = login.hasPassword;
  // Only accounts with a social login have a colon here; for the others no provider is listed.
  if (size_t colon = login.socialId.find(':'); colon != std::string::npos) {
    std::string provider = login.socialId.substr(0, colon);
    token.user_accounts.providers.push_back(provider);
    token.socialProviderIds[provider] = login.socialId.substr(colon + 1);
  }
  return IdentityKey(database_).Sign(engine::ToJson(token), *request_.errands);
}

}  // namespace server
