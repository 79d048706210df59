/*
 * Joins the life cycle of a team tab with the callbacks that its member items need. The base says
 * when to build the content, and the container interface lets an item open a profile or the
 * management widget without knowing this class.
 */
#pragma once

#include "engine/ui/scroll_rect.h"
#include "game/social/teams/team_info_block.h"
#include "game/social/teams/team_member_item.h"
#include "game/social/teams/team_member_management.h"
#include "game/social/teams/teams_page_tabs.h"
#include "game/widgets/players/player_badges_widget.h"

namespace game {

// The tab "Team": who is in it, and what the player may do about that.
class TeamTabView : public TeamsPageTabViewBase,
                    public ITeamMemberItemContainer,
                    public engine::ActionTarget {
 public:
  FIELDS_OF(TeamTabView, TeamsPageTabViewBase, scrollRect, scrollRectContent, teamInfoBlock, teamMembersArea,
            teamMemberPrototype, memberManagement, badgesWidget)
  ACTIONS(OpenTeamSettingsPage)
  Ref<ScrollRect> scrollRect;
  // Laid out anew after each filling, before scrollRect is moved.
  Ref<UiRect> scrollRectContent;
  Ref<TeamInfoBlock> teamInfoBlock;
  Ref<Object> teamMembersArea;
  // Handed to ListMembers together with teamMembersArea.
  Ref<TeamMemberItem> teamMemberPrototype;
  Ref<TeamMemberManagementWidget> memberManagement;
  // Shows the season badges of the team, not those of a single member.
  Ref<PlayerBadgesWidget> badgesWidget;

  void OnViewActivated() override;
  // Builds everything again whatever `initialized` says, and changes nothing when there is no
  // team.
  void SetContent();
  void OpenTeamSettingsPage();
  void OpenPlayerProfilePage(const TeamMember& memberData) override;
  void OpenMemberManagement(const TeamMember& memberData, engine::Vec3 anchorPoint) override;
  void DoMemberAction(const TeamMember& memberData, MemberManagementAction action);
};

}  // namespace game
