#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "game/social/teams/join_sub_view.h"
#include "game/ui/page.h"

namespace game {

// "FTUE_TEAMS": the tutorial suggests three teams to a new player. It stands on the page "TEAMS", whose
// content is unseen meanwhile.
class FtueTeamsPopup : public Page {
 public:
  static constexpr int SUGGESTED_TEAMS = 3;
  FIELDS_OF(FtueTeamsPopup, Page, teamSelectPrototype, teamsArea)
  ACTIONS_OF(Page, OnClick_Later, OnClick_Search)
  Ref<TeamInfoItem> teamSelectPrototype;
  Ref<Object> teamsArea;

  void Show() override;
  void Close();
  void OnClick_Search() { Close(); }  // the page behind lists more teams
  void OnClick_Later();
  void OnBackKeyPressed() override { OnClick_Later(); }
  bool IgnoreScreenGrabOptimization() const override { return true; }

 private:
  engine::Routine task_GetTeams();
  void ShowTeamsPage(bool visible);

  Ref<TeamsPage> teamsPage_;
  Ref<engine::CanvasGroup> hideCanvasGroup_;
};

// A label with a team's name. No scene has it.
class FtueTeamSelectButton : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(FtueTeamSelectButton, teamName)
  ACTIONS(OnClick)
  Ref<Text> teamName;
  void Initialize() {}
  void OnClick() {}
};

}  // namespace game
