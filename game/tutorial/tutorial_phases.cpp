/*
 * Turns the number of a step into the phase that plays it, and holds the small helpers for consent
 * and for the start of a race. LaunchTutorial is the way in, and the consent steps chain on from
 * it through their callbacks. The numbers come in as plain ints, so a step without a case is an
 * ordinary outcome and not an error.
 */
#include "game/tutorial/tutorial_phases.h"

#include "game/backend/requests/network_client.h"
#include "game/data/player/player_data.h"
#include "game/race/game_session.h"
#include "game/tutorial/steps.h"

namespace game {

// The phases return nothing; the comma after each call supplies the true. It says that a phase was
// begun, not that it has ended.
bool TutorialPhases::LaunchTutorial(int step) {
  using enum FTUEProgress::Step;
  switch (step) {
    case IdfaV2:
      // Recorded first, because ShowIdfaConsent runs its callback at once. The other way round,
      // this step would be sent after any that the login records.
      Record(IdfaV2);
      return ShowIdfaConsent(LaunchInitialLogin), true;
    case InitialLogin:
      return LaunchInitialLogin(), true;
    case SelectBike:
      return LaunchTakeMyBike(), true;
    case Idfa:
      Record(Idfa);
      // Calls this method again from within, so the phase for Notifications is launched before
      // this case returns.
      return ShowIdfaConsent([] { LaunchTutorial(Notifications); }), true;
    case Notifications:
      return LaunchNotificationEnabling(), true;
    case Race1:
      return LaunchFirstRace(SetSessionToStart), true;
    case Race1Lost:
      return LaunchRaceLostRestart(Race1), true;
    case Race1Won:
      return LaunchFirstRaceWon(), true;
    case Race2:
      return LaunchSecondRace(SetSessionToStart), true;
    case Race2Won:  // hears the same as a loser
    case Race2Lost:
      return LaunchSecondRaceLost(), true;
    case BikeUpgrade1:
      return LaunchFirstBikeUpgrade_MainPage(), true;
    case BikeUpgrade2:
      return LaunchFirstBikeUpgrade_Garage(), true;
    case Race3:
      return LaunchThirdRace(SetSessionToStart), true;
    case Race3Lost:
      return LaunchRaceLostRestart(Race3), true;
    case Race3Won:
      return LaunchThirdRaceWon(), true;
    case PvpIntroStart:
      return LaunchPvpMenuIntro(), true;
    case RepTrackIntro:
      return LaunchRepTrackIntro(), true;
    case PersonalSeasonIntro:
      return LaunchPersonalSeason(), true;
    case TeamsIntroForced:
      return LaunchTeamsIntro(), true;
    case TeamsNotJoined:
      return LaunchTeamsDeclined(), true;
    case TeamsJoined:
      return LaunchTeamsJoined(), true;
    case TeamsFinal:
      return LaunchTeamsFinal(), true;
    case Store:
      return LaunchStoreTutorial_FtueStore(), true;
    default:
      return false;
  }
}

void TutorialPhases::SetSessionToStart() { GameSession::WaitToStart(); }

void TutorialPhases::ShowIdfaConsent(Action onComplete) {
  if (onComplete) onComplete();
}

void TutorialPhases::ShowIDFAConsentPrompt(Action onComplete) {
  struct Task {
    // Takes the callback by value: the routine outlives the call that started it, and a reference
    // would dangle after the wait.
    static Routine task_WaitForIDFAConsent(Component&, Action onComplete) {
      co_await NextFrame();
      if (onComplete) onComplete();
    }
  };
  // The routine runs on the network client; without one the callback is never run.
  if (NetworkClient* client = NetworkClient::Instance())
    Task::task_WaitForIDFAConsent(*client, std::move(onComplete));
}

}  // namespace game
