/*
 * Turns the step in the player's record into a scene and a phase. StartFtueFlow shows the terms,
 * or moves an interrupted step back to a point where it can begin and resumes there. LoadTutorial
 * sets up the race event or the lessons, shows the loading screen and starts task_Load, which
 * launches the phase once the race is ready. In the menu task_Load stops early, and CheckFTUE
 * launches the phase instead. Since the record outlives the scene, what is recorded decides where
 * the next start resumes.
 */
#include "game/tutorial/ftue_controller.h"

#include "game/audio/music_player.h"
#include "game/backend/player_data_service.h"
#include "game/data/bikes/bike_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/flags.h"
#include "game/foundation/scenes/scene_loader.h"
#include "game/foundation/settings.h"
#include "game/race/game_session.h"
#include "game/race/player_session.h"
#include "game/race/race_setup.h"
#include "game/services/season_service.h"
#include "game/social/settings/consent/terms_of_service_view.h"
#include "game/telemetry/analytics_hit.h"
#include "game/tutorial/lessons/core_game_tutorial.h"
#include "game/tutorial/steps.h"
#include "game/tutorial/tutorial_phases.h"
#include "game/ui/covers/loading_screen.h"
#include "game/ui/video/video_manager.h"

namespace game {

COMPONENT(FtueController);

namespace {

using Lesson = CoreGameTutorial::Lesson;

// For a player who has come past the selection without a bike. It is the same id as BIKE_CHOICE_2
// in FirstBikeSelection.
constexpr const char* kFirstBike = "BIKE_TIER_1_KTM_125XC";
constexpr const char* kMenu = "MainMenu";

// Without a player record it is as if nothing had begun, so callers can compare steps without a
// null check.
int CurrentStep() {
  const PlayerData* player = PlayerDataService::PlayerData();
  return player ? player->FtueProgress() : FTUEProgress::NotStarted;
}

// A scene, prepared for the step that takes place in it.
struct Destination {
  // For lessons and duels this is the name of the track as well.
  const char* scene;
  LoadingSource source;
};

// Leaves its work in CoreGameTutorial and RaceEvent, where the scene finds it, and returns only
// where to go. It therefore has to run before the scene is loaded.
Destination Lessons(const char* track, std::vector<Lesson> lessons, LoadingSource source) {
  const bool first = source == LoadingSource::FtueStart;
  CoreGameTutorial::SetLessons(std::move(lessons));
  RaceEvent::CreateNewRaceEvent(track, GameMode::Ftue, 0, false, "");
  // The first ride comes before the player has chosen a bike, so the lessons bring their own. Duel
  // sets no such override.
  RaceEvent::SetOverrideBike(FtueController::FTUE_BIKE_ID);
  AnalyticsHit::BrandImpression(first ? 2 : 1);
  return {track, source};
}

Destination Duel(const char* track, const char* race, std::string_view opponent) {
  RaceEvent::CreateNewRaceEvent(track, GameMode::Ftue, 1, false, race);
  RaceEvent::SetOpponentVisualOverride(opponent, "", "");
  AnalyticsHit::BrandImpression(1);
  return {track, LoadingSource::LoadFtueRace};
}

// After the reputation track, unless its first present still waits there.
bool ScrubLessonIsNext() {
  const PlayerData* player = PlayerDataService::PlayerData();
  // Nothing claimed and one present unclaimed gives false. One claimed and two unclaimed gives
  // true, and so do two empty lists.
  return TutorialPhases::IsScrubsAndTricksInFtueEnabled() && player &&
         (!player->reputationTrack.claimed.empty() || player->reputationTrack.unclaimed.empty());
}

// A lost step loads the same duel again, a won one the next: Race1Lost gives RACE_1, Race1Won
// RACE_2. Steps without a case go to the menu. It changes shared state and sends reports, so call
// it only when the scene is really about to be loaded.
Destination Prepare(int step) {
  switch (step) {
    case FTUEProgress::Undefined:
    case FTUEProgress::NotStarted:
    case FTUEProgress::FirstRide:
      Settings::SetFlag(Settings::PREFS_KEY_USE_DEBUG_STATS, false);
      if (VideoManager::Instance()) VideoManager::SetVideoState(VideoManager::State::Buffering);
      return Lessons("Tutorial", CoreGameTutorial::BasicLessonList(), LoadingSource::FtueStart);
    case FTUEProgress::Race1:
    case FTUEProgress::Race1Lost:
      return Duel("Desert_low_04_FTUE1", "RACE_1", NPCCharacter::KEY_CHARACTER_THE_DOG);
    case FTUEProgress::Race1Won:
    case FTUEProgress::Race2:
    case FTUEProgress::Race2Lost:
      return Duel("Desert_low_04_FTUE2", "RACE_2", NPCCharacter::KEY_CHARACTER_DALEN);
    case FTUEProgress::Race2Won:
    case FTUEProgress::Race3:
    case FTUEProgress::Race3Lost:
      return Duel("Desert_low_04_FTUE2", "RACE_3", NPCCharacter::KEY_CHARACTER_DALEN);
    // ScrubsFtue differs from Scrub only by the report, and TricksFtue from Trick only by
    // SetTrick; after that each pair shares its lesson.
    case FTUEProgress::ScrubsFtue:
      Report("REP_TRACK_SCRUBUNLOCK");
      [[fallthrough]];
    case FTUEProgress::Scrub:
      return Lessons("Tutorial2", {Lesson::Scrub}, LoadingSource::ScrubTutorial);
    case FTUEProgress::TricksFtue:
      PlayerSession::SetTrick(true);
      [[fallthrough]];
    case FTUEProgress::Trick:
      return Lessons("Tutorial2", {Lesson::Trick}, LoadingSource::TrickTutorial);
    default:
      break;
  }
  return {kMenu, LoadingSource::FtueLoadMainMenu};
}

// Prepare sends these steps to the menu, and task_Load launches nothing there. A new step that
// begins in the menu must be added here, or CheckFTUE will pass it over.
bool IsLaunchedFromMenu(int step) {
  switch (step) {
    case FTUEProgress::BikeUpgrade1:
    case FTUEProgress::Race3Won:
    case FTUEProgress::PvpIntroStart:
    case FTUEProgress::RepTrackIntro:
    case FTUEProgress::PersonalSeasonIntro:
    case FTUEProgress::PersonalSeasonIntroPreStep:
    case FTUEProgress::TeamsIntro:
    case FTUEProgress::TeamsIntroForced:
    case FTUEProgress::TeamsNotJoined:
    case FTUEProgress::Store:
      return true;
    default:
      return false;
  }
}

}  // namespace

// ---------------------------------------------------------------- the start

void FtueController::StartFtueFlow() {
  LoadingScreen* screen = LoadingScreen::Instance();
  // The comparison is strict: a game that ended at the terms still has Tos in its record and shows
  // them again.
  if (CurrentStep() > FTUEProgress::Tos) {
    if (screen) screen->Show(LoadingSource::FtueStart, false);
    // ResetFTUESteps turns SelectBike into Race1, so the selection is not shown a second time.
    // Whoever left it without a choice gets his bike here.
    if (CurrentStep() >= FTUEProgress::SelectBike) GetInitialBike();
    // Has to come before LoadFTUE, which reads the step from the record again.
    ResetFTUESteps();
    return LoadFTUE();
  }
  if (screen) screen->Hide();
  Record(FTUEProgress::Tos);
  Report("FTUE_START");
  TermsOfServiceView::Show([] { TutorialPhases::LaunchTutorial(FTUEProgress::IdfaV2); });
}

void FtueController::GetInitialBike() {
  PlayerData* player = PlayerDataService::PlayerData();
  if (!player) return;
  // A player without bikes claims the first one. One who has bikes but no recent one gets the
  // first entry of the map, which exists because the map is not empty here. With both in place
  // nothing changes.
  if (player->bikes.empty()) {
    const BikeData* bike = BikeData::Find(kFirstBike);
    if (!bike) return;
    player->recentBike = bike->id;
    PlayerDataService::SendClaimBikeFtue(bike);
  } else if (player->recentBike.empty()) {
    player->recentBike = player->bikes.begin()->first;
  }
}

// Steps in the middle of something go back to where it can begin: a game that ended in Race2Lost
// starts with Race2. Steps that can begin as they are fall to the default and stay.
void FtueController::ResetFTUESteps() {
  using enum FTUEProgress::Step;
  switch (CurrentStep()) {
    case Undefined:
      return Record(NotStarted);
    case SelectBike:
    case Idfa:
    case Notifications:
    case Race1Lost:
    case Race1Won:
      return Record(Race1);
    case Race2Won:
    case Race2Lost:
      return Record(Race2);
    case BikeUpgrade2:
      return Record(BikeUpgrade1);
    case Race3Lost:
    case Race3Won:
      return Record(Race3);
    case PvpIntroEnd:
      return Record(PvpRacing);
    case RepTrackIntroFinal:
      return Record(RepTrackIntro);
    // The flag or the season's data may have gone since the step was recorded; the teams come next
    // in that case.
    case PersonalSeasonIntro:
      if (!HasSeason()) Record(TeamsIntro);
      return;
    case PersonalSeasonIntroPreStep:
      return Record(HasSeason() ? PersonalSeasonIntro : TeamsIntro);
    // While the first present is still uncollected, or scrubs are not part of the tutorial, the
    // reputation track is introduced again.
    case RepTrackPostCollect:
    case ScrubsFtue:
      return Record(ScrubLessonIsNext() ? ScrubsFtue : RepTrackIntro);
    case TeamsIntro:
      return Record(TeamsIntroForced);
    case TeamsPageVisited:
    case TeamsJoined:
    case TeamsFinal:
      Record(Done);
      return Report("FTUE_DONE");
    case TricksFtue:
      return Record(TricksFtue);
    default:
      return;
  }
}

void FtueController::LoadFTUE() { LoadTutorial(CurrentStep()); }

bool FtueController::HasSeason() {
  return Flags::IsFlagEnabled(Flags::PersonalSeason) && SeasonService::HasSeasonData();
}

// ---------------------------------------------------------------- from scene to scene

bool FtueController::LoadTutorial(int step) {
  // The routine runs on the component, so without one nothing can be loaded.
  if (!instance_) return false;
  // These steps need no scene. Their phase begins over what is there, and the loading screen that
  // StartFtueFlow may have shown has to go.
  if (step == FTUEProgress::Tos || step == FTUEProgress::IdfaV2 || step == FTUEProgress::InitialLogin) {
    TutorialPhases::LaunchTutorial(step);
    if (LoadingScreen::Instance()) LoadingScreen::Instance()->Hide();
    return true;
  }
  // The bike that is left behind must not crash into the next race.
  GameSession::SetSessionState(GameSession::State::Undefined);
  Flags::ClearTemporaries();
  const Destination destination = Prepare(step);
  if (LoadingScreen::Instance()) LoadingScreen::Instance()->Show(destination.source, false);
  instance_->StopRoutines();  // one may still wait for a race that nobody has come to
  // Must follow StopRoutines, which would otherwise stop this load too. The step goes along as a
  // value, so the phase launched at the end belongs to this scene even if the record changes
  // meanwhile.
  instance_->task_Load(step, destination.scene);
  return true;
}

bool FtueController::LoadNextTutorial() { return LoadTutorial(CurrentStep()); }

// The menu begins its phases itself; a race's begins in the frame in which the bike stands on the track.
engine::Routine FtueController::task_Load(int step, std::string scene) {
  constexpr float kDelay = 0.5f;  // seconds, for the loading screen to cover everything
  co_await SceneLoader::task_LoadSceneAsync(*this, scene, kDelay);
  if (scene == kMenu) co_return;
  co_await Until(GameSessionSetup::AllLoaded);
  co_await Until(GameSessionSetup::GameplayReady);
  // The first ride gets no music from here. In the other races it is started only when none is
  // playing, so that a running piece is not begun again.
  if (step != FTUEProgress::FirstRide && !MusicPlayer::IsPlaying()) MusicPlayer::Play();
  TutorialPhases::LaunchTutorial(step);
}

// ---------------------------------------------------------------- shortcuts

void FtueController::LoadFirstRaceTutorial() {
  const PlayerData* player = PlayerDataService::PlayerData();
  if (player && player->IsFtueCompleted()) return;  // he has skipped it while the system asked him
  Record(FTUEProgress::Race1);
  LoadTutorial(FTUEProgress::Race1);
}
// Records nothing itself: LaunchFirstRaceWon has recorded Race2 before its script comes here.
void FtueController::LoadSecondRaceTutorial() { LoadTutorial(FTUEProgress::Race2); }
void FtueController::LaunchFirstBikeUpgrade() {
  Record(FTUEProgress::BikeUpgrade1);
  LoadTutorial(FTUEProgress::BikeUpgrade1);
}
// LaunchFirstBikeUpgrade_Garage has recorded Race3 by the time it calls this.
void FtueController::LoadThirdRaceTutorial() { LoadTutorial(FTUEProgress::Race3); }
void FtueController::LaunchCorneringTutorial() {
  Record(FTUEProgress::Cornering);
  LoadTutorial(FTUEProgress::Cornering);
}
// Takes Scrub, not ScrubsFtue, and leaves the recorded step alone.
void FtueController::LaunchScrubTutorial() { LoadTutorial(FTUEProgress::Scrub); }
void FtueController::LoadTricksTutorial() {
  Record(FTUEProgress::TricksFtue);
  LoadTutorial(FTUEProgress::TricksFtue);
}

void FtueController::LoadTeamsIntro() {
  Record(FTUEProgress::TeamsIntroForced);
  LoadTutorial(FTUEProgress::TeamsIntroForced);
}

void FtueController::SetUpPersonalSeasonInfoAfterTricks() {
  PlayerDataService::SendSetFtueStep(FTUEProgress::PersonalSeasonIntro, true);
  Report("TEAM_TUTORIAL");
}

void FtueController::CheckFTUE() {
  if (IsLaunchedFromMenu(CurrentStep())) TutorialPhases::LaunchTutorial(CurrentStep());
}

}  // namespace game
