#pragma once

#include "game/data/teams/team_members.h"
#include "game/foundation/scenes/ui_observables.h"
#include "game/ui/localize.h"
#include "game/widgets/players/team_icon_widget.h"

namespace game {

// A team's name, icon and description. A screen may leave some of them out.
class TeamHeaderBlock : public engine::Component {
 public:
  FIELDS(TeamHeaderBlock, nameText, descriptionText, teamIcon, adminButton)
  Ref<LocalizeName> nameText, descriptionText;
  Ref<TeamIconWidget> teamIcon;
  Ref<Object> adminButton;  // for those who may edit the team

  void SetContent_TeamData(const TeamContent& teamContent);
  void SetContent_NotInTeam();
};

// Keeps it to the player's own team.
class TeamHeaderBlockObserver : public ObserverBase {
 public:
  FIELDS(TeamHeaderBlockObserver, headerBlock)
  Ref<TeamHeaderBlock> headerBlock;
  engine::Routine task_Refresh() override;
};

}  // namespace game
