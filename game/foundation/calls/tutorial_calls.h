#pragma once

#include <functional>
#include <string>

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

// What a new player does by himself. tutorial/steps.cpp knows which step has waited for it.
enum class Milestone { DuelWon, DuelLost, LadderRaceBegun, RaceFinished, SeasonOpened, TeamJoined };

// What screens, races and foundation ask of the tutorial. Steps are those of FTUEProgress. For its lessons on
// the track races have LessonCalls. TutorialAnswers answers, in tutorial/tutorial_answers.h.
struct TutorialCalls {
  virtual ~TutorialCalls() = default;
  virtual bool CanUseBackButton() { return true; }
  virtual void CheckAndLaunchTutorial(Flags::Flag /*newlyEnabled*/) {}  // no lesson begins with a flag
  // Scrubs and tricks are taught in the first half hour, and not later.
  virtual bool IsScrubsAndTricksInFtueEnabled() { return false; }
  // It comes and goes with the menu; null when it is gone.
  virtual void SetPlayerProfileTutorialDisabler(IPlayerProfileButtonTutorialDisabler* /*disabler*/) {}

  // These say whether the tutorial leads on from here. If not, the player goes where anybody would.
  virtual bool Reached(Milestone) { return false; }
  virtual bool LaunchTutorial(int /*step*/) { return false; }
  virtual bool LoadTutorial(int /*step*/) { return false; }  // goes to the step's scene, and begins there
  virtual bool LaunchPvpResultTutorial() { return false; }
  virtual void CheckFTUE() {}  // begins what is due, where it belongs into the menu
  virtual bool CheckTeamsFTUE(const std::string& /*tab*/) { return false; }  // true: that tab has to wait

  // Introductions, each in its place.
  virtual void LaunchBikeUnlockIntro() {}
  virtual void LaunchBikeRankIntro() {}
  virtual void LaunchMatchmakingIntro() {}
  virtual void LaunchStartMinigameTutorial(std::function<void()> onComplete) { onComplete(); }
  virtual void LaunchRepTrackHelmetIntro() {}
  virtual void LaunchRepPostCollect() {}
  virtual void LaunchRepTrackFinal() {}
  virtual void LaunchMentorBoostIntro() {}
  virtual void LaunchAfterMentorUpgraded() {}
  virtual void LaunchPersonalSeasonPopupTutorial() {}
  virtual void LoadTeamsIntro() {}
  virtual void LaunchTeamNotJoined(std::function<void()> /*declined*/) {}
  virtual void FinishShopLesson() {}  // the present has been fetched
  virtual void LaunchStoreTutorial_ReturningPlayers() {}
  virtual void LaunchChallengesIntro() {}
};

}  // namespace game
