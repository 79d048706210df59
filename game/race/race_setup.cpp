/*
 * Brings a race from its first scene to the moment of riding, whichever of its two scenes was
 * opened first. The one that finds itself alone loads the other: GameplayLoader adds "Gameplay" to
 * a level, GameSessionSetup adds a level to "Gameplay". Setup then prepares intro objects, bike,
 * ghosts and lesson in turn. GameplayStart waits for allLoaded_, not for gameplayReady_, asks for
 * season and team data where needed, and then picks one way to begin. The steps are coroutines
 * that wait on flags, so their order lies in those conditions.
 */
#include "game/race/race_setup.h"

#include "engine/core/scene.h"
#include "game/data/races/level_data.h"
#include "game/data/races/race_event.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/calls/ui_calls.h"
#include "game/foundation/device/framerate_limiter.h"
#include "game/foundation/settings.h"
#include "game/race/game_session.h"
#include "game/race/ghosts/ghosts_manager.h"
#include "game/race/lesson_calls.h"
#include "game/race/player_session.h"
#include "game/race/race_menu_calls.h"
#include "game/race/results/race_intro_root.h"
#include "game/services/season_service.h"
#include "game/services/teams_service.h"
#include "game/telemetry/analytics_hit.h"
#include "game/ui/calls/garage_calls.h"
#include "game/ui/covers/full_screen_fader.h"
#include "game/ui/video/video_manager.h"

