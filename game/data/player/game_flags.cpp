/*
 * Turns the space-separated unlock text of each flag into a map from name to on or off, and finds
 * flags by their condition. ToString prints the map and not the text, so SerializeUnlocks has to
 * run before parsed names show up.
 */
#include "game/data/player/game_flags.h"

#include "game/data/find.h"
#include "game/data/text.h"

namespace game {

void FlagData::SerializeUnlocks() {
  for (const std::string& piece : Split(unlockGameFlags, ' ')) {
    // Skips empty pieces, on which front() would be invalid.
    if (piece.empty()) continue;
    // "a !b" switches a on and b off; a name that comes twice keeps its last setting.
    if (piece.front() == '!')
      unlocks[piece.substr(1)] = false;
    else
      unlocks[piece] = true;
  }
}

std::string FlagData::ToString() const {
  std::string text = "\tSource: " + source + "\n\tCondition: " + condition + "\n\tUnlocks: \n";
  for (const auto& [name, on] : unlocks) text += "\t\t" + name + " - " + (on ? "True" : "False") + "\n";
  return text;
}

void GameFlagsData::Serialize() {
  for (FlagData& flag : flags) flag.SerializeUnlocks();
}

const FlagData* GameFlagsData::Find(std::string_view condition) const {
  return FindBy(flags, &FlagData::condition, condition);
}

std::string GameFlagsData::ToString() const {
  std::string text = "Game Flags:\n";
  for (const FlagData& flag : flags) text += flag.ToString() + "\n";
  return flags.empty() ? text + "\tNone" : text;
}

}  // namespace game
