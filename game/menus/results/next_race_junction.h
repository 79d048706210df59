#pragma once

#include "engine/core/component.h"
#include "engine/core/only.h"
#include "engine/core/type.h"

namespace game {

// Decides what "next race" means: it depends on the kind of race, on fuel and tickets, on the clock and on
// how far a new player has come. One stands in the scene of races.
class NextRaceJunction : public Only<NextRaceJunction> {
 public:
  FIELDS(NextRaceJunction)
  enum class ButtonState {
    Undefined,
    ReturnToMenu,
    LaunchPvpResultTutorial,
    LoadNextPvpRace,
    LoadNextPveRace,
    LoadNextEventRace,
    ShowFuelPopup,
    ShowNoTicketsPopup,
    ShowTimesUpPopup,
    LoadNextStorylineRace,
  };

  static void NextRace();
  static ButtonState GetNextState();  // changes nothing
  void NextRace_Impl();
};

}  // namespace game
