/*
 * Answers the tutorial calls by passing them on to the phases, the controller or the dialogue
 * root. Reached is the one with logic of its own: it asks StepAfter for the next step, records it
 * and, except after a finished race, launches the phase of that step.
 */
#pragma once

#include "game/dialogue/tutorial_root.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/steps.h"
#include "game/tutorial/tutorial_phases.h"

namespace game {

struct TutorialAnswers : TutorialCalls {
  using Phases = TutorialPhases;

  bool CanUseBackButton() override { return TutorialRoot::CanUseBackButton(); }
  bool IsScrubsAndTricksInFtueEnabled() override { return Phases::IsScrubsAndTricksInFtueEnabled(); }
  // Kept as a bare pointer in a static field that doesn't own it. Whoever sets it must replace it,
  // if need be with null, before the object goes.
  void SetPlayerProfileTutorialDisabler(IPlayerProfileButtonTutorialDisabler* disabler) override {
    Phases::PlayerProfileButtonTutorialDisabler = disabler;
  }

  // True only when a phase has begun; the step may have been recorded all the same. A duel won at
  // Race1 records Race1Won and launches its phase: true. A ladder race begun at PvpIntroStart
  // records PvpRacing, for which LaunchTutorial has no case: false.
  bool Reached(Milestone milestone) override {
    const int step = StepAfter(milestone);
    if (step == FTUEProgress::Undefined) return false;
    Record(step);
    return milestone != Milestone::RaceFinished && LaunchTutorial(step);
  }
  bool LaunchTutorial(int step) override { return Phases::LaunchTutorial(step); }
  bool LoadTutorial(int step) override { return FtueController::LoadTutorial(step); }
  // The phase reports nothing back, so true means only that it was called.
  bool LaunchPvpResultTutorial() override {
    Phases::LaunchPvpResultTutorial();
    return true;
  }
  void CheckFTUE() override { FtueController::CheckFTUE(); }
  bool CheckTeamsFTUE(const std::string& tab) override { return Phases::CheckTeamsFTUE(tab); }

  void LaunchBikeUnlockIntro() override { Phases::LaunchBikeUnlockIntro(); }
  void LaunchBikeRankIntro() override { Phases::LaunchBikeRankIntro(); }
  void LaunchMatchmakingIntro() override { Phases::LaunchMatchmakingIntro(); }
  void LaunchStartMinigameTutorial(std::function<void()> onComplete) override {
    Phases::LaunchStartMinigameTutorial(std::move(onComplete));
  }
  void LaunchRepTrackHelmetIntro() override { Phases::LaunchRepTrackHelmetIntro(); }
  void LaunchRepPostCollect() override { Phases::LaunchRepPostCollect(); }
  void LaunchRepTrackFinal() override { Phases::LaunchRepTrackFinal(); }
  void LaunchMentorBoostIntro() override { Phases::LaunchMentorBoostIntro(); }
  void LaunchAfterMentorUpgraded() override { Phases::LaunchAfterMentorUpgraded(); }
  void LaunchPersonalSeasonPopupTutorial() override { Phases::LaunchPersonalSeasonPopupTutorial(); }
  void LoadTeamsIntro() override { FtueController::LoadTeamsIntro(); }
  void LaunchTeamNotJoined(std::function<void()> declined) override {
    Phases::LaunchTeamNotJoined(std::move(declined));
  }
  void FinishShopLesson() override { Phases::FinishShopLesson(); }
  void LaunchStoreTutorial_ReturningPlayers() override { Phases::LaunchStoreTutorial_ReturningPlayers(); }
  void LaunchChallengesIntro() override { Phases::LaunchChallengesIntro(); }
};

}  // namespace game
