#pragma once

#include <filesystem>

namespace engine {

// A new, empty folder that no other process knows, deleted with all that is in it when this object goes.
// Tests run side by side, so whatever they write belongs in one of these.
class TemporaryFolder {
 public:
  TemporaryFolder();  // throws when the system has no room for one
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const std::filesystem::path& path() const { return path_; }
  std::filesystem::path operator/(const std::filesystem::path& inside) const { return path_ / inside; }

 private:
  std::filesystem::path path_;
};

}  // namespace engine
