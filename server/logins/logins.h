#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/data/player/registration.h"

namespace server {

class Database;
struct Request;

// An account at the login service. It has a password, a social login, or both.
struct Login {
  std::string id, email, name;
  bool hasPassword = false;
  std::string socialId;  // "Facebook:..."
};

// The accounts of the login service that stands beside the game server.
class Logins {
 public:
  static constexpr int kLongestName = 30;  // letters

  explicit Logins(const Request& request);

  std::optional<Login> Find(const std::string& id) const;
  std::optional<Login> WithPassword(const std::string& email, const std::string& password) const;
  // After many wrong passwords in a row nobody can try another one for a while.
  bool MustWait(const std::string& email) const;
  // The first login of a social user makes his account. None when the token proves nothing.
  std::optional<Login> OfSocialUser(const std::string& provider, const std::string& token) const;

  bool IsTaken(const std::string& email) const;
  Login Add(const std::string& email, const std::string& name, const std::string& password) const;
  // Whoever is signed in to the account, and rides with it, has to sign in anew.
  void SetPassword(const Login& login, const std::string& password) const;

 private:
  std::optional<Login> FindBy(const char* sql, const std::string& value) const;
  const Request& request_;
  Database& database_;
  int64_t now_;
};

// Who is signed in. An access token lasts for a day; a refresh token buys the next pair once, within half a
// year. Only their hashes are kept.
class LoginSessions {
 public:
  explicit LoginSessions(const Request& request);

  using Tokens = game::LoginTokens;
  Tokens Open(const Login& login, const std::string& application) const;
  std::optional<Tokens> Refresh(const std::string& refreshToken) const;  // none when it is refused
  std::string LoginOf(const std::string& accessToken) const;             // "" when it has run out
  void End(const std::string& accessToken) const;

 private:
  std::string IdentityOf(const Login& login, const std::string& application) const;
  const Request& request_;
  Database& database_;
  int64_t now_;
};

}  // namespace server
