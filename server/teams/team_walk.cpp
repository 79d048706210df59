/*
 * Leads one member along the boards that his team has opened. The constructor finds the board he
 * stood on or enters a fitting one, shows state_ to the rules through the DataContext, and then
 * goes on past boards that hold nothing more for him. walk_ refers to the state in his account, so
 * changes to it last beyond the visit, while run_ is the visit's own copy.
 */
#include "server/teams/team_walk.h"

#include <algorithm>

#include "game/data/data_context.h"
#include "game/data/find.h"
#include "server/storage/account.h"

namespace server {

namespace {

game::MissionProgress ProgressOn(const game::Mission& mission, const MissionRun& run, int member) {
  constexpr size_t kNamed = 3;
  game::MissionProgress progress{.completedAt = static_cast<int>(run.completedAt),
                                 .contributed = run.ShareOf(member),
                                 .current = run.current,
                                 .target = run.target,
                                 .mission = mission.mission,
                                 .previous = run.current,
                                 .top = run.shares};
  // Sorts a copy, the largest share first: of 5, 9, 2 and 5, the three that stay are 9, 5 and 5.
  // His own share is looked up in the full list, so it shows even when he isn't among them.
  std::ranges::stable_sort(progress.top, std::greater(), &game::MissionContributor::contributed);
  if (progress.top.size() > kNamed) progress.top.resize(kNamed);
  return progress;
}

}  // namespace

game::TeamProgress TeamVisit::ProgressOf(const BoardRun& board, int score, const Membership& member) {
  const Round round = Round::At(board.openedAt);
  game::TeamProgress progress;
  progress.board = game::BoardProgress{member.team, board.season, board.round,     board.tier,
                                       board.board, round.end,    round.seasonEnd, Round::kInSeason};
  progress.season = board.season;
  progress.round = board.round;
  progress.score = score;
  const game::Board& table = board.Table();
  // Table and run are matched by index, so the board must still be listed and have its missions in
  // the table's order.
  for (size_t i = 0; i < table.missions.size(); ++i)
    progress.missions.push_back(ProgressOn(table.missions[i], board.missions[i], member.id));
  return progress;
}

// The rules ask the data context where the player's team stands.
TeamVisit::TeamVisit(Request& request, const Membership& member)
    : member_(member), run_(RunOf(request, member.team)), walk_(request.account->State<TeamWalk>()) {
  // Compares the seat and not the team, so who leaves and joins again doesn't resume his old walk.
  const BoardRun* stand = walk_.member == member.id ? run_.Find(walk_.board) : nullptr;
  if (stand) {
    place_ = static_cast<size_t>(stand - run_.boards.data());
    Refresh();
  } else {  // a newcomer begins with the others, who comes back after long at the round's beginning
    const Round round = Round::At(request.now);
    size_t first = run_.boards.size() - 1;
    // With boards of this round opened at 100, 200 and 300, who joined at 250 begins on the
    // second: it was open when he came. Who joined before 100 begins on the first.
    while (first > 0 && run_.boards[first - 1].IsOf(round) && member.joinedAt < run_.boards[first].openedAt)
      --first;
    Enter(first);
  }
  // Has to be set before GoOn, whose search for prizes asks these rules.
  game::DataContext::Current().teams = &state_;
  while (GoOn()) {
  }
}

// Leaves null and not an earlier state, so two visits must not overlap.
TeamVisit::~TeamVisit() { game::DataContext::Current().teams = nullptr; }

// What was done before he joined isn't his.
void TeamVisit::Enter(size_t place) {
  place_ = place;
  walk_.member = member_.id;
  walk_.board = Stand();
  walk_.board.missions.clear();
  walk_.claimed.clear();
  const game::Board& table = Board();
  int before = 0;
  for (size_t i = 0; i < table.missions.size(); ++i) {
    const MissionRun& mission = Stand().missions[i];
    // Missions reached by the moment he joined count as claimed, which keeps him from their
    // rewards.
    if (!mission.Reached() || mission.completedAt > member_.joinedAt) continue;
    walk_.claimed.push_back(table.missions[i].reward);
    ++before;
  }
  // With two such missions, a box for 2 is closed to him as well, while one for 3 can still become
  // his.
  for (const game::RewardLootbox& box : table.rewardLootboxes)
    if (box.LootboxType() == game::RewardLootbox::Type::CompleteMissions && box.target <= before)
      walk_.claimed.push_back(box.reward);
  Refresh();
}

void TeamVisit::Refresh() {
  state_.claimed = walk_.claimed;
  state_.progress = ProgressOf(Stand(), run_.score, member_);
}

void TeamVisit::MarkClaimed(const std::string& reward) {
  game::AddOnce(walk_.claimed, reward);
  state_.claimed = walk_.claimed;
}

// Measured by the time the run is settled until, not by a fresh look at the clock, so it fits the
// boards in run_.
bool TeamVisit::RoundIsOver() const { return !Stand().IsOf(Round::At(run_.settledUntil)); }

bool TeamVisit::HasPrizes() const {
  return std::ranges::any_of(Board().missions, &game::Mission::Claimable) ||
         std::ranges::any_of(Board().rewardLootboxes, &game::RewardLootbox::Claimable);
}

// Prizes hold him even after the round is over. Each step raises place_ by one, so the loop in the
// constructor ends at the last board at the latest.
bool TeamVisit::GoOn() {
  if (place_ + 1 == run_.boards.size() || HasPrizes()) return false;
  if (!Stand().Complete() && !RoundIsOver()) return false;
  Enter(place_ + 1);
  return true;
}

}  // namespace server
