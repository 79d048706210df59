#pragma once

#include <string>
#include <vector>

#include "engine/core/type.h"

namespace game {

// The game flags that a named event of the game switches on or off.
struct FlagData {
  FIELDS(FlagData, source, condition, unlockGameFlags)
  std::string source;
  std::string condition;                          // "FTUE_DONE"
  std::string unlockGameFlags;                    // "Mentors !NewMentor": on, off
  engine::OrderedMap<std::string, bool> unlocks;  // the parsed text

  void SerializeUnlocks();
  void Serialize() { SerializeUnlocks(); }
  std::string ToString() const;
};

struct GameFlagsData {
  std::vector<FlagData> flags;

  GameFlagsData() = default;
  explicit GameFlagsData(std::vector<FlagData> list) : flags(std::move(list)) { Serialize(); }
  void Serialize();
  const FlagData* Find(std::string_view condition) const;
  std::string ToString() const;
};

}  // namespace game
