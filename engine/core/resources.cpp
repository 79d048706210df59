/*
 * Turns content paths into real files and reads them whole, and writes files by way of a temporary
 * one. ReadText and ReadBytes both go through Find, which refuses paths that leave the folder,
 * looks in the cache and only then asks the disk. Find and SetRoot hold one mutex over the root
 * and the cache; the reading itself runs outside it. SetRoot empties the cache because the places
 * in it belong to the old folder.
 */
#include "engine/core/resources.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <mutex>

namespace engine {

namespace {
std::filesystem::path& RootFolder() {
  static auto* root = new std::filesystem::path("content");
  return *root;
}
// Where names were found, if at all; content doesn't change while the game runs.
std::map<std::string, std::optional<std::filesystem::path>, std::less<>>& Known() {
  static auto* known = new std::map<std::string, std::optional<std::filesystem::path>, std::less<>>;
  return *known;
}

std::mutex knownMutex;  // files are read ahead on another thread

bool Leaves(std::string_view path) {
  if (path.empty() || path.front() == '/' || path.find('\0') != std::string_view::npos) return true;
  // Compared part by part, so "a/../b" is refused while a name such as "a..b" passes.
  for (const std::filesystem::path& part : std::filesystem::path(path))
    if (part == "..") return true;
  return false;
}
}  // namespace

void Resources::SetRoot(std::filesystem::path folder) {
  std::lock_guard lock(knownMutex);
  RootFolder() = std::move(folder);
  Known().clear();
}

const std::filesystem::path& Resources::Root() { return RootFolder(); }

std::optional<std::filesystem::path> Resources::Find(std::string_view path) {
  if (Leaves(path)) return std::nullopt;
  std::lock_guard lock(knownMutex);
  auto known = Known().find(path);
  if (known != Known().end()) return known->second;
  // Entered empty before the search, so a miss is remembered too and the disk isn't asked again
  // until SetRoot.
  std::optional<std::filesystem::path>& place = Known()[std::string(path)];
  std::error_code error;
  std::filesystem::path exact = RootFolder() / path;
  if (!std::filesystem::is_regular_file(exact, error)) {
    std::filesystem::path found;
    // For "Data/Stars" the wanted start is "Stars.": Stars.csv fits, Stars.old.csv doesn't, as
    // another dot follows. Of several that fit, the smallest path wins, whatever order the folder
    // gives them in.
    std::string wanted = exact.filename().string() + ".";
    for (const auto& entry : std::filesystem::directory_iterator(exact.parent_path(), error)) {
      std::string name = entry.path().filename().string();
      if (name.starts_with(wanted) && name.find('.', wanted.size()) == std::string::npos &&
          entry.is_regular_file(error))
        if (found.empty() || entry.path() < found) found = entry.path();
    }
    if (found.empty()) return std::nullopt;
    exact = found;
  }
  return place = exact;
}

namespace {
template <class Bytes>
std::optional<Bytes> Read(const std::filesystem::path& file) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(file, error)) return std::nullopt;
  std::ifstream stream(file, std::ios::binary);
  if (!stream) return std::nullopt;
  Bytes content;
  content.resize(static_cast<size_t>(std::filesystem::file_size(file, error)));
  stream.read(reinterpret_cast<char*>(content.data()), static_cast<std::streamsize>(content.size()));
  // Cut to what was really read, should the stream end early.
  content.resize(static_cast<size_t>(stream.gcount()));
  return content;
}
}  // namespace

std::optional<std::string> ReadFile(const std::filesystem::path& file) { return Read<std::string>(file); }

std::optional<std::string> Resources::ReadText(std::string_view path) {
  std::optional<std::filesystem::path> file = Find(path);
  return file ? ReadFile(*file) : std::nullopt;
}

std::optional<std::vector<uint8_t>> Resources::ReadBytes(std::string_view path) {
  std::optional<std::filesystem::path> file = Find(path);
  return file ? Read<std::vector<uint8_t>>(*file) : std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder, std::string_view suffix) {
  std::vector<std::string> names;
  if (Leaves(folder)) return names;
  std::error_code error;
  // With an error code passed in, a folder that can't be opened gives an empty list instead of an
  // exception.
  for (const auto& entry : std::filesystem::directory_iterator(RootFolder() / folder, error)) {
    std::string name = entry.path().filename().string();
    if (name.ends_with(suffix) && entry.is_regular_file(error))
      names.push_back(std::string(folder) + "/" + name);
  }
  std::sort(names.begin(), names.end());
  return names;
}

bool WriteFileSafely(const std::filesystem::path& file, std::string_view content, bool ownerOnly) {
  std::error_code error;
  std::filesystem::create_directories(file.parent_path(), error);
  // In the target's own folder, so that the rename stays within one file system.
  std::string temporary = file.string() + ".new";
  int handle = open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, ownerOnly ? 0600 : 0644);
  if (handle < 0) return false;
  bool written = true;
  while (written && !content.empty()) {
    // write may take only a part, and the next round sends the rest. Empty content skips the loop
    // and gives an empty file.
    ssize_t count = write(handle, content.data(), content.size());
    written = count > 0;
    if (written) content.remove_prefix(static_cast<size_t>(count));
  }
  // The bytes must reach the disk before the rename, or a crash could leave the final name with
  // incomplete content.
  written = written && fsync(handle) == 0;
  close(handle);
  if (written) std::filesystem::rename(temporary, file, error);
  if (!written || error) {
    std::error_code ignored;
    std::filesystem::remove(temporary, ignored);
    return false;
  }
  return true;
}

}  // namespace engine
