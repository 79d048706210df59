/*
 * Maps the challenge names used by the table of achievements to functions that count them. A row
 * with `add` grows deed by deed and needs `past` only for its starting score. A row without `add`
 * is read from the history again and again, so it must have `past`, which Now calls without a
 * test.
 */
#include "server/achievements/challenges.h"

#include <algorithm>

#include "game/data/amounts.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "server/races/announced_race.h"

namespace server {

namespace {

using Kind = Deed::Kind;
using game::PlayerData;

// Gives the deed's amount if its kind is one of those listed, else 0. Count<PerfectScrubs,
// PerfectTricks> turns a PerfectTricks deed of 3 into 3, and a Boosts deed into 0.
template <Kind... kinds>
int Count(const Deed& deed) {
  return ((deed.kind == kinds) || ...) ? deed.amount : 0;
}

// ---------------------------------------------------------------- races

int CloseWins(const Deed& deed) {
  // The limit is inclusive: 60,000 against 60,500 is close, 60,501 isn't. One such opponent is
  // enough, and the race counts once however many there are.
  constexpr int kClose = 500;  // ms
  if (deed.kind != Kind::RaceWon || !deed.race) return 0;
  return std::ranges::any_of(deed.race->race.opponents, [&deed](const Race::Opponent& opponent) {
    return std::abs(opponent.time - deed.race->time) <= kClose;
  });
}

int ChallengesWon(const Deed& deed) {
  return deed.kind == Kind::RaceWon && deed.race && deed.race->race.Mode() == game::GameMode::Challenge;
}

bool IsFirstBike(const std::string& id) {
  // A bike that the tables don't know counts as none of the first.
  const game::BikeData* bike = game::BikeData::Find(id);
  return bike && bike->tier == 1;
}
int WinsOnFirstBikes(const Deed& deed) { return deed.kind == Kind::RaceWon && IsFirstBike(deed.bikeId); }
// Uses the same test as WinsOnFirstBikes, so that the starting score and what deeds add later
// agree.
int PastWinsOnFirstBikes(const History& history) {
  int wins = 0;
  for (const auto& [bike, won] : history.player.statistics.gameplay.racesWonWithBike)
    if (IsFirstBike(bike)) wins = game::Sum(wins, won);
  return wins;
}

int RacesFinished(const History& history) { return history.player.statistics.gameplay.racesFinished; }
int RacesWon(const History& history) { return history.player.statistics.gameplay.racesWon; }
int LevelsWon(const History& history) { return static_cast<int>(history.levelsWon.size()); }
int MissionsDone(const History& history) {
  return game::Sum(history.player.story.missionsCompleted, history.player.storyline.missionsCompleted);
}

// ---------------------------------------------------------------- garage

int Parts(const game::BikeUpgradeProgress& levels) {
  return levels.engineLevel + levels.tiresLevel + levels.suspensionLevel + levels.gearboxLevel;
}
int PartsUpgraded(const History& history) {
  int parts = 0;
  for (const auto& [bike, levels] : history.player.bikeUpgrades) parts += Parts(levels);
  return parts;
}
int BikesFinished(const History& history) {
  // Compared with the sum of the four part levels: 5 + 5 + 5 + 5 is finished, 5 + 5 + 5 + 4 isn't.
  constexpr int kAllParts = 4 * 5;
  return static_cast<int>(std::ranges::count_if(
      history.player.bikeUpgrades, [](const auto& bike) { return Parts(bike.second) >= kAllParts; }));
}
int BikesOwned(const History& history) { return static_cast<int>(history.player.AvailableBikes().size()); }
int PaintJobs(const History& history) {
  size_t skins = 0;
  for (const auto& [bike, track] : history.player.bikes) skins += track.unlockedSkins.size();
  return static_cast<int>(skins);
}
int MentorLevels(const History& history) {
  int levels = 0;
  for (const auto& [mentor, track] : history.player.mentors) levels += track.level;
  return levels;
}

// The columns are name, add, past and inOneRace, and those left out keep the defaults of
// Challenge. StarsInOneRace spells out its null `past` only to reach the last column.
constexpr Challenge kChallenges[] = {
    {"RacesFinished", Count<Kind::RaceFinished>, RacesFinished},
    {"RacesWon", Count<Kind::RaceWon>, RacesWon},
    {"CloseWins", CloseWins},
    {"WinsOnFirstBikes", WinsOnFirstBikes, PastWinsOnFirstBikes},
    {"LevelsWon", nullptr, LevelsWon},
    {"ChallengesWon", ChallengesWon},
    {"MissionsDone", nullptr, MissionsDone},
    {"Stars", Count<Kind::Stars>},
    {"StarsInOneRace", Count<Kind::Stars>, nullptr, true},
    {"Boosts", Count<Kind::Boosts>},
    {"FlawlessCorners", Count<Kind::FlawlessCorners>},
    {"DownhillLandings", Count<Kind::DownhillLandings>},
    {"Scrubs", Count<Kind::Scrubs>},
    {"Tricks", Count<Kind::Tricks>},
    {"PerfectMoves", Count<Kind::PerfectScrubs, Kind::PerfectTricks>},
    {"PartsUpgraded", nullptr, PartsUpgraded},
    {"BikesFinished", nullptr, BikesFinished},
    {"BikesOwned", nullptr, BikesOwned},
    {"PaintJobs", nullptr, PaintJobs},
    {"MentorLevels", nullptr, MentorLevels},
};

}  // namespace

// The result points into the constant table, so it stays valid and nobody has to free it. Names
// must match exactly.
const Challenge* Challenge::Find(std::string_view name) {
  auto found = std::ranges::find(kChallenges, name, &Challenge::name);
  return found == std::end(kChallenges) ? nullptr : found;
}

int Challenge::After(const Deed& deed, int score) const {
  const int amount = add ? add(deed) : 0;
  // From a score of 7, a deed of 5 gives 12 when summed but leaves 7 when the best race counts; a
  // deed of 9 would make that 9.
  return inOneRace ? std::max(score, amount) : game::Sum(score, amount);
}

int Challenge::Now(const History& history, int score) const {
  // The maximum keeps a score from falling when the history later shows less. Counted challenges
  // are left alone, since their deeds are in the score already.
  return add ? score : std::max(score, past(history));
}

}  // namespace server
