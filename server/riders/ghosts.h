#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/ghosts.h"

namespace server {

class Database;

// Recordings to race against: the ones that ship with the game, and the best of every player on every level.
class Ghosts {
 public:
  Ghosts(Database& database, const std::filesystem::path& folder);

  // Up to `count` riders of a level with different skill, around somebody who needs `time` milliseconds; 0:
  // nobody knows yet. Fastest first.
  std::vector<game::OpponentData> Opponents(const std::string& level, int count, int time, int64_t player,
                                            const std::string& address) const;
  std::vector<game::OpponentData> ById(const std::vector<std::string>& ids, const std::string& address) const;

  // Keeps a recording that has been checked, when it is the player's best on this level. The one that it
  // beats is offered no more, but served for another day: somebody may be about to download it.
  void Keep(int64_t player, const std::string& level, const std::string& mode, int time,
            const game::OpponentData& rider, std::string_view recording, int64_t now);
  std::optional<std::string> Recording(const std::string& id) const;
  int BestTime(int64_t player, const std::string& level) const;  // 0 without one
  int TimeOf(const std::string& id) const;                       // 0 without one
  float CourseLength(const std::string& level) const;            // m, by the shipped rides; 0 without any

 private:
  struct Shipped {
    std::string level;
    int time;
    float distance;
    game::OpponentData rider;
    std::string recording;
  };
  Database& database_;
  std::vector<Shipped> shipped_;
};

}  // namespace server
