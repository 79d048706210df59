/*
 * Works out from the database's own schema which rows belong to a player, then copies or deletes
 * them. The constructor prepares SQL texts for each table, and Collect and Erase run them with the
 * player's number or with his logins. Erase first reads all ids and logins, then deletes his own
 * rows, and at last replaces his ids in what remains of other players. It opens no transaction
 * itself.
 */
#include "server/privacy/personal_data.h"

#include <algorithm>

#include "engine/net/crypto.h"
#include "server/access/sessions.h"
#include "server/races/announced_race.h"
#include "server/storage/database.h"

namespace server {

namespace {

// They hold nothing but what would open his login; Sessions forgets them.
constexpr std::string_view kSecretTables[] = {"tokens", "waitingGuests", "loginSessions", "mailedLinks"};
// Left out of the copy in whichever table it appears.
constexpr std::string_view kSecretColumn = "password";

// Records stand in the tables as JSON, recordings as bytes. Whom he raced against is not his to have.
std::string Readable(const std::string& column, const std::string& type) {
  // JSON has no bytes, hence hex. A text that is valid JSON is nested as such: {"a":1} comes out
  // as an object, 12 as a number, and abc as the string "abc".
  if (type == "BLOB") return "hex(" + column + ")";
  if (column == "race") return "json_remove(race, '$.opponents')";
  return "CASE WHEN json_valid(" + column + ") THEN json(" + column + ") ELSE " + column + " END";
}

}  // namespace

// TablesWith already queries database_, so that member has to be declared before the lists. The
// schema is read just here: a table created later would be neither collected nor erased.
PersonalData::PersonalData(Database& database)
    : database_(database),
      ofPlayers_(TablesWith("player")),
      ofLogins_(TablesWith("login")),
      all_(TablesWith("")) {}

std::vector<PersonalData::Table> PersonalData::TablesWith(const std::string& owner) const {
  std::vector<Table> tables;
  for (auto names = database_.Query("SELECT name FROM sqlite_schema WHERE type = 'table' ORDER BY name");
       names.Next();) {
    const std::string name = names.Text(0);
    Table table{.name = name};
    std::string fields;
    // An empty owner takes in all tables. Their collect and erase then lack a column before the
    // "=" and can't be run; all_ serves for its rename statements only.
    bool owned = owner.empty();
    for (auto columns = database_.Query("SELECT name, type FROM pragma_table_info(?)", name);
         columns.Next();) {
      const std::string column = columns.Text(0), type = columns.Text(1);
      owned |= column == owner;
      // Only columns declared exactly as TEXT are searched. The replacement also works inside
      // JSON, at each place where the id occurs, and the condition leaves rows without it
      // untouched.
      if (type == "TEXT")
        table.rename.push_back("UPDATE " + name + " SET " + column + " = replace(" + column +
                               ", ?1, ?2) WHERE instr(" + column + ", ?1)");
      // Grows into the arguments of json_object, name and value in turn: columns "id" and "race"
      // give 'id', then its value, 'race', then the race without opponents.
      if (column != kSecretColumn)
        fields += (fields.empty() ? "'" : ", '") + column + "', " + Readable(column, type);
    }
    if (!owned) continue;
    table.collect = "SELECT json_object(" + fields + ") FROM " + name + " WHERE " + owner + " = ?";
    table.erase = "DELETE FROM " + name + " WHERE " + owner + " = ?";
    tables.push_back(std::move(table));
  }
  return tables;
}

// Puts the JSON together as text. What RowsOf returns starts with a comma or is empty, so both
// results can follow the account without further care. The player must still have his row in
// players.
std::string PersonalData::Collect(int64_t player) const {
  std::string text = "{\"account\": ";
  if (auto account = database_.Query("SELECT account FROM players WHERE id = ?", player); account.Next())
    text += account.Text(0);
  // The number goes in as text so that one RowsOf serves players and logins; SQLite converts it
  // when it compares it with an integer column.
  return text + RowsOf(ofPlayers_, {std::to_string(player)}) + RowsOf(ofLogins_, LoginsOf(player)) + "\n}";
}

std::string PersonalData::RowsOf(const std::vector<Table>& tables,
                                 const std::vector<std::string>& owners) const {
  std::string text;
  for (const Table& table : tables) {
    // Concerns the copy alone: Erase deletes from these tables too.
    if (std::ranges::count(kSecretTables, table.name) > 0) continue;
    std::string rows;
    for (const std::string& owner : owners)
      for (auto row = database_.Query(table.collect.c_str(), owner); row.Next();)
        rows += (rows.empty() ? "\n  " : ",\n  ") + row.Text(0);
    // A table without rows of his isn't mentioned at all.
    if (!rows.empty()) text += ",\n\"" + table.name + "\": [" + rows + "]";
  }
  return text;
}

// Also those that he has left for another one, unless somebody else rides with them now.
std::vector<std::string> PersonalData::LoginsOf(int64_t player) const {
  // UNION gives each id once. A former login that stands in brandAccounts is struck from the
  // second half, so it counts only if the first half finds it under this player.
  std::vector<std::string> logins;
  for (auto rows =
           database_.Query("SELECT id FROM brandAccounts WHERE player = ?1 UNION SELECT id FROM "
                           "formerLogins WHERE player = ?1 AND id NOT IN (SELECT id FROM brandAccounts)",
                           player);
       rows.Next();)
    logins.push_back(rows.Text(0));
  return logins;
}

// Under which others may have met him.
std::vector<std::string> PersonalData::IdsOf(int64_t player) const {
  std::vector<std::string> ids;
  for (auto rows = database_.Query(
           "SELECT publicId FROM players WHERE id = ?1 UNION SELECT id FROM servedGhosts WHERE player = ?1",
           player);
       rows.Next();)
    ids.push_back(rows.Text(0));
  return ids;
}

std::vector<std::string> PersonalData::Erase(int64_t player, int64_t now) const {
  // Has to come first, since the rows that tell his ids and logins are deleted below.
  const std::vector<std::string> ids = IdsOf(player), logins = LoginsOf(player);
  int64_t since =
      database_.Number("SELECT account ->> '$.player.dateJoined' FROM players WHERE id = ?", player);
  for (const std::string& login : logins) {
    // Must be read before the loop below deletes by login. A login can be older than the player:
    // joined at 1000 with a login from 400, since becomes 400.
    if (auto own = database_.Query("SELECT createdAt FROM logins WHERE login = ?", login); own.Next())
      since = std::min(since, own.Int(0));
    for (const Table& table : ofLogins_) database_.Run(table.erase.c_str(), login);
  }
  Sessions(database_).Forget(player, now);
  for (const Table& table : ofPlayers_) database_.Run(table.erase.c_str(), player);
  // Needs its own statement because this table knows him by id, not by a column "player".
  database_.Run("DELETE FROM players WHERE id = ?", player);

  for (const std::string& id : ids) {
    // Searches for the old id, so it has to run before the renaming makes that id vanish.
    LeaveOthers(id);
    // A new one for each id, so that two ids of his can't be connected afterwards.
    const std::string nobody = engine::NewGuid();
    for (const Table& table : all_)
      for (const std::string& rename : table.rename) database_.Run(rename.c_str(), id, nobody);
  }
  // The span reaches back to his earliest trace: with since at 400 and now at 1600 it is 1200
  // seconds.
  database_.LeaveNoTrace(std::chrono::seconds(now - since));
  std::vector<std::string> erased = ids;
  erased.insert(erased.end(), logins.begin(), logins.end());
  return erased;
}

// His name stands beside his id in the answers that others have got, and in the races that they rode with
// him.
void PersonalData::LeaveOthers(const std::string& publicId) const {
  // Such an answer is deleted whole, not edited.
  database_.Run("DELETE FROM answers WHERE instr(body, ?)", publicId);
  struct Entry {
    int64_t player;
    std::string uuid, race;
  };
  // Gathered before anything is updated, so that no query is still walking through the table that
  // the loop below changes.
  std::vector<Entry> races;
  for (auto rows = database_.Query("SELECT player, uuid, race FROM races WHERE instr(race, ?)", publicId);
       rows.Next();)
    races.push_back({rows.Int(0), rows.Text(1), rows.Text(2)});
  for (const Entry& entry : races) {
    Race race;
    // A race that can't be parsed keeps its text here; the renaming in Erase still replaces the id
    // in it.
    if (!engine::FromJson(entry.race, race)) continue;
    for (Race::Opponent& opponent : race.opponents)
      if (opponent.rider.publicId == publicId) opponent.rider = {};  // his time still decides the places
    database_.Run("UPDATE races SET race = ? WHERE player = ? AND uuid = ?", engine::ToJson(race),
                  entry.player, entry.uuid);
  }
}

}  // namespace server
