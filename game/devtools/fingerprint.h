#pragma once

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/core/resources.h"

namespace game {

inline bool IsCode(const std::filesystem::path& file) {
  return file.extension() == ".h" || file.extension() == ".cpp";
}

// Another text whenever one of the files differs, or the code below one of the folders among them: so
// builders know what is up to date. Comments, layout and programs (in folders called "command") don't count.
inline std::string FingerprintOf(const std::vector<std::filesystem::path>& places) {
  namespace fs = std::filesystem;
  std::vector<fs::path> files;
  for (const fs::path& place : places) {
    if (!fs::is_directory(place)) {
      files.push_back(place);
      continue;
    }
    for (const fs::path& file : fs::recursive_directory_iterator(place))
      if (IsCode(file) && file.parent_path().filename() != "command") files.push_back(file);
  }
  std::ranges::sort(files);
  uint64_t hash = 14695981039346656037u;
  for (const fs::path& file : files) {
    std::string text = file.filename().string() + engine::ReadFile(file).value_or("");
    if (IsCode(file)) {
      for (size_t at = 0; (at = text.find("//", at)) != text.npos;) text.erase(at, text.find('\n', at) - at);
      std::erase_if(text, [](char c) { return c == ' ' || c == '\n'; });
    }
    for (unsigned char byte : text) hash = (hash ^ byte) * 1099511628211u;
  }
  return std::to_string(hash);
}

}  // namespace game
