#include "game/social/teams/team_overview_popup.h"

#include <algorithm>

#include "game/foundation/scenes/add_row.h"
#include "game/social/profile/player_card_page.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(TeamOverviewPopup);

void TeamOverviewPopup::SetContent(const TeamOverviewResponse& overview) {
  contentCanvasGroup->SetVisible(false);
  teamContent_ = overview.team.value_or(TeamContent{});
  headerBlock->SetContent_TeamData(teamContent_);
  infoBlock->InitializeTeamOverview(overview);
  membersArea->DestroyChildren();
  std::vector<TeamMember> members = teamContent_.members;
  std::ranges::stable_sort(members, TeamMember::MemberComparer());
  int index = 0;
  for (const TeamMember& member : members) {
    TeamMemberItem& row = AddRow(memberItemPrototype, *membersArea);
    row.SetContainer(*this);
    row.SetContent(member, index++, false);
  }
  task_ShowContent();
}

Routine TeamOverviewPopup::task_ShowContent() {
  co_await NextFrame();
  scrollRect->SetVerticalPosition(1);
  contentCanvasGroup->SetVisible(true);
}

void TeamOverviewPopup::OpenPlayerProfilePage(const TeamMember& memberData) {
  auto* card = PagesStack::Find<PlayerCardPage>("OVERLAY_PLAYER_CARD");
  card->SetContent_Team(teamContent_, memberData);
  card->Show();
}

void TeamOverviewPopup::OnClick_Close() { PageManager::CloseOverlay(); }

}  // namespace game
