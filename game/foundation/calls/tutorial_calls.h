#pragma once

#include <functional>

#include "game/foundation/calls/upstairs.h"
#include "game/foundation/flags.h"

namespace game {

// The menu's button to the profile. The tutorial locks it while the player must stay elsewhere.
class IPlayerProfileButtonTutorialDisabler {
 public:
  virtual void DisableButton() = 0;
  virtual void EnableButton() = 0;

 protected:
  virtual ~IPlayerProfileButtonTutorialDisabler() = default;
};

// What screens and foundation ask of the tutorial. Steps are those of FTUEProgress. Races have LessonCalls.
// TutorialAnswers answers, in tutorial/tutorial_answers.h.
struct TutorialCalls {
  virtual ~TutorialCalls() = default;
  virtual bool CanUseBackButton() { return true; }
  virtual void CheckAndLaunchTutorial(Flags::Flag /*newlyEnabled*/) {}
  // Scrubs and tricks are taught in the first half hour, and not later.
  virtual bool IsScrubsAndTricksInFtueEnabled() { return false; }
  // It comes and goes with the menu; null when it is gone.
  virtual void SetPlayerProfileTutorialDisabler(IPlayerProfileButtonTutorialDisabler* /*disabler*/) {}

  virtual bool IsLaunchedFromMenu(int /*step*/) { return false; }
  virtual void LaunchTutorial(int /*step*/) {}
  // Goes to the scene that the step needs, and begins there.
  virtual void LoadTutorial(int /*step*/) {}

  // Introductions, each in its place.
  virtual void LaunchBikeUnlockIntro() {}
  virtual void LaunchBikeRankIntro() {}
  virtual void LaunchMatchmakingIntro() {}
  virtual void LaunchPvpResultTutorial() {}
  virtual void LaunchRepTrackHelmetIntro() {}
  virtual void LaunchRepPostCollect() {}
  virtual void LaunchRepTrackFinal() {}
  virtual void LaunchMentorBoostIntro() {}
  virtual void LaunchAfterMentorUpgraded() {}
  virtual void LaunchPersonalSeasonPopupTutorial() {}
  virtual void LaunchTeamsIntro() {}
  virtual void LaunchTeamNotJoined(std::function<void()> /*declined*/) {}
  virtual void FinishShopLesson() {}  // the present has been fetched
  virtual void LaunchStoreTutorial_ReturningPlayers() {}
  virtual void LaunchChallengesIntro() {}
};

}  // namespace game
