#pragma once

#include "engine/ui/text.h"
#include "game/data/teams/teams.h"

namespace game {

// The numbers of a team. A screen may leave some of them out.
class TeamInfoBlock : public engine::Component {
 public:
  FIELDS(TeamInfoBlock, memberCountLabel, trophyCountLabel, seasonPointCountLabel, missionBoardLabel)
  Ref<Text> memberCountLabel, trophyCountLabel, seasonPointCountLabel, missionBoardLabel;

  void Initialize();  // of the player's team
  void InitializeTeamInfo(const TeamInfo& info);
  void InitializeTeamOverview(const TeamOverviewResponse& overview);

 private:
  void ShowMembers(int count, int maxSize, bool warnWhenFull);
  void ShowNumbers(int trophies, int seasonPoints);
  void ShowTier(const Tier* tier);
};

}  // namespace game
