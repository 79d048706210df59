#include "server/storage/damage.h"

#include <string>
#include <vector>

#include "engine/core/resources.h"

namespace server {

namespace fs = std::filesystem;

fs::path LogOf(const fs::path& file) { return file.string() + "-wal"; }

int CommitsBehind(const fs::path& log, int frames) {
  // The log's layout, in bytes. A frame is a page with a head; the last frame of a transaction names the
  // database's size, and frames left over from before the log began anew have another salt.
  constexpr size_t kLogHead = 32, kLogSalt = 16;
  constexpr size_t kFrame = 24 + 4096, kFrameSize = 4, kFrameSalt = 8;
  const std::string bytes = engine::ReadFile(log).value_or("");
  if (bytes.size() < kLogHead + kFrame) return 0;
  // The salt stands in the log's head and in each frame; either copy may be damaged.
  const std::string salt = bytes.substr(kLogSalt, 8), firstSalt = bytes.substr(kLogHead + kFrameSalt, 8);
  int commits = 0;
  for (size_t at = kLogHead + static_cast<size_t>(frames) * kFrame; at + kFrame <= bytes.size();
       at += kFrame) {
    std::string own = bytes.substr(at + kFrameSalt, 8);
    if (own == salt || own == firstSalt) commits += bytes.substr(at + kFrameSize, 4) != std::string(4, 0);
  }
  return commits;
}

fs::path KeepDamaged(const fs::path& file) {
  fs::path kept = file.string() + ".damaged";
  for (int number = 2; fs::exists(kept) || fs::exists(LogOf(kept)); ++number)
    kept = file.string() + ".damaged" + std::to_string(number);
  if (fs::exists(file)) fs::copy_file(file, kept);
  if (fs::exists(LogOf(file))) fs::copy_file(LogOf(file), LogOf(kept));
  return kept;
}

void RemoveKeptCopies(const fs::path& file) {
  const std::string prefix = file.filename().string() + ".damaged";
  std::vector<fs::path> copies;
  for (const auto& entry : fs::directory_iterator(file.parent_path()))
    if (entry.path().filename().string().starts_with(prefix)) copies.push_back(entry.path());
  for (const fs::path& copy : copies) fs::remove(copy);
}

void RemoveDatabase(const fs::path& file) {
  for (const char* suffix : {"", "-wal", "-shm"}) fs::remove(file.string() + suffix);
}

}  // namespace server
