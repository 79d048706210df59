#include "server/access/access.h"

#include <algorithm>

#include "engine/core/build_settings.h"
#include "engine/net/crypto.h"
#include "game/data/player/registration.h"
#include "game/data/text.h"
#include "server/access/identity_key.h"
#include "server/access/identity_token.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"

namespace server {

using Kind = Sessions::Kind;

Access::Access(Database& database, std::string brandKey)
    : database_(database), sessions_(database), brandKey_(std::move(brandKey)) {}

Answer Access::Open(const Request& request, const std::string& bearer) {
  if (request.method != "POST") throw Refusal(405, "only POST");
  game::Registration::TokenResponse answer;
  if (request.path == "/register") {
    answer.token = Register(request);
  } else if (request.path == "/access/create") {
    answer.token = CreateAccess(request, bearer);
  } else if (request.path == "/access/refresh") {
    answer.token = Refresh(request, bearer);
  } else if (request.path == "/access/connect" || request.path == "/access/migrate") {
    answer.token = LinkBrandAccount(request, bearer);
  } else {
    throw Refusal(404, "unknown address");
  }
  return Json(answer);
}

int64_t Access::PlayerOf(Kind kind, const std::string& token) const {
  std::optional<int64_t> player = sessions_.Player(kind, token);
  if (!player) throw Refusal(401, "unknown token");
  if (*player == Sessions::kDeleted) throw Refusal(kind == Kind::Access ? 410 : 401, "the player is deleted");
  return *player;
}

// A device that asks again because the answer got lost gets the same player, until it has taken him over.
// From then on its id opens nothing.
std::string Access::Register(const Request& request) {
  std::string deviceId = request.Body<game::Registration::RegisterParameterData>().deviceId;
  if (deviceId.empty()) throw Refusal(400, "deviceId is missing");
  std::string device = engine::Sha256Hex(deviceId);
  auto known = database_.Query("SELECT player FROM registrations WHERE device = ?", device);
  int64_t player = known.Next() ? known.Int(0) : Accounts(database_).Add(request.now);
  database_.Run("INSERT OR IGNORE INTO registrations (device, player) VALUES (?, ?)", device, player);
  return sessions_.Create(Kind::Permanent, player, request.now);
}

// A device's first login, or the next one after somebody has signed out there.
std::string Access::CreateAccess(const Request& request, const std::string& permanentToken) {
  if (sessions_.IsLinked(PlayerOf(Kind::Permanent, permanentToken)))
    sessions_.SignOut(permanentToken, request.now);
  int64_t player = PlayerOf(Kind::Permanent, permanentToken);
  if (!Accounts(database_).Find(player)) throw Refusal(401, "the account is damaged");
  database_.Run("DELETE FROM registrations WHERE player = ?", player);
  return sessions_.Create(Kind::Refresh, player, request.now);
}

std::string Access::Refresh(const Request& request, const std::string& refreshToken) {
  if (game::CompareVersions(request.Need("clientVersion"), engine::BuildSettings::Get("oldestVersion")) < 0)
    throw Refusal(442, "the game is too old for these tables");
  int64_t player = PlayerOf(Kind::Refresh, refreshToken);
  // The game then lets him choose between waiting for a backup and beginning anew.
  if (!Accounts(database_).Find(player)) throw Refusal(401, "the account is damaged");
  return sessions_.Create(Kind::Access, player, request.now);
}

// Ties the device's player to the account that the identity token proves. An account that has a player
// already brings that one along, so progress follows the login from device to device. Whom he finds there as
// a guest waits until he has signed out.
std::string Access::LinkBrandAccount(const Request& request, const std::string& permanentToken) {
  // A first link names no old account, and its new one in another field.
  auto move = request.Body<game::Migration::MigrateAccountRequestData>();
  auto link = request.Body<game::Registration::AccessConnectData>();
  // The game has never heard that somebody signed in here when it still rides as the guest.
  if (sessions_.HasWaiting(permanentToken, link.gameId)) sessions_.SignOut(permanentToken, request.now);
  int64_t player = PlayerOf(Kind::Permanent, permanentToken);
  std::string key = brandKey_.empty() ? IdentityKey(database_).PublicKey() : brandKey_;
  std::string account = AccountOf(move.networkAuthToken, key, request.now);
  const int64_t endedAt = database_.Number("SELECT proofsEndedAt FROM logins WHERE login = ?", account);
  if (AccountOf(move.networkAuthToken, key, std::max(endedAt, request.now)).empty())
    throw Refusal(403, "the login isn't proven");
  const std::string& named = link.networkAccountId.empty() ? move.newNetworkAccountId : link.networkAccountId;
  if (!named.empty() && named != account) throw Refusal(403, "the login is another account's");

  const std::string& old = move.originalNetworkAccountId;
  auto playerOf = [this](const std::string& id) {
    return database_.Number("SELECT player FROM brandAccounts WHERE id = ?", id);
  };
  if (int64_t holder = playerOf(old); holder && holder != player)
    throw Refusal(403, "the old account is somebody else's");
  database_.Run("INSERT OR IGNORE INTO brandAccounts (id, player) VALUES (?, ?)", account, player);
  int64_t owner = playerOf(account);
  if (owner == player && !Accounts(database_).Find(player)) throw Refusal(401, "the account is damaged");
  // A move takes the old link along. It stays when the new account has a player already, or nobody could
  // reach the old one any more.
  if (old != account && owner == player && playerOf(old) == player) {
    database_.Run("DELETE FROM brandAccounts WHERE id = ?", old);
    database_.Run("INSERT OR REPLACE INTO formerLogins (id, player) VALUES (?, ?)", old, player);
  }
  sessions_.SignIn(permanentToken, owner, !sessions_.IsLinked(player));
  return sessions_.Create(Kind::Linked, owner, request.now);
}

}  // namespace server
