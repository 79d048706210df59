/*
 * Builds a temporary content folder in which `tables` and `server` are copies, so that Write can't
 * change the originals, while everything else is only linked.
 */
#pragma once

#include <filesystem>
#include <string>

#include "engine/core/resources.h"
#include "engine/core/temporary_folder.h"

// The game's content, with tables that a test may replace before its server starts.
class OwnContent {
 public:
  OwnContent() {
    namespace fs = std::filesystem;
    // Absolute, because a relative link would be looked up from the temporary folder.
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::absolute(CONTENT_DIR))) {
      std::string name = entry.path().filename();
      if (name == "tables" || name == "server")
        fs::copy(entry.path(), folder_ / name, fs::copy_options::recursive);
      else
        fs::create_symlink(entry.path(), folder_ / name);
    }
  }

  std::filesystem::path path() const { return folder_.path(); }
  void Write(const std::string& table, const std::string& json) {  // "tables/mentors"
    engine::WriteFileSafely(folder_ / (table + ".json"), json);
  }

 private:
  engine::TemporaryFolder folder_;
};
