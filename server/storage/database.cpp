#include "server/storage/database.h"

#include <sqlite3.h>

#include <stdexcept>

#include "engine/core/log.h"

namespace server {

namespace {
// A write-ahead log needs no flush for each commit to survive the process; only the machine's own death may
// cost the last few.
constexpr const char* kSettings =
    "PRAGMA journal_mode = WAL;"
    "PRAGMA synchronous = NORMAL;"
    "PRAGMA busy_timeout = 5000;";

constexpr const char* kSchema = R"(
  CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, publicId TEXT UNIQUE, account TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS tokens (hash TEXT PRIMARY KEY, kind INTEGER NOT NULL, player INTEGER NOT NULL,
                                     createdAt INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS answers (token TEXT, sequence INTEGER, mac TEXT, status INTEGER, body TEXT,
                                      PRIMARY KEY (token, sequence, mac)) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS races (player INTEGER, uuid TEXT, startedAt INTEGER, finished INTEGER, race TEXT,
                                    PRIMARY KEY (player, uuid)) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS ghosts (id TEXT PRIMARY KEY, player INTEGER, level TEXT, mode TEXT, time INTEGER,
                                     rider TEXT, recording BLOB, UNIQUE (player, level, mode));
  CREATE INDEX IF NOT EXISTS ghostsByLevel ON ghosts (level, time);
  CREATE TABLE IF NOT EXISTS beatenGhosts (id TEXT PRIMARY KEY, player INTEGER, beatenAt INTEGER, rider TEXT,
                                           recording BLOB);
  CREATE VIEW IF NOT EXISTS servedGhosts AS SELECT id, player, rider, recording FROM ghosts
                                            UNION ALL SELECT id, player, rider, recording FROM beatenGhosts;
  CREATE TABLE IF NOT EXISTS registrations (device TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS brandAccounts (id TEXT PRIMARY KEY, player INTEGER NOT NULL) WITHOUT ROWID;
  PRAGMA user_version = 1;
)";
}  // namespace

Database::Database(const std::filesystem::path& file) {
  std::filesystem::create_directories(file.parent_path());
  int result = Open(file);
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) {
    // A disk error must not end the game for good. What can't be read is kept, for whoever can.
    std::filesystem::path damaged = file.string() + ".damaged";
    engine::Log::Error("Database",
                       file.string() + " can't be read; it is kept as " + damaged.filename().string());
    std::filesystem::rename(file, damaged);
    for (const char* companion : {"-wal", "-shm"}) std::filesystem::remove(file.string() + companion);
    result = Open(file);
  }
  if (result != SQLITE_OK) throw std::runtime_error(file.string() + ": " + sqlite3_errstr(result));
}

int Database::Open(const std::filesystem::path& file) {
  int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
  int result = sqlite3_open_v2(file.c_str(), &connection_, flags, nullptr);
  // Before the first write: the write-ahead log takes over the rights of its file.
  if (result == SQLITE_OK)
    std::filesystem::permissions(file,
                                 std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  for (const char* sql : {kSettings, kSchema})
    if (result == SQLITE_OK) result = sqlite3_exec(connection_, sql, nullptr, nullptr, nullptr);
  if (result == SQLITE_OK) return result;
  sqlite3_close(connection_);
  connection_ = nullptr;
  return result & 0xff;  // without its details
}

Database::~Database() {
  for (auto [sql, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(connection_);
}

void Database::Fail() const {
  throw std::runtime_error(std::string("database: ") + sqlite3_errmsg(connection_));
}

sqlite3_stmt* Database::Prepare(const char* sql) {
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement &&
      sqlite3_prepare_v3(connection_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK)
    Fail();
  return statement;
}

void Database::Bind(sqlite3_stmt* statement, int place, int64_t value) {
  if (sqlite3_bind_int64(statement, place, value) != SQLITE_OK) Fail();
}

void Database::Bind(sqlite3_stmt* statement, int place, std::string_view value) {
  if (sqlite3_bind_text(statement, place, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT) !=
      SQLITE_OK)
    Fail();
}

Database::Rows::~Rows() {
  sqlite3_reset(statement_);
  sqlite3_clear_bindings(statement_);
}

bool Database::Rows::Next() {
  int result = sqlite3_step(statement_);
  if (result != SQLITE_ROW && result != SQLITE_DONE) database_.Fail();
  return result == SQLITE_ROW;
}

int64_t Database::Rows::Int(int column) const { return sqlite3_column_int64(statement_, column); }

std::string Database::Rows::Text(int column) const {
  const void* bytes = sqlite3_column_blob(statement_, column);
  return bytes ? std::string(static_cast<const char*>(bytes), sqlite3_column_bytes(statement_, column)) : "";
}

Database::Transaction::~Transaction() {
  if (open_) sqlite3_exec(database_.connection_, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() {
  database_.Run("COMMIT");
  open_ = false;
}

}  // namespace server
