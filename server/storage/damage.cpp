#include "server/storage/damage.h"

#include <endian.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdint>
#include <cstring>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <system_error>
#include <vector>

#include "engine/core/log.h"

namespace server {

namespace fs = std::filesystem;

namespace {

// The log's layout, in bytes. A frame is a page with a head; the last frame of a transaction names the
// database's size, and frames left over from before the log began anew have another salt.
constexpr size_t kPage = 4096;
constexpr size_t kLogHead = 32, kLogSalt = 16, kLogSum = 24;
constexpr size_t kFrameHead = 24, kFrame = kFrameHead + kPage, kFrameSize = 4, kFrameSalt = 8, kFrameSum = 16;

struct OpenFile {
  OpenFile(const fs::path& file, int flags)
      : handle(open(file.c_str(), flags | O_CLOEXEC, S_IRUSR | S_IWUSR)) {
    if (handle < 0) throw std::system_error(errno, std::generic_category(), file.string());
  }
  ~OpenFile() { close(handle); }
  OpenFile(const OpenFile&) = delete;

  const int handle;
};

void ReadPages(const fs::path& file, const std::function<void(std::string_view page)>& take) {
  // A game waits half a minute for its server, and some disks take seconds for each try.
  constexpr int kTries = 5;
  const auto lastTry = std::chrono::steady_clock::now() + std::chrono::seconds(5);
  const OpenFile source(file, O_RDONLY);
  const auto size = static_cast<size_t>(fs::file_size(file));
  for (size_t at = 0; at < size; at += kPage) {
    std::string page(std::min(kPage, size - at), '\0');
    auto read = [&] {
      return pread(source.handle, page.data(), page.size(), static_cast<off_t>(at)) == std::ssize(page);
    };
    bool isRead = read();
    for (int tries = 1; !isRead && tries < kTries && std::chrono::steady_clock::now() < lastTry; ++tries)
      isRead = read();
    if (!isRead) page.assign(page.size(), '\0');
    take(page);
  }
}

// SQLite reads a log as far as its sums are right. Each goes on from the one before it. Nothing when already
// that of the head is wrong.
std::optional<size_t> SoundFrames(const std::string& log) {
  uint32_t sum[2] = {};
  auto word = [&log](size_t at) {
    uint32_t number;
    std::memcpy(&number, &log[at], sizeof number);
    return number;
  };
  auto add = [&](size_t at, size_t size) {
    for (const size_t end = at + size; at < end; at += 8) {
      sum[0] += word(at) + sum[1];
      sum[1] += word(at + 4) + sum[0];
    }
  };
  auto isRight = [&](size_t at) { return be32toh(word(at)) == sum[0] && be32toh(word(at + 4)) == sum[1]; };

  add(0, kLogSum);
  if (!isRight(kLogSum)) return std::nullopt;
  size_t frames = 0;
  for (size_t at = kLogHead; at + kFrame <= log.size(); at += kFrame, ++frames) {
    add(at, 8);
    add(at + kFrameHead, kPage);
    if (log.compare(at + kFrameSalt, 8, log, kLogSalt, 8) != 0 || !isRight(at + kFrameSum)) break;
  }
  return frames;
}

}  // namespace

fs::path LogOf(const fs::path& file) { return file.string() + "-wal"; }

int CommitsBehindDamage(const fs::path& log) {
  std::string bytes;
  if (fs::exists(log)) ReadPages(log, [&bytes](std::string_view page) { bytes += page; });
  if (bytes.size() < kLogHead + kFrame) return 0;
  // The salt stands in the log's head and in each frame. Only a damaged head makes the first frame a witness:
  // whoever dies just after the log has begun anew leaves old frames behind a new head.
  const std::optional<size_t> sound = SoundFrames(bytes);
  const std::string salt = bytes.substr(sound ? kLogSalt : kLogHead + kFrameSalt, 8);
  int commits = 0;
  for (size_t at = kLogHead + sound.value_or(0) * kFrame; at + kFrame <= bytes.size(); at += kFrame)
    commits +=
        bytes.substr(at + kFrameSalt, 8) == salt && bytes.substr(at + kFrameSize, 4) != std::string(4, 0);
  return commits;
}

SoleUse::SoleUse(const fs::path& file) : file_(open(file.c_str(), O_RDWR | O_CLOEXEC)) {
  // SQLite holds a lock on each file that it has open. Not every file system has locks.
  flock whole{};
  whole.l_type = F_WRLCK;
  if (file_ < 0 || fcntl(file_, F_OFD_SETLK, &whole) == 0 || (errno != EAGAIN && errno != EACCES)) return;
  close(file_);
  throw std::runtime_error("it is damaged, but another server uses it");
}

SoleUse::~SoleUse() {
  if (file_ >= 0) close(file_);
}

void CopyWhatReads(const fs::path& from, const fs::path& to) {
  if (!fs::exists(from)) return;
  const OpenFile copy(to, O_WRONLY | O_CREAT | O_TRUNC);
  bool written = true;
  ReadPages(from, [&](std::string_view page) {
    written = written && write(copy.handle, page.data(), page.size()) == std::ssize(page);
  });
  if (!written || fsync(copy.handle) != 0)
    throw std::runtime_error("it is damaged, and there is no room to rescue what can be read");
}

fs::path SuccessorOf(const fs::path& file) { return file.string() + ".rescued"; }

void PutSuccessorInPlace(const fs::path& file) {
  const fs::path successor = SuccessorOf(file);
  const SoleUse alone(successor);
  if (!fs::exists(successor)) return;                    // another start has just done it
  fsync(OpenFile(file.parent_path(), O_RDONLY).handle);  // the successor's name lasts before the others go

  auto name = [&file](int number) {
    return fs::path(file.string() + ".damaged" + (number > 1 ? std::to_string(number) : ""));
  };
  int number = 1;
  while (fs::exists(name(number)) || fs::exists(LogOf(name(number)))) ++number;
  if (fs::exists(file)) {
    engine::Log::Error("Database",
                       file.string() + " is damaged and kept as " + name(number).filename().string());
  } else if (number > 1 && !fs::exists(LogOf(name(number - 1)))) {
    --number;  // the last start has moved the file and died, and the log belongs to that one
  }
  // The successor must never meet the old log, nor the journal of a start that was killed.
  for (const std::string suffix : {"", "-wal", "-journal"})
    if (fs::exists(file.string() + suffix))
      fs::rename(file.string() + suffix, name(number).string() + suffix);
  fs::rename(successor, file);
}

void RemoveKeptCopies(const fs::path& file, std::chrono::seconds age) {
  const auto since = fs::file_time_type::clock::now() - age;
  const std::string prefix = file.filename().string() + ".damaged";
  std::vector<fs::path> copies;
  for (const auto& entry : fs::directory_iterator(file.parent_path()))
    if (entry.path().filename().string().starts_with(prefix) && entry.last_write_time() >= since)
      copies.push_back(entry.path());
  for (const fs::path& copy : copies) fs::remove(copy);
}

void RemoveDatabase(const fs::path& file) {
  for (const char* suffix : {"", "-wal", "-shm", "-journal"}) fs::remove(file.string() + suffix);
}

}  // namespace server
