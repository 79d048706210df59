#pragma once

#include <string>
#include <vector>

#include "game/data/teams/teams.h"
#include "server/teams/team_store.h"

namespace server {

// Where a member stands on his team's way. The team opens boards as fast as it rides; each member follows at
// his own pace, so that nobody's prizes vanish because somebody else was quicker. Stored in his account.
struct TeamWalk {
  FIELDS(TeamWalk, member, board, claimed)
  int member = 0;  // his seat; another team is another way
  BoardRun board;  // only its name, without missions
  std::vector<std::string> claimed;
};

// A member with his team: the state that the game sees, and what he may claim by the rules of game/data.
class TeamVisit {
 public:
  TeamVisit(Request& request, const Membership& member);
  ~TeamVisit();
  TeamVisit(const TeamVisit&) = delete;

  const game::TeamsTrack& State() const { return state_; }  // progress and claims, without the team's members
  const game::Board& Board() const { return Stand().Table(); }
  void MarkClaimed(const std::string& reward);
  // On to the next board when nothing is left to claim on this one. False when he stays.
  bool GoOn();
  bool HasPrizes() const;  // to claim, where he stands
  bool RoundIsOver() const;

  static game::TeamProgress ProgressOf(const BoardRun& board, int score, const Membership& member);

 private:
  const BoardRun& Stand() const { return run_.boards[place_]; }
  void Enter(size_t place);
  void Refresh();

  Membership member_;
  TeamRun run_;
  TeamWalk& walk_;
  size_t place_ = 0;
  game::TeamsTrack state_;
};

}  // namespace server
