#pragma once

#include "engine/core/routine.h"
#include "game/data/teams/teams.h"

namespace game {

// Tells the player what the server objects to in his team; some of it needs the whole game anew. Stands once
// in the menu's scene.
class TeamErrorHandler : public engine::Component {
 public:
  FIELDS(TeamErrorHandler)
  void OnErrorReceived(const TeamError& error);
  void OnStarted() override;

 private:
  engine::Routine task_Register();
  engine::Routine task_ShowReplacedTeam();
};

}  // namespace game
