/*
 * Loads the player's team, or teams to join, and shows the matching sub view. Gaining focus starts
 * task_ResolveView, which either loads everything behind the Login view or, while the data is
 * still fresh, catches up in the background. Joining, founding and leaving await a request through
 * task_Ask and then ask TeamsService whether the player is in a team, because an abandoned request
 * doesn't stop the routine. The name of the team last shown is kept in the preferences, which lets
 * task_Show tell a player that he is no longer in it.
 */
#include "game/social/teams/teams_page.h"

#include "engine/core/preferences.h"
#include "game/backend/player_data_service.h"
#include "game/backend/requests/unsent.h"
#include "game/foundation/busy_scope.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/foundation/text/localization_helper.h"
#include "game/services/teams_service.h"
#include "game/social/teams/join_sub_view.h"
#include "game/social/teams/teams_sub_view.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/page_manager.h"
#include "game/ui/popups/message_box.h"

namespace game {

COMPONENT(TeamsPage);

namespace {

// Makes one string for task_CatchUp to compare before and after its request. Only what goes in
// here can cause a redraw there: a promoted member has another role and so changes the string, as
// does another order of members.
std::string CrewOf(const TeamContent& team) {
  std::string crew = team.name + "\n" + team.description + "\n" + team.teamIcon.id;
  for (const TeamMember& member : team.members)
    crew += "\n" + std::to_string(member.id) + member.role + member.name;
  return crew;
}

// Where this device remembers the team that it has shown him in. He may be put out while the game is closed.
std::string LastTeamKey() { return "TEAM_OF_" + PlayerDataService::PlayerData()->publicId; }
// An empty name means that there is no team to remember. The key holds the player's public id, so
// players on the same device don't mix.
void RememberTeam(const std::string& name) {
  Preferences::SetString(LastTeamKey(), name);
  Preferences::Save();
}

}  // namespace

void TeamsPage::OnFocusGained(Page* prevPage) {
  MainViewPage::OnFocusGained(prevPage);
  subViews_ = object().FindInChildren<TeamsPageSubViews>(true);
  subViews_->OnPageFocusGained();
  task_ResolveView();
  Flags::SetLocalFlag(Flags::TeamMissionsClaimable, false);
}

void TeamsPage::OnFocusLost() {
  MainViewPage::OnFocusLost();
  Unsent::Send();
}

TeamsSubView& TeamsPage::TeamView() const { return *subViews_->Find<TeamsSubView>(); }

// Only Abandoned is swallowed; other exceptions reach the routine that awaits this one.
Routine TeamsPage::task_Ask(Routine question) {
  try {
    co_await question;
  } catch (const Abandoned&) {
  }
}

Routine TeamsPage::task_ResolveView() {
  if (isVisited_ && !TeamsService::IsTeamsDataOutdated()) {
    task_CatchUp();
    co_return;
  }
  BusyScope busy;
  // While this view is active Renew does nothing, so nobody draws over a page that is still
  // loading.
  subViews_->ShowView(SubViewType::Login);
  co_await task_Ask(TeamsService::Async_GetFullTeamData(*this));
  co_await task_Show();
  // Takes the service's flag instead of plain true: as long as that is false, the next focus loads
  // in full again.
  isVisited_ = TeamsService::FullTeamsQueried;
}

// Lists that are the same stay where the player has scrolled them to.
Routine TeamsPage::task_CatchUp() {
  if (!TeamsService::IsPlayerInTeam()) co_return;
  const std::string before = CrewOf(*TeamsService::CurrentTeam());
  co_await task_Ask(TeamsService::Async_CatchUpWithTeam(*this));
  // A player who was put out in the meantime skips the comparison and goes on to Renew, as there
  // is no team left to compare.
  if (TeamsService::IsPlayerInTeam() && CrewOf(*TeamsService::CurrentTeam()) == before) co_return;
  Renew();
}

// A page that still loads will show the latest anyway. One that lists teams to join keeps what was searched
// for.
void TeamsPage::Renew() {
  if (!subViews_ || subViews_->ActiveView() == subViews_->GetSubView(SubViewType::Login)) return;
  if (TeamsService::IsPlayerInTeam() || subViews_->ActiveView() == &TeamView()) task_Show();
}

Routine TeamsPage::task_Show() {
  UIObservables::Refresh();
  if (TeamsService::IsPlayerInTeam()) {
    RememberTeam(TeamsService::CurrentTeam()->name);
    TeamView().NewDataAcquired();
    subViews_->ShowView(SubViewType::Teams);
    co_return;
  }
  // The tabs are cleared before the request, so that nothing of the old team is left in them.
  TeamView().Forget();
  BusyScope busy;
  co_await task_Ask(TeamsService::Async_SearchRandomTeams(*this));
  subViews_->Find<JoinSubView>()->OnSearchComplete();
  subViews_->ShowView(SubViewType::Join);
  // Read before ForgetTeam overwrites it. The message thus comes once: at the next call the name
  // is empty. A player who left by himself doesn't see it, since task_LeaveTeam has already
  // forgotten the name.
  const std::string last = Preferences::GetString(LastTeamKey());
  ForgetTeam();
  if (!last.empty()) MessageBoxPopup::Tell(last, LocalizationHelper::Find("TEAM_ERROR_NO_TEAM"));
}

void TeamsPage::ForgetTeam() { RememberTeam(""); }

Routine TeamsPage::task_JoinTeam(int64_t teamId, std::function<void(bool)> callback) {
  {
    // The inner block ends the busy state before the page is renewed and the callback runs.
    BusyScope busy;
    co_await task_Ask(TeamsService::Async_JoinTeam(*this, teamId));
  }
  const bool joined = TeamsService::IsPlayerInTeam();
  if (joined) {
    Renew();
    FtueTeamHandling();
    AnalyticsHit::JoinTeam(teamId, *TeamsService::Teams());
  }
  if (callback) callback(joined);
}

void TeamsPage::CreateTeam(const std::string& teamName, const std::string& description,
                           const TeamIcon& icon) {
  task_CreateTeam({teamName, description, icon});
}

// The request is taken by value because the routine outlives the caller's temporary once it
// suspends.
Routine TeamsPage::task_CreateTeam(CreateTeamRequest request) {
  {
    BusyScope busy;
    co_await task_Ask(TeamsService::Async_CreateTeam(*this, request));
  }
  if (!TeamsService::IsPlayerInTeam()) co_return;
  // The player may have closed the form while waiting, and another overlay must not be closed in
  // its place.
  if (PageManager::IsTopmostPageOfId("TEAM_SETTINGS")) PageManager::CloseOverlay();
  Renew();
  FtueTeamHandling();
}

Routine TeamsPage::task_LeaveTeam() {
  if (!TeamsService::IsPlayerInTeam()) co_return;
  // Copied before the request, as the service may no longer hold the team when the analytics below
  // need it.
  const TeamsTrack left = *TeamsService::Teams();
  BusyScope busy;
  co_await task_Ask(TeamsService::Async_LeaveTeam(*this));
  const bool stayed = TeamsService::IsPlayerInTeam();  // the request has failed
  // Must come before task_Show, which would otherwise report the team as lost.
  if (!stayed) ForgetTeam();
  co_await task_Show();
  if (stayed) co_return;
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_TEAM_LEAVE);
  AnalyticsHit::LeaveTeam(left.team->id, left);
}

Routine TeamsPage::task_SearchTeam(std::string terms) {
  BusyScope busy;
  co_await task_Ask(TeamsService::Async_SearchTeams(*this, terms));
  subViews_->Find<JoinSubView>()->OnSearchComplete();
}

Routine TeamsPage::task_TimerEnd() {
  BusyScope busy;
  co_await task_Ask(TeamsService::Async_GetFullTeamData(*this));
  // With a team only its numbers and missions are filled again, and the open tab stays.
  TeamsService::IsPlayerInTeam() ? TeamView().OnTimerEnd() : Renew();
}

void TeamsPage::FtueTeamHandling() {
  Upstairs<TutorialCalls>().Reached(Milestone::TeamJoined);
  PlayerDataService::SendGameFlagEvent(Flags::GameEvents::EVENT_TEAM_JOIN);
}

}  // namespace game
