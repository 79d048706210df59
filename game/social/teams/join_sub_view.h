#pragma once

#include "engine/ui/input_field.h"
#include "engine/ui/selectable.h"
#include "game/social/teams/teams_sub_views.h"
#include "game/ui/localize.h"
#include "game/widgets/players/team_icon_widget.h"

namespace game {

class TeamsPage;
struct TeamInfo;

// A team that the player may join. A touch opens what there is to know of it.
class TeamInfoItem : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(TeamInfoItem, currentMembersText, nameText, trophiesAmountText, seasonPointsAmountText, icon,
         joinTeamButton)
  ACTIONS(OnClick_JoinTeam)
  Ref<Text> currentMembersText, trophiesAmountText, seasonPointsAmountText;
  Ref<LocalizeName> nameText;
  Ref<TeamIconWidget> icon;
  Ref<Button> joinTeamButton;

  void SetTeamsPage(TeamsPage* page);
  void SetContent(const TeamInfo& info);
  void OnClick_JoinTeam();

 private:
  Ref<TeamsPage> teamsPage_;
  std::shared_ptr<const TeamInfo> teamInfo_;
};

// Teams to join, a field to search others, and the way to a team of one's own.
class AvailableTeamsView : public engine::Component, public engine::ActionTarget {
 public:
  FIELDS(AvailableTeamsView, scrollRectContent, teamsArea, teamInfoPrototype, teamsPage, input, emptyMessage)
  ACTIONS(OnClick_OpenCreateTeamPopup, OnClick_SearchTeam, OnClick_ShowPrizes)
  Ref<UiRect> scrollRectContent;
  Ref<Object> teamsArea;
  Ref<TeamInfoItem> teamInfoPrototype;
  Ref<TeamsPage> teamsPage;
  Ref<InputField> input;
  Ref<Object> emptyMessage;  // shown when a search has found nothing

  void SetContent();
  void OnClick_OpenCreateTeamPopup();
  void OnClick_SearchTeam();
  void OnClick_ShowPrizes();  // what teams ride for
  void OnStarted() override;

 private:
  engine::Routine task_ListTeams();
  engine::Routine listing_;
};

// The page "TEAMS" for a player without a team.
class JoinSubView : public TeamsSubViewBase {
 public:
  FIELDS_OF(JoinSubView, TeamsSubViewBase, availableTeamsView)
  Ref<AvailableTeamsView> availableTeamsView;

  void OnViewActivated() override;
  void OnSearchComplete();
};

}  // namespace game
