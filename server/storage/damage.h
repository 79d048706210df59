#pragma once

#include <chrono>
#include <filesystem>

// A database file and its write-ahead log as bytes on the disk, for when SQLite won't have them.
namespace server {

std::filesystem::path LogOf(const std::filesystem::path& file);

// How many transactions stand in the log behind the first wrong byte, where SQLite stops reading and says
// nothing of the rest.
int CommitsBehindDamage(const std::filesystem::path& log);

// Nobody else opens the database as long as this lives. Throws when somebody has it open.
class SoleUse {
 public:
  explicit SoleUse(const std::filesystem::path& file);
  ~SoleUse();
  SoleUse(const SoleUse&) = delete;

 private:
  int file_;
};

// A page that can't be read, also not after some more tries, is zeros in the copy. Throws when there is no
// room.
void CopyWhatReads(const std::filesystem::path& from, const std::filesystem::path& to);

// The name under which a whole successor waits for the place of a damaged file.
std::filesystem::path SuccessorOf(const std::filesystem::path& file);

// Gives it that place. The damaged file and its log become "players.sqlite.damaged" and
// "players.sqlite.damaged-wal", where SQLite opens them as a pair; with a number, when those names are taken.
// The file goes first, so that a sudden end in the middle of it leaves its name free, and the next start goes
// on. Whatever stands under that name then counts more than the successor: it may be a backup.
void PutSuccessorInPlace(const std::filesystem::path& file);

// Those that were written within the last `age`.
void RemoveKeptCopies(const std::filesystem::path& file, std::chrono::seconds age);

void RemoveDatabase(const std::filesystem::path& file);

}  // namespace server
