#pragma once

#include <optional>

#include "server/riders/population.h"
#include "server/subjects/subject.h"

namespace server {

// A subject that knows who sits in which team, players included.
class KnowsTeams {
 public:
  virtual ~KnowsTeams() = default;
  virtual int64_t PlayerOnSeat(const Request& request, int team, int membership) const = 0;  // 0: nobody
  virtual int TeamOf(const Request& request, int64_t player) const = 0;                      // 0: none
  virtual game::TeamsTrack StatusOf(const Request& request, int team) const = 0;  // for cards of its members
};

// The other riders of this world, and everybody's cards and recordings.
class Riders : public Subject {
 public:
  explicit Riders(const std::filesystem::path& content);
  std::vector<Route> Routes() const override;

  static const Population& Of(const Request& request);
  // The id of what a rider of that skill rides there on a bike of that power; see Course. Empty on a level
  // without recordings.
  static std::string RideOfSkill(const Request& request, const std::string& level, float skill, float power);

 private:
  RiderTable table_;
  std::optional<Population> population_;  // made when it is first needed
};

}  // namespace server
