#pragma once

#include <functional>

#include "game/data/teams/team_members.h"
#include "game/social/teams/teams_sub_views.h"
#include "game/ui/page.h"

namespace game {

class TeamsSubView;

// The tab "TEAMS" of the main menu. It finds out whether the player has a team, and is the one place that
// joins, founds and leaves teams. Whatever has changed, Renew shows it.
class TeamsPage : public MainViewPage {
 public:
  FIELDS_OF(TeamsPage, MainViewPage)

  void OnFocusGained(Page* prevPage) override;
  void OnFocusLost() override;

  // The callback hears whether the player is in a team afterwards.
  void JoinTeam(int64_t teamId, std::function<void(bool)> joinResultCallback) {
    task_JoinTeam(teamId, std::move(joinResultCallback));
  }
  void CreateTeam(const std::string& teamName, const std::string& description, const TeamIcon& icon);
  void LeaveTeam() { task_LeaveTeam(); }
  void SearchTeam(std::string searchTerms) { task_SearchTeam(std::move(searchTerms)); }
  void TimerEnd() { task_TimerEnd(); }  // the board of missions is over, or out of date
  // Shows the player's team as TeamsService holds it now, or teams to join when he has lost his.
  void Renew();
  static void ForgetTeam();  // the player has been told that he isn't in it any more
  void FtueTeamHandling();
  bool IsVisited() const { return isVisited_; }  // the page has found out at least once

 private:
  engine::Routine task_ResolveView();
  engine::Routine task_Show();     // the team, or teams to join
  engine::Routine task_CatchUp();  // with what others have done in the team
  engine::Routine task_JoinTeam(int64_t teamId, std::function<void(bool)> callback);
  engine::Routine task_CreateTeam(CreateTeamRequest request);
  engine::Routine task_LeaveTeam();
  engine::Routine task_SearchTeam(std::string terms);
  engine::Routine task_TimerEnd();
  // Goes on after a failure too: what the service holds then tells what has come of it.
  engine::Routine task_Ask(engine::Routine question);
  TeamsSubView& TeamView() const;

  Ref<TeamsPageSubViews> subViews_;
  bool isVisited_ = false;
};

}  // namespace game
