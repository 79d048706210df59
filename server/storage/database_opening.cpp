// What happens before the first request: the file is checked, replaced when it is damaged, and upgraded.
#include <sqlite3.h>

#include <cstdlib>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "server/storage/damage.h"
#include "server/storage/database.h"
#include "server/storage/schema.h"
#include "server/storage/wreck.h"

namespace server {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kTag = "Database";

// A write-ahead log needs no flush for each commit to survive the process; only the machine's own death may
// cost the last few. Moving the log into the file does flush, and all requests wait for the disk meanwhile: a
// server that is never quiet does it every 32 MB.
constexpr const char* kSettings =
    "PRAGMA busy_timeout = 5000;"
    "PRAGMA page_size = 4096;"
    "PRAGMA journal_mode = WAL;"
    "PRAGMA wal_autocheckpoint = 8000;"
    "PRAGMA synchronous = NORMAL;";

bool HasBytes(const fs::path& file) { return fs::exists(file) && fs::file_size(file) > 0; }

fs::path CopyOf(const fs::path& file) { return file.string() + ".new"; }

// Of a rescue that was killed. Another server may be in the middle of one, unless this one has the file open.
void RemoveLeftovers(const fs::path& file) {
  RemoveDatabase(CopyOf(file));
  fs::remove(SuccessorOf(file));
}

int64_t LatestVersion() { return std::ssize(SchemaSteps()); }

// Whether SQLite's last error comes from what stands on the disk or can't be read there. A full disk or a
// lock is no damage, and no reason to give the file up.
bool IsDamage(sqlite3* connection) {
  const int error = sqlite3_extended_errcode(connection), kind = error & 0xff;
  return kind == SQLITE_ABORT || kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB || kind == SQLITE_ERROR ||
         error == SQLITE_IOERR_READ || error == SQLITE_IOERR_CORRUPTFS;
}

// SQLite says nothing of it: the database is sound then, as it was some transactions ago.
bool HasDamagedLog(const fs::path& file) {
  const int lost = CommitsBehindDamage(LogOf(file));
  if (lost <= 1) return false;  // the last one may have been cut off, and then it was never acknowledged
  engine::Log::Error(kTag, "the log of " + file.string() + " is damaged and its last " +
                               std::to_string(lost) + " changes are missing");
  return true;
}

bool IsText(const Wreck::Value& value, size_t length = 0) {
  const auto* text = std::get_if<std::string>(&value);
  return text && (length == 0 || text->size() == length);
}

std::string InsertionInto(Database& database, const std::string& table, size_t columns,
                          const char* conflict) {
  std::string names, values;
  for (auto rows = database.Query("SELECT name FROM pragma_table_info(?) LIMIT ?", table,
                                  static_cast<int64_t>(columns));
       rows.Next();) {
    names += (names.empty() ? "" : ", ") + rows.Text(0);
    values += values.empty() ? "?" : ", ?";
  }
  return "INSERT OR " + std::string(conflict) + " INTO " + table + " (" + names + ") VALUES (" + values + ")";
}

// False when the disk is full or the like. A row that doesn't suit its table is left out.
bool Insert(sqlite3* connection, const std::string& sql, const Wreck::Row& row) {
  sqlite3_stmt* statement = nullptr;
  int result = sqlite3_prepare_v2(connection, sql.c_str(), -1, &statement, nullptr);
  for (int i = 0; i < std::ssize(row) && result == SQLITE_OK; ++i) {
    const Wreck::Value& value = row[static_cast<size_t>(i)];
    if (auto* number = std::get_if<int64_t>(&value)) result = sqlite3_bind_int64(statement, i + 1, *number);
    if (auto* text = std::get_if<std::string>(&value))
      result =
          sqlite3_bind_text(statement, i + 1, text->data(), static_cast<int>(text->size()), SQLITE_STATIC);
  }
  if (result == SQLITE_OK) result = sqlite3_step(statement);
  sqlite3_finalize(statement);
  return result == SQLITE_DONE || result == SQLITE_RANGE || result == SQLITE_CONSTRAINT ||
         result == SQLITE_MISMATCH;
}

// Players and their logins are known by their looks; an empty row is none. Of a login the index by player
// repeats all that matters.
Wreck::Row AsPlayer(const Wreck::Row& row) {
  return row.size() == 3 && IsText(row[1], 36) && IsText(row[2]) ? row : Wreck::Row();
}
Wreck::Row AsToken(const Wreck::Row& row) {
  if (row.size() == 4 && IsText(row[0], 64) && !IsText(row[1])) return row;
  if (row.size() == 3 && !IsText(row[0]) && !IsText(row[1]) && IsText(row[2], 64))
    return {row[2], row[1], row[0], int64_t{0}};
  return {};
}
const std::map<std::string_view, Wreck::Row (*)(const Wreck::Row&)> kVital = {{"players", AsPlayer},
                                                                              {"tokens", AsToken}};

}  // namespace

