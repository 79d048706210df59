/*
 * Lists the teams a player may join and leads from there to a team's details, a search or the
 * creation of a team. The list comes from TeamsService, and the routine that builds the rows waits
 * until it has been queried. The list is built on the first activation of the view and again after
 * each completed search, not on every visit.
 */
#include "game/social/teams/join_sub_view.h"

#include "engine/ui/ui.h"
#include "game/data/data_constants.h"
#include "game/foundation/scenes/add_row.h"
#include "game/services/teams_service.h"
#include "game/social/teams/team_info_popup.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/pages_stack.h"

namespace game {

COMPONENT(TeamInfoItem);
COMPONENT(AvailableTeamsView);
COMPONENT(JoinSubView);

void TeamInfoItem::SetTeamsPage(TeamsPage* page) { teamsPage_ = page; }

void TeamInfoItem::SetContent(const TeamInfo& info) {
  nameText->SetText(info.teamName);
  currentMembersText->text = std::to_string(info.teamSize) + "/" + std::to_string(info.maxSize);
  trophiesAmountText->text = std::to_string(info.teamTrophies);
  seasonPointsAmountText->text = std::to_string(info.teamScore);
  icon->SetContent(info.teamIcon, info.teamRegion, info.seasonBadges);
  joinTeamButton->interactable = true;
  // Keeps a copy of its own, so the row can open the details even after the service has replaced
  // its list. A shared_ptr can be declared in the header with TeamInfo only named there.
  teamInfo_ = std::make_shared<TeamInfo>(info);
}

void TeamInfoItem::OnClick_JoinTeam() {
  auto* popup = PagesStack::Find<TeamInfoPopup>("TEAM_INFO");
  popup->SetContent(*teamInfo_, teamsPage_.Get());
  popup->Show();
}

void AvailableTeamsView::OnStarted() {
  input->characterLimit = TEAM_NAME_MAX_CHARACTERS;
  // Submitting the text does the same as touching the search button.
  input->submitted.Add(*this, [this](const std::string&) { OnClick_SearchTeam(); });
}

void AvailableTeamsView::SetContent() {
  teamsArea->DestroyChildren();
  // Hidden while the list is being fetched, since nothing is known yet; the routine decides on it
  // at the end.
  if (emptyMessage) emptyMessage->SetActive(false);
  input->Set("");
  // Ends a listing that may still be waiting. Otherwise two of them could go on once the teams
  // arrive and add each team twice.
  listing_.Stop();
  listing_ = task_ListTeams();
}

Routine AvailableTeamsView::task_ListTeams() {
  auto queried = [] { return TeamsService::AvailableTeamsQueried; };
  co_await Until(queried);
  // The team dialog is shared with FtueTeamsPopup, whose action closes that popup. It is dropped
  // here, so that joining from this list does not run it.
  PagesStack::Find<TeamInfoPopup>("TEAM_INFO")->joinSuccessAction = nullptr;
  for (const TeamInfo& info : TeamsService::AvailableTeams) {
    TeamInfoItem& row = AddRow(teamInfoPrototype, *teamsArea);
    row.SetTeamsPage(teamsPage.Get());
    row.SetContent(info);
  }
  if (emptyMessage) emptyMessage->SetActive(TeamsService::AvailableTeams.empty());
  // Laid out last, when the rows and the message have their final state.
  Ui::Layout(scrollRectContent->object());
}

void AvailableTeamsView::OnClick_OpenCreateTeamPopup() { PagesStack::Find("TEAM_SETTINGS")->Show(); }

void AvailableTeamsView::OnClick_SearchTeam() {
  teamsPage->SearchTeam(input->text);
  // The text is emptied only after it has been passed on.
  input->Set("");
}

void AvailableTeamsView::OnClick_ShowPrizes() { PagesStack::Find("OVERLAY_MISSION_TIER_REWARDS")->Show(); }

void JoinSubView::OnViewActivated() {
  TeamsSubViewBase::OnViewActivated();
  // Coming back to the view keeps the rows that are there.
  if (!initialized) availableTeamsView->SetContent();
  initialized = true;
}

void JoinSubView::OnSearchComplete() {
  // Also counts as the first filling: if a search ends before the view was ever activated, the
  // activation does not build the list again.
  initialized = true;
  availableTeamsView->SetContent();
}

}  // namespace game
