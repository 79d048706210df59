/*
 * Fills the team tab from what TeamsService holds, and turns what is done to a member into a page,
 * a widget or a request. Activation builds the content once and reuses it until the base's Reset
 * clears the flag. Member items call back into this view through the container interface, and
 * DoMemberAction sends the request before it has TeamsPage show the result.
 */
#include "game/social/teams/team_tab_view.h"

#include "engine/ui/ui.h"
#include "game/services/teams_service.h"
#include "game/social/profile/player_card_page.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(TeamTabView);

void TeamTabView::OnViewActivated() {
  TeamsPageTabViewBase::OnViewActivated();
  if (!initialized) SetContent();
  initialized = true;
}

void TeamTabView::SetContent() {
  const TeamContent* team = TeamsService::CurrentTeam();
  if (!team) return;
  const MemberPermissions permissions = TeamsService::Teams()->permissions.value_or(MemberPermissions{});
  teamInfoBlock->Initialize();
  std::vector<TeamMember> members = team->members;
  // Works on a copy: inactive members drop out of the list here, but stay in the team that the
  // service holds.
  std::erase_if(members, [](const TeamMember& member) { return !member.active; });
  ListMembers(std::move(members), teamMemberPrototype, *teamMembersArea, permissions);
  badgesWidget->SetContent(team->teamSeasonBadges, false);
  // The layout comes first, so that the scroll position applies to the content at its new height.
  Ui::Layout(scrollRectContent->object());
  scrollRect->SetVerticalPosition(1);
}

void TeamTabView::OpenTeamSettingsPage() { PagesStack::Find("TEAM_SETTINGS")->Show(); }

void TeamTabView::OpenPlayerProfilePage(const TeamMember& memberData) {
  PlayerCardPage::Open(&PlayerCardPage::SetContent_Team, *TeamsService::CurrentTeam(), memberData);
}

void TeamTabView::OpenMemberManagement(const TeamMember& memberData, engine::Vec3 anchorPoint) {
  memberManagement->SetContent(*TeamsService::Teams()->permissions, memberData, anchorPoint, *this);
}

void TeamTabView::DoMemberAction(const TeamMember& memberData, MemberManagementAction action) {
  switch (action) {
    case MemberManagementAction::Kick:
      TeamsService::SendKickMember(memberData.id);
      break;
    case MemberManagementAction::Promote:
      TeamsService::SendPromoteMember(memberData.id);
      break;
    case MemberManagementAction::Demote:
      TeamsService::SendDemoteMember(memberData.id);
      break;
    case MemberManagementAction::Undefined:
      // Nothing was sent, so this returns without the Renew below.
      return;
  }
  object().FindInParents<TeamsPage>()->Renew();
}

}  // namespace game
