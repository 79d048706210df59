#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"

namespace game {

// Leads a new player from the terms to the last introduction. Where he stands is one number of his record,
// the step; each step has a scene, and in it a phase (TutorialPhases). It lives as long as the game.
class FtueController : public engine::Component {
 public:
  FIELDS(FtueController)
  static constexpr const char* FTUE_BIKE_ID = "TUTORIAL_BIKE_BRESKO";  // ridden in the lessons

  static FtueController* Instance() { return instance_.Get(); }

  // At the end of a boot: from the terms, or where an interrupted step begins anew.
  static void StartFtueFlow();
  static void GetInitialBike();  // unless the player has one
  static void ResetFTUESteps();
  static void LoadFTUE();

  // Goes to the scene that the step needs, and begins there. False for a step that has none.
  static bool LoadTutorial(int step);
  static bool LoadNextTutorial();  // of the current step

  // Each records its step first, where it has one.
  static void LoadFirstRaceTutorial();
  static void LoadSecondRaceTutorial();
  static void LaunchFirstBikeUpgrade();
  static void LoadThirdRaceTutorial();
  static void LaunchCorneringTutorial();  // nothing calls it
  static void LaunchScrubTutorial();
  static void LoadTricksTutorial();
  static void LoadTeamsIntro();
  static void SetUpPersonalSeasonInfoAfterTricks();

  static void CheckFTUE();  // in the menu: begins the phase that is due, when it is one for there
  static bool HasSeason();  // there is one, and the player may see it

  void OnCreated() override { instance_ = this; }

 private:
  engine::Routine task_Load(int step, std::string scene);

  static inline Ref<FtueController> instance_;
};

}  // namespace game
