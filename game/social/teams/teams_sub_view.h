#pragma once

#include "engine/ui/selectable.h"
#include "game/social/teams/team_info_block.h"
#include "game/social/teams/teams_page_tabs.h"
#include "game/social/teams/teams_sub_views.h"

namespace game {

class MissionsTabView;
class TeamsPage;

// The page "TEAMS" for a player with a team: its numbers, and the tabs.
class TeamsSubView : public TeamsSubViewBase, public engine::ActionTarget {
 public:
  FIELDS_OF(TeamsSubView, TeamsSubViewBase, teamInfoBlock, teamsPage)
  ACTIONS(OnClick_LeaveTeam)
  Ref<TeamInfoBlock> teamInfoBlock;
  Ref<TeamsPage> teamsPage;

  void OnPageFocusGained() override;
  void OnViewActivated() override;
  void OnClick_LeaveTeam();

  // Missions and members are made anew: those in front at once, the others when they are next seen.
  void NewDataAcquired();
  void OnTimerEnd();  // there is another board, which comes in mission by mission
  void Forget();      // the player has no team any more, or another one

 private:
  void ResetMissionTimers();
  MissionsTabView& Missions() const;
  Ref<TeamsPageMainTabs> mainTabs_;
  int team_ = 0;  // for which the tabs were made
};

}  // namespace game
