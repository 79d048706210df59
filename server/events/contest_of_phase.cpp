#include "server/events/contest_of_phase.h"

#include <algorithm>

#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "server/riders/activity.h"
#include "server/riders/ghosts.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"
#include "server/storage/database.h"

namespace server {

namespace {

using Row = game::EventLeaderboardEntryData;

int TierOf(const game::EventPhase& phase) {
  if (!phase.fixedBike) return phase.bikeTier;
  const game::BikeData* bike = game::BikeData::Find(phase.fixedBike->id);
  return bike ? bike->tier : 0;
}

bool IsLent(const game::EventPhase& phase) { return phase.fixedBike && !phase.fixedBike->ownershipRequired; }

int StarsOf(const Rider& rider, const game::EventData& event, int64_t now) {
  constexpr double kShareOfRaces = 0.4;  // that he spends on the event
  return static_cast<int>(kShareOfRaces * Contribution(rider, Deed::Kind::Stars, event.startTime, now));
}

const Course* CourseOf(const Request& request, const game::EventPhase& phase) {
  const game::LevelData* level = game::LevelData::FindLevel(phase.track);
  return level ? request.ghosts->FindCourse(level->scene) : nullptr;
}

}  // namespace

float PowerIn(const Request& request, const game::EventPhase& phase) {
  if (IsLent(phase)) {
    const game::BikeUpgradeProgress levels = phase.fixedBike->upgrades.value_or(game::BikeUpgradeProgress());
    return PowerOf(game::PlayerData().GetBikeStats(
        game::BikeData::Find(phase.fixedBike->id), levels.engineLevel, levels.tiresLevel,
        levels.suspensionLevel, levels.gearboxLevel, levels.bikeRank));
  }
  float sum = 0;
  int riders = 0;
  for (const Rider& rider : Riders::Of(request).All())
    if (rider.tier == TierOf(phase)) sum += rider.power, ++riders;
  return riders ? sum / static_cast<float>(riders) : 0;
}

std::vector<Row> StandingsOf(const Request& request, const game::EventData& event,
                             const game::EventPhase& phase) {
  std::vector<Row> rows = ScoresOf(request, phase.id);
  const Course* course = CourseOf(request, phase);
  if (!course) return rows;
  Contest contest{phase.id, {0, phase.startTime, phase.endTime}};
  if (IsLent(phase))
    contest.lentPower = PowerIn(request, phase);
  else
    contest.tier = TierOf(phase);
  const bool byStars = event.parameters && event.parameters->starBasedLeaderboard;
  for (const Standing& standing : Standings(Riders::Of(request), *course, contest, request.now))
    rows.push_back({phase.id, standing.rider->name, standing.rider->publicId, standing.time, false,
                    byStars ? StarsOf(*standing.rider, event, request.now) : 0});
  if (byStars)
    std::ranges::stable_sort(rows, std::greater(), &Row::rewardPoints);
  else
    std::ranges::stable_sort(rows, {}, &Row::raceTime);
  return rows;
}

void KeepScore(const Request& request, const Score& score) {
  request.database->Run(
      "INSERT OR REPLACE INTO eventScores (phase, player, event, name, time, points, keptAt) "
      "VALUES (?, ?, ?, ?, ?, ?, ?)",
      score.phase, request.playerId, score.event, request.account->player.playerName, score.time,
      score.points, request.now);
}

std::vector<Row> ScoresOf(const Request& request, const std::string& phase) {
  std::vector<Row> rows;
  auto found = request.database->Query(
      "SELECT eventScores.name, players.publicId, eventScores.time, eventScores.points, eventScores.player "
      "FROM eventScores JOIN players ON players.id = eventScores.player WHERE phase = ? "
      "ORDER BY eventScores.time = 0, eventScores.time, eventScores.keptAt",
      phase);
  while (found.Next())
    rows.push_back({phase, found.Text(0), found.Text(1), static_cast<int>(found.Int(2)),
                    found.Int(4) == request.playerId, static_cast<int>(found.Int(3))});
  return rows;
}

void ForgetOldScores(const Request& request) {
  constexpr int64_t kKept = 60 * kDay;
  request.database->Run("DELETE FROM eventScores WHERE keptAt < ?", request.now - kKept);
}

}  // namespace server
