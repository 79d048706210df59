/*
 * Keeps the tabs of the player's team in step with the team that TeamsService holds. Activation
 * finds the tabs and opens the missions the first time; NewDataAcquired then resets what has
 * changed, and Forget puts everything back to the state before that first activation.
 */
#include "game/social/teams/teams_sub_view.h"

#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/teams/missions_tab_view.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(TeamsSubView);

void TeamsSubView::OnViewActivated() {
  TeamsSubViewBase::OnViewActivated();
  mainTabs_ = object().FindInChildren<TeamsPageMainTabs>(true);
  teamInfoBlock->Initialize();
  // Later activations keep the tab that the player had open.
  if (!initialized) mainTabs_->ShowTabContent(TeamsPageTabType::Missions);
  initialized = true;
}

void TeamsSubView::OnPageFocusGained() {
  if (initialized) mainTabs_->ActiveTab()->View()->OnPageFocusGained();
}

// The chat looks after itself, as long as it is the same team's.
void TeamsSubView::NewDataAcquired() {
  const int team = TeamsService::CurrentTeam()->id;
  // The exchange stores the new id and returns the old. From 7 to 9 the tabs are forgotten, from 7
  // to 7 they stay.
  if (std::exchange(team_, team) != team) Forget();
  if (!initialized) return;
  for (TeamsPageTabType type : {TeamsPageTabType::Missions, TeamsPageTabType::Team}) {
    TeamsPageTab* tab = mainTabs_->GetTab(type);
    tab->View()->Reset();
    // Reset has to come first, since a view that counts as initialized may keep its old content
    // when activated.
    if (mainTabs_->ActiveTab() == tab) tab->View()->OnViewActivated();
  }
}

MissionsTabView& TeamsSubView::Missions() const {
  // The cast is unchecked: the view of the missions tab has to be a MissionsTabView.
  return static_cast<MissionsTabView&>(*mainTabs_->MissionsTab()->View());
}

void TeamsSubView::ResetMissionTimers() { Missions().ResetTimers(); }

void TeamsSubView::OnTimerEnd() {
  teamInfoBlock->Initialize();
  Missions().Repopulate();
}

void TeamsSubView::OnClick_LeaveTeam() {
  auto leave = [this] {
    // Runs before the outcome is known. If leaving fails, task_Show activates this view again, and
    // it starts at the missions.
    Forget();
    teamsPage->LeaveTeam();
  };
  const TeamContent* team = TeamsService::CurrentTeam();
  const bool alone = team && team->members.size() == 1;  // the team ends with him
  MessageBoxPopup::Ask(
      LocalizationHelper::Find("TEAM_COOP_LEAVE_TEAM"),
      LocalizationHelper::Find(alone ? "TEAM_COOP_LEAVE_TEAM_ALONE" : "TEAM_COOP_LEAVE_TEAM_CONTENT"),
      "BUTTON_YES", "BUTTON_NO", leave);
}

void TeamsSubView::Forget() {
  // mainTabs_ is first set in OnViewActivated, so a view that was never shown must return here.
  if (!std::exchange(initialized, false)) return;
  mainTabs_->ResetTabs();
  ResetMissionTimers();
}

}  // namespace game
