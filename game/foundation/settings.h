#pragma once

#include <string>
#include <string_view>

#include "engine/core/event.h"
#include "engine/core/ordered_map.h"
#include "game/data/language.h"

namespace game {

// What the player chose on this device: sound, camera, language. Kept in the preferences, never on the
// server.
class Settings {
 public:
  static constexpr std::string_view PREFS_KEY_SOUND = "SoundEnabled";
  static constexpr std::string_view PREFS_KEY_MUSIC = "MusicEnabled";
  static constexpr std::string_view PREFS_KEY_NOTIFICATIONS = "NotificationsEnabled";
  static constexpr std::string_view PREFS_KEY_BATTERY_SAVER = "BatterySaverEnabled";
  static constexpr std::string_view PREFS_KEY_FIRST_PERSON_VIEW = "FirstPersonView";
  static constexpr std::string_view PREFS_KEY_CINEMATIC_TRICKS = "CinematicTricks";
  static constexpr std::string_view PREFS_KEY_SHOW_CONTROL_BUTTON = "ShowControlButton";
  static constexpr std::string_view PREFS_KEY_USE_DEBUG_STATS = "DebugStatsEnabled";
  static constexpr std::string_view PREFS_KEY_DEBUG_STAT_TOPSPEED = "DebugStat_TopSpeed";
  static constexpr std::string_view PREFS_KEY_DEBUG_STAT_ACCELERATION = "DebugStat_Acceleration";
  static constexpr std::string_view PREFS_KEY_DEBUG_STAT_SUSPENSION = "DebugStat_Suspension";
  static constexpr std::string_view PREFS_KEY_DEBUG_STAT_TRACTION = "DebugStat_Traction";
  static constexpr std::string_view PREFS_KEY_LANGUAGE = "Language";

  // Stores the defaults of switches that were never stored.
  static void SetDefaults();

  // The switches, by their key. Reading one that was never stored stores "off".
  static bool IsFlagEnabled(std::string_view key);
  static void SetFlag(std::string_view key, bool value);

  static bool SoundsOn() { return IsFlagEnabled(PREFS_KEY_SOUND); }
  static bool MusicOn() { return IsFlagEnabled(PREFS_KEY_MUSIC); }
  static bool NotificationsOn() { return IsFlagEnabled(PREFS_KEY_NOTIFICATIONS); }
  static bool BatterySaverOn() { return IsFlagEnabled(PREFS_KEY_BATTERY_SAVER); }
  static bool FirstPersonCameraOn() { return IsFlagEnabled(PREFS_KEY_FIRST_PERSON_VIEW); }
  static bool CinematicTricksOn() { return IsFlagEnabled(PREFS_KEY_CINEMATIC_TRICKS); }
  static bool ShowControlButton() { return IsFlagEnabled(PREFS_KEY_SHOW_CONTROL_BUTTON); }
  static bool UseDebugStats() { return IsFlagEnabled(PREFS_KEY_USE_DEBUG_STATS); }

  // Numbers, by their key. Reading one that was never stored stores 0; setting one tells nobody.
  static int ReadValue(std::string_view key);
  static void SetValue(std::string_view key, int value);

  // The developer's bike statistics, in thousandths.
  static int DebugStat_TopSpeed() { return ReadValue(PREFS_KEY_DEBUG_STAT_TOPSPEED); }
  static int DebugStat_Acceleration() { return ReadValue(PREFS_KEY_DEBUG_STAT_ACCELERATION); }
  static int DebugStat_Suspension() { return ReadValue(PREFS_KEY_DEBUG_STAT_SUSPENSION); }
  static int DebugStat_Traction() { return ReadValue(PREFS_KEY_DEBUG_STAT_TRACTION); }
  static void SetDebugStat(std::string_view key, int value);  // kept within 0..1000

  static SystemLanguage Language();  // Unknown until one was chosen
  static void SetLanguage(SystemLanguage language);

  // Everything that statistics note about the player's choices.
  static engine::OrderedMap<std::string, std::string> CurrentValues();
  // A switch was set: its key and its new value.
  static inline engine::Event<std::string, bool> changed;
};

}  // namespace game
