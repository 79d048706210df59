#pragma once

#include <string>

#include "engine/core/type.h"

namespace game {

// The kind of a race. RaceEvent::GameModeEnum is the same type.
enum class GameMode {
  Undefined,
  PveStory,
  PveStoryline,
  PvpLadder,
  Ftue,
  Event,
  Challenge,
  Tutorial,
  CustomEvent,
  Pvp
};
ENUM_NAMES(GameMode, Undefined, PveStory, PveStoryline, PvpLadder, Ftue, Event, Challenge, Tutorial,
           CustomEvent, Pvp)

struct GameModeExtension {
  // PvpLadder is "PVP_LADDER" on the wire and in the tables.
  static std::string ToSnakeCaseString(GameMode mode);
  static GameMode FromSnakeCaseString(std::string_view text);  // Undefined when unknown
  static bool IsEvent(GameMode mode) { return mode == GameMode::Event || mode == GameMode::CustomEvent; }
};

}  // namespace game
