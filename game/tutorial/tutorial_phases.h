#pragma once

#include <functional>
#include <string>

#include "game/foundation/calls/tutorial_calls.h"

namespace game {

// What a new player is told and shown, a sequence for each moment. Most record the next step and go on to its
// scene (FtueController); the others are begun by the screen that they are about.
class TutorialPhases {
 public:
  using Action = std::function<void()>;
  static constexpr int CONST_NOTIFICATION_DOUBLE_REWARS_AMOUNT = 5;

  static bool LaunchTutorial(int step);            // false for a step without a phase
  static void SetSessionToStart();                 // the race waits for the first touch
  static void ShowIdfaConsent(Action onComplete);  // runs it: nobody here asks for an advertising id

  // --- first_race_phases.cpp: from the login to the third race
  static void LaunchInitialLogin();
  static void LaunchTakeMyBike(Action onComplete = {});
  static void LaunchNotificationEnabling(Action onComplete = {});
  static void ShowNotificationDialog();
  static void PlayerAcceptedNotifications();
  static void NotificationsDisabledFromDialog();
  static void NotificationsDisabled();
  static void LaunchFirstRace(Action onComplete = {});
  static void LaunchRaceLostRestart(int stepToRevertTo);
  static void LaunchFirstRaceWon(Action onComplete = {});
  static void LaunchSecondRace(Action onComplete = {});
  static void LaunchSecondRaceLost(Action onComplete = {});
  static void LaunchFirstBikeUpgrade_MainPage(Action onComplete = {});
  static void LaunchFirstBikeUpgrade_Garage(Action onComplete = {});
  static void LaunchThirdRace(Action onComplete = {});
  static void LaunchThirdRaceWon(Action onComplete = {});

  // --- ladder_phases.cpp: the ladder, the reputation track and the first mentor
  // Scrubs and tricks are taught in the first half hour, and not later.
  static bool IsScrubsAndTricksInFtueEnabled();
  static inline IPlayerProfileButtonTutorialDisabler* PlayerProfileButtonTutorialDisabler = nullptr;
  static void LaunchPvpMenuIntro();
  static void LaunchPvpMenuGuide();
  static void LaunchPvpResultTutorial();
  static void LaunchStartMinigameTutorial(Action onComplete);
  static void LaunchRepTrackIntro();
  static void LaunchRepTrackHelmetIntro();
  static void LaunchRepPostCollect();
  static void LaunchAfterMentorUpgraded();
  static void LaunchRepTrackFinal();
  static void LaunchMentorBoostIntro();

  // --- feature_phases.cpp: season, teams, shop, and what flags introduce later
  static void LaunchPersonalSeason();
  static void LaunchPersonalSeasonPopupTutorial();
  static void LaunchTeamsIntro();
  static void LaunchTeamNotJoined(Action noCallback);
  static void LaunchTeamsDeclined();  // the tutorial goes on without a team
  static void LaunchTeamsJoined();
  static void LaunchTeamsFinal();
  // Before another tab opens. True: not now, a question comes first.
  static bool CheckTeamsFTUE(const std::string& tab);
  static void LaunchStoreTutorial_FtueStore();
  // Ends the tutorial as soon as nothing is being bought or opened any more; once, whoever calls.
  static void FinishShopLesson();
  static void LaunchStoreTutorial_FtueTokenStore();
  static void LaunchStoreTutorial_ReturningPlayers();
  static void LaunchMatchmakingIntro();
  static void LaunchChallengesIntro();
  static void LaunchBikeUnlockIntro();
  static void LaunchBikeRankIntro();

  // Nothing calls these.
  static void LaunchMentorTutorial();
  static void LaunchScrubTutorialIntro();
  static void ShowIDFAConsentPrompt(Action onComplete);  // in the next frame
};

}  // namespace game
