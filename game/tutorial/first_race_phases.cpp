/*
 * Builds the dialogue scripts before, between and after the first duels. Each phase queues lines,
 * pointers and actions on a Script, and its last action often loads the next scene. Wherever
 * LoadNextTutorial is used the step is recorded first, because it goes by the record. The phases
 * share lostDuels: LaunchRaceLostRestart raises it, the wins of the first and third duel clear it,
 * and the openings of those two duels choose their lines by it.
 */
#include "engine/core/preferences.h"
#include "engine/ui/ui.h"
#include "game/backend/logins/zar_service.h"
#include "game/backend/player_data_service.h"
#include "game/data/data_constants.h"
#include "game/data/player/player_data.h"
#include "game/dialogue/script.h"
#include "game/foundation/settings.h"
#include "game/foundation/text/localization_helper.h"
#include "game/race/game_session.h"
#include "game/race/results/session_score.h"
#include "game/telemetry/analytics_hit.h"
#include "game/telemetry/notifications/notification_service.h"
#include "game/tutorial/ftue_controller.h"
#include "game/tutorial/present.h"
#include "game/tutorial/steps.h"
#include "game/tutorial/tutorial_phases.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/localize.h"

// The first rides: a bike, a name, three duels, and a better engine between them.
namespace game {

namespace {

using Layout = Script::Layout;

constexpr std::string_view kDog = NPCCharacter::KEY_CHARACTER_THE_DOG;
constexpr std::string_view kDalen = NPCCharacter::KEY_CHARACTER_DALEN;

// Empty while there is no player record, so callers need no null check.
std::string PlayerName() {
  const PlayerData* player = PlayerDataService::PlayerData();
  return player ? player->playerName : "";
}

// The bikes of the first duels are fixed, whatever the player's can do.
void RideWith(float bikeQuality) {
  GameSession::PhysicsMapperData().SetStatsForTutorial(bikeQuality);
  GameSession::PhysicsMapperData().RequestRemap();
}

// Duels lost in a row, so that nobody says the same again at once.
int lostDuels = 0;

// From the second time on "KEY_AGAIN_1" and "KEY_AGAIN_2" take turns.
std::string AgainKey(const std::string& key) { return key + "_AGAIN_" + (lostDuels % 2 ? "1" : "2"); }

bool LoginWanted() { return Flags::IsFlagEnabled(Flags::FTUELoginGuestNag) && !ZARService::LoggedIn(); }

}  // namespace

void TutorialPhases::LaunchInitialLogin() {
  lostDuels = 0;  // a rider who has deleted his data is somebody new
  Record(FTUEProgress::InitialLogin);
  Script script;
  // Somebody who is logged in already gets a script with nothing but the last action, and goes
  // straight to the first ride.
  if (!ZARService::LoggedIn()) script.Add(TutorialStep::CreateZARLogin());
  script
      .Do([] {
        // Must come before the load: with InitialLogin still in the record, LoadNextTutorial would
        // launch that step again instead of the ride.
        Record(FTUEProgress::FirstRide);
        FtueController::LoadNextTutorial();
      })
      .Run();
}

void TutorialPhases::LaunchTakeMyBike(Action onComplete) {
  Script()
      .Say("FTUE_TAKE_MY_BIKE", {.title = "FTUE_TITLE_GREAT_RIDING"})
      .Add(TutorialStep::CreateShowFirstBikeSelect())
      .Run(std::move(onComplete));
}

// ---------------------------------------------------------------- notifications

void TutorialPhases::LaunchNotificationEnabling(Action onComplete) {
  // A game that ends at the question does not ask it again at the next start, because
  // ResetFTUESteps turns Notifications into Race1.
  Record(FTUEProgress::Notifications);
  // Either condition skips the question. The first race is loaded at once, and the empty script is
  // there only to take onComplete.
  if (Flags::IsFlagEnabled(Flags::NotificationReward) || Preferences::Has(NOTIFICATION_KEY)) {
    FtueController::LoadFirstRaceTutorial();
    return Script().Run(std::move(onComplete));
  }
  // A loading screen that is still up would cover the question.
  if (LoadingScreen* screen = LoadingScreen::Instance(); screen && screen->Visible()) screen->Hide();
  // A No goes to NotificationsDisabledFromDialog, otherwise the script goes on to
  // ShowNotificationDialog. The script itself loads nothing: each of the handlers has to call
  // LoadFirstRaceTutorial, or the player would stay here.
  Script()
      .SayText(LocalizationHelper::Format("FTUE_ENABLE_NOTIFICATIONS_CONTENT",
                                          {std::to_string(CONST_NOTIFICATION_DOUBLE_REWARS_AMOUNT)}),
               {.side = TooltipSide::Right,
                .layout = Layout::YesNo,
                .title = "FTUE_TITLE_NEVER_MISS",
                .question = "FTUE_TITLE_NEVER_MISS_QUESTION",
                .afterNo = NotificationsDisabledFromDialog,
                .rewards = true})
      .Do(ShowNotificationDialog)
      .Run(std::move(onComplete));
}

void TutorialPhases::ShowNotificationDialog() {
  NotificationService::Initialize(PlayerAcceptedNotifications, NotificationsDisabled);
}

void TutorialPhases::PlayerAcceptedNotifications() {
  Settings::SetFlag(Settings::PREFS_KEY_NOTIFICATIONS, true);
  // GivePresent takes the loading as its callback, so after a present the race must not be loaded
  // here as well. Only when it returns false does the other branch load it directly.
  if (GivePresent(FTUE_NOTIFICATIONS_REWARD_PURCHASE_ID, ItemSource::AcceptedNotifications,
                  FtueController::LoadFirstRaceTutorial)) {
    Report("NOTIFICATIONS_REWARD");
  } else {
    FtueController::LoadFirstRaceTutorial();  // nothing to give is no reason to wait
  }
  AnalyticsHit::NotificationsEnabled(AnalyticsHit::LoginSource::FTUE);
}

void TutorialPhases::NotificationsDisabledFromDialog() {
  Settings::SetFlag(Settings::PREFS_KEY_NOTIFICATIONS, false);
  // Soft is a No to the game's own question, given before NotificationService was asked.
  // NotificationsDisabled reports Hard for a refusal that comes from the service.
  AnalyticsHit::NotificationsDisabledSoft(AnalyticsHit::LoginSource::FTUE);
  FtueController::LoadFirstRaceTutorial();
}

void TutorialPhases::NotificationsDisabled() {
  Settings::SetFlag(Settings::PREFS_KEY_NOTIFICATIONS, false);
  AnalyticsHit::NotificationsDisabledHard(AnalyticsHit::LoginSource::FTUE);
  FtueController::LoadFirstRaceTutorial();
}

// ---------------------------------------------------------------- three duels

void TutorialPhases::LaunchFirstRace(Action onComplete) {
  RideWith(30);
  Script script;
  // The full introduction is for the first try. After one loss the line is FTUE_DOG_AGAIN_1, after
  // two FTUE_DOG_AGAIN_2, after three the first again.
  if (lostDuels == 0) {
    script.Say("FTUE_WIN_TO_REGULARS").Say("FTUE_DOG_1", {.speaker = kDog, .layout = Layout::Race});
  } else {
    script.Say(AgainKey("FTUE_DOG"), {.speaker = kDog, .layout = Layout::Race});
  }
  script.Run(std::move(onComplete));
}

void TutorialPhases::LaunchRaceLostRestart(int stepToRevertTo) {
  Record(stepToRevertTo);
  constexpr const char* kComfort[] = {"FTUE_RACE_LOST", "FTUE_RACE_LOST_2", "FTUE_RACE_LOST_3"};
  // Picks the line for this loss and counts it in one go: the first loss takes index 0, the third
  // index 2, the fourth 3 % 3 = 0 again. The duel that follows sees the raised count and opens
  // with an AgainKey line.
  std::string comfort = LocalizationHelper::Find(kComfort[lostDuels++ % std::size(kComfort)]);
  // The hint gets a line of its own and is left out when there is none.
  if (const auto& lost = SessionScore::WhereTimeWasLost()) comfort += "\n" + lost->InWords();
  Script().SayText(comfort, {}).Do([] { FtueController::LoadNextTutorial(); }).Run();
}

void TutorialPhases::LaunchFirstRaceWon(Action onComplete) {
  // Otherwise LaunchThirdRace would take losses against the dog for losses in its own duel and
  // greet with an AgainKey line.
  lostDuels = 0;
  // With the flag a second duel comes next and its loss leads to the upgrade; without it the
  // upgrade follows at once. It is read only once, so that the recorded step and the scene loaded
  // after the dialogue agree.
  const bool forcedLose = Flags::IsFlagEnabled(Flags::FTUEForcedLose);
  Script script;
  // The next step is recorded before the name is asked. If the game ends at the name or the login,
  // the first duel need not be won again, as it would with Race1Won in the record.
  script.Wait(1)
      .Say("FTUE_WHATS_YOUR_NAME", {.speaker = kDog})
      .Do([forcedLose] { Record(forcedLose ? FTUEProgress::Race2 : FTUEProgress::BikeUpgrade1); })
      .Add(TutorialStep::CreateNameQuery());
  if (LoginWanted()) script.Add(TutorialStep::CreateZARLogin());
  script.Do(forcedLose ? FtueController::LoadSecondRaceTutorial : FtueController::LaunchFirstBikeUpgrade)
      .Run(std::move(onComplete));
}

void TutorialPhases::LaunchSecondRace(Action onComplete) {
  RideWith(30);
  std::string name = PlayerName();
  // Only the spoken line uses the generic word; the name in the record stays as it is.
  if (LocalizeName::HasOverrideCharacters(name)) name = LocalizationHelper::Find("GENERIC_PLAYER");
  Script()
      .SayText(LocalizationHelper::Format("FTUE_BEAT_DALEN", {name}), {})
      .Say("FTUE_WELL_SEE", {.speaker = kDalen, .layout = Layout::Race})
      .Run(std::move(onComplete));
}

// Unlike LaunchRaceLostRestart, this neither counts the loss nor repeats the duel: the way goes on
// to the upgrade.
void TutorialPhases::LaunchSecondRaceLost(Action onComplete) {
  Script()
      .Wait(1)
      .Say("FTUE_THAT_WAS_FUN", {.speaker = kDalen})
      .Say("FTUE_DALEN_UPGRADE")
      .Do(FtueController::LaunchFirstBikeUpgrade)
      .Run(std::move(onComplete));
}

// BikeUpgrade1 stays in the record until the garage phase is through with its pointers, so a game
// that ends in between starts from the menu again.
void TutorialPhases::LaunchFirstBikeUpgrade_MainPage(Action onComplete) {
  Script()
      .Point("GARAGE", "TUTORIAL_STEP_BIKE_UPGRADE_1", TooltipSide::Left)
      .Wait(0.5f)
      .Run(std::move(onComplete));
}

void TutorialPhases::LaunchFirstBikeUpgrade_Garage(Action onComplete) {
  // Without the forced loss there was no second duel, so the line that LaunchSecondRace would have
  // said about Dalen is said here.
  const std::string praise = Flags::IsFlagEnabled(Flags::FTUEForcedLose)
                                 ? LocalizationHelper::Find("TUTORIAL_STEP_BIKE_UPGRADE_COMPLETE")
                                 : LocalizationHelper::Format("FTUE_BEAT_DALEN", {PlayerName()});
  // Race3 is recorded before the pause and the praise, so a game that ends during them goes on
  // with the duel and does not ask for the upgrade again.
  Script()
      .Point("BIKE_UPGRADE", "TUTORIAL_STEP_BIKE_UPGRADE_2", TooltipSide::Left)
      .Wait(0.5f)
      .Point("UPGRADE_PART", "TUTORIAL_STEP_BIKE_UPGRADE_3", TooltipSide::Right)
      .Do([] { Record(FTUEProgress::Race3); })
      .Block()
      .Wait(2)
      .Unblock()
      .Do([] { Ui::receivesTouches = true; })
      .SayText(praise, {.side = TooltipSide::BottomLeft, .dimmer = false})
      .Do(FtueController::LoadThirdRaceTutorial)
      .Run(std::move(onComplete));
}

void TutorialPhases::LaunchThirdRace(Action onComplete) {
  // Up from 30 in the first two duels. The difference comes from this number, not from the part
  // that was upgraded.
  RideWith(35);
  // A loss in this duel comes first. Without one, Dalen speaks of a rematch if the flag has
  // already made him the second opponent, and otherwise says what he says in LaunchSecondRace.
  const std::string greeting = lostDuels > 0                                 ? AgainKey("FTUE_DALEN")
                               : Flags::IsFlagEnabled(Flags::FTUEForcedLose) ? "FTUE_REMATCH"
                                                                             : "FTUE_WELL_SEE";
  Script().Say(greeting, {.speaker = kDalen}).Run(std::move(onComplete));
}

void TutorialPhases::LaunchThirdRaceWon(Action onComplete) {
  lostDuels = 0;
  Script()
      .Wait(1)
      .Say("FTUE_DALEN_WON_1", {.speaker = kDalen})
      .Say("FTUE_DALEN_WON_2")
      .Do([] {
        if (LoadingScreen::Instance())
          LoadingScreen::Instance()->Show(LoadingSource::FtueLoadMainMenu, false);
        // PvpIntroStart has no race scene, so LoadNextTutorial goes to the menu, where CheckFTUE
        // launches the phase.
        Record(FTUEProgress::PvpIntroStart);
        FtueController::LoadNextTutorial();
      })
      .Run(std::move(onComplete));
}

}  // namespace game
