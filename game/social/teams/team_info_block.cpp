/*
 * Fills a team's number labels from one of three sources: the player's current team, a TeamInfo,
 * or a fetched overview. Each source is broken down into the same three steps, for members,
 * numbers and tier, so the text looks alike wherever it came from.
 */
#include "game/social/teams/team_info_block.h"

#include "game/services/teams_service.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamInfoBlock);

void TeamInfoBlock::Initialize() {
  const TeamContent* team = TeamsService::CurrentTeam();
  // Without a team the labels keep what they last showed.
  if (!team) return;
  const TeamsTrack& teams = *TeamsService::Teams();
  ShowMembers(static_cast<int>(team->ActiveMembers().size()), team->maxSize, false);
  ShowNumbers(team->trophies, teams.progress ? teams.progress->score : 0);
  ShowTier(teams.CurrentTier());
}

void TeamInfoBlock::InitializeTeamInfo(const TeamInfo& info) {
  ShowMembers(info.teamSize, info.maxSize, true);
  ShowNumbers(info.teamTrophies, info.teamScore);
  ShowTier(info.Tier());
}

void TeamInfoBlock::InitializeTeamOverview(const TeamOverviewResponse& overview) {
  const TeamContent team = overview.team.value_or(TeamContent{});
  ShowMembers(static_cast<int>(team.ActiveMembers().size()), team.maxSize, false);
  ShowNumbers(team.trophies, overview.progress ? overview.progress->score : 0);
  ShowTier(overview.Tier());
}

void TeamInfoBlock::ShowMembers(int count, int maxSize, bool warnWhenFull) {
  if (!memberCountLabel) return;
  memberCountLabel->text = std::to_string(count) + "/" + std::to_string(maxSize);
  // With warnWhenFull, 50 of 50 is red and 49 of 50 is white; otherwise a full team stays white
  // too.
  memberCountLabel->color = UIBank::FindColor(warnWhenFull && count >= maxSize ? "NOTIFY_RED" : "TEXT_WHITE");
}

void TeamInfoBlock::ShowNumbers(int trophies, int seasonPoints) {
  if (trophyCountLabel) trophyCountLabel->text = std::to_string(trophies);
  seasonPointCountLabel->text = std::to_string(seasonPoints);
}

void TeamInfoBlock::ShowTier(const Tier* tier) {
  if (missionBoardLabel) missionBoardLabel->text = tier ? tier->LocalizedName() : "N/A";
}

}  // namespace game