namespace game {

COMPONENT(GameplayLoader);
COMPONENT(GameSessionSetup);
COMPONENT(GameplayStart);

namespace {

constexpr float kPatience = 20;  // seconds for services that a race can do without
constexpr const char* kGameplayScene = "Gameplay";

}  // namespace

void GameplayLoader::OnStarted() {
  // With more than one scene open, "Gameplay" is taken to be there already; adding it again would
  // double it.
  if (Scenes::Count() == 1) task_LoadGameplay();
}

void GameplayLoader::DebugStartTutorial(const std::string& levelName) {
  Settings::SetFlag(Settings::PREFS_KEY_USE_DEBUG_STATS, false);
  // Only "Tutorial2" gets the scrub lesson, with GameMode::Tutorial; any other name gets the basic
  // lessons and GameMode::Ftue.
  bool scrubs = levelName == "Tutorial2";
  if (scrubs) {
    PlayerSession::SetTrick(true);
  } else if (VideoManager::Instance()) {
    VideoManager::SetVideoState(VideoManager::State::Buffering);
  }
  Upstairs<LessonCalls>().SetLessons(scrubs ? LessonCalls::Lessons::Scrub : LessonCalls::Lessons::Basic);
  RaceEvent::CreateNewRaceEvent(levelName, scrubs ? GameMode::Tutorial : GameMode::Ftue, 0, false, "");
}

Routine GameplayLoader::task_LoadGameplay() {
  co_await Until(BootState::AllLoaded);
  std::string scene = Scenes::Active().name();
  // The event made here also makes the next check fail, so a tutorial isn't replaced by a ladder
  // race.
  if (!RaceEvent::Current() && scene.find("Tutorial") != std::string::npos) DebugStartTutorial(scene);
  if (!RaceEvent::Current()) {
    const LevelData* level = LevelData::FindLevelByScene(scene);
    RaceEvent::CreateNewRaceEvent(level ? level->id : scene, GameMode::PvpLadder, 3, false, "");
  }
  Scenes::LoadAsync(kGameplayScene, LoadMode::Additive);
}

void GameSessionSetup::OnStarted() {
  if (Scenes::Count() > 1) {
    allLoaded_ = true;
    task_PostLoading();
  } else {
    task_LoadTrack();
  }
}

Routine GameSessionSetup::task_LoadTrack() {
  co_await Until(BootState::AllLoaded);
  std::string level = trackSceneName.empty() ? "TRACK_DESERT_MED_2" : trackSceneName;
  RaceEvent::CreateNewRaceEvent(level, GameMode::PvpLadder, 0, true, "");
  const LevelData* data = RaceEvent::Current()->Level;
  std::shared_ptr<SceneLoad> load = Scenes::LoadAsync(data ? data->scene : level, LoadMode::Additive);
  // Keeps its own share of the load, so that the object lives as long as it is polled.
  auto done = [load] { return load->done; };
  co_await Until(done);
  allLoaded_ = true;
  task_PostLoading();
}

Routine GameSessionSetup::task_PostLoading() {
  co_await Until(BootState::AllLoaded);
  if (RaceIntroRoot::Instance()) RaceIntroRoot::Instance()->CreateObjects();
  const RaceEvent* race = RaceEvent::Current();
  if (race && !race->HasBikeSelect) {
    co_await PlayerSession::Async_LoadPlayerAvatarSet();
    PlayerSession::TakeSeat();
  }
  if (race && race->PreloadGhosts()) {
    co_await GhostsManager::Async_GetOpponents(*this);
    co_await Until(GhostsManager::GhostsReady);
  }
  if (Upstairs<LessonCalls>().IsTutorial() && PlayerSession::Bike())
    Upstairs<LessonCalls>().BeginLesson(*PlayerSession::Bike());
  // Set last: whoever polls GameplayReady() sees true only after seat, ghosts and lesson have been
  // dealt with.
  gameplayReady_ = true;
}

void GameplayStart::OnStarted() {
  GameSession::Initialize();
  Upstairs<RaceMenuCalls>().SetControlHint(ControlHint::Start);
  task_Initialize();
}

Routine GameplayStart::task_Initialize() {
  co_await Until(GameSessionSetup::AllLoaded);
  co_await Until(BootState::AllLoaded);
  bool newSeason = SeasonService::MissionsExpired();
  // Neither this request nor the one for teams is awaited, so both run side by side and share one
  // limit of 20 seconds.
  if (newSeason) SeasonService::Async_GetSeason(*this);
  bool newTeam = TeamsService::Instance() && !TeamsService::FullTeamsQueried;
  if (newTeam) TeamsService::Async_GetFullTeamData(*this);
  // A service that needed no request counts as ready. If neither did, the wait is met at once.
  auto ready = [=] {
    return (!newSeason || SeasonService::SeasonDataReady) && (!newTeam || TeamsService::FullTeamsQueried);
  };
  co_await Until(ready, kPatience);
  initialized_ = true;
}

void GameplayStart::OnFrame() {
  // The start is chosen once: running_ is set before the branches, and later frames return here.
  if (!initialized_ || running_) return;
  running_ = true;
  FullScreenFader::BlockRaycasts(true);
  const RaceEvent* race = RaceEvent::Current();
  // The garage is asked only in races with a choice of bikes. If it returns false, the next branch
  // goes straight to matchmaking.
  if (race && race->HasBikeSelect && Upstairs<GarageCalls>().ShowBikeSelection()) {
    FramerateLimiter::SetEnableAdaptiveFramerate(true);
    if (RaceIntroRoot::Instance()) RaceIntroRoot::Instance()->ShowDiorama();
  } else if (race && race->HasBikeSelect) {
    GameSession::StartMatchMaking();
  } else if (!Upstairs<LessonCalls>().IsTutorial()) {
    PlayerSession::StartingPreparations();
  } else {
    task_BeginTutorial();
  }
}

Routine GameplayStart::task_BeginTutorial() {
  auto filmReady = [] { return !Upstairs<LessonCalls>().VideoBuffering(); };
  // The film may hold up the lesson for 20 seconds at most; the waits for bike and ghosts below
  // have no limit.
  co_await Until(filmReady, kPatience);
  co_await Until(PlayerSession::BikeVisualizationInitialized);
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->GhostCount > 0) co_await Until(GhostsManager::GhostsReady);
  Upstairs<UiCalls>().HideLoadingScreen();
  AnalyticsHit::RaceStart();
}

}  // namespace game