void Database::Start(const fs::path& file) {
  fs::create_directories(file.parent_path());
  if (!HasBytes(file)) PutSuccessorInPlace(file);  // if the last start died in the middle of it
  const bool logWithoutFile = !HasBytes(file) && HasBytes(LogOf(file));  // SQLite would delete it
  const bool damaged = logWithoutFile || !OpenSound(file) || HasDamagedLog(file);
  if (damaged) Replace(file);
  RemoveLeftovers(file);
  if (Number("PRAGMA user_version") > LatestVersion())
    throw std::runtime_error("a later game has written it, and this one leaves it alone");
  bool isNew = Number("SELECT count(*) FROM sqlite_schema") == 0;
  Upgrade(LatestVersion());
  // Tests want the same riders, the same rolls and the same day in every run.
  if (const char* dice = std::getenv("DICE"); dice && isNew)
    Run("UPDATE world SET seed = ?", int64_t{std::atoi(dice)});
  if (const char* clock = std::getenv("CLOCK"); clock && isNew)
    Run("UPDATE world SET clockLead = ? - unixepoch()", int64_t{std::atoll(clock)});
  if (damaged) {
    const int64_t missing = Number("SELECT count(*) FROM players WHERE account = ''"),
                  saved = Number("SELECT count(*) FROM players") - missing;
    engine::Log::Error(
        kTag, std::to_string(saved) + " players are saved, " + std::to_string(missing) + " are missing");
  }
  sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
  Checkpoint();
}

bool Database::OpenSound(const fs::path& file) {
  int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
  int result = sqlite3_open_v2(file.c_str(), &connection_, flags, nullptr);
  if (result == SQLITE_OK) {
    // Until the start has succeeded, closing leaves file and log as they are.
    sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    if (sqlite3_db_readonly(connection_, "main")) throw std::runtime_error("it can't be written");
    // Before the first write: the log takes over the rights of its file.
    fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);
    result = Execute(kSettings);
    // Another start may have replaced the file while this one waited for it.
    int moved = 0;
    sqlite3_file_control(connection_, "main", SQLITE_FCNTL_HAS_MOVED, &moved);
    if (moved) throw std::runtime_error("another server uses it");
  }
  // Unlike the quick check, this one notices an index that has lost a login.
  auto stopAtFault = [](void*, int, char** row, char**) -> int { return std::string_view(row[0]) != "ok"; };
  if (result == SQLITE_OK)
    result = sqlite3_exec(connection_, "PRAGMA integrity_check(1)", stopAtFault, nullptr, nullptr);
  if (result == SQLITE_OK) return true;
  if (!IsDamage(connection_)) Fail();
  Close();
  return false;
}

// A disk error must not end the game for good, nor may the way out of it. The damaged file and its log are
// only read until everything that can be saved stands in another file, whole and on the disk. Only then they
// make room for it, and the next start goes on with that if this one dies. Whatever fails before leaves them
// as they were, to the next start.
void Database::Replace(const fs::path& file) {
  Close();
  if (!fs::exists(file)) std::ofstream{file};  // only its log is left, and what isn't there can't be locked
  const SoleUse alone(file);
  const fs::path copy = CopyOf(file);
  try {
    RemoveLeftovers(file);  // they take the room
    CopyWhatReads(file, copy);
    CopyWhatReads(LogOf(file), LogOf(copy));
    Rescue(copy);
    Close();
    fs::rename(copy, SuccessorOf(file));
  } catch (...) {
    Close();
    RemoveDatabase(copy);
    throw;
  }
  PutSuccessorInPlace(file);
  if (!OpenSound(file)) throw std::runtime_error("a new file is damaged too");
}

// A copy that is sound with its log stays, so that nothing is lost when only the reading had failed, or the
// memory. Otherwise a new file with all rows that still read takes its place.
void Database::Rescue(const fs::path& copy) {
  if (!HasBytes(copy) || !OpenSound(copy)) {
    const Wreck wreck(WithItsLog(copy));
    RemoveDatabase(copy);  // there may be no room for both
    if (!OpenSound(copy)) throw std::runtime_error("a new file is damaged too");
    Salvage(wreck);
  }
  // What stands only in the log isn't saved yet.
  if (sqlite3_wal_checkpoint_v2(connection_, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr) !=
      SQLITE_OK)
    Fail();
}

