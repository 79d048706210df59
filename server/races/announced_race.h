#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/races/game_mode.h"
#include "game/data/races/ghosts.h"
#include "server/requests/request.h"

namespace game {
struct LevelData;
}

namespace server {

// A race as the server announced it when the game asked for opponents. Its result is judged by this, and by
// nothing that the game says afterwards.
struct Race {
  struct Opponent {
    FIELDS(Opponent, rider, time)
    game::OpponentData rider;
    int time = 0;  // ms
  };

  FIELDS(Race, uuid, scene, gameMode, gameModeParam, bikeId, skinId, lent, lentUpgrades, practice, rewards,
         opponents, uptime)
  std::string uuid;
  std::string scene;
  std::string gameMode;       // "PVP_LADDER"
  std::string gameModeParam;  // the mission, phase or challenge
  std::string bikeId, skinId;
  bool lent = false;                                      // the bike need not be the player's
  std::optional<game::BikeUpgradeProgress> lentUpgrades;  // none: his own levels of that bike
  bool practice = false;                                  // nothing is booked and nothing counted
  game::RaceRewardsPvp rewards;
  std::vector<Opponent> opponents;
  int64_t uptime = 0;  // of the server's machine in seconds, when the race was announced

  game::GameMode Mode() const { return game::GameModeExtension::FromSnakeCaseString(gameMode); }
  const game::LevelData* Level() const;
  void Lend(const std::string& bike, std::optional<game::BikeUpgradeProgress> upgrades = {},
            const std::string& skin = "");
};

// Whom a race is ridden against: so many riders that suit the player, or else these recordings.
struct Field {
  int count = 3;
  std::vector<std::string> ghostIds;
  bool filledUp = false;  // the places that the recordings leave go to riders who suit him
};

// A finished race that the server believes.
struct RaceResult {
  const Race& race;
  int time = 0;      // ms
  int position = 0;  // 0 is the winner's
  int stars = 0;
  bool Won() const { return position == 0; }
};

// A subject that holds races of some mode.
class RaceHost {
 public:
  virtual ~RaceHost() = default;
  virtual bool Hosts(game::GameMode mode) const = 0;
  // Once a race. Takes the fuel or ticket, fixes the prizes and lends a bike. Throws a Refusal for a race
  // that isn't on: 410 when it is over.
  virtual Field Announce(Request& request, Race& race) = 0;
  // Once a race, with it as RaceEvent::Current. Its deeds are reported afterwards.
  virtual void Book(Request&, const RaceResult&) {}
};

// A subject that adds to what the races of others promise.
class RaceSponsor {
 public:
  virtual ~RaceSponsor() = default;
  virtual void AddOffers(Request& request, Race& race) = 0;  // once a race, after its host
};

struct StoredRace {
  Race race;
  int64_t startedAt = 0;  // Unix seconds
  bool finished = false;
  int position = 0;  // once it is
};

// The calling player's races of the last week, by their uuid.
std::optional<StoredRace> FindRace(const Request& request, const std::string& uuid);
void StoreRace(const Request& request, Race race);
// Whether so many ms can have been ridden since the announcement.
bool HadTimeFor(const Request& request, const StoredRace& stored, int milliseconds);
void FinishRace(const Request& request, const Race& race, int position);
void ChangeRewards(const Request& request, Race race, const game::RaceRewardsPvp& rewards);
// How often he has begun a race with that parameter and not won it.
int64_t LostTries(const Request& request, const std::string& gameModeParam);
void ForgetOldRaces(const Request& request);

}  // namespace server
