#include "game/social/teams/teams_sub_view.h"

#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/teams/teams_page.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(TeamsSubView);

void TeamsSubView::OnViewActivated() {
  TeamsSubViewBase::OnViewActivated();
  mainTabs_ = object().FindInChildren<TeamsPageMainTabs>(true);
  teamInfoBlock->Initialize();
  if (!initialized)
    if (const TeamsPageTab* first = mainTabs_->FirstTab()) mainTabs_->ShowTabContent(first->TabType());
  initialized = true;
}

void TeamsSubView::OnPageFocusGained() {
  if (initialized && mainTabs_->ActiveTab()) mainTabs_->ActiveTab()->View()->OnPageFocusGained();
}

void TeamsSubView::NewDataAcquired() {
  ShowAnew(TeamsPageTabType::Missions);
  ShowAnew(TeamsPageTabType::Team);
}

void TeamsSubView::MembersChanged() {
  if (!initialized) return;
  teamInfoBlock->Initialize();
  ShowAnew(TeamsPageTabType::Team);
}

void TeamsSubView::ShowAnew(TeamsPageTabType type) {
  if (!initialized || !mainTabs_->ActiveTab()) return;
  const TeamsPageTab* tab = mainTabs_->GetTab(type);
  if (!tab || !tab->View()) return;
  tab->View()->Reset();
  if (mainTabs_->ActiveTab() == tab) tab->View()->OnViewActivated();
}

void TeamsSubView::ShowEverythingAnew() {
  teamInfoBlock->Initialize();
  mainTabs_->ResetAllTabs();
  if (const TeamsPageTab* active = mainTabs_->ActiveTab()) active->View()->OnViewActivated();
}

ITeamMissionsView* TeamsSubView::Missions() const {
  const TeamsPageTab* tab = mainTabs_ ? mainTabs_->MissionsTab() : nullptr;
  return tab ? dynamic_cast<ITeamMissionsView*>(tab->View()) : nullptr;
}

void TeamsSubView::ResetMissionTimers() {
  if (ITeamMissionsView* missions = Missions()) missions->ResetTimers();
}

void TeamsSubView::OnTimerEnd() {
  teamInfoBlock->Initialize();
  if (ITeamMissionsView* missions = Missions()) missions->Repopulate();
}

void TeamsSubView::OnClick_LeaveTeam() {
  auto leave = [this] {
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
  initialized = false;
  mainTabs_->ResetTabs();
}

}  // namespace game
