/*
 * Stands in for the system's calls that read, write, rename and remove files, so that a test can
 * make pages unreadable, limit a folder's room, or end the process before a chosen change of a
 * name. The fixture leaves a database whose newest changes are only in its log, and keeps the
 * bytes of both files in `left`. A test calls PutBack, sets what shall fail, opens the database
 * and looks at what has been rescued. The calls find their orders through the global `disk`.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <map>
#include <optional>

#include "server/storage/database.h"
#include "tests/server/running_server.h"

namespace fs = std::filesystem;

namespace {

// Has to be the page size of the database too, since page numbers from SQLite become places in the
// file by it.
constexpr off_t kPage = 4096;

struct Disk {
  // Goes by the file's inode and not its name: a renamed file goes on failing, while a copy of it
  // can be read.
  std::map<std::pair<ino_t, off_t>, int> failures;  // how many more times a file's page can't be read
  fs::path folder;
  uintmax_t room = UINTMAX_MAX;  // for all files of the folder
  int namesToLive = -1;          // the process dies before it changes or removes one more name
};
// While it is null, the calls below just pass on to the system.
Disk* disk = nullptr;

// Looks at each page that the read touches: 8,192 bytes from 4,096 on touch pages 1 and 2. The
// first one that still has failures left uses up one of them, and the whole read fails.
bool CantRead(int file, off_t at, size_t size) {
  struct stat status;
  if (!disk || disk->failures.empty() || fstat(file, &status) != 0) return false;
  for (off_t page = at / kPage; page * kPage < at + static_cast<off_t>(size); ++page) {
    auto failure = disk->failures.find({status.st_ino, page});
    if (failure == disk->failures.end() || failure->second == 0) continue;
    --failure->second;
    errno = EIO;
    return true;
  }
  return false;
}

// Only growth needs room; writing over what is there is let through. If the folder holds 10,000
// bytes and a file of 4,096 is to reach 8,192, then 14,096 are compared with the room.
bool IsFull(int file, off_t end) {
  struct stat status;
  if (!disk || disk->room == UINTMAX_MAX || fstat(file, &status) != 0 || end <= status.st_size) return false;
  auto used = static_cast<uintmax_t>(end - status.st_size);
  for (const auto& entry : fs::directory_iterator(disk->folder)) used += entry.file_size();
  errno = ENOSPC;
  return used > disk->room;
}

void MayDie(const char* name) {
  // A name that doesn't exist isn't counted. With 2, two changes pass and the process ends before
  // the third. _exit runs no destructors and flushes nothing, much like a kill.
  if (disk && disk->namesToLive >= 0 && access(name, F_OK) == 0 && disk->namesToLive-- == 0) _exit(1);
}

}  // namespace

// The linker prefers these to the system's own, for all libraries too.
extern "C" {
ssize_t pread64(int file, void* bytes, size_t size, off64_t at) {
  // Asks the kernel directly, since the library's function of this name is this one.
  return CantRead(file, at, size) ? -1 : syscall(SYS_pread64, file, bytes, size, at);
}
ssize_t pread(int file, void* bytes, size_t size, off_t at) { return pread64(file, bytes, size, at); }
// A file can also be copied inside the kernel, without pread; unreadable pages must fail there as
// well. Without `at`, the read begins at the file's own position.
ssize_t sendfile(int to, int from, off_t* at, size_t size) noexcept {
  const off_t begin = at ? *at : lseek(from, 0, SEEK_CUR);
  return CantRead(from, begin, size) ? -1 : syscall(SYS_sendfile, to, from, at, size);
}
ssize_t write(int file, const void* bytes, size_t size) {
  const off_t begin = disk ? lseek(file, 0, SEEK_CUR) : 0;
  return IsFull(file, begin + static_cast<off_t>(size)) ? -1 : syscall(SYS_write, file, bytes, size);
}
ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t at) {
  return IsFull(file, at + static_cast<off_t>(size)) ? -1 : syscall(SYS_pwrite64, file, bytes, size, at);
}
int rename(const char* from, const char* to) noexcept {
  MayDie(from);
  return static_cast<int>(syscall(SYS_renameat2, AT_FDCWD, from, AT_FDCWD, to, 0));
}
int unlink(const char* file) noexcept {
  MayDie(file);
  return static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, file, 0));
}
int remove(const char* file) noexcept {
  // Goes through unlink above, so that the name is counted once. A directory can't be unlinked and
  // is left to rmdir.
  const int result = unlink(file);
  return result != 0 && errno == EISDIR ? rmdir(file) : result;
}
}

namespace {

// A server of some friends has died, and its newest changes stand in the log.
class DyingDisk : public RunningServer {
 protected:
  static constexpr int kPlayers = 12;  // more than fit on one page
  using Files = std::map<std::string, std::string>;

  DyingDisk() {
    for (int i = 0; i < kPlayers; ++i) NewPlayer();
    server.reset();
    server::Database living(file);
    // First everything goes into the file itself and the log is emptied. The updates that follow
    // then stand only in the log: whoever reads 7 has the log, and whoever reads 250 has only the
    // file.
    living.Run("VACUUM");
    living.Checkpoint();
    for (int player = 1; player <= kPlayers; ++player)
      living.Run(
          "UPDATE players SET account = json_set(account, '$.player.currencies.SOFT_CURRENCY', 7) "
          "WHERE id = ?",
          player);
    // Must come while `living` is open, because SQLite moves the log into the file and removes it
    // when the last connection closes.
    left = Folder();
  }
  // `state` ends with this fixture, but files are still removed afterwards, and those calls look
  // at `disk`.
  ~DyingDisk() override { disk = nullptr; }

  // But for what SQLite keeps there while a file is open.
  Files Folder() const {
    Files files;
    for (const auto& entry : fs::directory_iterator(options.data))
      if (entry.is_regular_file() && entry.path().extension() != ".sqlite-shm")
        files[entry.path().filename()] = engine::ReadFile(entry.path()).value();
    return files;
  }

  void PutBack() {
    // Off while the files are laid out, so that no limit of the last round applies to that.
    disk = nullptr;
    fs::remove_all(options.data);
    for (const auto& [name, bytes] : left) engine::WriteFileSafely(options.data / name, bytes);
    state = {.folder = options.data};
    disk = &state;
  }

  // Only after PutBack, which writes new files: the failure belongs to the inode that the name has
  // now.
  void Fail(const fs::path& failing, off_t page, int times) {
    struct stat status;
    ASSERT_EQ(stat(failing.c_str(), &status), 0);
    state.failures[{status.st_ino, page}] = times;
  }

  // The page on which this table or index begins.
  off_t Root(std::string_view name) {
    // SQLite counts pages from 1, the failures from 0. Opening the file may fold the log into it,
    // which doesn't matter, as `left` is in memory already.
    return server::Database(file).Number("SELECT rootpage FROM sqlite_schema WHERE name = ?", name) - 1;
  }

  void SpoilAnIndex() {
    const auto page = static_cast<size_t>(Root("tokensByPlayer"));
    // Changes the copy in memory, so each PutBack from now on lays out a damaged file.
    left["players.sqlite"].replace(page * kPage, 100, 100, '\1');
  }

  static int64_t WhoHas(server::Database& database, int cash) {
    // An account that is no longer valid JSON counts as -1, and so for neither amount;
    // json_extract alone would end the query with an error.
    return database.Number(
        "SELECT count(*) FROM players WHERE iif(json_valid(account), "
        "json_extract(account, '$.player.currencies.SOFT_CURRENCY'), -1) = ?",
        cash);
  }

  void ExpectBothKept() {
    Files now = Folder();
    // Compared outside of EXPECT_EQ, which would print both files when they differ.
    EXPECT_TRUE(now["players.sqlite.damaged"] == left["players.sqlite"]);
    EXPECT_TRUE(now["players.sqlite.damaged-wal"] == left["players.sqlite-wal"]);
  }

  const fs::path file = options.data / "players.sqlite", log = file.string() + "-wal";
  Files left;
  Disk state;
};

}  // namespace

TEST_F(DyingDisk, APageThatCantBeReadIsADamagedOne) {
  constexpr int kAlways = 1'000'000;
  const off_t players = Root("players"), index = Root("tokensByPlayer");
  const auto pages = static_cast<off_t>(left["players.sqlite"].size()) / kPage;
  struct Case {
    const char* what;
    std::function<void()> fail;
    int newest, older;  // how many players are as they last were, and as they were before the log
  } cases[] = {{"the first page", [&] { Fail(file, 0, kAlways); }, kPlayers, 0},
               {"the page that leads to all players", [&] { Fail(file, players, kAlways); }, kPlayers, 0},
               {"an index", [&] { Fail(file, index, kAlways); }, kPlayers, 0},
               {"the log's beginning", [&] { Fail(log, 0, kAlways); }, 0, kPlayers},
               {"every page, twice",
                [&] {
                  // Failures that pass: from the third read on each page is there again, and
                  // nothing may be lost.
                  for (off_t page = 0; page < pages; ++page) Fail(file, page, 2);
                  Fail(log, 0, 2);
                },
                kPlayers, 0}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.what);
    PutBack();
    each.fail();
    server::Database database(file);
    EXPECT_EQ(WhoHas(database, 7), each.newest);
    EXPECT_EQ(WhoHas(database, 250), each.older);
    ExpectBothKept();
  }
}

TEST_F(DyingDisk, WithoutRoomForTheRescueAllStaysAsItWas) {
  SpoilAnIndex();
  const size_t size = left["players.sqlite"].size() + left["players.sqlite-wal"].size();
  int refused = 0, rescued = 0;
  // The first round has room for just what is there and not one byte more. Each further one adds a
  // fifth of that, up to nearly five times the size.
  for (size_t room = size; room < 5 * size; room += size / 5) {
    SCOPED_TRACE(std::to_string(room) + " bytes for " + std::to_string(size));
    PutBack();
    state.room = room;
    try {
      server::Database database(file);
      EXPECT_EQ(WhoHas(database, 7), kPlayers);
      ++rescued;
    } catch (const std::runtime_error&) {
      // A refusal must leave the same names with the same bytes, with no half-made copy beside
      // them.
      EXPECT_TRUE(Folder() == left);
      ++refused;
    }
  }
  EXPECT_GT(refused, 5);
  EXPECT_GT(rescued, 5);
}

TEST_F(DyingDisk, ARescueThatIsKilledIsDoneAgain) {
  SpoilAnIndex();
  int names = 0;
  for (bool killed = true; killed; ++names) {
    SCOPED_TRACE("killed before it changes name " + std::to_string(names));
    PutBack();
    const pid_t start = fork();
    if (start == 0) {
      // Set only in the child, which has its own copy of the memory; the parent's calls have no
      // such limit.
      state.namesToLive = names;
      server::Database database(file);
      // Leaves without destructors, since the fixture and its folder belong to the parent.
      _exit(0);
    }
    int status = 0;
    waitpid(start, &status, 0);
    killed = status != 0;

    // Starts from whatever the killed process left behind, and has to reach the same end each
    // time.
    server::Database next(file);
    EXPECT_EQ(WhoHas(next, 7), kPlayers);
    ExpectBothKept();
    EXPECT_EQ(Folder().size(), 4u) << "the file and its log, and those that were damaged";
  }
  // If a whole rescue changes N names, the round with N is the first to survive, and the loop
  // leaves N + 1 here.
  EXPECT_GT(names, 5);
}
