#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "game/data/races/ghosts.h"

namespace server {

// The tutorial's races against characters, with recordings of their own (game/devtools/ghostmaker). Whoever
// keeps losing meets an opponent who rides a little slower each time: everybody gets through the tutorial.
class Duels {
 public:
  explicit Duels(const std::filesystem::path& ghosts);  // with LEVEL/RACE.duel

  // The id of the opponent's ride, "duel.RACE_1.TRIES". Empty when there is no such race.
  std::string RideIn(std::string_view race, int64_t lostTries) const;

  std::optional<game::OpponentData> Find(std::string_view id) const;
  std::optional<std::string> Recording(std::string_view id) const;
  int TimeOf(std::string_view id) const;  // ms; 0 for any other ride

 private:
  std::map<std::string, std::string, std::less<>> recordings_;  // by race
};

}  // namespace server
