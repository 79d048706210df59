/*
 * Suggests a few teams over the hidden content of the teams page. Show finds that page and starts
 * a routine that hides its content, waits for the teams and fills the rows. Joining, searching and
 * declining all end in Close, which makes the content visible again before the overlay goes.
 */
#include "game/social/teams/ftue_teams_popup.h"

#include <algorithm>

#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/teams_service.h"
#include "game/social/teams/team_info_popup.h"
#include "game/social/teams/teams_page.h"
#include "game/tabs/main_tabs.h"
#include "game/ui/page_manager.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(FtueTeamsPopup);
COMPONENT(FtueTeamSelectButton);

void FtueTeamsPopup::Show() {
  teamsPage_ = PagesStack::Find<TeamsPage>("TEAMS");
  hideCanvasGroup_ = teamsPage_->FirstContentPage()->Find<engine::CanvasGroup>();
  Page::Show();
  task_GetTeams();
}

void FtueTeamsPopup::ShowTeamsPage(bool visible) {
  if (hideCanvasGroup_) hideCanvasGroup_->SetVisible(visible);
}

Routine FtueTeamsPopup::task_GetTeams() {
  ShowTeamsPage(false);
  teamsArea->DestroyChildren();
  // The rows need the list of teams, and the page behind must have been visited as well; the
  // routine waits until both hold.
  auto known = [this] { return TeamsService::AvailableTeamsQueried && teamsPage_->IsVisited(); };
  co_await Until(known);
  // Set on the shared team dialog, so that joining from there closes this popup too. The listing
  // in AvailableTeamsView sets the same action back to null.
  PagesStack::Find<TeamInfoPopup>("TEAM_INFO")->joinSuccessAction = [this] { Close(); };
  const std::vector<TeamInfo>& teams = TeamsService::AvailableTeams;
  // With two teams to offer there are two rows, with none the area stays empty.
  for (size_t i = 0; i < std::min<size_t>(SUGGESTED_TEAMS, teams.size()); ++i) {
    TeamInfoItem& row = AddRow(teamSelectPrototype, *teamsArea);
    row.SetTeamsPage(teamsPage_.Get());
    row.SetContent(teams[i]);
  }
}

void FtueTeamsPopup::Close() {
  ShowTeamsPage(true);
  PageManager::CloseOverlay();
}

void FtueTeamsPopup::OnClick_Later() {
  // Handed to the tutorial and not run here: the popup stays until the tutorial calls it.
  auto declined = [this] {
    Close();
    MainTabs::ActivateTab("MAIN");
  };
  Upstairs<TutorialCalls>().LaunchTeamNotJoined(declined);
}

}  // namespace game
