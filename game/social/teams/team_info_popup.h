#pragma once

#include <functional>

#include "game/social/teams/team_info_block.h"
#include "game/ui/localize.h"
#include "game/ui/page.h"
#include "game/widgets/players/player_badges_widget.h"
#include "game/widgets/players/team_icon_widget.h"

namespace game {

class TeamsPage;

// "TEAM_INFO": a team that the player may join.
class TeamInfoPopup : public Page {
 public:
  struct HeaderBlock {
    FIELDS(HeaderBlock, nameText, descriptionText, teamIcon)
    Ref<LocalizeName> nameText, descriptionText;
    Ref<TeamIconWidget> teamIcon;
  };
  FIELDS_OF(TeamInfoPopup, Page, headerBlock, infoBlock, badgeBlockHolder, badgeItem)
  ACTIONS_OF(Page, OnClick_JoinTeam)
  HeaderBlock headerBlock;
  Ref<TeamInfoBlock> infoBlock;
  Ref<Object> badgeBlockHolder;       // only there when the team has won any
  Ref<TeamBoardBadgeItem> badgeItem;  // copied for each kind

  std::function<void()> joinSuccessAction;  // stays until whoever opens the popup changes it

  void SetContent(const TeamInfo& info, TeamsPage* teamsPage);
  void OnClick_JoinTeam();

 private:
  void ShowBadges(const std::vector<SeasonBadgeData>& badges);
  void JoinResult(bool joined);

  TeamInfo teamInfo_;
  Ref<TeamsPage> teamsPage_;
};

}  // namespace game
