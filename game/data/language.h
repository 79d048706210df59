#pragma once

#include <string>
#include <string_view>

namespace game {

// Languages as devices name them; the numbers are stored in no file.
enum class SystemLanguage {
  English = 10,
  French = 14,
  German = 15,
  Italian = 21,
  Japanese = 22,
  Korean = 23,
  Portuguese = 28,
  Russian = 30,
  Spanish = 34,
  ChineseSimplified = 40,
  ChineseTraditional = 41,
  Unknown = 42,
};

// The languages that the game speaks, and their codes in the player's record and in the names of text tables.
struct Language {
  static constexpr SystemLanguage DefaultLanguage = SystemLanguage::English;

  static std::string Serialize(SystemLanguage language);  // "zh-hans"; "" when not supported
  static SystemLanguage Deserialize(
      std::string_view code);  // in any letter case; English for everything unknown
  static bool IsSupported(SystemLanguage language);
  // Unknown when the game doesn't speak it.
  static SystemLanguage OfLocale(std::string_view locale);  // "de_CH.UTF-8", "zh-TW"
  static SystemLanguage OfDevice();
};

}  // namespace game
