#pragma once

#include <functional>

#include "game/race/bike/bike_host.h"

namespace game {

class Bike;
class TutorialSlowDownTrigger;

// What a race needs of the lessons.
struct RaceTutorial {
  // --- lessons on the track
  enum class Lessons { Basic, Scrub };
  std::function<bool()> IsTutorial = [] { return false; };
  std::function<void(Lessons)> SetLessons = [](Lessons) {};
  std::function<bool()> VideoBuffering = [] { return false; };  // the film before the first one
  std::function<void(Bike&)> BeginLesson = [](Bike&) {};
  std::function<void()> FinishTutorial = [] {};
  std::function<void()> OnMidpointTrigger = [] {};
  std::function<void()> OnBikeLand = [] {};
  std::function<void(TutorialSlowDownTrigger&)> OnSlowDown = [](TutorialSlowDownTrigger&) {};
  std::function<void(int stars)> OnStarsEarned_Landing = [](int) {};
  std::function<void(int stars)> OnStarsEarned_Drift = [](int) {};
  std::function<void(int stars)> OnStarsEarned_Scrub = [](int) {};

  // --- a new player's way from race to race. False: nobody leads on, and the race does it as for anybody.
  std::function<bool(int step)> LoadTutorial = [](int) { return false; };
  std::function<bool(int step)> LaunchTutorial = [](int) { return false; };
  std::function<bool()> LaunchPvpResultTutorial = [] { return false; };
  std::function<void(std::function<void()> onComplete)> LaunchStartMinigameTutorial = [](const auto&) {};
};

// What a race needs of the screens around it. They stand further up the house and register themselves here;
// without them the race goes on by itself.
struct RaceHooks {
  // Shows the choice of bikes, which ends with GameSession::StartMatchMaking. False: there is none.
  static inline std::function<bool()> showBikeSelection = [] { return false; };

  static inline std::function<void(bool)> enablePauseButton = [](bool) {};
  static inline std::function<void(ControlHint)> setControlHint = [](ControlHint) {};
  static inline std::function<bool()> dialogueVisible = [] { return false; };

  static inline RaceTutorial tutorial;
};

}  // namespace game
