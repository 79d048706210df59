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
  engine::Ref<LocalizeName> nameText, descriptionText;
  engine::Ref<TeamIconWidget> teamIcon;
  engine::Ref<engine::Object> adminButton;  // for those who may edit the team

  void SetContent_TeamData(const TeamContent& teamContent);
  void SetContent_NotInTeam();
};

// Keeps it to the player's own team.
class TeamHeaderBlockObserver : public ObserverBase {
 public:
  FIELDS(TeamHeaderBlockObserver, headerBlock)
  engine::Ref<TeamHeaderBlock> headerBlock;
  engine::Routine task_Refresh() override;
};

}  // namespace game
