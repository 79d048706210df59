#include "server/storage/database.h"

#include <sqlite3.h>

#include <stdexcept>

#include "engine/core/log.h"
#include "server/storage/damage.h"

namespace server {

Database::Database(const std::filesystem::path& file) {
  try {
    Start(file);
  } catch (const std::exception& error) {
    Close();
    throw std::runtime_error(file.string() + ": " + error.what());
  }
}

Database::~Database() {
  Checkpoint();  // the wipe takes long, and who waits for the end may kill the server meanwhile
  WipeFreeSpace();
  Close();
}

// The last connection that closes moves the log into the file and removes it.
void Database::Close() {
  for (auto [sql, statement] : statements_) sqlite3_finalize(statement);
  statements_.clear();
  sqlite3_close(connection_);
  connection_ = nullptr;
}

void Database::Checkpoint() {
  if (sqlite3_wal_checkpoint_v2(connection_, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr) !=
      SQLITE_OK)
    engine::Log::Warning("Database", std::string("the log stays for now: ") + sqlite3_errmsg(connection_));
}

void Database::LeaveNoTrace(std::chrono::seconds age) {
  Run("UPDATE world SET wipeIsDue = 1");
  RemoveKeptCopies(sqlite3_db_filename(connection_, "main"), age);
}

bool Database::WipeFreeSpace() try {
  if (!Number("SELECT wipeIsDue FROM world")) return false;
  // It writes all of it to a temporary file and to the log. Without room for these the log would fill the
  // disk and stay there.
  const std::filesystem::path file = sqlite3_db_filename(connection_, "main");
  if (std::filesystem::space(file).available < 3 * std::filesystem::file_size(file))
    throw std::runtime_error("there is too little room on the disk");
  if (Execute("VACUUM") != SQLITE_OK) Fail();
  Run("UPDATE world SET wipeIsDue = 0");
  Checkpoint();
  return true;
} catch (const std::exception& error) {
  engine::Log::Error("Database", std::string("deleted data remains for now: ") + error.what());
  return true;
}

int Database::Execute(const std::string& sql) {
  return sqlite3_exec(connection_, sql.c_str(), nullptr, nullptr, nullptr);
}

void Database::Fail() const {
  const std::string reason = std::string("database: ") + sqlite3_errmsg(connection_);
  const int code = sqlite3_extended_errcode(connection_);
  // A quota that is used up is reported as a write error, not as a full disk.
  if (code == SQLITE_FULL || code == SQLITE_IOERR_WRITE) throw DiskFull(reason);
  throw std::runtime_error(reason);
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
  if (open_) database_.Execute("ROLLBACK");
}

void Database::Transaction::Commit() {
  database_.Run("COMMIT");
  open_ = false;
}

}  // namespace server
