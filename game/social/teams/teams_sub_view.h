#pragma once

#include "engine/ui/selectable.h"
#include "game/social/teams/team_info_block.h"
#include "game/social/teams/teams_page_tabs.h"
#include "game/social/teams/teams_sub_views.h"

namespace game {

class TeamsPage;

// The page "TEAMS" for a player with a team: its numbers, and the tabs.
class TeamsSubView : public TeamsSubViewBase, public engine::ActionTarget {
 public:
  FIELDS_OF(TeamsSubView, TeamsSubViewBase, teamInfoBlock, teamsPage)
  ACTIONS(OnClick_LeaveTeam)
  engine::Ref<TeamInfoBlock> teamInfoBlock;
  engine::Ref<TeamsPage> teamsPage;

  void OnPageFocusGained() override;
  void OnViewActivated() override;
  void OnClick_LeaveTeam();

  void NewDataAcquired();  // missions and members are shown anew when they are next seen
  void MembersChanged();   // only these
  void ShowEverythingAnew();
  void Forget();  // the player has no team any more
  void ResetMissionTimers();
  void OnTimerEnd();  // there is another board

 private:
  void ShowAnew(TeamsPageTabType type);
  ITeamMissionsView* Missions() const;
  engine::Ref<TeamsPageMainTabs> mainTabs_;
};

}  // namespace game
