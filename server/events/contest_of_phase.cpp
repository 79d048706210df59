/*
 * Ranks everybody who rides in an event phase, and derives places, percentages and tier times from
 * that. StandingsOf joins two sources: the players' rows, read afresh from the eventScores table,
 * and the other riders' rows, which Contests works out and caches by phase. PlaceIn and
 * PercentileIn count in that joined list, while TiersOf scales the plan's times by the course and
 * by PowerIn. Whether stars or times decide is asked of ByStars at each step, so that sorting and
 * counting go by the same measure.
 */
#include "server/events/contest_of_phase.h"

#include <algorithm>
#include <map>

#include "game/data/goals/event_rules.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "server/races/announced_race.h"
#include "server/riders/activity.h"
#include "server/riders/ghosts.h"
#include "server/riders/riders.h"
#include "server/storage/account.h"
#include "server/storage/database.h"
#include "server/subjects/subject.h"

namespace server {

namespace {

using Row = game::EventLeaderboardEntryData;
using Rows = std::vector<Row>;

// A fixed bike goes before the phase's own tier. An unknown bike gives 0, which PowerIn takes as
// all tiers.
int TierOf(const game::EventPhase& phase) {
  if (!phase.fixedBike) return phase.bikeTier;
  const game::BikeData* bike = game::BikeData::Find(phase.fixedBike->id);
  return bike ? bike->tier : 0;
}

// A fixed bike that must be owned doesn't count as lent: PowerIn then averages over the riders of
// its tier instead of rating the bike itself.
bool IsLent(const game::EventPhase& phase) { return phase.fixedBike && !phase.fixedBike->ownershipRequired; }

bool ByStars(const game::EventData& event) { return game::RulesOf(event).starBasedLeaderboard; }

int StarsOf(const Rider& rider, const game::EventData& event, int64_t now) {
  constexpr double kShareOfRaces = 0.4;  // that he spends on the event
  // The cast cuts off the fraction: 12 stars since the event began give 4.8, so 4.
  return static_cast<int>(kShareOfRaces * Contribution(rider, Deed::Kind::Stars, event.startTime, now));
}

// Null when the track is no known level or its scene has no course. Then there are no other riders
// in the phase, and its tier times aren't scaled.
const Course* CourseOf(const Request& request, const game::EventPhase& phase) {
  const game::LevelData* level = game::LevelData::FindLevel(phase.track);
  return level ? request.ghosts->FindCourse(level->scene) : nullptr;
}

// Stable, so that equal rows keep the order they came in. In StandingsOf the players are put in
// first and so stand before other riders with the same result.
void Sort(Rows& rows, bool byStars) {
  if (byStars)
    std::ranges::stable_sort(rows, std::greater(), &Row::rewardPoints);
  else
    std::ranges::stable_sort(rows, {}, &Row::raceTime);
}

// The other riders of each phase. Working them out takes milliseconds, so they stand for a minute, and for
// good when the phase is over.
class Contests : public Subject {
 public:
  // The reference points into the cache, which a later call may clear or refill, so StandingsOf
  // copies the rows at once.
  const Rows& Of(const Request& request, const game::EventData& event, const game::EventPhase& phase) {
    constexpr int64_t kFresh = 60;
    constexpr size_t kMost = 20;  // phases; more than there are at a time
    if (auto known = fields_.find(phase.id); known != fields_.end() && request.now < known->second.until)
      return known->second.rows;
    // Drops all phases rather than seeking out the oldest. Those still in demand are simply worked
    // out again.
    if (fields_.size() >= kMost) fields_.clear();
    Field& field = fields_[phase.id];
    // Rows worked out at second 1000 of a running phase serve up to 1059. Those of a finished
    // phase never expire, which is right only because WorkOut stops its clock at the phase's end.
    field.until = request.now < phase.endTime ? request.now + kFresh : INT64_MAX;
    field.rows = WorkOut(request, event, phase);
    return field.rows;
  }

 private:
  struct Field {
    int64_t until = 0;
    Rows rows;
  };

  static Rows WorkOut(const Request& request, const game::EventData& event, const game::EventPhase& phase) {
    Rows rows;
    const Course* course = CourseOf(request, phase);
    if (!course) return rows;
    Contest contest{phase.id, {0, phase.startTime, phase.endTime}};
    // On a lent bike everybody has the same power; otherwise the tier decides who takes part.
    if (IsLent(phase))
      contest.lentPower = PowerIn(request, phase);
    else
      contest.tier = TierOf(phase);
    // After the end the clock stands still, so later calls count no stars or rides from beyond the
    // phase.
    const int64_t now = std::min<int64_t>(request.now, phase.endTime);
    for (const Standing& standing : Standings(Riders::Of(request), *course, contest, now))
      rows.push_back({phase.id, standing.rider->name, standing.rider->publicId, standing.time, false,
                      ByStars(event) ? StarsOf(*standing.rider, event, now) : 0});
    Sort(rows, ByStars(event));
    return rows;
  }

