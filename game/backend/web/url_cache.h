#pragma once

#include <cstdint>
#include <filesystem>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct URLHash {
  static uint64_t GetHash(std::string_view url);  // the same in every run, and wide enough to name files by
};

// Downloaded bytes by their address (or any key without a comma), kept for a later start until nobody has
// asked for them for two weeks. Changes reach the disk five seconds after the last one, and when the game
// ends; a thread writes them, so that no frame waits for the disk.
//
// On disk: an index "meta" (key, time, key, time ...) and a file an entry, all below DATA/downloads.
class URLCache {
 public:
  static constexpr float SAVE_TIME_WINDOW = 5;  // real seconds
  static constexpr int FileTimeout = 14;        // days

  explicit URLCache(std::filesystem::path folder);
  ~URLCache();                                          // saves
  static URLCache* GetInstance() { return instance_; }  // nothing calls it
  static bool Exists() { return instance_ != nullptr; }

  static bool Contains(std::string_view url);
  static std::optional<std::string> Fetch(std::string_view url);  // none when there is nothing readable
  static void Add(std::string_view url, std::string data);        // replaces what was there
  static void Remove(std::string_view url);
  static void ClearAll();

  void Tick();  // every frame: saves when it is due
  void Save();

 private:
  struct Entry {
    std::string url;
    int64_t lastDownloadTimestamp = 0;        // 100 ns since the year 1
    std::shared_ptr<const std::string> data;  // null until read
    bool unsaved = false;
  };

  void Load();
  void Housekeeping();
  Entry* Find(std::string_view url);
  std::filesystem::path MetadataFileName() const { return folder_ / "meta"; }
  std::filesystem::path FileOf(const Entry& entry) const;
  void Touch();  // something changed: save in a while

  static inline URLCache* instance_ = nullptr;
  std::filesystem::path folder_;
  std::vector<Entry> entries_;
  std::optional<double> lastChange_;
  std::future<void> writing_;
};

}  // namespace game
