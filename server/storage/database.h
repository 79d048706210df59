#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

class Wreck;

// Nothing of the transaction is kept, and nothing that was committed before is lost.
class DiskFull : public std::runtime_error {
 public:
  using runtime_error::runtime_error;
};

// The server's one file. A committed transaction survives the death of the process at any moment, in a log
// beside the file; after a checkpoint, and after destruction, the file alone holds everything. Errors are
// thrown as std::runtime_error.
class Database {
 public:
  // Brings the file to today's schema, and refuses one of a later game. A damaged one is kept under another
  // name, and what can be read of it goes into a new one.
  explicit Database(const std::filesystem::path& file);
  ~Database();
  Database(const Database&) = delete;

  // A running query: while (rows.Next()) rows.Text(0).
  class Rows {
   public:
    Rows(Database& database, sqlite3_stmt* statement) : database_(database), statement_(statement) {}
    ~Rows();
    Rows(const Rows&) = delete;
    bool Next();
    int64_t Int(int column) const;
    std::string Text(int column) const;  // also bytes

   private:
    Database& database_;
    sqlite3_stmt* statement_;
  };

  template <class... Values>
  Rows Query(const char* sql, const Values&... values) {
    sqlite3_stmt* statement = Prepare(sql);
    int place = 0;
    (Bind(statement, ++place, values), ...);
    return Rows(*this, statement);
  }
  template <class... Values>
  void Run(const char* sql, const Values&... values) {
    Query(sql, values...).Next();
  }

  // The first column of the first row; 0 without one.
  template <class... Values>
  int64_t Number(const char* sql, const Values&... values) {
    Rows rows = Query(sql, values...);
    return rows.Next() ? rows.Int(0) : 0;
  }

  // Moves the log into the file. Outside transactions only; when it fails, the log stays as it is.
  void Checkpoint();

  // For a transaction that deletes all about somebody whom the server has known so long. Copies of damaged
  // files that may still hold him go at once. What is deleted can be read in the file's own free space until
  // the whole file is written anew, and that is due from now on.
  void LeaveNoTrace(std::chrono::seconds age);
  // Does it when it is due, and says whether it was. Everybody waits meanwhile. It also happens at the end.
  // Outside transactions only; when it fails, it stays due.
  bool WipeFreeSpace();

  // Everything until Commit happens, or nothing.
  class Transaction {
   public:
    explicit Transaction(Database& database) : database_(database) { database_.Run("BEGIN IMMEDIATE"); }
    ~Transaction();
    void Commit();

   private:
    Database& database_;
    bool open_ = true;
  };

 private:
  // The start: database_opening.cpp.
  void Start(const std::filesystem::path& file);
  bool OpenSound(const std::filesystem::path& file);  // false: it is damaged
  void Replace(const std::filesystem::path& file);
  void Rescue(const std::filesystem::path& copy);
  std::string WithItsLog(const std::filesystem::path& copy);
  void Salvage(const Wreck& wreck);
  void Upgrade(int64_t toVersion);

  void Close();
  int Execute(const std::string& sql);  // SQLite's result
  sqlite3_stmt* Prepare(const char* sql);
  void Bind(sqlite3_stmt* statement, int place, int64_t value);
  void Bind(sqlite3_stmt* statement, int place, int value) {
    Bind(statement, place, static_cast<int64_t>(value));
  }
  void Bind(sqlite3_stmt* statement, int place, std::string_view value);
  [[noreturn]] void Fail() const;

  sqlite3* connection_ = nullptr;
  std::map<const char*, sqlite3_stmt*> statements_;  // by the text's address: they are all literals
};

}  // namespace server
