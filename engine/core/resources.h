#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Files below the content folder, by path with forward slashes. Paths that leave the folder are refused.
class Resources {
 public:
  static void SetRoot(std::filesystem::path folder);
  static const std::filesystem::path& Root();
  // The real file of "Data/Stars" or "Data/Stars.csv"; without suffix any one file of that name is found.
  static std::optional<std::filesystem::path> Find(std::string_view path);
  static std::optional<std::string> ReadText(std::string_view path);
  static std::optional<std::vector<uint8_t>> ReadBytes(std::string_view path);
  // Files directly in a folder, sorted, as resource paths with suffix.
  static std::vector<std::string> List(std::string_view folder, std::string_view suffix = "");
};

// Whole files, written so that a crash leaves the old or the new content: temporary file, flush, rename.
bool WriteFileSafely(const std::filesystem::path& file, std::string_view content, bool ownerOnly = false);
std::optional<std::string> ReadFile(const std::filesystem::path& file);

}  // namespace engine