  std::map<std::string, Field> fields_;
};

SUBJECT(Contests);

// Relies on the order of the columns: name, public id, time, points, player. The last one marks
// the caller's own row, which PlaceIn leaves out.
template <class Found>
Rows ReadScores(const Request& request, const std::string& phase, Found found) {
  Rows rows;
  while (found.Next())
    rows.push_back({phase, found.Text(0), found.Text(1), static_cast<int>(found.Int(2)),
                    found.Int(4) == request.playerId, static_cast<int>(found.Int(3))});
  return rows;
}

// Those of earlier phases count on, also before somebody rides again.
Rows StarsOfPlayers(const Request& request, const std::string& event, const std::string& phase) {
  // One row for each player, whatever number of phases he rode: 30 points kept in the first and 50
  // in the second give 50. With a single MAX, SQLite takes the other columns from the row that
  // holds the maximum, so time and keptAt belong to that phase.
  return ReadScores(request, phase,
                    request.database->Query("SELECT eventScores.name, players.publicId, eventScores.time, "
                                            "MAX(eventScores.points), eventScores.player FROM eventScores "
                                            "JOIN players ON players.id = eventScores.player WHERE event = ? "
                                            "GROUP BY eventScores.player ORDER BY eventScores.keptAt",
                                            event));
}

}  // namespace

float PowerIn(const Request& request, const game::EventPhase& phase) {
  if (IsLent(phase)) {
    // An empty PlayerData is asked, so nothing of the caller's own account enters. Without
    // upgrades in the phase, the bike counts as not upgraded.
    return PowerOf(
        game::PlayerData().GetBikeStats(game::BikeData::Find(phase.fixedBike->id),
                                        phase.fixedBike->upgrades.value_or(game::BikeUpgradeProgress())));
  }
  const int tier = TierOf(phase);  // 0: all
  float sum = 0;
  int riders = 0;
  for (const Rider& rider : Riders::Of(request).All())
    if (tier == 0 || rider.tier == tier) sum += rider.power, ++riders;
  // Two riders of the tier with 100 and 140 give 120. A tier without riders gives 0 instead of a
  // division by zero.
  return riders ? sum / static_cast<float>(riders) : 0;
}

game::EventRewardTiers TiersOf(const Request& request, const game::EventData& event,
                               const game::EventPhase& phase) {
  // A copy, so the plan keeps its per cent. Don't pass an event whose tiers have been through here
  // already, or they are scaled twice.
  game::EventRewardTiers tiers = event.rewardTiers.value_or(game::EventRewardTiers());
  tiers.phaseId = phase.id;
  const Course* course = CourseOf(request, phase);
  if (!course) return tiers;
  // If a good rider needs 40000 ms, a tier of 110 per cent asks for 44000 ms.
  const float good = course->Time(Course::kGood, PowerIn(request, phase));
  for (game::EventRewardTier& tier : tiers.tiers)
    tier.time = static_cast<int>(good * static_cast<float>(tier.time) / 100);
  return tiers;
}

Rows StandingsOf(const Request& request, const game::EventData& event, const game::EventPhase& phase) {
  Rows rows = ByStars(event) ? StarsOfPlayers(request, event.id, phase.id) : ScoresOf(request, phase.id);
  const Rows& others = request.subjects->Get<Contests>().Of(request, event, phase);
  rows.insert(rows.end(), others.begin(), others.end());
  // Both parts are in order by themselves, but joined they are not.
  Sort(rows, ByStars(event));
  return rows;
}

Rows BestOf(const Request& request, Rows standings) {
  // Cut before the loop, since each row that isn't one of the riders costs a query of its own.
  if (standings.size() > Row::MAX_LEADERBOARD_SIZE) standings.resize(Row::MAX_LEADERBOARD_SIZE);
  for (Row& row : standings) {
    if (const Rider* rider = Riders::Of(request).FindByPublicId(row.publicId)) {
      row.icon = rider->icon;
      continue;
    }
    auto player = request.database->Query(
        "SELECT json_extract(account, '$.player.icon') FROM players WHERE publicId = ?", row.publicId);
    if (player.Next()) engine::FromJson(player.Text(0), row.icon.emplace());
  }
  return standings;
}

// Counts only those who are strictly better, so equals share a place: with 50000, 52000 and 52000
// ms in the list, 52000 gives place 1. The caller's own row is skipped, as his result comes in
// through reached. A time of 0 means none and beats nobody.
int PlaceIn(const Request& request, const game::EventData& event, const game::EventPhase& phase,
            const Reached& reached) {
  const bool byStars = ByStars(event);
  return static_cast<int>(
      std::ranges::count_if(StandingsOf(request, event, phase), [&reached, byStars](const Row& row) {
        return !row.player && (byStars ? row.rewardPoints > reached.points
                                       : row.raceTime > 0 && row.raceTime < reached.time);
      }));
}

int PercentileIn(const Request& request, const game::EventData& event, const game::EventPhase& phase,
                 const Reached& reached) {
  if (event.UseEventLeaderboard()) {
    const int riders = std::max(static_cast<int>(StandingsOf(request, event, phase).size()), 1);
    const int place = PlaceIn(request, event, phase, reached) + 1;
    // Rounds up: third of 40 is 7.5 and gives 8. The caller may be missing from the standings, and
    // then the last place would exceed 100 without the clamp.
    return std::clamp((100 * place + riders - 1) / riders, 1, 100);
  }
  const std::vector<game::EventRewardTier> tiers = TiersOf(request, event, phase).tiers;
  // Expects the tiers from the fastest to the slowest, and takes the first whose time he has kept.
  for (size_t i = 0; i < tiers.size(); ++i) {
    if (reached.time > tiers[i].time) continue;
    if (i == 0) return tiers[i].level;
    const game::EventRewardTier &better = tiers[i - 1], &his = tiers[i];
    // Spreads the levels between two tiers evenly over the time between them. With level 10 at
    // 40000 ms and level 25 at 44000 ms, a time of 42000 gives 10 + 1 + 14 * 2000 / 4000 = 18, and
    // 44000 gives just 25. The max avoids a division by zero when both tiers ask for the same
    // time.
    return better.level + 1 +
           (his.level - better.level - 1) * (reached.time - better.time) /
               std::max(his.time - better.time, 1);
  }
  return 100;
}

void FollowRulesOf(const game::EventPhase& phase, const Request& request, Race& race) {
  // A phase without a track takes any level.
  if (!phase.track.empty() && (!race.Level() || race.Level()->id != phase.track))
    throw Refusal(409, "the phase is on another level");
  // A fixed bike replaces the one he chose, also when he must own it. Ownership is checked before
  // Lend changes the race. The tier matters only without a fixed bike, and 0 admits any.
  if (const auto& fixed = phase.fixedBike) {
    if (fixed->ownershipRequired && !request.account->player.IsBikeAvailable(game::BikeData::Find(fixed->id)))
      throw Refusal(409, "he lacks that bike");
    race.Lend(fixed->id, fixed->upgrades, fixed->skinId);
  } else if (const game::BikeData* bike = game::BikeData::Find(race.bikeId);
             phase.bikeTier > 0 && (!bike || bike->tier != phase.bikeTier)) {
    throw Refusal(409, "the bike is of another tier");
  }
}

// Writes the whole row, so score must bring the best time so far and the total points, not those
// of the last race. A new keptAt also puts off the day when the row is deleted.
void KeepScore(const Request& request, const Score& score) {
  request.database->Run(
      "INSERT OR REPLACE INTO eventScores (phase, player, event, name, time, points, keptAt) "
      "VALUES (?, ?, ?, ?, ?, ?, ?)",
      score.phase, request.playerId, score.event, request.account->player.playerName, score.time,
      score.points, request.now);
}

Rows ScoresOf(const Request& request, const std::string& phase) {
  // The comparison with 0 yields 0 or 1, so rows without a time come last instead of first.
  return ReadScores(request, phase,
                    request.database->Query(
                        "SELECT eventScores.name, players.publicId, eventScores.time, eventScores.points, "
                        "eventScores.player FROM eventScores JOIN players ON players.id = eventScores.player "
                        "WHERE phase = ? ORDER BY eventScores.time = 0, eventScores.time, eventScores.keptAt",
                        phase));
}

// Goes through the scores of all players, not only the caller's.
void ForgetOldScores(const Request& request) {
  constexpr int64_t kKept = 60 * kDay;
  request.database->Run("DELETE FROM eventScores WHERE keptAt < ?", request.now - kKept);
}

}  // namespace server
