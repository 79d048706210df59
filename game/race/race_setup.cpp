#include "game/race/race_setup.h"

#include "engine/core/scene.h"
#include "game/data/data_context.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/foundation/boot_state.h"
#include "game/foundation/framerate_limiter.h"
#include "game/foundation/loading_curtain.h"
#include "game/race/game_session.h"
#include "game/race/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/race_hooks.h"
#include "game/services/service_readiness.h"

namespace game {

COMPONENT(GameplayLoader);
COMPONENT(GameSessionSetup);
COMPONENT(GameplayStart);

namespace {

constexpr float kPatience = 20;  // seconds for services that a race can do without
constexpr const char* kGameplayScene = "Gameplay";

bool Booted() { return BootState::allLoaded; }

}  // namespace

void GameplayLoader::OnStarted() {
  if (Scenes::Count() == 1) task_LoadGameplay();
}

Routine GameplayLoader::task_LoadGameplay() {
  co_await Until(Booted);
  if (!RaceEvent::Current()) {
    std::string scene = Scenes::Active().name();
    const LevelData* level = LevelData::FindLevelByScene(scene);
    bool lesson = scene.find("Tutorial") != std::string::npos;
    RaceEvent::CreateNewRaceEvent(level ? level->id : scene, lesson ? GameMode::Ftue : GameMode::PvpLadder,
                                  lesson ? 0 : 3, false, "");
  }
  Scenes::LoadAsync(kGameplayScene, LoadMode::Additive);
}

void GameSessionSetup::OnCreated() {
  if (!instance_) instance_ = this;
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
  co_await Until(Booted);
  std::string level = trackSceneName.empty() ? "TRACK_DESERT_MED_2" : trackSceneName;
  RaceEvent::CreateNewRaceEvent(level, GameMode::PvpLadder, 0, true, "");
  const LevelData* data = RaceEvent::Current()->Level;
  std::shared_ptr<SceneLoad> load = Scenes::LoadAsync(data ? data->scene : level, LoadMode::Additive);
  auto done = [load] { return load->done; };
  co_await Until(done);
  allLoaded_ = true;
  task_PostLoading();
}

Routine GameSessionSetup::task_PostLoading() {
  co_await Until(Booted);
  const RaceEvent* race = RaceEvent::Current();
  if (race && !race->HasBikeSelect) {
    co_await PlayerSession::Async_LoadPlayerAvatarSet();
    if (const PlayerData* player = DataContext::Current().player)
      GameSession::PhysicsInput().SetStats(player->CurrentBikeStats());
    PlayerSession::SetCameraDriver();
  }
  if (race && race->PreloadGhosts()) {
    co_await GhostsManager::Async_GetOpponents(*this);
    co_await Until(GhostsManager::GhostsReady);
  }
  if (RaceHooks::tutorial.running()) RaceHooks::tutorial.begin();
  gameplayReady_ = true;
}

void GameplayStart::OnCreated() {
  if (!instance_) instance_ = this;
}

void GameplayStart::OnStarted() {
  GameSession::Initialize();
  RaceHooks::setControlHint(ControlHint::Start);
  task_Initialize();
}

Routine GameplayStart::task_Initialize() {
  co_await Until(GameSessionSetup::AllLoaded);
  co_await Until(Booted);
  auto ready = [] { return SeasonService::SeasonDataReady && TeamsService::FullTeamsQueried; };
  co_await Until(ready, kPatience);
  initialized_ = true;
}

void GameplayStart::OnFrame() {
  if (!initialized_ || running_) return;
  running_ = true;
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->HasBikeSelect && RaceHooks::showBikeSelection()) {
    FramerateLimiter::SetEnableAdaptiveFramerate(true);
  } else if (race && race->HasBikeSelect) {
    GameSession::StartMatchMaking();
  } else if (!RaceHooks::tutorial.running()) {
    PlayerSession::StartingPreparations();
  } else {
    task_BeginTutorial();
  }
}

Routine GameplayStart::task_BeginTutorial() {
  co_await Until(PlayerSession::BikeVisualizationInitialized);
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->GhostCount > 0) co_await Until(GhostsManager::GhostsReady);
  if (LoadingCurtain::instance) LoadingCurtain::instance->Hide();
}

}  // namespace game
