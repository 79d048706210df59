#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/subjects/deed.h"

namespace game {
class PlayerData;
}

namespace server {

// All that is known of what a player has done: his record, and what only achievements remember.
struct History {
  const game::PlayerData& player;
  const std::vector<std::string>& levelsWon;  // the tracks that he has won on
};

// What an achievement counts. The table of achievements names it.
struct Challenge {
  std::string_view name;
  int (*add)(const Deed&) = nullptr;      // what a deed brings; none: the history is all that counts
  int (*past)(const History&) = nullptr;  // so that nobody begins with nothing after hundreds of races
  bool inOneRace = false;                 // the best race counts, not the sum

  static const Challenge* Find(std::string_view name);
  int Start(const History& history) const { return past ? past(history) : 0; }
  int After(const Deed& deed, int score) const;
  int Now(const History& history, int score) const;  // bikes also come in boxes, without a deed
};

}  // namespace server
