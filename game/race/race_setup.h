#pragma once

#include "engine/core/only.h"
#include "engine/core/routine.h"

// A race is played in two scenes at once: the level's own, and "Gameplay" with everything that all races
// share.
namespace game {

// In every level: adds the scene "Gameplay". Levels that were opened by themselves become a quick race.
class GameplayLoader : public Component {
 public:
  FIELDS(GameplayLoader)
  static void DebugStartTutorial(const std::string& levelName);  // a lesson's level was opened by itself
  void OnStarted() override;

 private:
  Routine task_LoadGameplay();
};

// In "Gameplay": finishes loading, up to the moment in which the player can start.
class GameSessionSetup : public Only<GameSessionSetup> {
 public:
  FIELDS(GameSessionSetup, trackSceneName)
  std::string trackSceneName;  // for when "Gameplay" is opened by itself

  static GameSessionSetup* Instance() { return instance_.Get(); }
  static bool AllLoaded() { return instance_ && instance_->allLoaded_; }
  static bool GameplayReady() { return instance_ && instance_->gameplayReady_; }

  void OnStarted() override;

 private:
  Routine task_LoadTrack();
  Routine task_PostLoading();

  bool allLoaded_ = false;      // the level is there
  bool gameplayReady_ = false;  // and so are bike and opponents
};

// In "Gameplay": resets the session and shows the choice of bikes, or begins at once.
class GameplayStart : public Only<GameplayStart> {
 public:
  FIELDS(GameplayStart)
  static bool Initialized() { return instance_ && instance_->initialized_; }

  void OnStarted() override;
  void OnFrame() override;

 private:
  Routine task_Initialize();
  Routine task_BeginTutorial();

  bool initialized_ = false, running_ = false;
};

}  // namespace game
