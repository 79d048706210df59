/*
 * Keeps the game's switches in two maps and answers whether one is on. The persistent map takes
 * its values from the player record, remote variables and the table of game events; an entry in
 * the temporary map hides the persistent one. SetFlag changes just the map and may launch a
 * tutorial. The SetLocal methods go through it and then call RefreshData, which copies the enabled
 * names into the player record and refreshes the markers.
 */
#include "game/foundation/flags.h"

#include <charconv>

#include "engine/core/log.h"
#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/data/tables.h"
#include "game/data/text.h"
#include "game/foundation/calls/telemetry_calls.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/calls/widget_calls.h"

namespace game {

namespace {

// The enum in the header is made from the same list, so names and numbers can't drift apart.
#define GAME_FLAG(name, number) {#name, number},
constexpr EnumName kNames[] = {
#include "game/foundation/flag_list.inc"
};
#undef GAME_FLAG

using Layer = engine::OrderedMap<Flags::Flag, int>;
Layer persistent, temporary;

}  // namespace

std::span<const EnumName> EnumNamesOf(Flags::Flag) { return kNames; }

std::optional<Flags::Flag> Flags::Parse(std::string_view name) {
  for (const EnumName& known : kNames)
    if (EqualIgnoringCase(known.name, name)) return static_cast<Flag>(known.value);
  return std::nullopt;
}

std::string_view Flags::NameOf(Flag flag) {
  for (const EnumName& known : kNames)
    if (known.value == flag) return known.name;
  return "";
}

std::vector<std::string> Flags::FlagNames() {
  std::vector<std::string> names;
  for (const EnumName& known : kNames) names.emplace_back(known.name);
  return names;
}

bool Flags::IsFlagEnabled(Flag flag) {
  // An entry of 0 counts too: a flag at 1 in the persistent map is off while its temporary entry
  // is false.
  if (const int* value = temporary.Find(flag)) return *value > 0;
  return GetFlag(flag) > 0;
}

int Flags::GetFlag(Flag flag) { return persistent.Get(flag); }

void Flags::ClearAll() { persistent.clear(); }

void Flags::SetFlag(Flag flag, int value, bool ignoreTutorial) {
  // A known flag just gets its new value. Only a flag that enters the map with a value above 0 can
  // launch a tutorial, so one first set to 0 and later to 1 launches none.
  if (int* known = persistent.Find(flag)) {
    *known = value;
    return;
  }
  persistent[flag] = value;
  if (value > 0 && !ignoreTutorial) Upstairs<TutorialCalls>().CheckAndLaunchTutorial(flag);
}

void Flags::SetFlag(std::string_view name, int value, bool ignoreTutorial) {
  if (std::optional<Flag> flag = Parse(name)) SetFlag(*flag, value, ignoreTutorial);
}

void Flags::SetFlags(const std::vector<std::string>& names) {
  ClearAll();
  // Writes straight into the map instead of calling SetFlag, so that loading a record launches no
  // tutorials. Unknown names are dropped.
  for (const std::string& name : names)
    if (std::optional<Flag> flag = Parse(name)) persistent[*flag] = 1;
}

void Flags::SetFlagsFromVariables(const Variables& variables) {
  for (const auto& [name, text] : variables) {
    int value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character that doesn't fit, so the end is checked as well:
    // "12a" reads 12 but is refused, and so is an empty text.
    if (error != std::errc() || end != text.data() + text.size()) {
      engine::Log::Warning("Flags", "Cannot convert flag " + name + " value to integer '" + text + "'");
    } else if (value != -1) {
      SetFlag(name, value);
    }
  }
}

void Flags::UpdateFlagsFromVariables() {
  if (std::optional<Variables> variables = Upstairs<TelemetryCalls>().RemoteFlags())
    SetFlagsFromVariables(*variables);
}

void Flags::SetTemporaryFlag(Flag flag, bool value) { temporary[flag] = value; }

void Flags::SetTemporaryFlag(std::string_view name, bool value) {
  if (std::optional<Flag> flag = Parse(name)) SetTemporaryFlag(*flag, value);
}

void Flags::SetTemporaryFlags(const std::vector<std::string>& overrides) {
  for (std::string_view name : overrides) {
    // The name is a view, so cutting off the "!" leaves the caller's text untouched. A lone "!"
    // has no name left and is skipped.
    bool value = !name.starts_with('!');
    if (!value) name.remove_prefix(1);
    if (!name.empty()) SetTemporaryFlag(name, value);
  }
}

void Flags::SetTemporaryFlagsToFalse() {
  for (Flag flag : {Cornering, BigAir, Scrubs, Tricks, LandingBoost}) SetTemporaryFlag(flag, false);
}

void Flags::ClearTemporaries() { temporary.clear(); }

const FlagData* Flags::GetFlagData(std::string_view gameEvent) {
  return DataContext::Current().tables->gameFlags->Find(gameEvent);
}

void Flags::SetLocalFlags(std::string_view gameEvent, bool ignoreTutorial) {
  const FlagData* data = GetFlagData(gameEvent);
  // An event that isn't in the table changes nothing, so the record and markers needn't be
  // refreshed.
  if (!data) return;
  for (const auto& [name, value] : data->unlocks) SetFlag(name, value, ignoreTutorial);
  RefreshData();
}

void Flags::SetLocalFlags(const std::vector<std::string>& gameEvents, bool ignoreTutorial) {
  if (gameEvents.empty()) return;
  for (const std::string& gameEvent : gameEvents) SetLocalFlags(gameEvent, ignoreTutorial);
  // Each known event has refreshed the record and markers by now; the evaluation runs once, after
  // the whole list.
  Upstairs<WidgetCalls>().EvaluateMarkers();
}

void Flags::SetLocalFlag(Flag flag, bool value) {
  SetFlag(flag, value);
  RefreshData();
}

std::vector<Flags::Flag> Flags::GetParsedFlags(std::string_view gameEvent) {
  std::vector<Flag> flags;
  const FlagData* data = GetFlagData(gameEvent);
  if (!data) return flags;
  // Entries with the value 0 switch a flag off and are left out, as are unknown names.
  for (const auto& [name, value] : data->unlocks)
    if (std::optional<Flag> flag = value ? Parse(name) : std::nullopt) flags.push_back(*flag);
  return flags;
}

// Keeps the order of the events; a flag that two of them switch on appears twice.
std::vector<Flags::Flag> Flags::GetParsedFlags(const std::vector<std::string>& gameEvents) {
  std::vector<Flag> all;
  for (const std::string& gameEvent : gameEvents)
    for (Flag flag : GetParsedFlags(gameEvent)) all.push_back(flag);
  return all;
}

void Flags::RefreshData() {
  UpdatePlayerDataGameFlags();
  Upstairs<WidgetCalls>().RefreshMarkers();
}

void Flags::UpdatePlayerDataGameFlags() {
  std::vector<std::string> names;
  // Only names are kept, not values: a flag at 3 is written like one at 1, and SetFlags would set
  // it to 1. Temporary flags don't get into the record.
  for (const auto& [flag, value] : persistent)
    if (value > 0) names.emplace_back(NameOf(flag));
  if (PlayerData* player = DataContext::Current().player) player->gameFlags = std::move(names);
}

}  // namespace game
