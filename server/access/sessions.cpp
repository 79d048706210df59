#include "server/access/sessions.h"

#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "server/storage/database.h"

namespace server {

std::string Sessions::Name(std::string_view token) { return engine::Sha256Hex(token); }

std::string Sessions::Create(Kind kind, int64_t player, int64_t now) {
  std::string token = engine::ToBase64Url(engine::RandomBytes(32));
  database_.Run("INSERT INTO tokens (hash, kind, player, createdAt) VALUES (?, ?, ?, ?)", Name(token),
                static_cast<int>(kind), player, now);
  if (kind != Kind::Access) return token;

  // A player runs a few sessions at most; the others ended long ago, and nobody repeats their requests.
  constexpr int kSessions = 5;
  database_.Run(
      "DELETE FROM tokens WHERE kind = ? AND player = ? AND hash NOT IN "
      "(SELECT hash FROM tokens WHERE kind = ? AND player = ? ORDER BY createdAt DESC, hash = ? DESC LIMIT "
      "?)",
      static_cast<int>(kind), player, static_cast<int>(kind), player, Name(token), kSessions);
  database_.Run("DELETE FROM answers WHERE token NOT IN (SELECT hash FROM tokens)");
  return token;
}

std::optional<int64_t> Sessions::Player(Kind kind, std::string_view token) const {
  Kind alternative = kind == Kind::Permanent ? kind : Kind::Linked;
  auto rows = database_.Query("SELECT player FROM tokens WHERE hash = ? AND kind IN (?, ?)", Name(token),
                              static_cast<int>(kind), static_cast<int>(alternative));
  if (token.empty() || !rows.Next()) return {};
  return rows.Int(0);
}

void Sessions::HandOver(std::string_view token, int64_t player) {
  database_.Run("UPDATE tokens SET player = ? WHERE hash = ?", player, Name(token));
}

}  // namespace server
