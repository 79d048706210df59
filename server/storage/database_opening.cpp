// What happens before the first request: the file is checked, replaced when it is damaged, and upgraded.
#include <sqlite3.h>

#include <cstdlib>
#include <stdexcept>
#include <vector>

#include "engine/core/log.h"
#include "server/storage/damage.h"
#include "server/storage/database.h"
#include "server/storage/schema.h"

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

int64_t LatestVersion() { return std::ssize(SchemaSteps()); }

}  // namespace

void Database::Start(const fs::path& file) {
  fs::create_directories(file.parent_path());
  bool logWithoutFile = !HasBytes(file) && HasBytes(LogOf(file));  // SQLite would delete it
  if (!logWithoutFile && OpenSound(file)) {
    KeepWhenLogIsDamaged(file);
  } else {
    Replace(file);
  }
  if (Number("PRAGMA user_version") > LatestVersion())
    throw std::runtime_error("a later game has written it, and this one leaves it alone");
  bool isNew = Number("SELECT count(*) FROM sqlite_schema") == 0;
  Upgrade(LatestVersion());
  // Tests want the same riders and the same rolls in every run.
  if (const char* dice = std::getenv("DICE"); dice && isNew)
    Run("UPDATE world SET seed = ?", int64_t{std::atoi(dice)});
  Checkpoint();
}

bool Database::OpenSound(const fs::path& file) {
  int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
  if (sqlite3_open_v2(file.c_str(), &connection_, flags, nullptr) != SQLITE_OK) Fail();
  if (sqlite3_db_readonly(connection_, "main")) throw std::runtime_error("it can't be written");
  // Before the first write: the log takes over the rights of its file.
  fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write);

  // Unlike the quick check, this one notices an index that has lost a login.
  auto stopAtFault = [](void*, int, char** row, char**) -> int { return std::string_view(row[0]) != "ok"; };
  int result = Execute(kSettings);
  if (result == SQLITE_OK)
    result = sqlite3_exec(connection_, "PRAGMA integrity_check(1)", stopAtFault, nullptr, nullptr);
  if (result == SQLITE_OK) return true;
  // A full disk or a lock is no damage, and no reason to give the file up.
  if (result != SQLITE_ABORT && result != SQLITE_CORRUPT && result != SQLITE_NOTADB && result != SQLITE_ERROR)
    Fail();
  sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  Close();
  return false;
}

// The database is sound as it was some transactions ago, and the game goes on from there.
void Database::KeepWhenLogIsDamaged(const fs::path& file) {
  int frames = 0;
  if (sqlite3_wal_checkpoint_v2(connection_, nullptr, SQLITE_CHECKPOINT_PASSIVE, &frames, nullptr) !=
      SQLITE_OK)
    return;
  int lost = CommitsBehind(LogOf(file), frames);
  if (lost <= 1) return;  // the last one may have been cut off, and then it was never acknowledged
  engine::Log::Error(kTag, "the log of " + file.string() + " is damaged and its last " +
                               std::to_string(lost) + " changes are missing; both are kept as " +
                               KeepDamaged(file).filename().string());
}

// A disk error must not end the game for good.
void Database::Replace(const fs::path& file) {
  auto beginAnew = [&] {
    Close();
    RemoveDatabase(file);
    if (!OpenSound(file)) throw std::runtime_error("a new file is damaged too");
  };
  fs::path kept = KeepDamaged(file);
  beginAnew();
  bool saved = Salvage(kept);
  if (!saved) beginAnew();
  engine::Log::Error(kTag, file.string() + " is damaged and kept as " + kept.filename().string() +
                               (saved ? "; its players are saved" : "; its players can't be read"));
}

// Takes over each table that can be read to its end. Without all players and their logins the rest is worth
// nothing: it would fall to the newcomers who get their ids.
bool Database::Salvage(const fs::path& damaged) {
  if (!HasBytes(damaged)) return false;
  sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);  // it stays as it was found
  try {
    Run("ATTACH ? AS damaged", damaged.string());
    int64_t version = Number("PRAGMA damaged.user_version");
    if (version < 1 || version > LatestVersion()) return false;
    Upgrade(version);
    std::vector<std::string> tables;
    for (Rows rows = Query("SELECT name FROM main.sqlite_schema WHERE type = 'table'"); rows.Next();)
      tables.push_back(rows.Text(0));
    for (const std::string& table : tables) {
      // Row by row and through no index, which may be what is damaged.
      if (Execute("INSERT OR REPLACE INTO main." + table + " SELECT * FROM damaged." + table +
                  " NOT INDEXED WHERE true") == SQLITE_OK)
        continue;
      if (table == "players" || table == "tokens") return false;
      engine::Log::Warning(kTag, "the table '" + table + "' is lost");
    }
    Run("DETACH damaged");
  } catch (const std::runtime_error&) {
    return false;
  }
  sqlite3_db_config(connection_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
  return true;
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
