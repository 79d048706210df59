/*
 * Books what a race has done for a team's missions and hands out what its boards have earned.
 * CountForTeam takes one deed at a time, adds it to the matching missions of one board in the
 * TeamRun, stores the run and extends the progress that rides on the race's answer. Claim works on
 * the calling player's TeamVisit: it pays missions first, then a box, and last asks whether he
 * goes on to the next board.
 */
#include "game/data/bikes/bike_skins.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/races/level_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/tables.h"
#include "game/data/text.h"
#include "server/races/announced_race.h"
#include "server/races/perks.h"
#include "server/rewards/lootboxes.h"
#include "server/rewards/reward_book.h"
#include "server/storage/account.h"
#include "server/subjects/subject.h"
#include "server/teams/team_routes.h"
#include "server/teams/team_walk.h"

namespace server {

namespace {

// The game has paid these at once. If it was wrong, only a new start puts its money right.
void ClaimMission(Request& request, TeamVisit& visit, const std::string& reward) {
  // A reward that is already claimed is passed over without an error, so a repeated request isn't
  // paid twice.
  if (game::Contains(visit.State().claimed, reward)) return;
  const auto* mission = game::FindBy(visit.Board().missions, &game::Mission::reward, reward);
  if (!mission || !mission->Claimable()) throw Refusal(409, "the team hasn't done that mission");
  visit.MarkClaimed(reward);
  for (const auto& [currency, amount] :
       game::DataContext::Current().tables->teamCoop->rewards.completeMission)
    request.account->player.AdjustCurrency(currency, amount);
}

// Missions, or a box together with the missions that open it.
Answer Claim(Request& request) {
  game::BoardLootboxClaimResponse answer;
  const auto member = MembershipOf(request, request.playerId);
  if (!member) {
    answer.error = game::TeamError{"TEAM_ERROR_TITLE", "TEAM_ERROR_NO_TEAM", true};
    return Json(answer);
  }
  TeamVisit visit(request, *member);
  for (const std::string& reward : game::Split(request.Get("instant"), ','))
    if (!reward.empty()) ClaimMission(request, visit, reward);
  // The box comes after the missions because they may be what opens it; the board is therefore
  // read again here.
  if (const std::string reward = request.Get("lootbox"); !reward.empty()) {
    const auto* box = game::FindBy(visit.Board().rewardLootboxes, &game::RewardLootbox::reward, reward);
    if (!box || !box->Claimable()) {
      answer.error = game::TeamError{"TEAM_ERROR_TITLE", "TEAM_ERROR_BOX"};
      return Json(answer);
    }
    visit.MarkClaimed(reward);
    answer.lootbox = Give(request, Lootboxes::Roll(request, box->visualization));
  }
  if (visit.GoOn()) answer.nextBoard = game::NextBoard{visit.State().claimed, *visit.State().progress};
  return WithStates(request, std::move(answer));
}

}  // namespace

// The race's answer tells what it has added, on the board that was open when it ended.
void CountForTeam(Request& request, const Deed& deed) {
  if (!deed.race || deed.race->race.Mode() != game::GameMode::PvpLadder) return;
  const auto member = MembershipOf(request, request.playerId);
  if (!member) return;
  const Race& race = deed.race->race;
  const Crew crew = CrewOf(request, member->team);
  TeamRun run = RunOf(request, member->team);
  std::optional<game::TeamProgress>& told = request.states->teamsChallengesProgress;
  // The deeds of one race arrive one by one, and an earlier one may have completed the board and
  // opened the next. `told` still names the board the race began to count on, so the search goes
  // back from the newest to that one.
  size_t open = run.boards.size() - 1;
  while (told && open > 0 && run.boards[open].Place() != told->board->Place()) --open;
  const game::Board& table = run.boards[open].Table();
  for (size_t i = 0; i < table.missions.size(); ++i) {
    const game::Mission& mission = table.missions[i];
    // Read before Add changes it. The board is reached by index each time, because Add may append
    // another board and move the elements of the vector.
    const int before = run.boards[open].missions[i].current;
    if (run.boards[open].missions[i].Reached() || KindOf(mission) != deed.kind ||
        !mission.Allows(game::BikeData::Find(race.bikeId), race.Level()->id))
      continue;
    // The perk is rolled for each mission by itself, so one deed can bring different amounts to
    // two missions.
    const game::ResourceYield yield =
        WithPerk(static_cast<float>(deed.amount),
                 RollPerk(game::BikeSkinData::Find(race.skinId), "MULTIPLY_TEAM_MISSIONS"));
    run.Add(open, i, member->id, yield.TotalGain(), crew, request.now);

    game::TeamProgress now = TeamVisit::ProgressOf(run.boards[open], run.score, *member);
    game::MissionProgress added = now.missions[i];
    added.previous = before;
    added.contributionNormal = yield.baseGain;
    added.contributionPerk = yield.perkGain;
    if (yield.perkGain > 0) added.perkId = yield.perkId;
    // The newest totals replace the old ones, but the missions reported by earlier deeds are
    // carried over. The list thus holds what this race has added, not every mission of the board.
    now.missions = told ? std::move(told->missions) : std::vector<game::MissionProgress>();
    now.missions.push_back(std::move(added));
    told = std::move(now);
  }
  StoreRun(request, member->team, run);
}

std::vector<Route> MissionRoutes() { return {{"POST", "/api/team/claim", Claim}}; }

}  // namespace server
