#include "game/social/teams/team_tab_view.h"

#include "engine/ui/ui.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/teams_service.h"
#include "game/social/profile/player_card_page.h"
#include "game/social/teams/team_settings_page.h"
#include "game/social/teams/teams_sub_view.h"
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
  teamMembersArea->DestroyChildren();
  std::vector<const TeamMember*> members = team->ActiveMembers();
  std::ranges::stable_sort(members, [](const TeamMember* a, const TeamMember* b) {
    return TeamMember::MemberComparer::Compare(*a, *b) < 0;
  });
  int index = 0;
  for (const TeamMember* member : members) {
    TeamMemberItem& row = AddRow(teamMemberPrototype, *teamMembersArea);
    row.SetContainer(*this);
    row.SetContent(*member, index++, permissions.CanManageMember(member));
  }
  badgesWidget->SetContent(team->teamSeasonBadges, false);
  Ui::Layout(scrollRectContent->object());
  scrollRect->SetVerticalPosition(1);
}

void TeamTabView::OpenTeamSettingsPage() {
  auto* settings = PagesStack::Find<TeamSettingsPage>("TEAM_SETTINGS");
  settings->Initialize();
  settings->Show();
}

void TeamTabView::OpenPlayerProfilePage(const TeamMember& memberData) {
  auto* card = PagesStack::Find<PlayerCardPage>("OVERLAY_PLAYER_CARD");
  card->SetContent_Team(*TeamsService::CurrentTeam(), memberData);
  card->Show();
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
      return;
  }
  SetContent();
  // The head of the page counts them too.
  object().FindInParents<TeamsSubView>()->teamInfoBlock->Initialize();
}

}  // namespace game
