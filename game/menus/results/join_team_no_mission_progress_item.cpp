/*
 * Shows one of four layouts, or hides the whole object, and leads a press of the button either to
 * the teams tab or to the introduction of teams.
 */
#include "game/menus/results/join_team_no_mission_progress_item.h"

#include "game/data/data_context.h"
#include "game/data/player/player_data.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/ui/menu_redirect.h"

namespace game {

COMPONENT(JoinTeamNoMissionProgressItem);

void JoinTeamNoMissionProgressItem::SetLayout(Layout layout) {
  noMissionLayout->SetActive(layout == Layout::NoMissionProgress);
  joinTeamLayout->SetActive(layout == Layout::JoinTeam);
  playDirtLeagueLayout->SetActive(layout == Layout::PlayDirtLeague);
  missionsNotEnabledLayout->SetActive(layout == Layout::FtuePvp);
  // Nothing here switches the object on again: after Undefined, a call with another layout changes
  // the children, but the object itself stays off until it is activated elsewhere.
  if (layout == Layout::Undefined) object().SetActive(false);
}

// Whoever hasn't been told of teams yet is told first.
void JoinTeamNoMissionProgressItem::OnClick_JoinTeam() {
  if (SceneLoader::SceneLoading()) return;
  // A player who stands exactly at TeamsIntro still gets the introduction, as the comparison is
  // strict.
  if (DataContext::Current().player->FtueProgress() > FTUEProgress::TeamsIntro) {
    MenuRedirect::SetRedirect("TEAMS", MenuRedirect::Type::Tab, MenuRedirect::RedirectScene::MainMenu, "");
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  } else {
    Upstairs<TutorialCalls>().LoadTeamsIntro();
  }
}

}  // namespace game
