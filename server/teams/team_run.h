#pragma once

#include <string_view>
#include <vector>

#include "game/data/teams/teams.h"
#include "server/calendar/calendar.h"
#include "server/riders/population.h"
#include "server/subjects/deed.h"

// How teams get ahead. A season has four rounds of a week. In each, a team works through the boards of its
// tier and on into the next one; a new round begins on the first board of the tier that it has reached, a new
// season at the very bottom.
namespace server {

struct Round {
  int season = 0, number = 0;  // from 1
  int64_t start = 0, end = 0, seasonStart = 0, seasonEnd = 0;
  static constexpr int kInSeason = 4;
  static Round At(int64_t time);
};

struct MissionRun {
  FIELDS(MissionRun, target, current, completedAt, shares)
  int target = 0, current = 0;
  int64_t completedAt = 0;
  std::vector<game::MissionContributor> shares;  // by membership
  bool Reached() const { return current >= target; }
  int ShareOf(int member) const;
};

// A board that a team has opened, with its missions in the order of the table.
struct BoardRun {
  FIELDS(BoardRun, season, round, tier, board, openedAt, missions)
  int season = 0, round = 0, tier = 0, board = 0;
  int64_t openedAt = 0;
  std::vector<MissionRun> missions;

  bool Complete() const;
  bool IsOf(const Round& when) const { return season == when.season && round == when.number; }
  auto Place() const { return std::tuple(season, round, tier, board); }  // like that of a BoardProgress
  const game::Board* Listed() const;  // in the table; null when that has changed since
  const game::Board& Table() const { return *Listed(); }
};

// Who rides for a team. Players report their races; those of the others follow from the clock.
struct Crew {
  std::vector<const Rider*> riders;
  int players = 0;
  int Size() const { return static_cast<int>(riders.size()) + players; }
};

struct TeamRun {
  FIELDS(TeamRun, settledUntil, score, boards)
  int64_t settledUntil = 0;
  int score = 0;                 // of the season
  std::vector<BoardRun> boards;  // of this round and the two before, the open one last

  // Lets the riders ride until now. What was left open seasons ago is skipped, and boards that the table has
  // no longer make the team begin its round anew.
  void Advance(const Crew& crew, int64_t now);
  // Adds to a mission that is still open, and opens the next board with the last one.
  void Add(size_t board, size_t mission, int member, int amount, const Crew& crew, int64_t now);
  BoardRun* Find(const BoardRun& place);

 private:
  void BeginRound(const Round& round, const Crew& crew);
  void Open(const Round& round, const game::Tier& tier, const game::Board& board, const Crew& crew,
            int64_t now);
  void OpenNext(const Crew& crew, int64_t now);
  void Ride(const Crew& crew, int64_t from, int64_t to);
};

Deed::Kind KindOf(const game::Mission& mission);  // what it counts

}  // namespace server
