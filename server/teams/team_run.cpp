/*
 * Carries a team's boards, missions and score forward to a given time. Advance walks round by
 * round, opens a first board in each and has Ride play the races of the invented riders; their
 * deeds and those of players both end in Add, which scores a finished mission and opens the next
 * board. The dice are seeded with the rider and the time of the race, not with the moment of the
 * calculation.
 */
#include "server/teams/team_run.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/races/level_data.h"
#include "game/data/races/random_pool.h"
#include "game/data/tables.h"
#include "server/calendar/dice.h"
#include "server/riders/activity.h"

namespace server {

namespace {

constexpr Cycle kSeasons(Round::kInSeason* kWeek);

const std::vector<game::Tier>& Tiers() { return game::DataContext::Current().tables->teamCoop->tiers; }

// The table says what a lone rider does in a few races. Others make it more, though each by less than he
// brings: a full team needs a good day.
int TargetFor(int ofOne, int size) {
  constexpr double kForEachMore = 0.5;
  // With 45 for one and a crew of 4 this is 45 * 2.5 = 112.5; the step is 10, so the target
  // becomes 110. Below 100 the step is 1 and only fractions are rounded. An empty crew counts as
  // one rider, and the result is at least 1.
  const double exact = ofOne * (1 + kForEachMore * (std::max(size, 1) - 1));
  const double step = std::pow(10, std::max(std::floor(std::log10(exact)) - 1, 0.0));  // two digits
  return std::max(static_cast<int>(std::lround(exact / step) * std::lround(step)), 1);
}

// Other riders ride everywhere, and when a mission asks for another bike, they take theirs out half of the
// time.
bool RidesFor(const game::Mission& mission, const Rider& rider, int64_t race) {
  if (!mission.level.empty()) {
    const std::vector<const game::LevelData*> levels = game::RandomPool();
    // The draw depends on rider and race alone, so all missions asked about one race agree on
    // where it was ridden. The same holds for the garage below.
    if (levels.empty() || Dice(rider.seed, "level", race).Pick(levels)->id != mission.level) return false;
  }
  return mission.Allows(game::BikeData::Find(rider.bikeId), mission.level) ||
         Dice(rider.seed, "garage", race).Chance(0.5);
}

}  // namespace

Round Round::At(int64_t time) {
  // Parts are counted from 0, rounds from 1.
  const Period season = kSeasons.At(time), round = season.PartAt(time, kInSeason);
  return {static_cast<int>(season.number),
          static_cast<int>(round.number) + 1,
          round.start,
          round.end,
          season.start,
          season.end};
}

int MissionRun::ShareOf(int member) const {
  const auto* share = game::FindBy(shares, &game::MissionContributor::id, member);
  return share ? share->contributed : 0;
}

bool BoardRun::Complete() const { return std::ranges::all_of(missions, &MissionRun::Reached); }

const game::Board* BoardRun::Listed() const {
  // Null when the tables no longer have the board or give it another number of missions, because
  // missions are matched with the table by index.
  const game::Board* found = game::TeamsData::FindBoard(tier, board);
  return found && found->missions.size() == missions.size() ? found : nullptr;
}

Deed::Kind KindOf(const game::Mission& mission) {
  const std::string_view challenge = mission.challenge;  // "Stars", "StarsOnTier"
  // The name is compared up to the first "On", or whole if there is none. A new kind with "On" in
  // its own name would therefore never be found.
  for (const engine::EnumName& kind : EnumNamesOf(Deed::Kind()))
    if (kind.name == challenge.substr(0, challenge.find("On"))) return static_cast<Deed::Kind>(kind.value);
  throw std::runtime_error("missions can't count " + mission.challenge);
}

// The pointer goes stale as soon as a board is opened or erased.
BoardRun* TeamRun::Find(const BoardRun& place) {
  for (BoardRun& board : boards)
    if (board.Place() == place.Place()) return &board;
  return nullptr;
}

void TeamRun::Advance(const Crew& crew, int64_t now) {
  const Round current = Round::At(now);
  // One board that no longer fits the tables drops them all, but the score stays. The loop below
  // then opens a first board again.
  if (!std::ranges::all_of(boards, &BoardRun::Listed)) boards.clear();
  // A new season starts without points, and the time missed before it isn't ridden.
  if (settledUntil < current.seasonStart) {
    settledUntil = current.seasonStart;
    score = 0;
  }
  while (settledUntil < now || boards.empty()) {
    const Round round = Round::At(settledUntil);
    if (boards.empty() || !boards.back().IsOf(round)) BeginRound(round, crew);
    // Stops at the end of the round, so that its races fall on its own boards; the next pass then
    // begins the following round.
    const int64_t until = std::min(now, round.end);
    Ride(crew, settledUntil, until);
    // Without boards the loop also runs when `now` lies before the mark, which must not go back.
    settledUntil = std::max(settledUntil, until);
  }
}

// Prizes wait for whoever comes back: those of two rounds in a season, and after it those of its last.
void TeamRun::BeginRound(const Round& round, const Crew& crew) {
  // In round 4 the boards of rounds 2 and 3 stay and those of round 1 go. `last` is a copy,
  // because erase_if moves the boards while it compares them.
  std::erase_if(boards, [&round, last = boards.empty() ? BoardRun() : boards.back()](const BoardRun& board) {
    return board.season == round.season ? board.round + 2 < round.number
                                        : board.season != last.season || board.round != last.round;
  });
  // Within a season the team goes on in the tier it had reached, though from that tier's first
  // board. A new season starts in the first tier.
  const game::Tier* tier = boards.empty() || boards.back().season != round.season
                               ? game::ElementAt(Tiers(), 0)
                               : game::TeamsData::FindTier(boards.back().tier);
  if (!tier || tier->boards.empty()) throw std::runtime_error("a tier without boards");
  Open(round, *tier, tier->boards.front(), crew, round.start);
}

void TeamRun::Open(const Round& round, const game::Tier& tier, const game::Board& board, const Crew& crew,
                   int64_t now) {
  BoardRun& opened = boards.emplace_back();
  opened.season = round.season;
  opened.round = round.number;
  opened.tier = tier.tier;
  opened.board = board.board;
  opened.openedAt = now;
  // The target is fixed with the size of the crew at this moment; who joins later doesn't raise
  // it.
  for (const game::Mission& mission : board.missions)
    opened.missions.push_back({.target = TargetFor(mission.target, crew.Size())});
}

// Behind the last tier nothing follows until the next round.
void TeamRun::OpenNext(const Crew& crew, int64_t now) {
  const BoardRun last = boards.back();
  // Set when the walk passes the last opened board, so the one after it is opened, be it in the
  // same tier or the first of the next.
  bool found = false;
  for (const game::Tier& tier : Tiers())
    for (const game::Board& board : tier.boards) {
      if (found) return Open(Round::At(now), tier, board, crew, now);
      found = tier.tier == last.tier && board.board == last.board;
    }
}

void TeamRun::Add(size_t board, size_t mission, int member, int amount, const Crew& crew, int64_t now) {
  MissionRun& run = boards[board].missions[mission];
  if (run.Reached() || amount <= 0) return;
  // The amount that reaches the target counts in full: 95 of 100 and 10 more make 105, and the
  // share grows by 10 too.
  run.current += amount;
  if (auto* share = game::FindBy(run.shares, &game::MissionContributor::id, member))
    share->contributed += amount;
  else
    run.shares.push_back({amount, member});
  if (!run.Reached()) return;
  run.completedAt = now;
  if (const game::Tier* tier = game::TeamsData::FindTier(boards[board].tier))
    score += tier->missionPointValue;
  // Only the newest board opens another; a deed that completes an older one just scores. This
  // stays the last step, since a new board can move the vector and leave `run` dangling.
  if (board + 1 == boards.size() && boards[board].Complete()) OpenNext(crew, now);
}

void TeamRun::Ride(const Crew& crew, int64_t from, int64_t to) {
  std::vector<std::pair<int64_t, const Rider*>> races;
  for (const Rider* rider : crew.riders)
    for (int64_t race : RacesOf(*rider, from, to)) races.emplace_back(race, rider);
  // Races of all riders are merged by time, so that missions are completed by the right rider and
  // at the right moment. Races at the same time keep the order of the crew.
  std::ranges::stable_sort(races, {}, &std::pair<int64_t, const Rider*>::first);
  for (const auto& [at, rider] : races) {
    // Taken once for each race, because Add may open another board midway and the loop must stay
    // with the board that `table` describes.
    const size_t open = boards.size() - 1;
    const game::Board& table = boards[open].Table();
    for (size_t i = 0; i < table.missions.size(); ++i) {
      const game::Mission& mission = table.missions[i];
      if (boards[open].missions[i].Reached()) continue;
      if (RidesFor(mission, *rider, at))
        Add(open, i, rider->number, DeedsIn(*rider, KindOf(mission), at), crew, at);
    }
  }
}

}  // namespace server
