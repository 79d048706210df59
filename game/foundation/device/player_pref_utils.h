#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/preferences.h"

namespace game {

// Preferences that must be on the disk at once, and whose absence can be told from 0.
struct PlayerPrefUtils {
  static bool HasKey(std::string_view key) { return engine::Preferences::Has(key); }
  static int GetInt(std::string_view key) { return engine::Preferences::GetInt(key, -1); }
  static float GetFloat(std::string_view key) { return engine::Preferences::GetFloat(key, -1); }
  static std::optional<std::string> GetString(std::string_view key) {
    return HasKey(key) ? std::optional(engine::Preferences::GetString(key)) : std::nullopt;
  }

  static void SaveInt(std::string_view key, int value) {
    engine::Preferences::SetInt(key, value);
    engine::Preferences::Save();
  }

  // Nothing calls these.
  static void SaveFloat(std::string_view key, float value) {
    engine::Preferences::SetFloat(key, value);
    engine::Preferences::Save();
  }
  static void SaveString(std::string_view key, std::string_view value) {
    engine::Preferences::SetString(key, value);
    engine::Preferences::Save();
  }
};

}  // namespace game
