/*
 * Shows the global and regional leaderboards of teams, and opens a team when its row is touched.
 * Opening the popup selects a tab, which either fetches the data or reuses what TeamsService
 * holds, then fills the chosen scroll list and reveals it a frame later. The list keeps a copy of
 * the teams and pours it into its cached rows whenever RegenerateItems is called. A touched row
 * fetches the team's overview first and hands it to the TEAM_OVERVIEW popup.
 */
#include "game/social/teams/team_leaderboard.h"

#include "engine/core/time.h"
#include "game/backend/data_asset_service.h"
#include "game/foundation/busy_scope.h"
#include "game/services/teams_service.h"
#include "game/social/teams/team_overview_popup.h"
#include "game/ui/pages_stack.h"
#include "game/ui/ui_bank.h"

namespace game {

COMPONENT(TeamLeaderboardItem);
COMPONENT(TeamLeaderboardScrollRect);
COMPONENT(TeamLeaderboardTab);
COMPONENT(TeamLeaderboardTabs);
COMPONENT(TeamLeaderboardPopup);

namespace {

const TeamError kGone{"TEAM_ERROR_TITLE", "TEAM_ERROR_GONE"};
constexpr float kPrizeGlow = 0.4f;  // prizes colour a row less than being the player's team does

}  // namespace

void TeamLeaderboardItem::SetContent(int index, const TeamInfo& info, bool isGlobal) {
  teamId_ = info.teamId;
  ShowPlace(index);
  iconWidget->SetContent(info.teamIcon, info.teamRegion, info.seasonBadges);
  teamName->SetText(info.teamName);
  pointsLabel->text = std::to_string(info.teamScore);
  // Rows are filled again for other teams, so the last highlight must go before this team's is
  // chosen.
  highlightCG->SetVisible(false);
  isGlobal ? SetSeasonRewardsAndColor(index) : rewardWidget->Hide();
  const TeamContent* own = TeamsService::CurrentTeam();
  // Comes after the prizes, so that the player's own team in a winning place gets its own colour
  // at full strength instead of 0.4.
  if (own && own->id == info.teamId) Highlight(TEAM_COOP_PLAYER_TEAM_COLOR, 1);
}

void TeamLeaderboardItem::SetSeasonRewardsAndColor(int index) {
  // Places count from one: index 0 is place 1.
  const int position = index + 1;
  rewardWidget->InitializeTeams(position);
  const SeasonEnd& prizes = DataAssetService::TeamsData().seasonEnd;
  // The check guards the lookup, whose result is dereferenced at once.
  if (prizes.CheckIfInTopWinningPosition(position))
    Highlight(prizes.GetTierDataByPosition(position)->badgeId, kPrizeGlow);
}

void TeamLeaderboardItem::Highlight(std::string_view color, float alpha) {
  highlightCG->alpha = alpha;
  highlight->color = UIBank::FindColor(color);
}

void TeamLeaderboardItem::OnClick() {
  if (teamId_ >= 0) task_OpenOverview();
}

Routine TeamLeaderboardItem::task_OpenOverview() {
  BusyScope busy;
  co_await TeamsService::Async_GetTeamOverview(*this, teamId_);
  if (!TeamsService::LastTeamOverview) co_return;
  if (!TeamsService::LastTeamOverview->team) {  // the list may be older than the team's end
    TeamsService::Hook_CheckTeamError(&kGone);
    co_return;
  }
  auto* popup = PagesStack::Find<TeamOverviewPopup>("TEAM_OVERVIEW");
  popup->SetContent(*TeamsService::LastTeamOverview);
  popup->Show();
}

void TeamLeaderboardScrollRect::Populate(const std::vector<TeamInfo>& leaderboardData, bool isRegional) {
  isRegional_ = isRegional;
  // RegenerateItems reads this copy and isRegional_, so both are set before the base class gets
  // the new count.
  leaderboard_ = leaderboardData;
  LongListScrollRect::Populate(*itemPrototype, static_cast<int>(leaderboard_.size()));
}

void TeamLeaderboardScrollRect::RegenerateItems() {
  for (size_t row = 0; row < itemsCache.size(); ++row) {
    // With firstItemIndex 20, row 3 shows entry 23.
    const int index = firstItemIndex + static_cast<int>(row);
    static_cast<TeamLeaderboardItem&>(*itemsCache[row])
        .SetContent(index, leaderboard_.at(static_cast<size_t>(index)), !isRegional_);
  }
}

void TeamLeaderboardTab::SetTabs(TeamLeaderboardTabs* tabs) { tabs_ = tabs; }

void TeamLeaderboardTab::SetActive(bool value) {
  active->SetActive(value);
  button->interactable = !value;
}

void TeamLeaderboardTab::OnClick() { tabs_->SelectTab(tabType); }

void TeamLeaderboardTabs::TeamLeaderboardTabView::PopulateScrollView() const {
  const TeamsLeaderboardData& data = TeamsService::Leaderboards;
  if (tab->tabType != Tab::Regional) return leaderboardScrollRect->Populate(data.teams, false);
  if (data.regional) leaderboardScrollRect->Populate(data.regional->teams, true);
}

void TeamLeaderboardTabs::OnStarted() {
  for (const TeamLeaderboardTabView* view : {&globalTab, &regionalTab}) view->tab->SetTabs(this);
}

void TeamLeaderboardTabs::OnViewOpened() {
  // Reopening keeps the tab chosen last; defaultTab counts only until a first choice.
  SelectTab(selectedTab_ == Tab::Undefined ? defaultTab : selectedTab_);
}

void TeamLeaderboardTabs::SelectTab(Tab tab) {
  if (tab == Tab::Undefined) return;
  selectedTab_ = tab;
  for (const TeamLeaderboardTabView* view : {&globalTab, &regionalTab}) {
    view->tab->SetActive(view == &Selected());
    // Both lists are hidden here; task_RefreshScrollView reveals the chosen one once it is filled.
    view->scrollViewCanvasGroup->SetVisible(false);
  }
  // An earlier fetch or refresh must not go on beside the new one.
  refreshing_.Stop();
  // Data fetched 299 seconds ago is shown again; at 300 it is fetched anew.
  refreshing_ = Time::unscaledNow - leaderboardQueryTimeStamp_ < DATA_LIFETIME ? task_RefreshScrollView()
                                                                               : task_GetLeaderboardData();
}

Routine TeamLeaderboardTabs::task_GetLeaderboardData() {
  try {
    BusyScope busy;
    co_await TeamsService::Async_GetTeamLeaderboard(*this);
  } catch (const Abandoned&) {  // the last one stays
  }
  leaderboardQueryTimeStamp_ = Time::unscaledNow;
  co_await task_RefreshScrollView();
}

// The layout needs a frame.
Routine TeamLeaderboardTabs::task_RefreshScrollView() {
  Selected().PopulateScrollView();
  co_await NextFrame();
  Selected().scrollViewCanvasGroup->SetVisible(true);
}

void TeamLeaderboardPopup::Show() {
  Page::Show();
  tabs->OnViewOpened();
}

}  // namespace game
