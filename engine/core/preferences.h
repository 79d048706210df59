#pragma once

#include <string>
#include <string_view>

namespace engine {

// Small settings by key (exact case), kept in the data folder. Written by Save and when the game ends.
class Preferences {
 public:
  static bool Has(std::string_view key);
  static int GetInt(std::string_view key, int fallback = 0);
  static float GetFloat(std::string_view key, float fallback = 0);
  static std::string GetString(std::string_view key, std::string_view fallback = "");
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetString(std::string_view key, std::string_view value);
  static void Delete(std::string_view key);
  static void Save();
};

}  // namespace engine
