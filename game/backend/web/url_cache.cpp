/*
 * Stores data by URL between runs, as an index of URLs with times and one file per entry, named by
 * a hash. The game server's address is cut from a URL before it becomes a key, so entries are
 * found again when the server has moved to another port. The constructor loads and ages the
 * entries, Fetch reads their data when first asked, and changes gather until Tick or the
 * destructor saves them. Save hands a snapshot to a background task, so the caller waits only when
 * an earlier write is still running.
 */
#include "game/backend/web/url_cache.h"
#include "game/backend/requests/network_client.h"

#include <charconv>
#include <chrono>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/net/crypto.h"
#include "game/backend/ticks.h"
#include "game/data/text.h"

namespace game {

namespace {
int64_t NowTicks() { return TicksOf(std::chrono::system_clock::now()); }
// A local game server has another port at each start.
std::string_view WithoutGameServer(std::string_view url) {
  const std::string& server = NetworkClient::SERVER_ADDRESS;
  // The slash in the test keeps a server on port 4000 from matching one on port 40001. It stays in
  // the result: the key of a picture on the server is "/a.png".
  return url.starts_with(server + "/") ? url.substr(server.size()) : url;
}

}  // namespace

uint64_t URLHash::GetHash(std::string_view url) {
  // Sixteen hex digits are 64 bits, which just fit the result. The digits "00000000000000ff" give
  // 255, and FileOf then names the file "255".
  return std::stoull(engine::Sha256Hex(url).substr(0, 16), nullptr, 16);
}

URLCache::URLCache(std::filesystem::path folder) : folder_(std::move(folder)) {
  if (!instance_) instance_ = this;
  Load();
  Housekeeping();
}

URLCache::~URLCache() {
  if (lastChange_) Save();
  // Save only starts the write; it has to finish before the object goes.
  if (writing_.valid()) writing_.wait();
  if (instance_ == this) instance_ = nullptr;
}

std::filesystem::path URLCache::FileOf(const Entry& entry) const {
  // The stored key has already lost the server's address, so the file name doesn't depend on the
  // port either.
  return folder_ / std::to_string(URLHash::GetHash(entry.url));
}

void URLCache::Load() {
  std::optional<std::string> index = engine::ReadFile(MetadataFileName());
  if (!index || index->empty()) return;
  std::vector<std::string> parts = Split(*index, ',');
  if (parts.size() % 2) return;
  for (size_t i = 0; i < parts.size(); i += 2) {
    Entry entry;
    entry.url = parts[i];
    auto [end, error] = std::from_chars(parts[i + 1].data(), parts[i + 1].data() + parts[i + 1].size(),
                                        entry.lastDownloadTimestamp);
    // from_chars stops at the first character that is no digit, so `end` is checked too: "123x"
    // would otherwise pass as 123.
    bool isTime = error == std::errc() && end == parts[i + 1].data() + parts[i + 1].size();
    std::error_code ignored;
    if (isTime && std::filesystem::exists(FileOf(entry), ignored)) entries_.push_back(std::move(entry));
  }
}

void URLCache::Housekeeping() {
  int64_t oldest = NowTicks() - Ticks(std::chrono::days(FileTimeout)).count();
  size_t removed = std::erase_if(entries_, [&](const Entry& entry) {
    // An entry exactly at the limit stays. Add and Fetch both renew the timestamp, so the age
    // counts from the last use.
    if (entry.lastDownloadTimestamp >= oldest) return false;
    std::error_code ignored;
    std::filesystem::remove(FileOf(entry), ignored);
    return true;
  });
  if (removed) Save();
}

URLCache::Entry* URLCache::Find(std::string_view url) {
  // Callers pass full URLs, the entries hold shortened ones. The pointer returned is good only
  // until entries_ grows or shrinks.
  url = WithoutGameServer(url);
  for (Entry& entry : entries_)
    if (entry.url == url) return &entry;
  return nullptr;
}

void URLCache::Touch() { lastChange_ = engine::Time::unscaledNow; }

bool URLCache::Contains(std::string_view url) { return instance_ && instance_->Find(url); }

std::optional<std::string> URLCache::Fetch(std::string_view url) {
  Entry* entry = instance_ ? instance_->Find(url) : nullptr;
  if (!entry) return std::nullopt;
  if (!entry->data) {
    std::optional<std::string> data = engine::ReadFile(instance_->FileOf(*entry));
    if (data && !data->empty()) entry->data = std::make_shared<const std::string>(*std::move(data));
  }
  entry->lastDownloadTimestamp = NowTicks();
  instance_->Touch();
  return entry->data ? std::optional(*entry->data) : std::nullopt;
}

void URLCache::Add(std::string_view url, std::string data) {
  if (!instance_ || url.empty() || url.find(',') != url.npos) return;
  Entry* entry = instance_->Find(url);
  if (!entry) {
    instance_->entries_.push_back({std::string(WithoutGameServer(url))});
    entry = &instance_->entries_.back();
  }
  entry->lastDownloadTimestamp = NowTicks();
  entry->data = std::make_shared<const std::string>(std::move(data));
  // Marks the data for the next Save; unmarked entries only get their place in the index.
  entry->unsaved = true;
  instance_->Touch();
}

void URLCache::Remove(std::string_view url) {
  Entry* entry = instance_ ? instance_->Find(url) : nullptr;
  if (!entry) return;
  // Waits first, as a write under way may hold this very file and would create it again.
  if (instance_->writing_.valid()) instance_->writing_.wait();
  std::error_code ignored;
  std::filesystem::remove(instance_->FileOf(*entry), ignored);
  // The distance from the first element turns the pointer into an iterator. `entry` must not be
  // used afterwards.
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
  // With no entries the index is empty, and Save removes its file instead of writing it.
  instance_->Save();
}

void URLCache::Tick() {
  if (lastChange_ && engine::Time::unscaledNow - *lastChange_ > SAVE_TIME_WINDOW) Save();
}

void URLCache::Save() {
  lastChange_.reset();
  std::string index;
  std::vector<std::pair<std::filesystem::path, std::shared_ptr<const std::string>>> files;
  for (Entry& entry : entries_) {
    // Two entries make "/a,10,/b,20", the pairs that Load reads back.
    index += (index.empty() ? "" : ",") + entry.url + "," + std::to_string(entry.lastDownloadTimestamp);
    // `unsaved` is set only together with `data`, so the pointer isn't null here.
    if (entry.unsaved && !entry.data->empty()) files.emplace_back(FileOf(entry), entry.data);
    entry.unsaved = false;
  }
  // Without this wait two tasks could write the same files at once, as the new one may start
  // before the assignment waits for the old.
  if (writing_.valid()) writing_.wait();
  writing_ = std::async(std::launch::async,
                        [meta = MetadataFileName(), index = std::move(index), files = std::move(files)] {
                          // The task works on captured copies and shared strings, not on members,
                          // so the entries may change meanwhile.
                          std::error_code error;
                          if (index.empty()) {
                            std::filesystem::remove(meta, error);
                            return;
                          }
                          std::filesystem::create_directories(meta.parent_path(), error);
                          bool written = true;
                          for (const auto& [file, data] : files)
                            written &= engine::WriteFileSafely(file, *data);
                          written &= engine::WriteFileSafely(meta, index);
                          if (!written)
                            engine::Log::Warning("URLCache", "can't write to " + meta.parent_path().string());
                        });
}

}  // namespace game
