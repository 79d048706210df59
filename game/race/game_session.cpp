#include "game/race/game_session.h"

#include "engine/audio/mixer.h"
#include "engine/core/scene.h"
#include "game/data/data_context.h"
#include "game/data/event_data.h"
#include "game/data/level_data.h"
#include "game/data/player_data.h"
#include "game/data/race_event.h"
#include "game/data/story.h"
#include "game/foundation/flags.h"
#include "game/foundation/framerate_limiter.h"
#include "game/foundation/loading_curtain.h"
#include "game/foundation/scene_loader.h"
#include "game/race/game_camera.h"
#include "game/race/ghosts_manager.h"
#include "game/race/player_session.h"
#include "game/race/race_hooks.h"
#include "game/race/race_results.h"
#include "game/race/session_score.h"
#include "game/ui/menu_redirect.h"

namespace game {
namespace {

void ShowLoading(LoadingSource source) {
  if (LoadingCurtain::instance) LoadingCurtain::instance->Show(source, false);
}

GameMode CurrentMode() { return RaceEvent::Current() ? RaceEvent::Current()->GameMode : GameMode::Undefined; }

// The level after this one, for races that don't say where they take place.
std::string NextRandomLevel() {
  LevelData::AdvanceRandomLevelsList();
  return LevelData::CurrentLevel() ? LevelData::CurrentLevel()->id : "";
}

// The next race of an event. Its phase may demand flags, a bike or a tier.
template <class Event>
void SetUpEventRace(GameMode mode, std::shared_ptr<const Event> event, const EventPhase& phase,
                    int minimumTier) {
  Flags::SetTemporaryFlags(phase.flagOverrides);
  std::string level = phase.track.empty() ? NextRandomLevel() : phase.track;
  RaceEvent::CreateNewRaceEvent(level, mode, std::move(event),
                                phase.opponentCount == -1 ? 3 : phase.opponentCount, true, phase.id);
  if (phase.fixedBike && !phase.fixedBike->id.empty())
    RaceEvent::SetOverrideBike(phase.fixedBike->id, phase.fixedBike->upgrades);
  if (minimumTier < 1) return;
  RaceEvent::Current()->BikeTier = minimumTier;
  PlayerData* player = DataContext::Current().player;
  const BikeData* recent = player ? BikeData::Find(player->recentBike) : nullptr;
  if (!player || (recent && recent->tier == minimumTier)) return;
  if (const BikeData* eligible = player->GetEligibleBikeForTier(minimumTier))
    player->recentBike = eligible->id;
}

struct MenuPlace {
  const char* id;
  MenuRedirect::RedirectScene scene;
  std::string parameter;
};

// Where the player came from.
MenuPlace MenuOf(const RaceEvent& race) {
  using Scene = MenuRedirect::RedirectScene;
  switch (race.GameMode) {
    case GameMode::PveStory:
      return {"SHOW_STORY_RACE_INFO", Scene::Map, ""};
    case GameMode::PveStoryline:
      return {"SHOW_STORYLINE_RACE_INFO", Scene::Map, ""};
    case GameMode::Event:
      if (race.EventData && race.EventData->type == "map") return {"MAP_EVENT_VIEW", Scene::Map, ""};
      return {"EVENT", Scene::MainMenu, ""};
    case GameMode::Challenge:
      return {"SHOW_CHALLENGE_RACE_INFO", Scene::Map, race.GameModeParam};
    case GameMode::CustomEvent:
      return {"CUSTOM_EVENT_REDIRECT", Scene::Map, race.CustomEventData ? race.CustomEventData->id : ""};
    case GameMode::Tutorial:
      return {"", Scene::Map, ""};
    default:
      return {"", Scene::MainMenu, ""};
  }
}

}  // namespace

void GameSession::SetSessionState(State state) {
  state_ = state;
  updatesDetail_ = state == State::Tutorial || state == State::PlayersIntro || state == State::WaitToStart ||
                   state == State::Race || state == State::StartMinigame;
}

bool GameSession::WaitForGhostResponse() {
  GameMode mode = CurrentMode();
  return finishLineCrossed_ &&
         (mode == GameMode::Event || mode == GameMode::Challenge || mode == GameMode::CustomEvent);
}

void GameSession::Initialize() {
  SetSessionState(State::Undefined);
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  SessionScore::Initialize();
  finishLineCrossed_ = false;
}

void GameSession::StartMatchMaking() {
  updatesDetail_ = true;
  FramerateLimiter::SetEnableAdaptiveFramerate(false);
  if (GameCamera::Instance()) GameCamera::Instance()->FollowOtherCamera(nullptr);
  const RaceEvent* race = RaceEvent::Current();
  if (race && race->GhostCount >= 1) {
    ShowLoading(LoadingSource::Matchmaking);
    PlayerSession::DoMatchmakingLoadAvatarAndStart();
  } else if (!PlayerSession::BikeVisualizationInitialized()) {
    ShowLoading(LoadingSource::MatchmakingNoGhosts);
    PlayerSession::LoadAvatarAndStartSoloMode();
  }
}

void GameSession::WaitToStart() {
  SetSessionState(State::WaitToStart);
  AudioMixer::TransitionTo("Normal", 0.3f);
  RaceHooks::showTrackTitle(true);
}

void GameSession::FinishLineCrossed() {
  finishLineCrossed_ = true;
  SetSessionState(State::RaceFinished);
}

bool GameSession::GetPlayerWinStatus() { return SessionScore::GetPlayerPositionIndex() == 0; }

void GameSession::ShowResultScreen() {
  RaceHooks::enablePauseButton(false);
  GameMode mode = CurrentMode();
  if (mode != GameMode::PveStory && mode != GameMode::PveStoryline) {
    if ((mode == GameMode::Tutorial || mode == GameMode::Ftue) && RaceHooks::tutorial.running()) {
      RaceHooks::tutorial.finish();
      return;
    }
    if (RaceHooks::tutorial.afterRace(GetPlayerWinStatus())) return;
  }
  if (!RaceHooks::showResults() && !RaceResults::Show()) LoadNextLevel();
}

void GameSession::ReturnToMenu() {
  if (SceneLoader::IsMainMenuLoaded() || SceneLoader::IsMapSceneLoaded()) return;
  if (RaceHooks::tutorial.beforeMenu()) return;
  SetSessionState(State::Undefined);
  Flags::ClearTemporaries();
  if (const RaceEvent* race = RaceEvent::Current()) {
    MenuPlace place = MenuOf(*race);
    auto type = *place.id ? MenuRedirect::Type::Page : MenuRedirect::Type::Undefined;
    MenuRedirect::SetRedirect(place.id, type, place.scene, place.parameter);
  }
  auto leave = [] {
    RaceEvent::Clear();
    ReturnAction();
  };
  if (!WaitForGhostResponse()) {
    leave();
    return;
  }
  ShowLoading(LoadingSource::SendGhostData);
  GhostsManager::WaitForGhostDataResponse(leave);
}

void GameSession::ReturnAction() {
  auto scene = MenuRedirect::RedirectScene::MainMenu;
  if (MenuRedirect::HasRedirect()) {
    scene = MenuRedirect::ActiveRedirect()->scene;
    if (MenuRedirect::ActiveRedirect()->id.empty())
      MenuRedirect::ClearRedirection();  // it only named the scene
  }
  if (scene == MenuRedirect::RedirectScene::Map) {
    SceneLoader::LoadMap(LoadingSource::ReturnToMap);
  } else {
    SceneLoader::LoadMainMenu(LoadingSource::ReturnToMenu);
  }
}

void GameSession::LoadNextLevel(std::string levelId) {
  Flags::ClearTemporaries();
  const RaceEvent* race = RaceEvent::Current();
  switch (CurrentMode()) {
    case GameMode::PveStory:
    case GameMode::PveStoryline:
      LoadNextPveRace(race->GameMode);
      return;
    case GameMode::PvpLadder:
      if (levelId.empty()) levelId = NextRandomLevel();
      RaceEvent::CreateNewRaceEvent(levelId, GameMode::PvpLadder, 3, true, "");
      break;
    case GameMode::Event: {
      auto event = race->EventData;
      const EventPhase* phase = event ? event->CurrentPhase(DataContext::Current().Now()) : nullptr;
      if (!phase) {  // it has ended meanwhile
        ReturnToMenu();
        return;
      }
      SetUpEventRace(GameMode::Event, event, *phase, phase->bikeTier);
      break;
    }
    case GameMode::CustomEvent: {
      auto event = race->CustomEventData;
      if (!event) {
        ReturnToMenu();
        return;
      }
      SetUpEventRace(GameMode::CustomEvent, event, event->phase, event->phase.bikeTier);
      break;
    }
    default:
      break;  // the same race again
  }
  race = RaceEvent::Current();
  if (race && race->Level) {
    SceneLoader::LoadGameplay(race->Level->scene);
  } else {
    ReturnAction();
  }
}

void GameSession::LoadNextPveRace(GameMode gameMode) {
  PlayerData* player = DataContext::Current().player;
  bool storyline = gameMode == GameMode::PveStoryline;
  const PvERaceMission* mission = !player     ? nullptr
                                  : storyline ? player->GetCurrentStorylineMission()
                                              : player->GetCurrentMission();
  if (!mission) {
    SceneLoader::LoadMap(LoadingSource::ReturnToMap);
  } else if (mission->rewardOnly) {
    ReturnToMenu();
  } else {
    RaceEvent::CreateNewRaceEvent(*mission, storyline);
    ReloadLevel();
  }
}

void GameSession::ReloadLevel() {
  const RaceEvent* race = RaceEvent::Current();
  if (!race || !race->Level) return;
  ShowLoading(LoadingSource::ReloadTrack);
  SceneManagementWrapper::ChangeScene(race->Level->scene);
}

}  // namespace game
