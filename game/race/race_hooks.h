#pragma once

#include <functional>

#include "game/race/bike/bike_host.h"

namespace game {

class TutorialSlowDownTrigger;

// Lessons in the race.
struct RaceTutorial {
  std::function<bool()> running = [] { return false; };
  std::function<void()> begin = [] {};  // the bike stands ready
  std::function<void()> finish = [] {};
  std::function<void()> midpoint = [] {};
  std::function<void()> landed = [] {};
  std::function<void(TutorialSlowDownTrigger&)> slowDown = [](TutorialSlowDownTrigger&) {};
  enum class Move { Landing, Drift, Scrub };
  std::function<void(Move, int stars)> starsEarned = [](Move, int) {};
  // The first races of a new player lead on by themselves. True: nothing else is to be done.
  std::function<bool(bool won)> afterRace = [](bool) { return false; };
  std::function<bool()> beforeMenu = [] { return false; };
  std::function<void()> retry = [] {};
};

// What a race needs of the screens around it. They stand further up the house and register themselves here;
// without them the race goes on by itself.
struct RaceHooks {
  // Shows the choice of bikes, which ends with GameSession::StartMatchMaking. False: there is none.
  static inline std::function<bool()> showBikeSelection = [] { return false; };

  static inline std::function<void(bool)> enablePauseButton = [](bool) {};
  static inline std::function<void(ControlHint)> setControlHint = [](ControlHint) {};
  static inline std::function<void(bool)> showTrackTitle = [](bool) {};
  static inline std::function<bool()> dialogueVisible = [] { return false; };

  // Shows the results, once the finish has been cheered at. False: there is no such screen.
  static inline std::function<bool()> showResults = [] { return false; };

  static inline RaceTutorial tutorial;
};

}  // namespace game
