#pragma once

#include "game/dialogue/tutorial_root.h"
#include "game/foundation/calls/tutorial_calls.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/tutorial_phases.h"

namespace game {

// What screens ask of the tutorial. Races ask LessonAnswers, the tutorial's own runner asks
// TutorialScreenAnswers.
struct TutorialAnswers : TutorialCalls {
  using Phases = TutorialPhases;

  bool CanUseBackButton() override { return TutorialRoot::CanUseBackButton(); }
  void CheckAndLaunchTutorial(Flags::Flag flag) override { Phases::CheckAndLaunchTutorial(flag); }
  bool IsScrubsAndTricksInFtueEnabled() override { return Phases::IsScrubsAndTricksInFtueEnabled(); }
  void SetPlayerProfileTutorialDisabler(IPlayerProfileButtonTutorialDisabler* disabler) override {
    Phases::SetPlayerProfileTutorialDisabler(disabler);
  }

  bool IsLaunchedFromMenu(int step) override { return FtueController::IsLaunchedFromMenu(step); }
  void LaunchTutorial(int step) override { Phases::LaunchTutorial(step); }
  void LoadTutorial(int step) override { FtueController::LoadTutorial(step); }

  void LaunchBikeUnlockIntro() override { Phases::LaunchBikeUnlockIntro(); }
  void LaunchBikeRankIntro() override { Phases::LaunchBikeRankIntro(); }
  void LaunchMatchmakingIntro() override { Phases::LaunchMatchmakingIntro(); }
  void LaunchPvpResultTutorial() override { Phases::LaunchPvpResultTutorial(); }
  void LaunchRepTrackHelmetIntro() override { Phases::LaunchRepTrackHelmetIntro(); }
  void LaunchRepPostCollect() override { Phases::LaunchRepPostCollect(); }
  void LaunchRepTrackFinal() override { Phases::LaunchRepTrackFinal(); }
  void LaunchMentorBoostIntro() override { Phases::LaunchMentorBoostIntro(); }
  void LaunchAfterMentorUpgraded() override { Phases::LaunchAfterMentorUpgraded(); }
  void LaunchPersonalSeasonPopupTutorial() override { Phases::LaunchPersonalSeasonPopupTutorial(); }
  void LaunchTeamsIntro() override { Phases::LaunchTeamsIntro(); }
  void LaunchTeamNotJoined(std::function<void()> declined) override {
    Phases::LaunchTeamNotJoined(std::move(declined));
  }
  void FinishShopLesson() override { Phases::FinishShopLesson(); }
  void LaunchStoreTutorial_ReturningPlayers() override { Phases::LaunchStoreTutorial_ReturningPlayers(); }
  void LaunchChallengesIntro() override { Phases::LaunchChallengesIntro(); }
};

}  // namespace game
