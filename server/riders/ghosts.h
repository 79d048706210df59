#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/races/ghosts.h"
#include "server/riders/course.h"
#include "server/riders/duels.h"

namespace server {

class Database;
class Population;
struct Rider;

// Recordings to race against: the best of every player on every level, as long as its road is the same, and a
// ride of any made-up rider in any time. The id of such a ride says all about it,
// "shipped.LEVEL.MILLISECONDS.RIDER", so none is stored, and a table may name one. Addresses lack the
// server's own, which is another at each start.
class Ghosts {
 public:
  static constexpr std::string_view kPath = "/ghosts/";

  Ghosts(Database& database, const std::filesystem::path& folder);  // with a folder for each level

  const Duels& OfTutorial() const { return duels_; }

  const Course* FindCourse(std::string_view level) const;
  float CourseLength(std::string_view level) const;  // m; 0 for a level without recordings

  // Throws unless the level's course can record that time.
  game::OpponentData Ride(const Rider& rider, const std::string& level, int time) const;
  // A ride of each player but this one who has one `within` ms of `time`, the closest first.
  std::vector<game::OpponentData> OfOtherPlayers(int64_t player, const std::string& level, int time,
                                                 int within) const;
  // The best rides of others in that phase of an event, the closest to `time` first.
  std::vector<game::OpponentData> OfPhase(int64_t player, const std::string& level, const std::string& phase,
                                          int time) const;

  std::optional<game::OpponentData> BestOf(const std::string& publicId, const std::string& level) const;

  std::optional<game::OpponentData> Find(const std::string& id, const Population& population) const;
  std::optional<std::string> Recording(const std::string& id, const Population& population) const;
  const Rider* RiderOf(std::string_view id, const Population& population) const;  // null for a player's
  int TimeOf(const std::string& id) const;                                        // ms; 0 without one

  // A player has one recording on each shelf.
  struct Shelf {
    std::string level, mode;
    std::string phase;  // of an event; empty in other modes
  };
  // Keeps a recording that has been checked, when it is the player's best on its shelf. The one that it beats
  // is offered no more, but served for another day: somebody may be about to download it. His rides in phases
  // go after 60 days.
  void Keep(int64_t player, const Shelf& shelf, int time, const game::OpponentData& rider,
            std::string_view recording, int64_t now);

 private:
  struct ShippedId {
    std::string level;
    int time = 0, rider = 0;
    std::string Text() const;
  };
  std::optional<ShippedId> ReadId(std::string_view id) const;
  int64_t RoadOf(std::string_view level) const;
  std::optional<std::string> PlayersRecording(const std::string& id) const;

  Database& database_;
  std::map<std::string, Course, std::less<>> courses_;
  Duels duels_;
};

}  // namespace server
