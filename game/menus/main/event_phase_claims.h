#pragma once

#include <set>
#include <string>

#include "engine/core/routine.h"
#include "game/data/player/player_event_data.h"

namespace game {

// What ended events have brought the player, offered one phase after another when he comes into the menu.
class EventPhaseClaims : public engine::Component {
 public:
  FIELDS(EventPhaseClaims)
  engine::Routine ClaimAll();  // ends when nothing is left to collect

 private:
  void ClaimEventPhases();
  void ShowUnclaimedEventPopup(const PlayerEventData::Phase& phase);
  void ClaimPhase(const std::string& phaseId);

  bool claimingEvents_ = false;
  std::set<std::string> asked_;  // phases; what the server refuses isn't offered twice
};

}  // namespace game
