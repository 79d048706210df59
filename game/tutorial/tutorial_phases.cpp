#include "game/tutorial/tutorial_phases.h"

#include "game/backend/requests/network_client.h"
#include "game/data/player/player_data.h"
#include "game/race/game_session.h"
#include "game/tutorial/steps.h"

namespace game {

bool TutorialPhases::LaunchTutorial(int step) {
  using enum FTUEProgress::Step;
  switch (step) {
    case IdfaV2:
      Record(IdfaV2);
      ShowIdfaConsent(LaunchInitialLogin, true);
      return true;
    case InitialLogin:
      LaunchInitialLogin();
      return true;
    case SelectBike:
      LaunchTakeMyBike();
      return true;
    case Idfa:
      Record(Idfa);
      ShowIdfaConsent([] { LaunchTutorial(Notifications); }, true);
      return true;
    case Notifications:
      LaunchNotificationEnabling();
      return true;
    case Race1:
      LaunchFirstRace(SetSessionToStart);
      return true;
    case Race1Lost:
      LaunchRaceLostRestart(Race1);
      return true;
    case Race1Won:
      LaunchFirstRaceWon();
      return true;
    case Race2:
      LaunchSecondRace(SetSessionToStart);
      return true;
    case Race2Won:
    case Race2Lost:
      LaunchSecondRaceLost();
      return true;
    case BikeUpgrade1:
      LaunchFirstBikeUpgrade_MainPage();
      return true;
    case BikeUpgrade2:
      LaunchFirstBikeUpgrade_Garage();
      return true;
    case Race3:
      LaunchThirdRace(SetSessionToStart);
      return true;
    case Race3Lost:
      LaunchRaceLostRestart(Race3);
      return true;
    case Race3Won:
      LaunchThirdRaceWon();
      return true;
    case PvpIntroStart:
      LaunchPvpMenuIntro();
      return true;
    case RepTrackIntro:
      LaunchRepTrackIntro();
      return true;
    case PersonalSeasonIntro:
      LaunchPersonalSeason();
      return true;
    case TeamsIntroForced:
      LaunchTeamsIntro();
      return true;
    case TeamsNotJoined:
      LaunchTeamsDeclined();
      return true;
    case TeamsJoined:
      LaunchTeamsJoined();
      return true;
    case TeamsFinal:
      LaunchTeamsFinal();
      return true;
    case Store:
      LaunchStoreTutorial_FtueStore();
      return true;
    default:
      return false;
  }
}

void TutorialPhases::SetSessionToStart() { GameSession::WaitToStart(); }

void TutorialPhases::ShowIdfaConsent(Action onComplete, bool /*reportStatus*/) {
  if (onComplete) onComplete();
}

void TutorialPhases::ShowIDFAConsentPrompt(Action onComplete) {
  struct Task {
    static Routine task_WaitForIDFAConsent(Component&, Action onComplete) {
      co_await NextFrame();
      if (onComplete) onComplete();
    }
  };
  if (NetworkClient* client = NetworkClient::Instance())
    Task::task_WaitForIDFAConsent(*client, std::move(onComplete));
}

}  // namespace game
