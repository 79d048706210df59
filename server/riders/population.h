#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/player/player_card.h"
#include "game/data/races/ghosts.h"

namespace server {

// An invented rider, who fills races, teams and leaderboards. His number decides everything about him.
struct Rider {
  int number = 0;  // from 1; also the id of his membership in a team
  std::string publicId, name;
  game::PlayerIcon icon;
  game::CharacterCustomizationData look;
  std::string victoryAnimation;
  std::string bikeId, skinId;
  int tier = 0;
  float power = 0;  // of his bike with its upgrades
  float skill = 0;  // see Course
  int reputation = 0;
  std::string league;
  int64_t dateJoined = 0;
  int teamId = 0;  // 0: in none
  std::string role;

  // His habits; activity.h makes days of them.
  int64_t seed = 0;
  double keenness = 0;  // the share of days on which he rides
  int hour = 0;         // UTC, about which he begins

  game::OpponentData AsOpponent() const;  // without a recording
};

// The table content/server/riders.json.
struct RiderTable {
  struct Team {
    FIELDS(Team, name, region, description)
    std::string name, region, description;
  };
  struct Tier {
    FIELDS(Tier, tier, leastReputation, mostReputation)
    int tier = 0, leastReputation = 0, mostReputation = 0;
  };
  FIELDS(RiderTable, riders, seats, tiers, givenNames, manners, creatures, teams)
  int riders = 0, seats = 0;
  std::vector<Tier> tiers;
  std::vector<std::string> givenNames, manners, creatures;
  std::vector<Team> teams;
};

// The riders and teams of one world. All of it follows from the world's seed, and nothing is stored.
class Population {
 public:
  Population(const RiderTable& table, int64_t worldSeed);  // inside a DataScope with the tables

  const std::vector<Rider>& All() const { return riders_; }
  const Rider* Find(int number) const;
  const Rider* FindByPublicId(std::string_view publicId) const;

  int TeamCount() const { return static_cast<int>(teams_.size()); }  // their ids run from 1 to this
  int Seats() const { return seats_; }                               // in each team
  std::vector<const Rider*> MembersOf(int teamId) const;
  // These throw for an id that is none of them.
  game::TeamContent Team(int teamId, int64_t now) const;
  const game::TeamContent& Profile(int teamId) const { return teams_.at(static_cast<size_t>(teamId) - 1); }
  game::PlayerCardData Card(const Rider& rider, int64_t now) const;

 private:
  void FormTeams(const RiderTable& table, int64_t worldSeed);

  std::vector<Rider> riders_;
  std::vector<game::TeamContent> teams_;  // without members, as Profile shows them
  int seats_ = 0;
};

}  // namespace server