// The bytes of a damaged copy, with its log: SQLite moves that into any file that has a head.
std::string Database::WithItsLog(const fs::path& copy) {
  if (!HasBytes(copy)) return "";
  std::string head("SQLite format 3\0\x10\0\2\2\0\x40\x20\x20", 24);
  head += std::string(23, '\0') + '\4' + std::string(11, '\0') + '\1';  // pages, schema format, UTF-8
  if (!(std::fstream(copy, std::ios::in | std::ios::out | std::ios::binary) << head << std::flush))
    throw std::runtime_error("its copy can't be written");
  auto check = [this](int result) {
    if (result != SQLITE_OK && !IsDamage(connection_)) Fail();
  };
  check(sqlite3_open(copy.c_str(), &connection_));
  check(Execute("SELECT 1 FROM sqlite_schema"));
  check(sqlite3_wal_checkpoint_v2(connection_, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr));
  Close();
  std::string bytes = engine::ReadFile(copy).value_or("");
  if (bytes.size() != fs::file_size(copy)) throw std::runtime_error("its copy can't be read");
  return bytes;
}

void Database::Salvage(const Wreck& wreck) {
  const int64_t version = wreck.Version();
  Upgrade(version < 1 || version > LatestVersion() ? LatestVersion() : version);
  Transaction transaction(*this);
  auto insert = [this](const char* conflict, const std::string& table, const Wreck::Row& row) {
    if (!Insert(connection_, InsertionInto(*this, table, row.size(), conflict), row)) Fail();
  };
  std::vector<std::string> tables, ofPlayers;
  for (Rows rows = Query("SELECT name FROM sqlite_schema WHERE type = 'table'"); rows.Next();)
    tables.push_back(rows.Text(0));
  for (const std::string& table : tables) {
    const auto vital = kVital.find(table);
    size_t found = 0, strange = 0;
    const bool whole = wreck.Read(table, [&](const Wreck::Row& row) {
      const Wreck::Row known = vital == kVital.end() ? row : vital->second(row);
      ++(known.empty() ? strange : found);
      if (!known.empty()) insert("REPLACE", table, known);
    });
    // Another page may stand in the place of the one that leads to the rows, and read well.
    const bool misled = strange > 0 || (vital != kVital.end() && found == 0);
    if (whole && !misled) continue;
    engine::Log::Warning(kTag, "the table '" + table + "' has lost rows");
    // Without these two the rest is worth nothing, and the page that is gone may have led to many others.
    if (vital == kVital.end()) continue;
    wreck.ReadAll([&](const Wreck::Row& row) {
      if (const Wreck::Row known = vital->second(row); !known.empty()) insert("IGNORE", table, known);
    });
  }

  // Whatever is left of somebody names his number, also his own login: no newcomer may get it.
  for (Rows rows = Query("SELECT t.name FROM sqlite_schema t JOIN pragma_table_info(t.name) c "
                         "WHERE t.type = 'table' AND c.name = 'player'");
       rows.Next();)
    ofPlayers.push_back(rows.Text(0));
  for (const std::string& table : ofPlayers)
    if (Execute("INSERT OR IGNORE INTO players (id, account) SELECT DISTINCT player, '' FROM " + table +
                " WHERE player BETWEEN 1 AND 1000000000") != SQLITE_OK)
      Fail();
  // When he begins anew, his phone and his account lead to the new player.
  Run("DELETE FROM registrations WHERE player IN (SELECT id FROM players WHERE account = '')");
  Run("DELETE FROM brandAccounts WHERE player IN (SELECT id FROM players WHERE account = '')");
  transaction.Commit();
}

// All steps or none: a start that dies in between leaves the old version.
void Database::Upgrade(int64_t toVersion) {
  if (Number("PRAGMA user_version") == toVersion) return;
  Transaction transaction(*this);
  for (int64_t version = Number("PRAGMA user_version"); version < toVersion; ++version)
    if (Execute(SchemaSteps()[version]) != SQLITE_OK) Fail();
  if (Execute("PRAGMA user_version = " + std::to_string(toVersion)) != SQLITE_OK) Fail();
  transaction.Commit();
}

}  // namespace server
