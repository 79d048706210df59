#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ordered_map.h"
#include "engine/core/type.h"

namespace game {

struct FlagData;

// The game's numbered switches: features, lessons, attention markers, promotions. The persistent layer comes
// with the player record and goes back into it; temporary overrides of a race or a lesson decide alone while
// they are set.
class Flags {
 public:
#define GAME_FLAG(name, number) name = number,
  enum Flag {
#include "game/foundation/flag_list.inc"
  };
#undef GAME_FLAG

  // Happenings that switch flags as the table of game-flag conditions says, and that the server hears of.
  struct GameEvents {
    static constexpr std::string_view EVENT_PLAYERDATA_LOADED_FTUE_NOT_STARTED =
        "PLAYERDATA_LOADED_FTUE_NOT_STARTED";
    static constexpr std::string_view EVENT_FTUE_START = "FTUE_START";
    static constexpr std::string_view EVENT_FTUE_SKIP = "FTUE_SKIP";
    static constexpr std::string_view EVENT_FTUE_DONE = "FTUE_DONE";
    static constexpr std::string_view EVENT_TEAM_TUTORIAL = "TEAM_TUTORIAL";
    static constexpr std::string_view EVENT_TEAM_JOIN = "TEAM_JOIN";
    static constexpr std::string_view EVENT_TEAM_LEAVE = "TEAM_LEAVE";
    static constexpr std::string_view EVENT_SCRUBS_LESSON_DONE = "SCRUBS_LESSON_DONE";
    static constexpr std::string_view EVENT_SCRUBS_UNLOCKED = "REP_TRACK_SCRUBUNLOCK";
    static constexpr std::string_view EVENT_TRICKS_LESSON_DONE = "TRICKS_LESSON_DONE";
    static constexpr std::string_view EVENT_TRICKS_UNLOCK = "TRICKS_UNLOCK";
    static constexpr std::string_view EVENT_NEW_MENTOR_VIEWED = "NEW_MENTOR_VIEWED";
    static constexpr std::string_view EVENT_MAP_ITEM_VIEWED = "NEW_MAP_ITEM_VIEWED";
    static constexpr std::string_view EVENT_NEW_REP_ITEMS = "NEW_REP_ITEMS";
    static constexpr std::string_view EVENT_REP_TRACK_VIEWED = "REP_TRACK_VIEWED";
    static constexpr std::string_view EVENT_TRICK_TUTORIAL_VIEWED = "TRICK_TUTORIAL_VIEWED";
    static constexpr std::string_view EVENT_SCRUB_TUTORIAL_VIEWED = "SCRUB_TUTORIAL_VIEWED";
    static constexpr std::string_view EVENT_NOTIFICATIONS_ENABLED = "NOTIFICATIONS_REWARD";
    static constexpr std::string_view EVENT_DAILY_INTRO_SHOWN = "DAILY_INTRO_SHOWN";
    static constexpr std::string_view EVENT_FTUE_MATCHMAKING_INTRO_SHOWN = "FTUE_MATCHMAKING_SHOWN";
    static constexpr std::string_view EVENT_FTUE_CHALLENGES_INTRO_SHOWN = "FTUE_CHALLENGES_INTRO_SHOWN";
    static constexpr std::string_view EVENT_FTUE_BIKE_RANK_INTRO_SHOWN = "FTUE_BIKE_RANK_INTRO_SHOWN";
    static constexpr std::string_view EVENT_FTUE_BIKE_UNLOCK_INTRO_SHOWN = "FTUE_BIKE_UNLOCK_INTRO_SHOWN";
    static constexpr std::string_view EVENT_FTUE_TOKEN_STORE_INTRO_SHOWN = "FTUE_TOKEN_STORE_INTRO_SHOWN";
    static constexpr std::string_view EVENT_MENTOR_UNLOCK = "MENTOR_UNLOCK";
    static constexpr std::string_view EVENT_VICTORY_ANIMATION_SELECTOR_SHOWN =
        "VICTORY_ANIMATION_SELECTOR_SHOWN";
    static constexpr std::string_view EVENT_VICTORY_ANIMATION_SELECTOR_RESET =
        "VICTORY_ANIMATION_SELECTOR_RESET";
  };

  static bool IsFlagEnabled(Flag flag);  // above 0
  static int GetFlag(Flag flag);         // the persistent value
  static std::vector<std::string> FlagNames();
  static std::optional<Flag> Parse(std::string_view name);
  static std::string_view NameOf(Flag flag);

  static void ClearAll();
  static void SetFlag(Flag flag, int value, bool ignoreTutorial = false);
  static void SetFlag(std::string_view name, int value, bool ignoreTutorial = false);
  // The player record's list replaces the persistent layer.
  static void SetFlags(const std::vector<std::string>& names);
  // Remote values; -1 leaves a flag as it is.
  using Variables = engine::OrderedMap<std::string, std::string>;
  static void SetFlagsFromVariables(const Variables& variables);
  static void UpdateFlagsFromVariables();  // with those of the analytics service, once it has them

  static void SetTemporaryFlag(Flag flag, bool value);
  static void SetTemporaryFlag(std::string_view name, bool value);
  // "Tricks" switches on, "!Tricks" off.
  static void SetTemporaryFlags(const std::vector<std::string>& overrides);
  static void SetTemporaryFlagsToFalse();  // all riding moves, for the first lessons
  static void ClearTemporaries();

  static const FlagData* GetFlagData(std::string_view gameEvent);  // null when it switches nothing
  // Applies what a game event switches.
  static void SetLocalFlags(std::string_view gameEvent, bool ignoreTutorial = false);
  static void SetLocalFlags(const std::vector<std::string>& gameEvents, bool ignoreTutorial = false);
  static void SetLocalFlag(Flag flag, bool value);
  static std::vector<Flag> GetParsedFlags(std::string_view gameEvent);
  static std::vector<Flag> GetParsedFlags(const std::vector<std::string>& gameEvents);

  // Writes the enabled flags into the player record and redraws the attention markers.
  static void RefreshData();
  static void UpdatePlayerDataGameFlags();
};

std::span<const EnumName> EnumNamesOf(Flags::Flag);

}  // namespace game
