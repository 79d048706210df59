/*
 * Shows a fetched team with its members, hiding the content while it is filled and revealing it a
 * frame later with the scroll position reset; a touched member opens that player's card.
 */
#include "game/social/teams/team_overview_popup.h"

#include "game/social/profile/player_card_page.h"

namespace game {

COMPONENT(TeamOverviewPopup);

void TeamOverviewPopup::SetContent(const TeamOverviewResponse& overview) {
  contentCanvasGroup->SetVisible(false);
  // A response without a team shows as an empty one.
  teamContent_ = overview.team.value_or(TeamContent{});
  headerBlock->SetContent_TeamData(teamContent_);
  infoBlock->InitializeTeamOverview(overview);
  ListMembers(teamContent_.members, memberItemPrototype, *membersArea);
  task_ShowContent();
}

Routine TeamOverviewPopup::task_ShowContent() {
  co_await NextFrame();
  scrollRect->SetVerticalPosition(1);
  contentCanvasGroup->SetVisible(true);
}

void TeamOverviewPopup::OpenPlayerProfilePage(const TeamMember& memberData) {
  PlayerCardPage::Open(&PlayerCardPage::SetContent_Team, teamContent_, memberData);
}

}  // namespace game
