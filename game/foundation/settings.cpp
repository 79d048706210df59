/*
 * Stores the player's switches, debug numbers and language in the device's preferences. One table
 * of switches serves both the defaults and the report for statistics. Flags are read through the
 * number functions, and setting one also raises an event.
 */
#include "game/foundation/settings.h"

#include <algorithm>

#include "engine/core/preferences.h"

namespace game {
namespace {

using engine::Preferences;

struct Switch {
  std::string_view key;
  int fallback;
};

constexpr Switch kSwitches[] = {{Settings::PREFS_KEY_SOUND, 1},
                                {Settings::PREFS_KEY_MUSIC, 1},
                                {Settings::PREFS_KEY_NOTIFICATIONS, 1},
                                {Settings::PREFS_KEY_BATTERY_SAVER, 0},
                                {Settings::PREFS_KEY_FIRST_PERSON_VIEW, 0},
                                {Settings::PREFS_KEY_CINEMATIC_TRICKS, 0},
                                {Settings::PREFS_KEY_SHOW_CONTROL_BUTTON, 0},
                                {Settings::PREFS_KEY_USE_DEBUG_STATS, 0}};

}  // namespace

void Settings::SetDefaults() {
  // Has to run before the first read: ReadValue stores 0 for an absent key, and the default would
  // then be skipped.
  for (const Switch& entry : kSwitches)
    if (!Preferences::Has(entry.key)) Preferences::SetInt(entry.key, entry.fallback);
}

bool Settings::IsFlagEnabled(std::string_view key) { return ReadValue(key) > 0; }

void Settings::SetFlag(std::string_view key, bool value) {
  // Stored before the event, so a listener that reads the switch finds the new value. The event is
  // raised even when the value is the same.
  Preferences::SetInt(key, value);
  changed(std::string(key), value);
}

int Settings::ReadValue(std::string_view key) {
  if (!Preferences::Has(key)) SetValue(key, 0);
  return Preferences::GetInt(key);
}

void Settings::SetValue(std::string_view key, int value) { Preferences::SetInt(key, value); }

// 1500 is stored as 1000, and -5 as 0.
void Settings::SetDebugStat(std::string_view key, int value) { SetValue(key, std::clamp(value, 0, 1000)); }

SystemLanguage Settings::Language() {
  if (!Preferences::Has(PREFS_KEY_LANGUAGE)) return SystemLanguage::Unknown;
  std::string code = Preferences::GetString(PREFS_KEY_LANGUAGE);
  if (!code.empty()) return game::Language::Deserialize(code);
  // An empty code counts as no choice, and its entry is dropped.
  Preferences::Delete(PREFS_KEY_LANGUAGE);
  return SystemLanguage::Unknown;
}

void Settings::SetLanguage(SystemLanguage language) {
  std::string code = game::Language::Serialize(language);
  // A language without a code clears the choice, so Language gives Unknown afterwards.
  if (code.empty()) {
    Preferences::Delete(PREFS_KEY_LANGUAGE);
  } else {
    Preferences::SetString(PREFS_KEY_LANGUAGE, code);
  }
}

engine::OrderedMap<std::string, std::string> Settings::CurrentValues() {
  engine::OrderedMap<std::string, std::string> values;
  for (const Switch& entry : kSwitches)
    values[std::string(entry.key)] = IsFlagEnabled(entry.key) ? "True" : "False";
  values[std::string(PREFS_KEY_LANGUAGE)] = game::Language::Serialize(Language());
  return values;
}

}  // namespace game
