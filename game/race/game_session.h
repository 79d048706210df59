#pragma once

#include <optional>
#include <string>

#include "game/data/races/game_mode.h"
#include "game/data/shipped/visual_definitions.h"
#include "game/race/bike/physics_mapping.h"

namespace game {

// The race in progress: its state, and the roads from its start to the results and back to a menu. Everybody
// reads the state here and keeps none of their own.
class GameSession {
 public:
  enum class State {
    Undefined,
    Tutorial,
    PlayersIntro,
    BikeSelection,
    WaitToStart,  // a touch starts the race
    Race,
    RaceFinished,
    IntroSequence,
    StartMinigame,
  };

  static GameMode CurrentMode();  // Undefined without a race
  static State SessionState() { return state_; }
  static void SetSessionState(State state);
  static bool IsRacing();  // from the wait at the start until the results are left
  // Far scenery may change its detail now. Not while a menu covers it.
  static bool UpdatesDetail() { return updatesDetail_; }
  static bool ShouldPause() { return state_ == State::Race || state_ == State::StartMinigame; }
  // The menu behind this race needs the server's answer to the result.
  static bool WaitForGhostResponse();
  static PhysicsMapperInput& PhysicsMapperData() { return physicsMapperData_; }
  static const TrickDefinition* SelectedTrick() { return selectedTrick_; }
  static void SetSelectedTrick(const TrickDefinition* trick) { selectedTrick_ = trick; }

  static void Initialize();
  static void StartMatchMaking();  // after the choice of a bike
  static void AbortMatchMaking();  // no opponents came: says so, and leaves
  static void WaitToStart();
  static void FinishLineCrossed();
  static void ShowResultScreen();

  static void HandleQuitGame();  // leaves a live race
  static void ReturnToMenu();
  // The player's own bikes and moves count again. Each way to a menu does this, once the track is gone.
  static void LeaveRace();
  static void ReturnAction();
  // The next race of the same kind; of the same level when it names one, or when the kind demands it.
  static void LoadNextLevel(std::string levelId = "");
  static void LoadNextPveRace(GameMode gameMode);
  static void ReloadLevel();
  // The race of a new player's current step, from its first words. False when this is none.
  static bool ReloadTutorial();

  static bool GetPlayerWinStatus();
  // A new player's first races have no results: the lessons lead on from them. False when none does.
  static bool FTUEProgressHasBlock();
  static bool HandleResultFtueProgress(bool hasWon);

 private:
  static inline State state_ = State::Undefined;
  static inline bool updatesDetail_ = false;
  static inline bool finishLineCrossed_ = false;
  static inline PhysicsMapperInput physicsMapperData_;
  static inline const TrickDefinition* selectedTrick_ = nullptr;
};

}  // namespace game
