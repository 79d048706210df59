#pragma once

#include "engine/core/routine.h"
#include "engine/ui/text.h"

namespace game {

// Says once which league's ladder the player races in: "Bronze League".
class LeagueBadgeHelper : public engine::Component {
 public:
  FIELDS(LeagueBadgeHelper, leagueTitle)
  Ref<Text> leagueTitle;
  void OnStarted() override { task_Initialize(); }

 private:
  engine::Routine task_Initialize();
};

}  // namespace game
