/*
 * Stores tokens as rows under their hash, the same name that `answers` and `waitingGuests` use for
 * them. Signing in points a device's row at another player, and LetGuestIn points it back at the
 * waiting guest or a new one. ShutOut and Forget both begin with LeaveDevices, which frees the
 * player's devices before his other rows are deleted or renamed.
 */
#include "server/access/sessions.h"

#include <vector>

#include "engine/net/crypto.h"
#include "engine/net/encoding.h"
#include "server/calendar/calendar.h"
#include "server/storage/accounts.h"
#include "server/storage/database.h"

namespace server {

std::string Sessions::Name(std::string_view token) { return engine::Sha256Hex(token); }

std::string Sessions::Create(Kind kind, int64_t player, int64_t now) {
  std::string token = engine::ToBase64Url(engine::RandomBytes(32));
  database_.Run("INSERT INTO tokens (hash, kind, player, createdAt) VALUES (?, ?, ?, ?)", Name(token),
                static_cast<int>(kind), player, now);
  if (kind != Kind::Access) return token;

  // A player runs a few sessions at most; the others ended long ago, and nobody repeats their requests. Which
  // is the oldest of this very second can't be told, so none of them ends.
  constexpr int kSessions = 5;
  // The new session and four older ones stay, hence the offset of kSessions - 1: of six from
  // earlier seconds, the two oldest end. SQLite takes an OFFSET only after a LIMIT, and -1 means
  // no limit. The names are collected first, so that no row is deleted while the query still reads
  // the table.
  std::vector<std::string> ended;
  for (auto rows = database_.Query("SELECT hash FROM tokens WHERE player = ? AND kind = ? AND createdAt < ? "
                                   "ORDER BY createdAt DESC LIMIT -1 OFFSET ?",
                                   player, static_cast<int>(kind), now, kSessions - 1);
       rows.Next();)
    ended.push_back(rows.Text(0));
  for (const std::string& name : ended) {
    database_.Run("DELETE FROM tokens WHERE hash = ?", name);
    database_.Run("DELETE FROM answers WHERE token = ?", name);
  }
  return token;
}

std::optional<int64_t> Sessions::Player(Kind kind, std::string_view token) const {
  // A permanent token is paired with itself, so a linked one never opens what needs a permanent
  // one.
  Kind alternative = kind == Kind::Permanent ? kind : Kind::Linked;
  auto rows = database_.Query("SELECT player FROM tokens WHERE hash = ? AND kind IN (?, ?)", Name(token),
                              static_cast<int>(kind), static_cast<int>(alternative));
  if (token.empty() || !rows.Next()) return {};
  // This may be kDeleted, which is 0 but still a value, so test the optional and not the number.
  return rows.Int(0);
}

void Sessions::SignIn(std::string_view token, int64_t player, bool findsGuest) {
  const std::string device = Name(token);
  // This must come before the update, since it copies the player whom the update overwrites.
  if (findsGuest)
    database_.Run("INSERT OR REPLACE INTO waitingGuests SELECT hash, player FROM tokens WHERE hash = ?",
                  device);
  database_.Run("UPDATE tokens SET player = ? WHERE hash = ?", player, device);
}

bool Sessions::IsLinked(int64_t player) const {
  return database_.Number("SELECT count(*) FROM brandAccounts WHERE player = ?", player) > 0;
}

bool Sessions::HasWaiting(std::string_view token, const std::string& guest) const {
  return database_.Number("SELECT count(*) FROM waitingGuests WHERE device = ? AND player = ?", Name(token),
                          guest) > 0;
}

void Sessions::LetGuestIn(const std::string& device, int64_t now) {
  int64_t guest = database_.Number(
      "SELECT player FROM waitingGuests WHERE device = ? AND player NOT IN (SELECT player FROM "
      "brandAccounts)",
      device);
  // 0 stands for nobody waiting. A guest who has been linked to a brand account since then is
  // passed over too, and the device gets a new player.
  if (!guest) guest = Accounts(database_).Add(now);
  database_.Run("UPDATE tokens SET player = ? WHERE hash = ?", guest, device);
  database_.Run("DELETE FROM waitingGuests WHERE device = ?", device);
}

void Sessions::LeaveDevices(int64_t player, int64_t now) {
  // Collected first, because LetGuestIn changes the column by which this query selects.
  std::vector<std::string> devices;
  for (auto rows = database_.Query("SELECT hash FROM tokens WHERE player = ? AND kind = ?", player,
                                   static_cast<int>(Kind::Permanent));
       rows.Next();)
    devices.push_back(rows.Text(0));
  for (const std::string& device : devices) LetGuestIn(device, now);
  // The subquery needs rows that still name the player, so this has to run before the callers
  // delete or rename them.
  database_.Run("DELETE FROM answers WHERE token IN (SELECT hash FROM tokens WHERE player = ?)", player);
}

void Sessions::ShutOut(int64_t player, int64_t now) {
  LeaveDevices(player, now);
  database_.Run("DELETE FROM tokens WHERE player = ?", player);
}

void Sessions::Forget(int64_t player, int64_t now) {
  constexpr int64_t kLongestRun = 7 * kDay;  // that a game may go on with its session
  LeaveDevices(player, now);
  database_.Run("DELETE FROM tokens WHERE player = ? AND kind = ?", player, static_cast<int>(Kind::Refresh));
  // The refresh tokens are gone by now, so what gets renamed are the sessions that may still be
  // running.
  database_.Run("UPDATE tokens SET player = ? WHERE player = ?", kDeleted, player);
  // This also clears what earlier deletions left behind. A session begun eight days ago goes at
  // once; one begun yesterday stays until a later call finds it older than seven days.
  database_.Run("DELETE FROM tokens WHERE player = ? AND createdAt < ?", kDeleted, now - kLongestRun);
}

}  // namespace server
