/*
 * Keeps data by URL, in memory and in a folder from which the next run can load it. The
 * constructor reads the index and drops what is too old; the static functions then work on the
 * first instance made and have no effect without one. Fetch, Add and Remove only note the time of
 * the change, and Tick saves once the changes have paused. No lock guards the entries, so callers
 * must not use them from several threads at once.
 */
#include "game/backend/url_cache.h"

#include <charconv>
#include <chrono>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/net/crypto.h"

namespace game {
namespace {

constexpr int64_t kTicksASecond = 10'000'000;
constexpr int64_t kUnixEpochTicks = 621'355'968'000'000'000;  // from the year 1 to 1970

int64_t NowTicks() {
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return kUnixEpochTicks +
         std::chrono::duration_cast<std::chrono::duration<int64_t, std::ratio<1, kTicksASecond>>>(now)
             .count();
}

// The parts are views into `text`, which must outlive them. The `<=` keeps an empty last part:
// "a," gives "a" and "".
std::vector<std::string_view> SplitAtCommas(std::string_view text) {
  std::vector<std::string_view> parts;
  for (size_t begin = 0; begin <= text.size();) {
    size_t end = std::min(text.find(',', begin), text.size());
    parts.push_back(text.substr(begin, end - begin));
    begin = end + 1;
  }
  return parts;
}

}  // namespace

URLCache::URLCache(std::filesystem::path folder) : folder_(std::move(folder)) {
  if (!instance_) instance_ = this;
  Load();
  Housekeeping();
}

URLCache::~URLCache() {
  if (lastChange_) Save();
  if (writing_.valid()) writing_.wait();
  if (instance_ == this) instance_ = nullptr;
}

std::filesystem::path URLCache::FileOf(const Entry& entry) const {
  // 32 hex digits, 128 bits of the hash, give a name of fixed length without any character of the
  // URL.
  return folder_ / engine::Sha256Hex(entry.url).substr(0, 32);
}

void URLCache::Load() {
  std::optional<std::string> index = engine::ReadFile(folder_ / "meta");
  if (!index || index->empty()) return;
  std::vector<std::string_view> parts = SplitAtCommas(*index);
  // URLs and times alternate, so with an odd count the pairs can't be trusted and the whole index
  // is ignored. Below, a bad time or a missing file costs just that one entry.
  if (parts.size() % 2) return;
  for (size_t i = 0; i < parts.size(); i += 2) {
    Entry entry;
    entry.url = parts[i];
    auto [end, error] = std::from_chars(parts[i + 1].data(), parts[i + 1].data() + parts[i + 1].size(),
                                        entry.lastDownloadTimestamp);
    bool isTime = error == std::errc() && end == parts[i + 1].data() + parts[i + 1].size();
    std::error_code ignored;
    if (isTime && std::filesystem::exists(FileOf(entry), ignored)) entries_.push_back(std::move(entry));
  }
}

void URLCache::Housekeeping() {
  // Widened to 64 bits first: a single day is already 864,000,000,000 ticks.
  int64_t oldest = NowTicks() - int64_t{FileTimeout} * 24 * 3600 * kTicksASecond;
  size_t removed = std::erase_if(entries_, [&](const Entry& entry) {
    if (entry.lastDownloadTimestamp >= oldest) return false;
    std::error_code ignored;
    std::filesystem::remove(FileOf(entry), ignored);
    return true;
  });
  if (removed) Save();
}

URLCache::Entry* URLCache::Find(std::string_view url) {
  for (Entry& entry : entries_)
    if (entry.url == url) return &entry;
  return nullptr;
}

void URLCache::Touch() { lastChange_ = engine::Time::unscaledNow; }

bool URLCache::Contains(std::string_view url) { return instance_ && instance_->Find(url); }

std::optional<std::string> URLCache::Fetch(std::string_view url) {
  Entry* entry = instance_ ? instance_->Find(url) : nullptr;
  if (!entry) return std::nullopt;
  // Read from disk at the first use; after that the data stays in memory. An unreadable or empty
  // file gives nullopt.
  if (!entry->data) {
    std::optional<std::string> data = engine::ReadFile(instance_->FileOf(*entry));
    if (data && !data->empty()) entry->data = std::make_shared<const std::string>(*std::move(data));
  }
  entry->lastDownloadTimestamp = NowTicks();
  instance_->Touch();
  return entry->data ? std::optional(*entry->data) : std::nullopt;
}

void URLCache::Add(std::string_view url, std::string data) {
  // A comma in the URL would shift the pairs when Load splits the index.
  if (!instance_ || url.empty() || url.find(',') != url.npos) return;
  Entry* entry = instance_->Find(url);
  if (!entry) {
    instance_->entries_.push_back({std::string(url)});
    entry = &instance_->entries_.back();
  }
  entry->lastDownloadTimestamp = NowTicks();
  // A new string, not a change to the old one, which a running write may still hold.
  entry->data = std::make_shared<const std::string>(std::move(data));
  entry->unsaved = true;
  instance_->Touch();
}

void URLCache::Remove(std::string_view url) {
  Entry* entry = instance_ ? instance_->Find(url) : nullptr;
  if (!entry) return;
  // A running write could otherwise put the file back after its removal.
  if (instance_->writing_.valid()) instance_->writing_.wait();
  std::error_code ignored;
  std::filesystem::remove(instance_->FileOf(*entry), ignored);
  instance_->entries_.erase(instance_->entries_.begin() + (entry - instance_->entries_.data()));
  instance_->Touch();
}

void URLCache::ClearAll() {
  if (!instance_ || instance_->entries_.empty()) return;
  if (instance_->writing_.valid()) instance_->writing_.wait();
  for (const Entry& entry : instance_->entries_) {
    std::error_code ignored;
    std::filesystem::remove(instance_->FileOf(entry), ignored);
  }
  instance_->entries_.clear();
  instance_->Save();
}

void URLCache::Tick() {
  // Each change restarts the window, so a burst of them ends in one save.
  if (lastChange_ && engine::Time::unscaledNow - *lastChange_ > SAVE_TIME_WINDOW) Save();
}

void URLCache::Save() {
  lastChange_.reset();
  std::string index;
  std::vector<std::pair<std::filesystem::path, std::shared_ptr<const std::string>>> files;
  for (Entry& entry : entries_) {
    index += (index.empty() ? "" : ",") + entry.url + "," + std::to_string(entry.lastDownloadTimestamp);
    if (entry.unsaved && !entry.data->empty()) files.emplace_back(FileOf(entry), entry.data);
    entry.unsaved = false;
  }
  // The assignment alone would wait too late: std::async may start the new task while the old one
  // still writes.
  if (writing_.valid()) writing_.wait();
  writing_ =
      std::async(std::launch::async, [folder = folder_, index = std::move(index), files = std::move(files)] {
        std::error_code error;
        if (index.empty()) {
          std::filesystem::remove(folder / "meta", error);
          return;
        }
        std::filesystem::create_directories(folder, error);
        bool written = true;
        // Data goes before the index that names it. `&=` doesn't short-circuit, so the other files
        // are still tried after a failure.
        for (const auto& [file, data] : files) written &= engine::WriteFileSafely(file, *data);
        written &= engine::WriteFileSafely(folder / "meta", index);
        if (!written) engine::Log::Warning("URLCache", "can't write to " + folder.string());
      });
}

}  // namespace game
