/*
 * Books what the team's board pays in the local state first and tells the server afterwards.
 * Claims add ids to teams_->claimed, which keeps a prize from being paid twice, and mission ids
 * also wait in claimedRewards_ until a request takes them. A new board replaces claims and
 * progress in the same teams_ and has its targets written into the board table, while a race only
 * updates the progress. Alerts and season prizes are routines that wait for their answer.
 */
#include <algorithm>

#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/data/data_context.h"
#include "game/data/find.h"
#include "game/data/player/player_data.h"
#include "game/data/rewards/claim_answers.h"
#include "game/data/rewards/lootbox_rewards_handler.h"
#include "game/data/tables.h"
#include "game/data/text.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics_hit.h"

// The board of missions that a team works through, and what it pays.
namespace game {

void TeamsService::ClaimMissionRewards_Local(const std::string& rewardId) {
  if (!teams_ || rewardId.empty() || Contains(teams_->claimed, rewardId)) return;
  teams_->claimed.push_back(rewardId);
  for (const auto& [currency, amount] : DataContext::Current().tables->teamCoop->rewards.completeMission)
    DataContext::Current().player->AdjustCurrency(currency, amount, ItemSource::Teams);
  // A second list, because teams_->claimed is replaced with each stored answer, while this one
  // holds what has still to be sent.
  claimedRewards_.push_back(rewardId);
  // The ids are taken when the lambda runs, not now: "a" and "b" claimed before then go out
  // together as "a,b". If a box has taken them along meanwhile, the list is empty and nothing is
  // posted.
  Unsent::Keep("mission rewards", [] { ClaimMissionRewards(TakeClaimedMissionRewards()); });
}

void TeamsService::ClaimMissionRewards(const std::vector<std::string>& ids) {
  if (ids.empty()) return;
  // The currencies were credited locally, so the answer is only searched for an error.
  auto take = [](const BoardLootboxClaimResponse& answer) {
    Hook_CheckTeamError(answer.error ? &*answer.error : nullptr);
  };
  Post<BoardLootboxClaimResponse>(Url("/api/team/claim", {{"instant", Join(ids, ",")}}),
                                  NetworkErrorCodes::TeamsClaim, take);
}

void TeamsService::MarkLootboxClaimed_Local(const std::string& lootboxId) {
  if (teams_ && !lootboxId.empty() && !Contains(teams_->claimed, lootboxId))
    teams_->claimed.push_back(lootboxId);
}

void TeamsService::Hook_AdvanceBoard(const NextBoard& nextBoard) {
  if (!teams_) return;
  // Copied before the next lines overwrite the progress, since the analytics at the end report the
  // board that was finished.
  std::optional<BoardProgress> finished = teams_->progress ? teams_->progress->board : std::nullopt;
  teams_->claimed = nextBoard.claimed;
  teams_->progress = nextBoard.progress;
  OverrideMissionTargets();
  newBoardRetrieved_ = true;
  AnalyticsHit::TeamClaimBoard(finished ? &*finished : nullptr);
}

// Asking clears the flag: the first call after a new board gives true, the next one false.
bool TeamsService::NewBoardRetrieved() { return std::exchange(newBoardRetrieved_, false); }

void TeamsService::Hook_GhostDataResponse(const TeamProgress* progress) {
  lastRaceProgress_.reset();
  if (!progress) return;
  // Kept even when the checks below leave the team's state alone, so the race can still show its
  // own result.
  lastRaceProgress_ = *progress;
  if (!teams_ || !teams_->progress) return;
  // The team may be a board ahead, while prizes still wait on the one that the player sees.
  std::optional<BoardProgress>& seen = teams_->progress->board;
  // With the player still on place 3 and an answer for place 4, the missions stay untouched. If
  // either side has no board, there is nothing to compare and the update goes on.
  if (progress->board && seen && seen->Place() != progress->board->Place()) return;
  teams_->progress->UpdateMissions(progress->missions);
  if (progress->board) seen = progress->board;
}

const TeamProgress* TeamsService::LastRaceProgress() {
  return lastRaceProgress_ ? &*lastRaceProgress_ : nullptr;
}

void TeamsService::OverrideMissionTargets() {
  // CurrentBoard() gives read-only access, so the loops look for the same board in the table by
  // its address. They read teams_->progress unchecked: a board may only be found while there is
  // progress.
  const Board* board = teams_ ? teams_->CurrentBoard() : nullptr;
  if (!board) return;
  // The table of this player's boards, which nobody else shares.
  for (Tier& tier : DataContext::Current().tables->teamCoop->tiers)
    for (Board& each : tier.boards)
      if (&each == board)
        for (size_t i = 0; i < std::min(each.missions.size(), teams_->progress->missions.size()); ++i)
          each.missions[i].OverrideMissionTarget(teams_->progress->missions[i].target);
}

Routine TeamsService::Async_QueryTeamAlerts(RunsOn host) {
  auto take = [](const TeamAlertResponse& answer) {
    lastTeamAlert_.reset();
    // Ordinal 0 stands for no alert; the reset before it has then already removed the former one.
    if (answer.ordinal == 0) return;
    lastTeamAlert_ = answer;
    if (PlayerData* player = DataContext::Current().player)
      player->AddAlerts({CreateBoardProgressAlert(answer)});
  };
  Request request =
      Post<TeamAlertResponse>(Url("/api/team/alerts/check"), NetworkErrorCodes::TeamsAlerts, take);
  co_await Completed(request);
  // A season that has ended while the game was running awards a badge that it doesn't know.
  if (lastTeamAlert_ && lastTeamAlert_->AwardsSeasonEnd() &&
      !SeasonEnd::HasBadge(lastTeamAlert_->endedBoardProgress->season))
    co_await PlayerDataService::Async_GetPlayerData(host);
}

const TeamAlertResponse* TeamsService::LastTeamAlert() { return lastTeamAlert_ ? &*lastTeamAlert_ : nullptr; }

Alert TeamsService::CreateBoardProgressAlert(const TeamAlertResponse& alert) {
  // The team's id becomes part of the text: team 7 gives "teamAlert7", an alert without an ended
  // board "teamAlert0".
  int team = alert.endedBoardProgress ? alert.endedBoardProgress->teamId : 0;
  return {alert.ordinal, "teamAlert" + std::to_string(team), "teamAlert"};
}

Routine TeamsService::Async_SendClaimSeasonEnd(RunsOn, int seasonNumber) {
  LootboxRewardsHandler::ClearLastRewards();  // a claim that fails shows nothing
  auto take = [](const BoardLootboxClaimResponse& answer) {
    if (Hook_CheckTeamError(answer.error ? &*answer.error : nullptr)) return;
    LootboxRewardsHandler::Hook_TeamsSeasonEndLootboxReward(answer.lootbox);
  };
  std::string url = Url("/api/team/claim/season", {{"seasonNumber", std::to_string(seasonNumber)}});
  Request request = Post<BoardLootboxClaimResponse>(url, NetworkErrorCodes::TeamsClaimEnd, take);
  co_await Succeeded(request);
}

}  // namespace game
