#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace server {

class Database;

// Three tokens open the server: a permanent one a device, a refresh token a login, an access token a start of
// the game. Only their hashes are kept. A device's token leads to whoever is signed in there, and remembers
// the guest who waits behind him.
class Sessions {
 public:
  // A linked token comes from a login to the brand account. It opens what refresh and access tokens do.
  enum class Kind { Permanent = 1, Refresh = 2, Access = 3, Linked = 4 };

  // Stands in place of a player who has had himself deleted, so that his running games learn of it.
  static constexpr int64_t kDeleted = 0;

  explicit Sessions(Database& database) : database_(database) {}

  std::string Create(Kind kind, int64_t player, int64_t now);
  std::optional<int64_t> Player(Kind kind, std::string_view token) const;
  void Forget(int64_t player, int64_t now);
  void ShutOut(int64_t player, int64_t now);  // from all his devices, until he signs in there again

  // On the device with this permanent token.
  void SignIn(std::string_view token, int64_t player, bool findsGuest);
  void SignOut(std::string_view token, int64_t now) { LetGuestIn(Name(token), now); }
  bool IsLinked(int64_t player) const;  // to an account, so he comes back by signing in
  bool HasWaiting(std::string_view token, const std::string& guest) const;

  // A name for the session of an access token that may stand in the database.
  static std::string Name(std::string_view token);

 private:
  void LetGuestIn(const std::string& device, int64_t now);  // a new one when nobody waits
  void LeaveDevices(int64_t player, int64_t now);
  Database& database_;
};

}  // namespace server
